// The correlation coefficient without transforms, for valid results of at most 64 in a row. The sums of 8u sources are
// exact and are finished in floats, in a fixed order; those of 32f sources stay in doubles to the end.
#include "filter/convolution/matching.h"
#include "filter/convolution/window_sums.h"
#include "filter/general/integer_sums.h"

namespace kuvi::convolution {
namespace {

constexpr ptrdiff_t mostResults = 64;

// --- The template's mean, and the root of its squared differences from that; a flat template gets a small one.

template <class Real>
struct TemplateStats {
  Real mean, norm;
};

template <class T, class Real>
TemplateStats<Real> statsOf(const Operand& tpl) {
  double sum = 0, squares = 0;
  for (ptrdiff_t y = 0; y < tpl.size.height; ++y)
    for (ptrdiff_t x = 0; x < tpl.size.width; ++x) {
      const double value = load<T>(tpl.row(y) + x * sizeof(T));
      sum += value;
      squares += value * value;
    }
  const double share = 1 / static_cast<double>(area(tpl.size).value());
  const auto norm = static_cast<Real>(std::sqrt(std::max(squares - sum * sum * share, 0.0)));
  const auto leastNorm = static_cast<Real>(std::sqrt(double{epsilon}));
  return {static_cast<Real>(sum * share), epsilon > norm * norm ? leastNorm : norm};
}

// --- The sums of the products of a row's windows with the template, as general::filterRow takes them.

struct AsTheyAre {
  auto operator()(const auto& sums) const { return sums; }
  int32_t operator()(int64_t sum) const { return static_cast<int32_t>(sum); }
};

auto byteProducts(const Match& call, Carver& buffer) {
  const Size size = call.tpl.size;
  const ptrdiff_t count = size.width * size.height;
  int16_t* const taps = buffer.array<int16_t>(count);
  for (ptrdiff_t y = 0; y < size.height; ++y) std::copy_n(call.tpl.row(y), size.width, taps + y * size.width);
  const general::WordSums<uint8_t, int32_t> sums(general::WordTaps(taps), general::TapRange::of(taps, count));
  return general::Finished{{size, call.src.step, 1}, sums, AsTheyAre()};
}

struct FloatProducts {
  static constexpr int longBlock = 16, shortBlock = 4;
  Operand tpl;
  ptrdiff_t srcStep;

  template <int N>
  general::Values<double, N> at(const uint8_t* window) const {
    general::Values<double, N> sums{};
    for (ptrdiff_t y = 0; y < tpl.size.height; ++y)
      for (ptrdiff_t x = 0; x < tpl.size.width; ++x) {
        const double tap = load<float>(tpl.row(y) + 4 * x);
        const auto pixels = load<general::Values<float, N>>(window + y * srcStep + 4 * x);
        if constexpr (N == 1) sums += pixels * tap;
        else sums = sums + doubles(pixels) * tap;
      }
    return sums;
  }
};

// Calls write(destination row, x, sum of products, window's sums, window's spread) for every result.
template <class T, class Sum, class Products, class Write>
void eachWindow(const Match& call, const Products& products, Carver buffer, Write write) {
  // A source that is too wide for the stack has a template of more than half its width, and so is no wider than a
  // tile: the work area that the plan has for the FFT holds its columns.
  double fewColumns[2 * 2 * mostResults];
  const ptrdiff_t columns = call.src.size.width;
  double* const memory = columns <= 2 * mostResults ? fewColumns : buffer.array<double>(2 * columns);
  WindowSums<T, true> windows(call.src, call.tpl.size, std::is_integral_v<T>, memory);
  for (ptrdiff_t y = 0; y < call.dstSize.height; ++y) {
    Sum row[mostResults];
    general::filterRow<T, Sum>(products, call.src.row(y), reinterpret_cast<uint8_t*>(row), call.dstSize.width);
    windows.nextRow(call.dstSize.width,
                    [&](ptrdiff_t x, auto sums, double spread) { write(call.dst.row(y), x, row[x], sums, spread); });
  }
}

void matchFloats(const Match& call) {
  const auto tpl = statsOf<float, double>(call.tpl);
  const auto write = [&](uint8_t* dst, ptrdiff_t x, double products, auto window, double spread) {
    const bool flat = epsilon * tpl.norm > spread;
    const double coefficient = flat ? 0 : (products - tpl.mean * window.sum) / (std::sqrt(spread) * tpl.norm);
    store(dst + 4 * x, static_cast<float>(coefficient));
  };
  eachWindow<float, double>(call, FloatProducts{call.tpl, call.src.step}, Carver(call.buffer), write);
}

void matchBytes(const Match& call) {
  const auto tpl = statsOf<uint8_t, float>(call.tpl);
  const bool toBytes = call.dstType == kuvDataType8u;
  const float share = 1 / static_cast<float>(area(call.tpl.size).value());
  const float floor = toBytes ? epsilon : epsilon * tpl.norm;
  const double scale = std::ldexp(1.0, -std::clamp(call.scaleFactor, -512, 512));

  // In floats a flat window may keep a spread; the exact one tells it.
  const auto write = [&](uint8_t* dst, ptrdiff_t x, int32_t products, auto window, double exactSpread) {
    const auto sum = static_cast<float>(window.sum);
    const float spread = static_cast<float>(window.energy) - (sum * sum) * share;
    const bool flat = exactSpread == 0 || floor > spread;
    const float coefficient = flat ? 0
                                   : (static_cast<float>(products) - tpl.mean * sum) / (std::sqrt(spread) * tpl.norm);
    if (toBytes) dst[x] = static_cast<uint8_t>(std::clamp(coefficient * scale, 0.0, 255.0) + 0.5);
    else store(dst + 4 * x, coefficient);
  };
  Carver buffer(call.buffer);
  const auto products = byteProducts(call, buffer);
  eachWindow<uint8_t, int32_t>(call, products, buffer, write);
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
