// The direct convolution of 8u and 16s images. Nearly all results come from PairSums or the general filter. The few
// whose contract adds or rounds in another way have a plain rule each; most of these show only in sums above 2^24.
#include "convolution/pair_sums.h"
#include "frame/to_integer.h"

namespace kuvi::convolution {
namespace {

// --- Results pixel by pixel, with a channel in each lane.

// The products of one window row for a pixel of the destination, counted as Convolution says.
template <class T, int C>
class ProductRow {
 public:
  const bool inEights;  // whether fourPairs serves: in the valid shape of one channel
  const ptrdiff_t width;
  const uint8_t* const elements;  // the image's pixel in product 0

  ProductRow(const Convolution& call, ptrdiff_t x, ptrdiff_t y, ptrdiff_t i)
      : inEights(C == 1 && !call.full),
        width(call.kernel.size.width),
        elements(call.image.row(call.imageRow(y, i)) + x * bytes),
        taps(call.taps(i) + call.tapColumn(0) * bytes),
        next(call.direction() * bytes),
        begin(call.full ? x + 1 - call.image.size.width : 0),
        end(call.full ? std::min(width, x + 1) : width) {}

  // 0 outside image and kernel.
  i32x4 operator()(ptrdiff_t j) const {
    return j >= begin && j < end ? pixel(elements + j * next) * pixel(taps - j * next) : i32x4{};
  }

  // Four sums of two products, from product j on.
  i32x4 fourPairs(ptrdiff_t j) const {
    const u8x16 reversed = {14, 15, 12, 13, 10, 11, 8, 9, 6, 7, 4, 5, 2, 3, 0, 1};
    return multiplyPairs(eight(elements + j * bytes),
                         as<i16x8>(shuffle(as<u8x16>(eight(taps - (j + 7) * bytes)), reversed)));
  }

 private:
  static constexpr int bytes = C * sizeof(T);

  static i32x4 pixel(const uint8_t* p) { return integers(as<Vec<T>>(loadBytes<bytes>(p)))[0]; }
  static i16x8 eight(const uint8_t* p) {
    if constexpr (sizeof(T) == 1) return widen(loadBytes<8>(p))[0];
    else return load<i16x8>(p);
  }

  const uint8_t* const taps;
  const ptrdiff_t next;  // element; the taps go the other way
  const ptrdiff_t begin, end;
};

template <class T, int C>
struct Window {
  const Convolution& call;
  ptrdiff_t x, y;

  ProductRow<T, C> row(ptrdiff_t i) const { return {call, x, y, i}; }
  // Begins with `sum`, and adds the window rows in the image, or those from `begin` up to `end`.
  auto addRows(auto sum, auto addRow, ptrdiff_t begin, ptrdiff_t end) const {
    for (ptrdiff_t i = begin; i < end; ++i) sum = addRow(sum, row(i));
    return sum;
  }
  auto addRows(auto sum, auto addRow) const {
    return addRows(sum, addRow, call.firstWindowRow(y), call.endWindowRow(y));
  }
};

// Writes rule(window) to every pixel of `part`.
template <class T>
void convolvePlainly(const Convolution& call, Rect part, auto rule) {
  const auto withChannels = [&]<int C>() {
    constexpr int bytes = C * sizeof(T);
    for (ptrdiff_t y = part.y; y < part.y + part.height; ++y)
      for (ptrdiff_t x = part.x; x < part.x + part.width; ++x)
        storeBytes<bytes>(call.dst.row(y) + x * bytes, rule(Window<T, C>{call, x, y}));
  };
  if (call.channels == 1) withChannels.template operator()<1>();
  else if (call.channels == 3) withChannels.template operator()<3>();
  else withChannels.template operator()<4>();
}

template <class T>
void convolvePlainly(const Convolution& call, auto rule) {
  convolvePlainly<T>(call, {0, 0, call.dstSize.width, call.dstSize.height}, rule);
}

// Exact sums of a pixel's channels.
using Doubles = Wide<f64x2, 2>;
f32x4 inFloats(const Doubles& sums) { return narrow(sums[0], sums[1]); }

// What becomes of the sums, in blocks or pixel by pixel: times the divisor's reciprocal, rounded and saturated.
template <class T, Rounding R = Rounding::callers>
struct Scaled {
  float scale;

