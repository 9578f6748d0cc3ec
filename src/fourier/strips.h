// Rows and columns of an image as the transforms see them: lines in the lanes of a register, read from a source and
// written to a destination, a strip of them at a time. Addresses and steps are any numbers of bytes.
#pragma once

#include "fourier/butterflies.h"
#include "fourier/join.h"
#include "fourier/line.h"
#include "frame/block.h"
#include "frame/elements.h"

namespace kuvi::fourier {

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
  static constexpr bool widens = false;
  Place at;
  Steps along;

  Lane read(ptrdiff_t n) const {
    if constexpr (N == 1) return load<float>(at.src + n * along.src);
    else return loadFloats<float, N>(at.src + n * along.src);
  }
  void write(ptrdiff_t n, Lane value) const { storeBytes<4 * N>(at.dst + n * along.dst, value); }
  Complex<Lane> readPair(ptrdiff_t n) const { return {read(n), read(n + 1)}; }
  void writePair(ptrdiff_t n, Complex<Lane> value) const {
    write(n, value.re);
    write(n + 1, value.im);
  }
  SideBySide<1> line(int i) const { return {at + i * 4, along}; }
};

// Such lines where more of them follow along the image's rows.
template <int N>
struct Columns : SideBySide<N> {
  static constexpr bool widens = true;
};

// Four rows of one channel. On the way to their positions they come from a quarter of the image apart and become
// neighbours, of which the middle ones change places.
template <bool toPositions = false>
struct FourRows {
  using Lane = f32x4;
  static constexpr int count = 4;
  static constexpr bool widens = false;
  Place at;
  Steps down;

  Place row(int i) const { return {at.src + i * down.src, at.dst + (toPositions ? placeOfLeg(4, i) : i) * down.dst}; }
  f32x4 read(ptrdiff_t n) const {
    const auto value = [&](int row) { return load<float>(at.src + row * down.src + 4 * n); };
    return f32x4{value(0), value(1), value(2), value(3)};
  }
  void write(ptrdiff_t n, f32x4 value) const {
    for (int i = 0; i < 4; ++i) store(row(i).dst + 4 * n, value[i]);
  }
  Complex<f32x4> readPair(ptrdiff_t n) const {
    // Left to itself, the compiler inserts the second pair as an integer, which is slower.
    const auto two = [&](int row) {
      const uint8_t* const p = at.src + row * down.src + 4 * n;
      return (f32x4)_mm_loadh_pi(loadFloats<float, 2>(p), reinterpret_cast<const __m64*>(p + down.src));
    };
    return fromPairs(two(0), two(2));
  }
  void writePair(ptrdiff_t n, Complex<f32x4> value) const {
    const auto pairs = toPairs(value);
    for (int i = 0; i < 4; ++i) store(row(i).dst + 4 * n, as<f64x2>(pairs[i / 2])[i % 2]);
  }
  SideBySide<1> line(int i) const { return {row(i), Steps::both(4)}; }
};

// --- Lines of complex values.

// N lines side by side, with the imaginary parts `imaginary` bytes behind the real ones.
template <int N>
struct ComplexSideBySide {
  using Lane = typename SideBySide<N>::Lane;
  static constexpr int count = N;
  static constexpr bool widens = N > 1;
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

template <bool toPositions = false>
struct FourComplexRows : FourRows<toPositions> {
  Complex<f32x4> read(ptrdiff_t n) const { return this->readPair(2 * n); }
  void write(ptrdiff_t n, Complex<f32x4> value) const { this->writePair(2 * n, value); }
  ComplexSideBySide<1> line(int i) const { return {this->row(i), Steps::both(8), 4}; }
};

struct FourComplexColumns {
  using Lane = f32x4;
  static constexpr int count = 4;
  static constexpr bool widens = true;
  Place at;
  Steps along;

