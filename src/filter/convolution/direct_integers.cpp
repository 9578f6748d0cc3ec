// The direct convolution of 8u and 16s images. Nearly all results come from PairSums or the general filter. The few
// whose contract adds or rounds in another way have a plain rule each; most of these show only in sums above 2^24.
#include "filter/convolution/pair_sums.h"
#include "frame/to_integer.h"

namespace kuvi::convolution {
namespace {

// --- Results one by one.

// The products of one element of the destination, counted as Convolution says; 0 outside image and kernel.
template <class T>
struct Products {
  const Convolution& call;
  ptrdiff_t x, y;
  int channel;

  ptrdiff_t width() const { return call.kernel.size.width; }
  ptrdiff_t firstRow() const { return call.firstWindowRow(y); }
  ptrdiff_t endRow() const { return call.endWindowRow(y); }

  int64_t operator()(ptrdiff_t i, ptrdiff_t j) const {
    const ptrdiff_t column = x + call.direction() * j;
    if (j >= width() || column < 0 || column >= call.image.size.width) return 0;
    return element(call.image.row(call.imageRow(y, i)), column) * element(call.taps(i), call.tapColumn(j));
  }
  float single(ptrdiff_t i, ptrdiff_t j) const { return static_cast<float>((*this)(i, j)); }
  float pair(ptrdiff_t i, ptrdiff_t j) const { return static_cast<float>((*this)(i, j) + (*this)(i, j + 1)); }

  // Four pairs from product j on, in the valid shape of one channel. Of 16s, 2^31 wraps to the number below all others.
  i32x4 fourPairs(ptrdiff_t i, ptrdiff_t j) const {
    const u8x16 reversed = {14, 15, 12, 13, 10, 11, 8, 9, 6, 7, 4, 5, 2, 3, 0, 1};
    const i16x8 elements = eight(call.image.row(call.imageRow(y, i)) + (x + j) * sizeof(T));
    const i16x8 taps = eight(call.taps(i) + call.tapColumn(j + 7) * sizeof(T));
    return multiplyPairs(elements, as<i16x8>(shuffle(as<u8x16>(taps), reversed)));
  }

 private:
  static i16x8 eight(const uint8_t* p) {
    if constexpr (sizeof(T) == 1) return widen(loadBytes<8>(p))[0];
    else return load<i16x8>(p);
  }
  int element(const uint8_t* row, ptrdiff_t column) const {
    return load<T>(row + (column * call.channels + channel) * sizeof(T));
  }
};

// Writes rule(products) to every element of `part`.
template <class T, class Rule>
void convolvePlainly(const Convolution& call, Rect part, Rule rule) {
  for (ptrdiff_t y = part.y; y < part.y + part.height; ++y)
    for (ptrdiff_t x = part.x; x < part.x + part.width; ++x)
      for (int c = 0; c < call.channels; ++c)
        store<T>(call.dst.row(y) + (x * call.channels + c) * sizeof(T), rule(Products<T>{call, x, y, c}));
}

Rect allResults(const Convolution& call) { return {0, 0, call.dstSize.width, call.dstSize.height}; }

// Sums times the divisor's reciprocal, rounded and saturated: a block of them, or one.
template <class T, Rounding R = Rounding::callers>
struct Scaled {
  float scale;

  template <class V>
  auto operator()(const V& sums) const {
    return roundedTo<T, R>(floats(sums) * scale);
  }
  T operator()(int64_t sum) const { return (*this)(static_cast<float>(sum)); }
  T operator()(float sum) const {
    Lanes<float, 16 / sizeof(T)> block{};
    block[0][0] = sum;
    return (*this)(block)[0];
  }
};

bool isNarrowFull(const Convolution& call) { return call.full && call.image.size.width < 4; }
bool isNarrowValid(ptrdiff_t results, ptrdiff_t taps) { return results + taps < 12; }

// Apart from its callers, whose other ways need room on the stack as well.
template <class T, class Finish>
[[gnu::noinline]] void addPairSums(const Convolution& call, const Finish& finish,
                                   LastResults lastResults = LastResults::fromTop) {
  PairSums<T>(call).convolve(finish, lastResults);
}

// --- 8u.

// Sums divided by 2^shift, with ties to even. The shift is at least 1.
struct Shifted {
  int shift;