  template <int K, class V>
  auto operator()(const Wide<V, K>& sums) const {
    return roundedTo<T, R>(floats(sums) * scale);
  }
  Vec<T> operator()(f32x4 pixel) const { return (*this)(Lanes<float, 16 / sizeof(T)>{{pixel}}); }
  Vec<T> operator()(const Doubles& pixel) const { return (*this)(inFloats(pixel)); }
  T operator()(int64_t sum) const { return (*this)(f32x4{static_cast<float>(sum)})[0]; }
};

bool isNarrowFull(const Convolution& call) { return call.full && call.image.size.width < 4; }
bool isNarrowValid(ptrdiff_t results, ptrdiff_t taps) { return results + taps < 12; }

// Apart from its callers, whose other ways need room on the stack as well.
template <class T, class Finish>
[[gnu::noinline]] void addPairSums(const Convolution& call, const Finish& finish) {
  PairSums<T>(call).convolve(finish);
}

// --- 8u.

// Sums divided by 2^shift, with ties to even in every rounding mode. The shift is at least 1.
struct Shifted {
  int shift;

  template <int K>
  auto operator()(const Wide<i32x4, K>& sums) const {
    if (shift <= 8) {
      // A sum that 16 bits don't hold is too large for a byte in any case.
      const auto words = joinRegisters([](i32x4 a, i32x4 b) { return narrow<u16x8>(a, b); }, sums);
      const auto quotient = [this](u16x8 v) { return as<i16x8>(shiftRight(addSaturated(v, belowHalf(v)), shift)); };
      return saturated<uint8_t>(eachRegister(quotient, words));
    }
    // Without a sign there is room for the half above the largest sum.
    const auto quotient = [this](i32x4 v) {
      return as<i32x4>(shiftRight(as<u32x4>(v) + belowHalf(as<u32x4>(v)), shift));
    };
    return saturated<uint8_t>(eachRegister(quotient, sums));
  }
  uint8_t operator()(int64_t v) const {
    return static_cast<uint8_t>(std::min<int64_t>(255, (v + (1 << (shift - 1)) - 1 + (v >> shift & 1)) >> shift));
  }
  u8x16 operator()(const Doubles& pixel) const { return u8x16{(*this)(static_cast<int64_t>(pixel[0][0]))}; }

 private:
  // What lifts more than a half to the next whole number, and a half only to an even one.
  template <class V>
  V belowHalf(V v) const {
    return (shiftRight(v, shift) & 1) + splat<V>((1 << (shift - 1)) - 1);
  }
};

// Sums times the divisor's reciprocal, halves rounded up.
struct HalvesUp {
  float scale;

