// The size query and the Init of the filter resize: a windowed sinc of three lobes, stretched where an axis shrinks, as
// whole weights for each phase. The steps in floats stand as results need them.
#include <cmath>
#include <numbers>
#include <numeric>
#include <span>

#include "frame/float_control.h"
#include "resize/filter_state.h"

namespace kuvi::resize {
namespace {

ResizeFilterAxis filterAxis(ptrdiff_t srcLen, ptrdiff_t dstLen) {
  const NearestScope scope;
  const ptrdiff_t periods = std::gcd(srcLen, dstLen), p = srcLen / periods, q = dstLen / periods;
  const ptrdiff_t radius = p <= q ? 3 : static_cast<ptrdiff_t>(static_cast<float>(p) * 3 / static_cast<float>(q));
  return {srcLen, dstLen, p, q, radius, 0, 0, 0, 0};
}

// The interface's formula. The tables need less than its first part; the last image has room for the strip of 16 rows
// that the call transposes, and those before it for all rows between the passes.
ByteCount stateBytes(const ResizeFilterAxis& x, const ResizeFilterAxis& y) {
  const auto tables = [](const ResizeFilterAxis& axis) {
    return 2 * ((4 * axis.taps() + 15) * axis.dstPeriod / 16 * 16) + 704 * axis.dstPeriod;
  };
  const auto up16 = [](ptrdiff_t n) { return ByteCount(roundedUp(n, 16)); };
  return 400 + tables(x) + tables(y) + (up16(x.srcLen + 2 * x.radius + 2) + up16(x.srcLen)) * y.dstLen +
         up16(y.srcLen + 2 * y.radius + 2) * up16(x.srcLen);
}

// --- The kernel.

// Where the phases lie in the source. The Hann kind adds step to step, unless that carries a phase further than half a
// pixel from its place.
class PhaseCoordinates {
 public:
  PhaseCoordinates(const ResizeFilterAxis& axis, kuviResizeFilterType filter)
      : step(static_cast<float>(axis.srcPeriod) / static_cast<float>(axis.dstPeriod)),
        start(static_cast<float>(axis.srcPeriod) / (static_cast<float>(axis.dstPeriod) * 2) - 0.5f),
        running(filter == kuvResizeFilterHann) {
    float trial = start;
    for (ptrdiff_t k = 0; running && k < axis.dstPeriod; ++k, trial += step)
      running = std::abs(trial - afresh(k)) <= 0.5f;
  }

  // Of phase k, given that of the phase before.
  float of(ptrdiff_t k, float previous) const { return running && k > 0 ? previous + step : afresh(k); }

 private:
  float afresh(ptrdiff_t k) const { return static_cast<float>(k) * step + start; }

