// The copies of narrow regions, to the blocks and back.
#include "frame/narrow.h"

namespace kuvi {
namespace {

// For rows of so few bytes that calling memcpy would take longer.
void copyRows(Source<uint8_t> src, Target<uint8_t> dst, Size bytes) {
  const auto inPieces = [&]<int P>() {
    for (ptrdiff_t y = 0; y < bytes.height; ++y) {
      const auto copy = [from = src.row(y), to = dst.row(y)](ptrdiff_t x) { store(to + x, load<Pixel<P>>(from + x)); };
      for (ptrdiff_t x = 0; x < bytes.width - P; x += P) copy(x);
      copy(bytes.width - P);
    }
  };
  if (bytes.width >= 16) inPieces.template operator()<16>();
  else if (bytes.width >= 8) inPieces.template operator()<8>();
  else if (bytes.width >= 4) inPieces.template operator()<4>();
  else if (bytes.width >= 2) inPieces.template operator()<2>();
  else inPieces.template operator()<1>();
}

ptrdiff_t dividedUp(ptrdiff_t a, ptrdiff_t b) { return (a + b - 1) / b; }

}  // namespace

SideBySide::SideBySide(ptrdiff_t blockLength, Size regionSize, Size reachOfWindows, ptrdiff_t bytesOfSource,
                       ptrdiff_t bytesOfResult, RowGroup rowGroup)
    : block(blockLength),
      region(regionSize),
      reach(reachOfWindows),
      group(rowGroup),
      sourceBytes(bytesOfSource),
      resultBytes(bytesOfResult),
      windowStep((block + reach.width) * sourceBytes),
      resultStep(block * resultBytes),
      pitch(region.width + reach.width),
      strips(std::min((block - region.width) / pitch + 1, region.height)) {
  constexpr ptrdiff_t fewest = 3;  // results in a block
  if (strips * region.width < fewest) return;
  const ptrdiff_t most = (room - reach.height * windowStep) / (group.in * windowStep + group.out * resultStep);
  if (most < 1) return;
  const ptrdiff_t rounds = dividedUp(region.height, strips * most);
  height = dividedUp(region.height, strips * rounds);
  std::memset(memory, 0, windowRows(height) * windowStep);
}

// Calls f(column, first group, groups) for each strip of the rows from `top` on.
template <class F>
void SideBySide::eachStrip(ptrdiff_t top, F f) const {
  for (ptrdiff_t x = 0, y = top; x < strips * pitch && y < region.height; x += pitch, y += height)
    f(x, y, std::min(height, region.height - y));
}

// Calls read(memory, first row, rows) for each strip.
template <class Read>
bool SideBySide::next(Target<uint8_t> target, Read read) {
  eachStrip(nextTop, [&](ptrdiff_t x, ptrdiff_t y, ptrdiff_t groups) {
    read(Target<uint8_t>(memory + x * sourceBytes, windowStep), y * group.in, windowRows(groups));
  });
  const ptrdiff_t round = strips * height;
  if (nextTop > 0)
    eachStrip(nextTop - round, [&](ptrdiff_t x, ptrdiff_t y, ptrdiff_t groups) {
      copyRows({results().data + x * resultBytes, resultStep}, {target.row(y * group.out), target.step},
               {region.width * resultBytes, groups * group.out});
    });
  nextTop += round;
  return nextTop - round < region.height;
}

bool SideBySide::next(Source<uint8_t> source, Target<uint8_t> target) {
  return next(target, [&](Target<uint8_t> place, ptrdiff_t y, ptrdiff_t rows) {
    copyRows({source.row(y), source.step}, place, {pitch * sourceBytes, rows});
  });
}

bool SideBySide::next(const WindowRows& source, Target<uint8_t> target) {
  return next(target, [&](Target<uint8_t> place, ptrdiff_t y, ptrdiff_t rows) {
    for (ptrdiff_t i = 0; i < rows; ++i) copyRows({source[y + i], 0}, {place.row(i), 0}, {pitch * sourceBytes, 1});
  });
}

bool SideBySide::next(const BorderedSource& source, Target<uint8_t> target) {
  return next(target, [&](Target<uint8_t> place, ptrdiff_t y, ptrdiff_t rows) {
    const ptrdiff_t count = pitch * sourceBytes / source.pixelBytes;
    for (ptrdiff_t i = 0; i < rows; ++i)
      source.copyPixels(-source.reach.left, y + i - source.reach.top, count, place.row(i));
  });
}

}  // namespace kuvi
