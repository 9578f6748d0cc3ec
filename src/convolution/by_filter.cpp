// The valid convolution of one channel as a call of the general filter: with the kernel reversed, and with the rim of
// the image as a border in memory.
#include "convolution/convolution.h"
#include "kuvi/arith.h"
#include "kuvi/core.h"
#include "kuvi/filter.h"

namespace kuvi::convolution {
namespace {

// Filters with `rows` window rows from `firstRow` on. The buffer gives room for their taps and for the filter.
template <class T>
kuvStatus filterRows(const Convolution& call, ptrdiff_t firstRow, ptrdiff_t rows, Target<uint8_t> dst, Carver buffer) {
  const ptrdiff_t width = call.kernel.size.width;
  float* const taps = buffer.array<float>(width * rows);
  for (ptrdiff_t i = 0; i < rows; ++i)
    for (ptrdiff_t j = 0; j < width; ++j) {
      const float tap = load<T>(call.taps(firstRow + i) + call.tapColumn(j) * sizeof(T));
      taps[i * width + j] = std::is_integral_v<T> ? tap * call.divisorScale() : tap;
    }
  auto* const spec = reinterpret_cast<FilterBorderSpec*>(buffer.bytes(call.filterSpecBytes));
  if (kuvStatus error = kuviFilterBorderInit_32f(taps, asRoi({width, rows}), dataTypeOf<T>, 1, kuvRoundNearestEven,
                                                 spec))
    return error;

  const uint8_t* const anchor = call.image.row(firstRow + (rows - 1) / 2) + (width - 1) / 2 * sizeof(T);
  const auto run = [&](auto filter) {
    return filter(reinterpret_cast<const T*>(anchor), static_cast<int32_t>(call.image.step),
                  reinterpret_cast<T*>(dst.data), static_cast<int32_t>(dst.step), asRoi(call.dstSize), kuvBorderInMem,
                  nullptr, spec, buffer.bytes(0));
  };
  if constexpr (std::is_integral_v<T>) return run(kuviFilterBorder_16s_C1R);
  else return run(kuviFilterBorder_32f_C1R);
}

}  // namespace

template <class T>
kuvStatus convolveByFilter(const Convolution& call) {
  return filterRows<T>(call, 0, call.kernel.size.height, call.dst, Carver(call.buffer));
}
template kuvStatus convolveByFilter<int16_t>(const Convolution&);
template kuvStatus convolveByFilter<float>(const Convolution&);

kuvStatus convolveByRowFilters(const Convolution& call) {
  const kuviSize roi = asRoi(call.dstSize);
  const auto planeStep = static_cast<int32_t>(roundedUp(4 * roi.width, cacheLine));
  const auto dstStep = static_cast<int32_t>(call.dst.step);
  Carver buffer(call.buffer);
  float* const plane = buffer.array<float>(planeStep / 4 * roi.height);
  float* const dst = reinterpret_cast<float*>(call.dst.data);

  kuviSet_32f_C1R(0, dst, dstStep, roi);
  for (ptrdiff_t i = 0; i < call.kernel.size.height; ++i) {
    if (kuvStatus error = filterRows<float>(call, i, 1, {plane, planeStep}, buffer)) return error;
    kuviAdd_32f_C1R(plane, planeStep, dst, dstStep, dst, dstStep, roi);
  }
  return kuvStatusOk;
}

}  // namespace kuvi::convolution