  Complex<f32x4> read(ptrdiff_t n) const {
    return fromPairs(load<f32x4>(at.src + n * along.src), load<f32x4>(at.src + n * along.src + 16));
  }
  void write(ptrdiff_t n, Complex<f32x4> value) const { store(at.dst + n * along.dst, toPairs(value)); }
  ComplexSideBySide<1> line(int i) const { return {at + i * 8, along, 4}; }
};

// Each value with its parts exchanged.
struct FourExchangedColumns : FourComplexColumns {
  Complex<f32x4> read(ptrdiff_t n) const { return exchanged(FourComplexColumns::read(n)); }
  void write(ptrdiff_t n, Complex<f32x4> value) const { FourComplexColumns::write(n, exchanged(value)); }
};

// --- Strips.

// Where the groups of a strip have their values.
struct Homes {
  static constexpr int most = 8;
  ptrdiff_t count = 0;
  uint8_t* at[most];
};

// The memory for strips: the caller's work buffer, widened by a piece of the stack. The piece holds four complex lines
// of 1024 values; with a smaller one, images of that height take a fifth longer.
class StripMemory {
 public:
  StripMemory(uint8_t* pBuffer, ptrdiff_t bytes) : buffer(alignedUp(pBuffer, cacheLine)), bufferBytes(bytes) {}

  uint8_t* callersPart() const { return buffer; }

  bool holds(ptrdiff_t bytes) const { return bytes <= std::max(bufferBytes, stackBytes); }

  // As many as there is room for, up to `wanted`.
  Homes homes(ptrdiff_t bytes, ptrdiff_t wanted) const {
    const ptrdiff_t inBuffer = bufferBytes / bytes;
    Homes homes;
    homes.count = std::min(wanted, inBuffer + stackBytes / bytes);
    for (ptrdiff_t i = 0; i < homes.count; ++i)
      homes.at[i] = i < inBuffer ? buffer + i * bytes : stack + (i - inBuffer) * bytes;
    return homes;
  }

 private:
  static constexpr ptrdiff_t stackBytes = 32768;
  uint8_t* const buffer;
  const ptrdiff_t bufferBytes;
  alignas(cacheLine) mutable uint8_t stack[stackBytes];
};

// Groups of lines that are read together and written together, so that columns use whole cache lines of the image.
// Rows do that by themselves, and single lines are rare: only strips of lines whose `widens` is true have more groups
// than one.
template <class Lines>
struct Strip {
  using Lane = typename Lines::Lane;
  Lines first;
  Steps toNext;
  Homes homes;

  // Calls work(lines, values) for each group.
  template <class Work>
  [[gnu::always_inline]] void each(Work work) const {
    Lines lines = first;
    ptrdiff_t group = 0;
    do {
      work(lines, Values<Lane>{homes.at[group]});
      lines.at = lines.at + toNext;
    } while (Lines::widens && ++group < homes.count);
  }

