// Rows and columns of an image as the transforms see them: lines in the lanes of a register, read from a source and
// written to a destination, a strip of them at a time. Addresses and steps are any numbers of bytes.
#pragma once

#include "frame/block.h"
#include "transform/line.h"

namespace kuvi::transform {

// A distance in bytes, in the source and in the destination.
struct Steps {
  ptrdiff_t src, dst;
  static Steps both(ptrdiff_t bytes) { return {bytes, bytes}; }
  Steps operator*(ptrdiff_t n) const { return {src * n, dst * n}; }
};

// An element of the source, and the same element of the destination.
struct Place {
  const uint8_t* src;
  uint8_t* dst;
  Place operator+(Steps steps) const { return {src + steps.src, dst + steps.dst}; }
  Place operator+(ptrdiff_t bytes) const { return {src + bytes, dst + bytes}; }
};

struct Images {
  Place first;
  Steps down;
  Images(const void* src, ptrdiff_t srcStep, void* dst, ptrdiff_t dstStep)
      : first{static_cast<const uint8_t*>(src), static_cast<uint8_t*>(dst)}, down{srcStep, dstStep} {}
  // For a second pass, which goes on where the first has left its results.
  Images destination() const { return {first.dst, down.dst, first.dst, down.dst}; }
};

// The last checks of every run.
inline kuvStatus checkImagesAndBuffer(Images images, const uint8_t* pBuffer) {
  return firstError(pointers(images.first.src, images.first.dst), steps(images.down.src, images.down.dst),
                    pointers(pBuffer));
}

// --- Lines of real values. read(n) is value n of each line; readPair(n) is that and the next, as one complex value.

// N lines whose values lie side by side: neighbouring columns, or the channels of a row or a column. Lanes beyond them
// hold zeros.
template <int N>
struct SideBySide {
  using Lane = std::conditional_t<N == 1, float, f32x4>;
  static constexpr int count = N;
  Place at;
  Steps along;

  Lane read(ptrdiff_t n) const {
    if constexpr (N == 1) return load<float>(at.src + n * along.src);
    else return loadFirst<N>(at.src + n * along.src);
  }
  void write(ptrdiff_t n, Lane value) const {
    uint8_t* const p = at.dst + n * along.dst;
    if constexpr (N == 3) {
      store(p, as<u64x2>(value)[0]);
      store(p + 8, value[2]);
    } else {
      store(p, value);
    }
  }
  Complex<Lane> readPair(ptrdiff_t n) const { return {read(n), read(n + 1)}; }
  void writePair(ptrdiff_t n, Complex<Lane> value) const {
    write(n, value.re);
    write(n + 1, value.im);
  }
  SideBySide<1> line(int i) const { return {at + i * 4, along}; }
};

// Four rows of one channel.
struct FourRows {
  using Lane = f32x4;
  static constexpr int count = 4;
  Place at;
  Steps down;

  f32x4 read(ptrdiff_t n) const {
    const auto value = [&](int row) { return load<float>(at.src + row * down.src + 4 * n); };
    return f32x4{value(0), value(1), value(2), value(3)};
  }
  void write(ptrdiff_t n, f32x4 value) const {
    for (int row = 0; row < 4; ++row) store(at.dst + row * down.dst + 4 * n, value[row]);
  }
  Complex<f32x4> readPair(ptrdiff_t n) const {
    const auto pair = [&](int row) { return load<double>(at.src + row * down.src + 4 * n); };
    return fromPairs(as<f32x4>(f64x2{pair(0), pair(1)}), as<f32x4>(f64x2{pair(2), pair(3)}));
  }
  void writePair(ptrdiff_t n, Complex<f32x4> value) const {
    const auto pairs = toPairs(value);
    for (int row = 0; row < 4; ++row) store(at.dst + row * down.dst + 4 * n, as<f64x2>(pairs[row / 2])[row % 2]);
  }
  SideBySide<1> line(int i) const { return {at + down * i, Steps::both(4)}; }
};

// --- Lines of complex values.

// N lines side by side, with the imaginary parts `imaginary` bytes behind the real ones.
template <int N>
struct ComplexSideBySide {
  using Lane = typename SideBySide<N>::Lane;
  static constexpr int count = N;
  Place at;
  Steps along;
  ptrdiff_t imaginary;