  template <int K, class V>
  auto operator()(const Wide<V, K>& sums) const {
    const auto rounded = [](f32x4 v) { return truncate(min(max(v, f32x4{}), splat<f32x4>(255)) + 0.5f); };
    return saturated<uint8_t>(eachRegister(rounded, floats(sums) * scale));
  }
  u8x16 operator()(const Doubles& pixel) const { return (*this)(Lanes<float, 16>{{inFloats(pixel)}}); }
};

// Adds the exact sum of a window row. 32 bits hold the products of so many taps.
constexpr auto addExactly = []<int C>(const Doubles& sum, const ProductRow<uint8_t, C>& row) {
  constexpr ptrdiff_t most = 1 << 15;
  Doubles total = sum;
  for (ptrdiff_t j = 0; j < row.width;) {
    const ptrdiff_t end = std::min(j + most, row.width);
    i32x4 products{};
    for (; row.inEights && j + 8 <= end; j += 8) products += row.fourPairs(j);
    if (row.inEights) products = i32x4{products[0] + products[1] + products[2] + products[3]};
    for (; j < end; ++j) products += row(j);
    total = total + toDouble(products);
  }
  return total;
};

// The same as a float.
constexpr auto addInFloats = [](f32x4 sum, const auto& row) { return sum + inFloats(addExactly(Doubles{}, row)); };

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
template <class Finish>
void filterValidBytes(const Convolution& call, const Finish& finish) {
  using namespace filter;
  const Size size = call.kernel.size;
  int16_t* const taps = Carver(call.buffer).array<int16_t>(size.width * size.height);
  for (ptrdiff_t i = 0; i < size.height; ++i)
    std::reverse_copy(call.taps(i), call.taps(i) + size.width, taps + i * size.width);
  const Part<uint8_t> part{call.image.data, call.image.step, call.dst.data, call.dst.step, call.dstSize, 1};
  withSumsIn32Bits<uint8_t>(WordTaps(taps), TapRange::of(taps, size.width * size.height), size.width, 1,
                            [&](auto sums) { filterPart(part, Finished{part.window(size), sums, finish}); });
}

// --- 16s. Each of these adds a window row to a sum of floats.

// Twice 2^30 wraps to the number below all others.
f32x4 pairsAsFloats(i32x4 pairs) { return pairs == INT32_MIN ? splat<f32x4>(0x1p31f) : toFloat(pairs); }
f32x4 pair(const auto& row, ptrdiff_t j) { return pairsAsFloats(as<i32x4>(as<u32x4>(row(j)) + as<u32x4>(row(j + 1)))); }
f32x4 single(const auto& row, ptrdiff_t j) { return toFloat(row(j)); }

constexpr auto addPairs = [](f32x4 sum, const auto& row) {
  for (ptrdiff_t j = 0; j < row.width; j += 2) sum += pair(row, j);
  return sum;
};

constexpr auto addSingles = [](f32x4 sum, const auto& row) {
  for (ptrdiff_t j = 0; j < row.width; ++j) sum += single(row, j);
  return sum;
};

// Narrow valid rows of three channels: a sum of its own, with pairs only in whole groups of four taps.
constexpr auto addRowSum = [](f32x4 sum, const auto& row) {
  f32x4 own{};
  ptrdiff_t j = 0;
  for (; j < row.width / 4 * 4; j += 2) own += pair(row, j);
  for (; j < row.width; ++j) own += single(row, j);
  return sum + own;
};

// Valid rows of one channel: four partial sums, which take pairs in steps of 8, 4 and 2 taps. Rows of 16 taps or more
// begin with single products up to an image address on 16 bytes.
constexpr auto addFourLanes = [](f32x4 sum, const auto& row) {
  f32x4 lanes{};
  ptrdiff_t j = 0;
  const auto stepTo = [&](ptrdiff_t end) {
    for (; j + 8 <= end; j += 8) lanes += pairsAsFloats(row.fourPairs(j));
    for (int step : {4, 2})
      for (; j + step <= end; j += step)
        for (int m = 0; 2 * m < step; ++m) lanes[m] += pair(row, j + 2 * m)[0];
    if (j < end) lanes[0] += single(row, j++)[0];
  };
  const ptrdiff_t bytesAhead = alignedUp(row.elements, 16) - row.elements;
  if (row.width >= 16 && bytesAhead % 2 == 0)
    while (j < bytesAhead / 2) lanes[0] += single(row, j++)[0];
  stepTo(row.width / 16 * 16);
  stepTo(row.width);
  return sum + ((lanes[0] + lanes[2]) + (lanes[1] + lanes[3]));
};

template <Rounding R = Rounding::callers>
void convolveRowByRow(const Convolution& call, auto addRow) {
  const Scaled<int16_t, R> scaled{call.divisorScale()};
  convolvePlainly<int16_t>(call, [&](const auto& window) { return scaled(window.addRows(f32x4{}, addRow)); });
}

// The last valid row of three channels. For the image's last row, its last pixel and the others count as two rows of
// their own, each of which may be narrow.
void redoLastRowOfThree(const Convolution& call, Scaled<int16_t> scaled) {
  const ptrdiff_t width = call.dstSize.width, taps = call.kernel.size.width, last = call.kernel.size.height - 1;
  if (!isNarrowValid(1, taps)) return;
  const ptrdiff_t count = isNarrowValid(width - 1, taps) ? width : 1;
  convolvePlainly<int16_t>(call, {width - count, call.dstSize.height - 1, count, 1}, [&](const auto& window) {
    return scaled(addRowSum(window.addRows(f32x4{}, addPairs, 0, last), window.row(last)));
  });
}

// The last valid row of four channels begins with the image's last row, of which its last pixel takes single products.
void redoLastRowOfFour(const Convolution& call, Scaled<int16_t> scaled, ptrdiff_t count) {
  const ptrdiff_t width = call.dstSize.width, last = call.kernel.size.height - 1;
  convolvePlainly<int16_t>(call, {width - count, call.dstSize.height - 1, count, 1}, [&](const auto& window) {
    const f32x4 begun = window.x == width - 1 ? addSingles(f32x4{}, window.row(last))
                                              : addPairs(f32x4{}, window.row(last));
    return scaled(window.addRows(begun, addPairs, 0, last));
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
  const int64_t largest = largestTotal(call.kernel, call.channels);
  const auto exactly = [&]<class Finish>(const Finish& finish, void (*in32Bits)(const Convolution&, const Finish&)) {
    if (largest <= INT32_MAX) return in32Bits(call, finish);
    convolvePlainly<uint8_t>(call, [&](const auto& window) { return finish(window.addRows(Doubles{}, addExactly)); });
  };
  const Scaled<uint8_t> scaled{call.divisorScale()};
  if (isNarrowFull(call)) return exactly(HalvesUp{scaled.scale}, addPairSums<uint8_t>);

  const ptrdiff_t width = call.dstSize.width, taps = call.kernel.size.width;
  const bool filtered = call.channels == 1 && call.method == Method::filterValid;
  const bool integerFilter = filtered && taps >= 3 && width >= 16;
  const bool addsFloats = !call.full && (call.channels == 1 ? !integerFilter : isNarrowValid(width, taps));
  if (addsFloats && largest > 1 << 24)
    return convolvePlainly<uint8_t>(call,
                                    [&](const auto& window) { return scaled(window.addRows(f32x4{}, addInFloats)); });

  if (integerFilter && call.divisor > 1 && isPowerOfTwo(call.divisor))
    return exactly(Shifted{std::countr_zero(static_cast<uint32_t>(call.divisor))}, filterValidBytes);
  exactly(scaled, filtered ? filterValidBytes<Scaled<uint8_t>> : addPairSums<uint8_t, Scaled<uint8_t>>);
}

void convolveShorts(const Convolution& call) {
  if (isNarrowFull(call)) return convolveRowByRow<Rounding::nearestEven>(call, addSingles);
  if (!call.full && call.channels == 1) return convolveRowByRow<Rounding::nearestEven>(call, addFourLanes);
  if (!call.full && call.channels == 3 && isNarrowValid(call.dstSize.width, call.kernel.size.width))
    return convolveRowByRow(call, addRowSum);

  const Scaled<int16_t> scaled{call.divisorScale()};
  const bool lastOfFour = !call.full && call.channels == 4, wraps = pairsMayWrap(call.kernel, call.channels);
  if (wraps) convolveRowByRow(call, addPairs);
  else addPairSums<int16_t>(call, scaled);
  if (lastOfFour) redoLastRowOfFour(call, scaled, wraps ? call.dstSize.width : 1);
  else if (!call.full) redoLastRowOfThree(call, scaled);
}

}  // namespace kuvi::convolution
