// The correlation coefficient without transforms, for valid results of at most 64 in a row. Sums are doubles. Those of
// 8u sources are exact, and so is what remains of them in bright windows of little contrast.
#include "convolution/matching.h"
#include "convolution/window_sums.h"

namespace kuvi::convolution {
namespace {

constexpr ptrdiff_t mostResults = 64;

// The template's own sums, in the form of a window's.
template <class T>
auto sumsOf(const Operand& tpl) {
  typename WindowSums<T, true>::Sums s{0, 0};
  for (ptrdiff_t y = 0; y < tpl.size.height; ++y)
    for (ptrdiff_t x = 0; x < tpl.size.width; ++x) {
      const double value = load<T>(tpl.row(y) + x * sizeof(T));
      s.sum += value;
      s.energy += value * value;
    }
  return s;
}

// --- The sums of the products of some rows' windows with the template.
//
// Of floats, each result adds its products one after the other, in a lane of its own. Those of bytes are exact, so
// eight taps go side by side. Pixels and taps are widened part by part, once for all results; there no row's end needs
// care.

template <class T>
class Products {
 public:
  static constexpr ptrdiff_t mostRows = 6;

  explicit Products(const Match& match) : call(match) {}

  // For the results of `rows` rows from `top` on.
  void add(ptrdiff_t top, ptrdiff_t rows) {
    const Operand& tpl = call.tpl;
    std::memset(sums, 0, sizeof sums);
    for (ptrdiff_t y = 0; y < tpl.size.height; y += part.height)
      for (ptrdiff_t x = 0; x < tpl.size.width; x += part.width) {
        const Size taken{std::min(part.width, tpl.size.width - x), std::min(part.height, tpl.size.height - y)};
        for (ptrdiff_t i = 0; i < taken.height; ++i) {
          widen(tpl.row(y + i) + x * sizeof(T), taken.width, taps + i * tapPitch);
          std::fill_n(taps + i * tapPitch + taken.width, eight, Wide());
        }
        for (ptrdiff_t i = 0; i < rows + taken.height - 1; ++i)
          widen(call.src.row(top + y + i) + x * sizeof(T), taken.width + call.dstSize.width - 1, pixels + i * pitch);
        addPart(taken, rows);
      }
  }
  auto operator()(ptrdiff_t row, ptrdiff_t x) const { return sums[row][x]; }

 private:
  using Wide = std::conditional_t<std::is_integral_v<T>, int16_t, double>;
  using Sum = std::conditional_t<std::is_integral_v<T>, int32_t, double>;
  static constexpr ptrdiff_t eight = 8, mostPixels = 2000, mostTaps = 768;
  // So many results are computed at once: runs below each other, or behind each other where that takes fewer turns.
  static constexpr ptrdiff_t runs = mostRows, run = 4;

  static void widen(const uint8_t* __restrict from, ptrdiff_t count, Wide* __restrict to) {
    for (ptrdiff_t i = 0; i < count; ++i) to[i] = load<T>(from + i * sizeof(T));
  }

  // As much of the template as there is room for: whole rows, or a piece of one, since floats are added row by row.
  static Size partOf(Size tpl) {
    constexpr ptrdiff_t widest = 128;
    if (tpl.width > widest) return {widest, 1};
    return {tpl.width,
            std::min(mostPixels / (tpl.width + mostResults + eight) - (runs - 1), mostTaps / (tpl.width + eight))};
  }

  void addPart(Size taken, ptrdiff_t rows) {
    const auto turns = [this](ptrdiff_t length) { return (call.dstSize.width + length - 1) / length; };
    const bool below = turns(run) <= rows * turns(runs * run);
    const ptrdiff_t pixelStep = (below ? pitch : run) * sizeof(Wide);
    const ptrdiff_t sumStep = below ? sizeof sums[0] : run * sizeof(Sum);
    for (ptrdiff_t r = 0; r < (below ? 1 : rows); ++r)
      for (ptrdiff_t x = 0; x < call.dstSize.width; x += below ? run : runs * run)
        addRuns(taken, {pixels + r * pitch + x, pixelStep}, {&sums[r][x], sumStep});
  }

  // The steps lead from run to run.
  void addRuns(Size taken, Source<Wide> first, Target<Sum> results) const;