  SideBySide<N> part(ptrdiff_t offset) const { return {at + offset, along}; }
  Complex<Lane> read(ptrdiff_t n) const { return {part(0).read(n), part(imaginary).read(n)}; }
  void write(ptrdiff_t n, Complex<Lane> value) const {
    part(0).write(n, value.re);
    part(imaginary).write(n, value.im);
  }
  ComplexSideBySide<1> line(int i) const { return {at + i * 4, along, imaginary}; }
};

struct FourComplexRows : FourRows {
  Complex<f32x4> read(ptrdiff_t n) const { return readPair(2 * n); }
  void write(ptrdiff_t n, Complex<f32x4> value) const { writePair(2 * n, value); }
  ComplexSideBySide<1> line(int i) const { return {at + down * i, Steps::both(8), 4}; }
};

struct FourComplexColumns {
  using Lane = f32x4;
  static constexpr int count = 4;
  Place at;
  Steps down;

  Complex<f32x4> read(ptrdiff_t n) const {
    return fromPairs(load<f32x4>(at.src + n * down.src), load<f32x4>(at.src + n * down.src + 16));
  }
  void write(ptrdiff_t n, Complex<f32x4> value) const { store(at.dst + n * down.dst, toPairs(value)); }
  ComplexSideBySide<1> line(int i) const { return {at + i * 8, down, 4}; }
};

// --- Strips.

// Groups of lines that are read together and written together, so that columns use whole cache lines of the image.
// Each group has its values in the work buffer.
template <class Lines>
struct Strip {
  using Lane = typename Lines::Lane;
  Lines first;
  Steps toNext;
  ptrdiff_t groups;
  Values<Lane> values;
  ptrdiff_t room;

  // Calls work(lines, values) for each group.
  template <class Work>
  [[gnu::always_inline]] void each(Work work) const {
    Lines lines = first;
    work(lines, values);
    if constexpr (Lines::count > 1 && !std::is_base_of_v<FourRows, Lines>) {
      for (ptrdiff_t group = 1; group < groups; ++group) {
        lines.at = lines.at + toNext;
        work(lines, values + group * room);
      }
    }
  }
};

template <class Lines>
void transformStrip(const Strip<Lines>& strip, const Plan& plan, Direction direction, float scale) {
  strip.each([&](Lines, auto values) { transformLine(plan, values, direction, scale); });
}

// The memory for strips: the caller's work buffer, or the stack where that is larger.
class StripMemory {
 public:
  StripMemory(uint8_t* buffer, ptrdiff_t bufferBytes)
      : data(bufferBytes > stackBytes ? alignedUp(buffer, cacheLine) : stack),
        bytes(std::max(bufferBytes, stackBytes)) {}

  uint8_t* const data;
  const ptrdiff_t bytes;

 private:
  static constexpr ptrdiff_t stackBytes = 16384;
  alignas(cacheLine) uint8_t stack[stackBytes];
};

// Calls flow(strip) until `groups` groups of lines are done. A line takes `room` complex values; lines that don't fit
// into the memory by fours go one at a time.
template <class Lines, class Flow>
void eachStrip(Lines lines, ptrdiff_t groups, Steps toNext, ptrdiff_t room, const StripMemory& memory,
               const Flow& flow) {
  const ptrdiff_t fitting = memory.bytes / (room * Values<typename Lines::Lane>::valueBytes);
  const bool neighbours = Lines::count > 1 && toNext.dst <= 32 && !std::is_base_of_v<FourRows, Lines>;
  const ptrdiff_t widest = neighbours ? std::clamp<ptrdiff_t>(fitting, 1, 128 / toNext.dst) : 1;
  const Place first = lines.at;
  for (ptrdiff_t group = 0; group < groups; group += widest) {
    lines.at = first + toNext * group;
    if (Lines::count == 1 || fitting > 0) {
      flow(Strip<Lines>{lines, toNext, std::min(widest, groups - group), {memory.data}, room});
    } else if constexpr (Lines::count > 1) {
      for (int i = 0; i < Lines::count; ++i) eachStrip(lines.line(i), 1, toNext, room, memory, flow);
    }
  }
}

// `count` lines of one channel, `toNext` apart: by fours, and then the rest.
template <class Four, class Flow>
void eachStripOfOneChannel(Four four, ptrdiff_t count, Steps toNext, ptrdiff_t room, const StripMemory& memory,
                           const Flow& flow) {
  eachStrip(four, count / 4, toNext * 4, room, memory, flow);
  if (count % 4 == 0) return;
  four.at = four.at + toNext * (count / 4 * 4);
  eachStrip(four.line(0), count % 4, toNext, room, memory, flow);
}

// The rows of a real image of layout L.
template <class L, class Flow>
void eachStripOfRows(Images images, ptrdiff_t rows, ptrdiff_t room, const StripMemory& memory, const Flow& flow) {
  if constexpr (L::channels == 1) {
    eachStripOfOneChannel(FourRows{images.first, images.down}, rows, images.down, room, memory, flow);
  } else {
    eachStrip(SideBySide<L::written>{images.first, Steps::both(4 * L::channels)}, rows, images.down, room, memory,
              flow);
  }
}

}  // namespace kuvi::transform