  // Without a sign there is room for the half above the largest sum.
  u8x16 operator()(const Lanes<int32_t, 16>& sums) const {
    const auto rounded = [this](i32x4 sum) {
      const u32x4 v = as<u32x4>(sum);
      return as<i32x4>(shiftRight(v + ((1u << (shift - 1)) - 1) + (shiftRight(v, shift) & 1), shift));
    };
    return saturated<uint8_t>(eachRegister(rounded, sums));
  }
  uint8_t operator()(int64_t v) const {
    return static_cast<uint8_t>(std::min<int64_t>(255, (v + (1 << (shift - 1)) - 1 + (v >> shift & 1)) >> shift));
  }
};

uint8_t roundedHalfUp(float v) { return v > 255 ? 255 : v > 0 ? static_cast<uint8_t>(v + 0.5f) : 0; }

int64_t rowTotal(const Products<uint8_t>& p, ptrdiff_t i) {
  constexpr ptrdiff_t most = 1 << 16;  // taps whose products 32 bits hold
  int64_t sum = 0;
  ptrdiff_t j = 0;
  while (p.call.channels == 1 && !p.call.full && j + 8 <= p.width()) {
    i32x4 lanes{};
    for (const ptrdiff_t end = std::min(j + most, p.width()); j + 8 <= end; j += 8) lanes += p.fourPairs(i, j);
    for (int k = 0; k < 4; ++k) sum += lanes[k];
  }
  for (; j < p.width(); ++j) sum += p(i, j);
  return sum;
}

// The exact sums of the window's rows, added as Sum.
template <class Sum>
Sum total(const Products<uint8_t>& p) {
  Sum sum = 0;
  for (ptrdiff_t i = p.firstRow(); i < p.endRow(); ++i) sum += static_cast<Sum>(rowTotal(p, i));
  return sum;
}

// What a white image gives with this kernel, in the channel where that is most.
int64_t largestTotal(const Operand& kernel, int channels) {
  int64_t weights[4] = {};
  for (ptrdiff_t y = 0; y < kernel.size.height; ++y)
    for (ptrdiff_t x = 0; x < kernel.size.width; ++x)
      for (int c = 0; c < channels; ++c) weights[c] += kernel.row(y)[x * channels + c];
  return 255 * *std::max_element(weights, weights + channels);
}

// The valid shape of one channel needs neither zeros nor a kernel for each channel: the general filter's sums read the
// image where it lies. The buffer has room for their taps.
void filterValidBytes(const Convolution& call, Scaled<uint8_t> scaled) {
  using namespace general;
  const Size size = call.kernel.size;
  int16_t* const taps = Carver(call.buffer).array<int16_t>(size.width * size.height);
  for (ptrdiff_t i = 0; i < size.height; ++i)
    std::reverse_copy(call.taps(i), call.taps(i) + size.width, taps + i * size.width);
  const Part<uint8_t> part{call.image.data, call.image.step, call.dst.data, call.dst.step, call.dstSize, 1};
  withSumsIn32Bits<uint8_t>(WordTaps(taps), TapRange::of(taps, size.width * size.height), size.width, 1,
                            [&](auto sums) { filterPart(part, Finished{part.window(size), sums, scaled}); });
}

// --- 16s. Each of these adds window row i to a sum of floats.

using ShortProducts = Products<int16_t>;

float addPairs(float sum, const ShortProducts& p, ptrdiff_t i) {
  for (ptrdiff_t j = 0; j < p.width(); j += 2) sum += p.pair(i, j);
  return sum;
}

float addSingles(float sum, const ShortProducts& p, ptrdiff_t i) {
  for (ptrdiff_t j = 0; j < p.width(); ++j) sum += p.single(i, j);
  return sum;
}

// Narrow valid rows of three channels: a sum of its own, with pairs only in whole groups of four taps.
float addRowSum(float sum, const ShortProducts& p, ptrdiff_t i) {
  float row = 0;
  ptrdiff_t j = 0;
  for (; j < p.width() / 4 * 4; j += 2) row += p.pair(i, j);
  for (; j < p.width(); ++j) row += p.single(i, j);
  return sum + row;
}

// Valid rows of one channel: four partial sums, which take pairs in steps of 8, 4 and 2 taps. Rows of 16 taps or more
// begin with single products up to an image address on 16 bytes.
float addFourLanes(float sum, const ShortProducts& p, ptrdiff_t i) {
  f32x4 lanes{};
  ptrdiff_t j = 0;
  const auto stepTo = [&](ptrdiff_t end) {
    for (; j + 8 <= end; j += 8) {
      const i32x4 pairs = p.fourPairs(i, j);
      lanes += pairs == INT32_MIN ? splat<f32x4>(0x1p31f) : toFloat(pairs);
    }
    for (int step : {4, 2})
      for (; j + step <= end; j += step)
        for (int m = 0; 2 * m < step; ++m) lanes[m] += p.pair(i, j + 2 * m);
    if (j < end) lanes[0] += p.single(i, j++);
  };
  const uint8_t* const first = p.call.image.row(p.y + i) + 2 * p.x;
  const ptrdiff_t bytesAhead = alignedUp(first, 16) - first;
  if (p.width() >= 16 && bytesAhead % 2 == 0)
    while (j < bytesAhead / 2) lanes[0] += p.single(i, j++);
  stepTo(p.width() / 16 * 16);
  stepTo(p.width());
  return sum + ((lanes[0] + lanes[2]) + (lanes[1] + lanes[3]));
}

using AddRow = float (*)(float, const ShortProducts&, ptrdiff_t);

template <AddRow addRow>
float addRows(float sum, const ShortProducts& p, ptrdiff_t begin, ptrdiff_t end) {
  for (ptrdiff_t i = begin; i < end; ++i) sum = addRow(sum, p, i);
  return sum;
}

template <AddRow addRow, Rounding R = Rounding::callers>
void convolveRowByRow(const Convolution& call) {
  const Scaled<int16_t, R> scaled{call.divisorScale()};
  convolvePlainly<int16_t>(call, allResults(call), [&](const ShortProducts& p) {
    return scaled(addRows<addRow>(0, p, p.firstRow(), p.endRow()));
  });
}

// The last valid row of three channels. For the image's last row, its last pixel and the others count as two rows of
// their own, each of which may be narrow.
void redoLastRowOfThree(const Convolution& call, Scaled<int16_t> scaled) {
  const ptrdiff_t width = call.dstSize.width, taps = call.kernel.size.width, last = call.kernel.size.height - 1;
  if (!isNarrowValid(1, taps)) return;
  const ptrdiff_t count = isNarrowValid(width - 1, taps) ? width : 1;
  convolvePlainly<int16_t>(call, {width - count, call.dstSize.height - 1, count, 1}, [&](const ShortProducts& p) {
    return scaled(addRowSum(addRows<addPairs>(0, p, 0, last), p, last));
  });
}

// The last valid row of four channels begins with the image's last row, of which its last pixel takes single products.
void redoLastRowOfFour(const Convolution& call, Scaled<int16_t> scaled, ptrdiff_t count) {
  const ptrdiff_t width = call.dstSize.width, last = call.kernel.size.height - 1;
  convolvePlainly<int16_t>(call, {width - count, call.dstSize.height - 1, count, 1}, [&](const ShortProducts& p) {
    const float begun = p.x == width - 1 ? addSingles(0, p, last) : addPairs(0, p, last);
    return scaled(addRows<addPairs>(begun, p, 0, last));
  });
}

// Two neighbouring taps of -32768 can give the one pair sum that 32 bits don't hold.
bool pairsMayWrap(const Operand& kernel, int channels) {
  for (ptrdiff_t y = 0; y < kernel.size.height; ++y) {
    const auto isLowest = [&](ptrdiff_t k) { return load<int16_t>(kernel.row(y) + 2 * k) == INT16_MIN; };
    for (ptrdiff_t k = channels; k < kernel.size.width * channels; ++k)
      if (isLowest(k) && isLowest(k - channels)) return true;
  }
  return false;
}

}  // namespace

void convolveBytes(const Convolution& call) {
  using P = Products<uint8_t>;
  const auto plainly = [&](auto rule) { convolvePlainly<uint8_t>(call, allResults(call), rule); };
  const Scaled<uint8_t> scaled{call.divisorScale()};
  if (isNarrowFull(call))
    return plainly([&](const P& p) { return roundedHalfUp(static_cast<float>(total<int64_t>(p)) * scaled.scale); });

  const ptrdiff_t width = call.dstSize.width, taps = call.kernel.size.width;
  const int64_t largest = largestTotal(call.kernel, call.channels);
  const bool filtered = call.channels == 1 && call.method == Method::filterValid;
  const bool integerFilter = filtered && taps >= 3 && width >= 16;
  const bool addsFloats = !call.full && (call.channels == 1 ? !integerFilter : isNarrowValid(width, taps));
  if (addsFloats && largest > 1 << 24) return plainly([&](const P& p) { return scaled(total<float>(p)); });

  // Up to 2^24 the product with the reciprocal of a power of two is as exact as the shift.
  if (integerFilter && largest > 1 << 24 && call.divisor > 1 && isPowerOfTwo(call.divisor)) {
    const Shifted shifted{std::countr_zero(static_cast<uint32_t>(call.divisor))};
    if (largest > INT32_MAX) return plainly([&](const P& p) { return shifted(total<int64_t>(p)); });
    return addPairSums<uint8_t>(call, shifted);
  }
  if (largest > INT32_MAX) return plainly([&](const P& p) { return scaled(total<int64_t>(p)); });
  if (filtered) filterValidBytes(call, scaled);
  else addPairSums<uint8_t>(call, scaled);
}

void convolveShorts(const Convolution& call) {
  if (isNarrowFull(call)) return convolveRowByRow<addSingles, Rounding::nearestEven>(call);
  if (!call.full && call.channels == 1) return convolveRowByRow<addFourLanes, Rounding::nearestEven>(call);
  if (!call.full && call.channels == 3 && isNarrowValid(call.dstSize.width, call.kernel.size.width))
    return convolveRowByRow<addRowSum>(call);

  const Scaled<int16_t> scaled{call.divisorScale()};
  const bool lastOfFour = !call.full && call.channels == 4, wraps = pairsMayWrap(call.kernel, call.channels);
  if (wraps) convolveRowByRow<addPairs>(call);
  else addPairSums<int16_t>(call, scaled, lastOfFour ? LastResults::fromBottom : LastResults::fromTop);
  if (lastOfFour) redoLastRowOfFour(call, scaled, wraps ? call.dstSize.width : 1);
  else if (!call.full) redoLastRowOfThree(call, scaled);
}

}  // namespace kuvi::convolution