  const Match& call;
  const Size part = partOf(call.tpl.size);
  const ptrdiff_t tapPitch = part.width + eight, pitch = part.width + mostResults + eight;
  Wide taps[mostTaps], pixels[mostPixels] = {};
  Sum sums[mostRows][mostResults + eight];
};

template <>
[[gnu::noinline]] void Products<float>::addRuns(Size taken, Source<double> first, Target<double> results) const {
  f64x2 totals[runs][2];
  for (int r = 0; r < runs; ++r)
    for (int k = 0; k < 2; ++k) totals[r][k] = load<f64x2>(results.row(r) + 16 * k);
  for (ptrdiff_t y = 0; y < taken.height; ++y) {
    Source<double> pixel(first.data + y * pitch * sizeof(double), first.step);
    for (ptrdiff_t x = 0; x < taken.width; ++x, pixel.data += sizeof(double)) {
      asm("" : "+r"(pixel.data));  // or the compiler would keep pixels for the next tap, more than it has registers
      const f64x2 tap = splat<f64x2>(taps[y * tapPitch + x]);
#pragma GCC unroll 6
      for (int r = 0; r < runs; ++r)
        for (int k = 0; k < 2; ++k) totals[r][k] += load<f64x2>(pixel.row(r) + 16 * k) * tap;
    }
  }
  for (int r = 0; r < runs; ++r)
    for (int k = 0; k < 2; ++k) store(results.row(r) + 16 * k, totals[r][k]);
}

template <>
[[gnu::noinline]] void Products<uint8_t>::addRuns(Size taken, Source<int16_t> first, Target<int32_t> results) const {
  constexpr int atOnce = 3;  // runs whose sums the registers hold
  for (int done = 0; done < runs; done += atOnce) {
    i32x4 totals[atOnce][run] = {};
    for (ptrdiff_t y = 0; y < taken.height; ++y) {
      Source<int16_t> pixel(first.row(done) + y * pitch * sizeof(int16_t), first.step);
      for (ptrdiff_t x = 0; x < taken.width; x += eight, pixel.data += 16) {
        asm("" : "+r"(pixel.data));
        const i16x8 eightTaps = load<i16x8>(reinterpret_cast<const uint8_t*>(taps + y * tapPitch + x));
#pragma GCC unroll 3
        for (int r = 0; r < atOnce; ++r)
          for (int k = 0; k < run; ++k) totals[r][k] += multiplyPairs(load<i16x8>(pixel.row(r) + 2 * k), eightTaps);
      }
    }
    // Applied twice, it adds up the lanes of each of four registers.
    const auto addPairs = [](i32x4 a, i32x4 b) {
      return __builtin_shufflevector(a, b, 0, 2, 4, 6) + __builtin_shufflevector(a, b, 1, 3, 5, 7);
    };
    for (int r = 0; r < atOnce; ++r) {
      const auto& t = totals[r];
      uint8_t* const result = results.row(done + r);
      store(result, load<i32x4>(result) + addPairs(addPairs(t[0], t[1]), addPairs(t[2], t[3])));
    }
  }
}

// Calls write(destination row, x, sum of products, window's sums, window's spread) for every result.
template <class T, class Write>
void eachWindow(const Match& call, Write write) {
  // A source that is too wide for the stack has a template of more than half its width, and so is no wider than a
  // tile: the work area that the plan has for the FFT holds its columns.
  double fewColumns[2 * 2 * mostResults];
  const ptrdiff_t columns = call.src.size.width;
  double* const memory = columns <= 2 * mostResults ? fewColumns : Carver(call.buffer).array<double>(2 * columns);
  WindowSums<T, true> windows(call.src, call.tpl.size, std::is_integral_v<T>, memory);
  Products<T> products(call);
  for (ptrdiff_t top = 0, rows; top < call.dstSize.height; top += rows) {
    rows = std::min(Products<T>::mostRows, call.dstSize.height - top);
    products.add(top, rows);
    for (ptrdiff_t r = 0; r < rows; ++r)
      windows.nextRow(call.dstSize.width, [&](ptrdiff_t x, auto sums, double spread) {
        write(call.dst.row(top + r), x, products(r, x), sums, spread);
      });
  }
}

void matchFloats(const Match& call) {
  const auto tpl = sumsOf<float>(call.tpl);
  const double mean = tpl.sum / static_cast<double>(area(call.tpl.size).value());
  // A flat template gets a small norm, yet a larger one than rounding may leave of its squares.
  const double norm = std::sqrt(std::max({tpl.energy - tpl.sum * mean, tpl.energy * 0x1p-40, 0x1p-46}));
  eachWindow<float>(call, [&](uint8_t* dst, ptrdiff_t x, double products, auto window, double windowSpread) {
    const bool flat = epsilon * norm > windowSpread;
    const double coefficient = flat ? 0 : (products - mean * window.sum) / (std::sqrt(windowSpread) * norm);
    store(dst + 4 * x, static_cast<float>(coefficient));
  });
}

// With every sum multiplied by the number of pixels, all differences are exact.
void matchBytes(const Match& call) {
  const auto tpl = sumsOf<uint8_t>(call.tpl);
  const auto pixels = static_cast<double>(area(call.tpl.size).value());
  const double spread = pixels * tpl.energy - tpl.sum * tpl.sum;
  const bool toBytes = call.dstType == kuvDataType8u;
  const double scale = std::ldexp(1.0, -std::clamp(call.scaleFactor, -512, 512));
  eachWindow<uint8_t>(call, [&](uint8_t* dst, ptrdiff_t x, int32_t products, auto window, double) {
    const double spreads = spread * (pixels * window.energy - window.sum * window.sum);
    const double coefficient = spreads == 0 ? 0 : (pixels * products - tpl.sum * window.sum) / std::sqrt(spreads);
    if (toBytes) dst[x] = static_cast<uint8_t>(std::clamp(coefficient * scale, 0.0, 255.0) + 0.5);
    else store(dst + 4 * x, static_cast<float>(coefficient));
  });
}

}  // namespace

bool isMatchedDirectly(const Match& call) {
  const Algorithm algorithm = call.algorithm;
  if (algorithm.normalisation != kuvConvNormCoefficient || algorithm.shape != kuvConvValid) return false;
  if (algorithm.method == kuvConvFFT || call.srcType == kuvDataType16u) return false;
  // The sums of larger 8u templates might not fit 32 bits.
  if (area(call.tpl.size) >= 32512) return false;
  const ptrdiff_t width = call.dstSize.width;
  return width <= 27 || (width <= mostResults && (call.tpl.size.width <= 10 || call.src.size.width <= 44));
}

void matchDirectly(const Match& call) { (call.srcType == kuvDataType32f ? matchFloats : matchBytes)(call); }

}  // namespace kuvi::convolution