  const float step, start;
  bool running;
};

float kernel(kuviResizeFilterType filter, float angle) {
  if (std::abs(angle) < 1e-7) return 1;
  const double a = angle, third = angle / 3;
  if (filter == kuvResizeFilterHann) return static_cast<float>(std::sin(a) * 0.5 * (std::cos(third) + 1) / a);
  return static_cast<float>(std::sin(a) / a * (std::sin(third) / third));
}

// A phase that lies on a source pixel is exact; any other has no use for its first tap.
struct KernelRow {
  std::span<float> values;
  bool exact;
};

KernelRow kernelRow(const ResizeFilterAxis& axis, kuviResizeFilterType filter, float coordinate, float base,
                    float* values) {
  const float shrink = axis.srcLen > axis.dstLen
                           ? static_cast<float>(axis.dstPeriod) / static_cast<float>(axis.srcPeriod)
                           : 1;
  for (ptrdiff_t t = 0; t < axis.taps(); ++t) {
    const float distance = static_cast<float>(t - axis.radius) - coordinate + base;
    values[t] = kernel(filter, static_cast<float>(distance * std::numbers::pi) * shrink);
  }
  const bool exact = std::abs(coordinate - base) <= 1e-7;
  if (!exact) values[0] = 0;
  return {{values, static_cast<size_t>(axis.taps())}, exact};
}

// --- Whole weights.

// Which of the first `candidates` taps takes a unit. The key is not the error that the unit leaves, but it decides
// results.
size_t tapForUnit(std::span<const float> values, std::span<const int16_t> weights, size_t candidates, int unit) {
  const auto key = [&](size_t t) {
    const float changed = static_cast<float>(weights[t] + unit), difference = values[t] - changed;
    return difference >= 0 ? difference : -(values[t] + changed);
  };
  size_t best = 0;
  for (size_t t = 1; t < candidates; ++t)
    if (key(t) < key(best)) best = t;
  return best;
}

// Weights that add up to `scale`, and stay symmetric if they are. An exact phase that isn't symmetric is only rounded.
void quantize(const KernelRow& row, int scale, std::span<int16_t> all) {
  const float sum = std::accumulate(row.values.begin(), row.values.end(), 0.f);
  int deficit = scale;
  for (size_t t = 0; t < all.size(); ++t) {
    const float v = row.values[t] * static_cast<float>(scale) / sum;
    all[t] = static_cast<int16_t>(std::copysign(std::abs(v) + 0.5, v));
    deficit -= all[t];
  }

  const auto values = row.values.subspan(row.exact ? 0 : 1);
  const auto weights = all.subspan(row.exact ? 0 : 1);
  const bool symmetric = std::equal(weights.begin(), weights.end(), weights.rbegin());
  if (row.exact && !symmetric) return;
  const int unit = deficit > 0 ? 1 : -1;
  const auto giveUnit = [&](size_t t) {
    weights[t] = static_cast<int16_t>(weights[t] + unit);
    deficit -= unit;
  };
  if (row.exact && deficit % 2 != 0) giveUnit(weights.size() / 2);
  while (deficit != 0) {
    const size_t t = tapForUnit(values, weights, symmetric ? weights.size() / 2 : weights.size(), unit);
    giveUnit(t);
    if (symmetric) giveUnit(weights.size() - 1 - t);
  }
}

// At some common ratios the first columns of a row have weights in 256ths: as many as whole steps of a few periods
// make.
ptrdiff_t coarseColumns(const ResizeFilterAxis& axis) {
  struct Ratio {
    int shorter, longer, enlarging, reducing;  // the last two are periods in a step
  };
  constexpr Ratio ratios[] = {{1, 2, 8, 8},  {1, 3, 4, 4}, {1, 4, 4, 4},  {1, 5, 2, 4},  {2, 3, 4, 4},  {2, 5, 2, 4},
                              {3, 4, 4, 4},  {3, 5, 2, 4}, {3, 8, 2, 2},  {4, 5, 2, 4},  {4, 9, 1, 2},  {5, 6, 2, 2},
                              {7, 10, 1, 1}, {8, 9, 1, 2}, {8, 15, 1, 1}, {9, 16, 1, 1}, {10, 11, 1, 1}};
  const ptrdiff_t p = axis.srcPeriod, q = axis.dstPeriod;
  for (const Ratio& ratio : ratios) {
    if (ratio.shorter != std::min(p, q) || ratio.longer != std::max(p, q)) continue;
    const ptrdiff_t step = q * (p < q ? ratio.enlarging : ratio.reducing);
    return axis.dstLen / step * step;
  }
  return 0;
}

void fillAxis(ResizeFilterAxis& axis, kuviResizeFilterType filter, uint8_t* state, Carver& carver) {
  const ptrdiff_t p = axis.srcPeriod, q = axis.dstPeriod, entries = axis.taps() + 1;
  int32_t* const bases = carver.array<int32_t>(q);
  int16_t* const weights = carver.array<int16_t>(q * entries);
  int16_t* const coarse = carver.array<int16_t>(axis.coarseCount > 0 ? q * entries : 0);
  float* const values = Carver(carver).array<float>(axis.taps());
  axis.baseIndex = reinterpret_cast<uint8_t*>(bases) - state;
  axis.weights = reinterpret_cast<uint8_t*>(weights) - state;
  axis.coarseWeights = reinterpret_cast<uint8_t*>(coarse) - state;

  const PhaseCoordinates coordinates(axis, filter);
  float coordinate = 0;
  for (ptrdiff_t k = 0; k < q; ++k) {
    const float base = std::floor(static_cast<float>((2 * k + 1) * p - q) / (static_cast<float>(q) * 2));
    bases[k] = static_cast<int32_t>(base);
    coordinate = coordinates.of(k, coordinate);
    const KernelRow row = kernelRow(axis, filter, coordinate, base, values);
    const auto fill = [&](int16_t* table, int scale) {
      const std::span<int16_t> phase(table + k * entries, entries);
      phase[0] = 0;
      quantize(row, scale, phase.subspan(1));
      for (int16_t& weight : phase) weight = static_cast<int16_t>(weight * (512 / scale));
    };
    fill(weights, 512);
    if (axis.coarseCount > 0) fill(coarse, 256);
  }
}

kuvStatus sizesAndKind(Size src, Size dst, kuviResizeFilterType filter) {
  const bool known = filter == kuvResizeFilterHann || filter == kuvResizeFilterLanczos;
  return firstError(size(src), size(dst), require(known, kuvStatusBadMode));
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

kuvStatus kuviResizeFilterGetSize_8u_C1R(kuviSize srcSize, kuviSize dstSize, kuviResizeFilterType filter,
                                         int32_t* pSize) {
  if (kuvStatus error = firstError(sizesAndKind(srcSize, dstSize, filter), pointers(pSize))) return error;
  return report(stateBytes(filterAxis(srcSize.width, dstSize.width), filterAxis(srcSize.height, dstSize.height)),
                pSize);
}

kuvStatus kuviResizeFilterInit_8u_C1R(ResizeFilterState* pState, kuviSize srcSize, kuviSize dstSize,
                                      kuviResizeFilterType filter) {
  if (kuvStatus error = firstError(pointers(pState), sizesAndKind(srcSize, dstSize, filter))) return error;
  FilterHeader header = {filter == kuvResizeFilterHann ? kuvSpecIdResizeFilter0 : kuvSpecIdResizeFilter1,
                         filterAxis(srcSize.height, dstSize.height), filterAxis(srcSize.width, dstSize.width), 0};
  if (!stateBytes(header.horizontal, header.vertical).fits()) return kuvStatusSizeTooLarge;
  header.horizontal.coarseCount = coarseColumns(header.horizontal);

  uint8_t* const state = specAtPointer(pState);
  Carver carver(state + sizeof header);
  fillAxis(header.vertical, filter, state, carver);
  fillAxis(header.horizontal, filter, state, carver);
  header.work = carver.bytes(0, 16) - state;
  store(state, header);
  return kuvStatusOk;
}