  // Value n of all lines becomes value(values). Columns should finish one row before they begin the next: where the
  // step is a multiple of a page, stores that alternate between rows are much slower.
  template <class Value>
  [[gnu::always_inline]] void write(ptrdiff_t n, Value value) const {
    each([&](Lines lines, Values<Lane> values) { lines.write(n, value(values)); });
  }
  // The same for values n and n + 1 of real lines.
  template <class Pair>
  [[gnu::always_inline]] void writePair(ptrdiff_t n, Pair pair) const {
    if constexpr (Lines::widens) {
      write(n, [&](Values<Lane> values) { return pair(values).re; });
      write(n + 1, [&](Values<Lane> values) { return pair(values).im; });
    } else {
      first.writePair(n, pair(Values<Lane>{homes.at[0]}));
    }
  }
};

// Puts read(lines, n) where `plan` wants value n. Leaves of 4 are computed on the way, almost for free: moving values
// keeps no adder busy. The leaf of value n has those a quarter, a half and three quarters of the line further on.
template <class Lines, class Read>
[[gnu::always_inline]] inline Start gather(const Strip<Lines>& strip, const Plan& plan, Read read) {
  const ptrdiff_t quarter = plan.length / 4;
  const auto placeValue = [&](ptrdiff_t n, ptrdiff_t position) {
    strip.each([&](Lines lines, auto values) { values.set(position, read(lines, n)); });
  };
  const auto placeLeaf = [&](ptrdiff_t n, ptrdiff_t position) __attribute__((always_inline)) {
    strip.each([&](Lines lines, auto values) __attribute__((always_inline)) {
      Complex<typename Lines::Lane> x[4];
      for (int leg = 0; leg < 4; ++leg) x[leg] = read(lines, n + leg * quarter);
      Radix4{}(x);
      for (int k = 0; k < 4; ++k) values.set(position + k, x[k]);
    });
  };
  if constexpr (Lines::count == 1) {
    eachPositionByEights(plan, placeValue);
  } else if (plan.method == Method::stages && plan.stages[0].radix == 4) {
    eachPosition(plan, quarter, placeLeaf);
    return Start::leaves;
  } else {
    eachPosition(plan, plan.length, placeValue);
  }
  return Start::values;
}

template <class Lines>
void transformStrip(const Strip<Lines>& strip, const Plan& plan, Direction direction, float scale,
                    Start start = Start::values) {
  strip.each([&](Lines, auto values) { transformLine(plan, values, direction, scale, start); });
}

// The same where the last stage is a usual one, which hands each result straight to write(lines, k, value). Written one
// row at a time afterwards, columns take a fifth longer if their rows lie pages apart.
template <class Lines, class Write>
void transformAndWrite(const Strip<Lines>& strip, const Plan& plan, float scale, Start start, Write write) {
  strip.each([&](Lines, auto values) { runStagesButLast(plan, values, start); });
  const Stage& last = plan.lastStage();
  withButterfly(last, [&](auto butterfly) {
    for (ptrdiff_t j = 0, span = last.span; j < span; ++j) {
      const SameTwiddles twiddles(last, butterfly.radix, j);
      strip.each([&](Lines lines, auto values) __attribute__((always_inline)) {
        join(butterfly, twiddles, scale, [&](int place) { return values[j + place * span]; },
             [&](int k, auto value) { write(lines, j + k * span, value); });
      });
    }
  });
}

// Calls flow(strip) until `groups` groups of lines are done. A line takes `room` complex values; lines that don't fit
// into the memory by fours go one at a time, and for one the size queries leave room.
template <class Lines, class Flow>
void eachStrip(Lines lines, ptrdiff_t groups, Steps toNext, ptrdiff_t room, const StripMemory& memory,
               const Flow& flow) {
  constexpr ptrdiff_t stripBytes = 2 * cacheLine;
  const ptrdiff_t wanted = Lines::widens ? std::min<ptrdiff_t>(stripBytes / toNext.dst, Homes::most) : 1;
  Strip<Lines> strip{lines, toNext, memory.homes(room * Values<typename Lines::Lane>::valueBytes, wanted)};
  const ptrdiff_t widest = std::max<ptrdiff_t>(strip.homes.count, 1);
  for (ptrdiff_t group = 0; group < groups; group += widest) {
    strip.first.at = lines.at + toNext * group;
    strip.homes.count = std::min(strip.homes.count, groups - group);
    if (strip.homes.count > 0) flow(strip);
    else if constexpr (Lines::count > 1)
      for (int i = 0; i < Lines::count; ++i) eachStrip(strip.first.line(i), 1, toNext, room, memory, flow);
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
    eachStripOfOneChannel(FourRows<>{images.first, images.down}, rows, images.down, room, memory, flow);
  } else {
    eachStrip(SideBySide<L::written>{images.first, Steps::both(4 * L::channels)}, rows, images.down, room, memory,
              flow);
  }
}

}  // namespace kuvi::fourier
