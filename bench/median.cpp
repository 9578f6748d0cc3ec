// Medians beside a copy of the same bytes, and large ones also beside a plain loop that selects in each window.
#include <algorithm>
#include <cmath>

#include "per_window.h"

namespace {

// Times median filters beside a copy, beside plain selection, and on a picture with NaNs beside
// the same one without. selectEachWindow gathers each window with its coordinates clamped to the
// picture, which is what a replicated border means, and keeps the middle value. The table passes
// it to bordered as an optional yardstick, and bordered then uses 32 rows instead of 1080. The
// side must be odd, or the loops would gather more values than the vector holds.
template <class T>
void selectEachWindow(const Images<T>& images, kuviSize size, int side) {
  std::vector<T> values(side * side);
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x) {
      T* next = values.data();
      // Division truncates toward zero, so a side of 7 runs from -3 to 3.
      for (int dy = -side / 2; dy <= side / 2; ++dy) {
        const T* row = images.src.pixels + std::clamp(y + dy, 0, size.height - 1) * size.width;
        for (int dx = -side / 2; dx <= side / 2; ++dx) *next++ = row[std::clamp(x + dx, 0, size.width - 1)];
      }
      // Only the middle has to be in its sorted place: of 49 values, that is index 24, with 24 on
      // either side.
      std::nth_element(values.begin(), values.begin() + values.size() / 2, values.end());
      images.dst.pixels[y * size.width + x] = values[values.size() / 2];
    }
  }
}

// The median of floats, with a yardstick of the same picture without a NaN: where windows hold one, other rules apply.
void medianAmongNans(benchmark::State& state) {
  const int side = static_cast<int>(state.range(0));
  const kuviSize size{640, 48}, mask{side, side};
  // The noise generator starts from the same default seed, so both pictures are equal until the
  // holes are made.
  const Images<float> clean(size, 1), holed(size, 1);
  // The width is no multiple of 100, so the holes shift from row to row. They fall in every
  // twentieth column, five rows apart.
  for (int i = 0; i < size.width * size.height; i += 100) holed.src.pixels[i] = NAN;
  int32_t bytes = 0;
  kuviFilterMedianBorderGetBufferSize(size, mask, kuvDataType32f, 1, &bytes);
  std::vector<uint8_t> buffer(bytes);
  // Gives a call bound to one picture. Both calls share the work buffer, mask and size, so only
  // the pixels differ.
  const auto filter = [&](const Images<float>& images) {
    return [&] {
      kuviFilterMedianBorder_32f_C1R(images.src.pixels, images.src.step, images.dst.pixels, images.dst.step, size, mask,
                                     kuvBorderReplicate, 0, buffer.data());
    };
  };
  compare(state, filter(holed), filter(clean));
  state.SetItemsProcessed(state.iterations() * size.width * size.height);
}
// Each Arg arrives as state.range(0). Away from the edges, a window of 3 or 5 holds one NaN at
// most and one of 15 up to three.
BENCHMARK(medianAmongNans)->Name("kuviFilterMedianBorder_32f_C1R among NaNs")->ArgName("mask")->Arg(3)->Arg(5)->Arg(15);

const bool table = [] {
  const Query median = kuviFilterMedianBorderGetBufferSize;
  bordered("kuviFilterMedianBorder_8u_C1R", kuviFilterMedianBorder_8u_C1R, median, kuvDataType8u, 1,
           {3, 5, 7, 9, 11, 17, 101});
  bordered("kuviFilterMedianBorder_8u_C3R", kuviFilterMedianBorder_8u_C3R, median, kuvDataType8u, 3, {3, 5, 17});
  bordered("kuviFilterMedianBorder_32f_C1R", kuviFilterMedianBorder_32f_C1R, median, kuvDataType32f, 1, {3, 5});
  bordered("kuviFilterMedianBorder_8u_C1R beside selection", kuviFilterMedianBorder_8u_C1R, median, kuvDataType8u, 1,
           {7}, selectEachWindow<uint8_t>);
  bordered("kuviFilterMedianBorder_16u_C1R beside selection", kuviFilterMedianBorder_16u_C1R, median, kuvDataType16u, 1,
           {7}, selectEachWindow<uint16_t>);
  bordered("kuviFilterMedianBorder_32f_C1R beside selection", kuviFilterMedianBorder_32f_C1R, median, kuvDataType32f, 1,
           {7}, selectEachWindow<float>);

  // A 5x5 mask reaches two pixels out, which is just the margin that unbordered leaves around its
  // region.
  unbordered<uint8_t, int32_t>("kuviFilterMedianCross_8u_C1R 5x5", kuviFilterMedianCross_8u_C1R, 1, 55);
  unbordered<uint8_t, int32_t>("kuviFilterMedianWeightedCenter3x3_8u_C1R 3", kuviFilterMedianWeightedCenter3x3_8u_C1R,
                               1, 3);
  unbordered<uint8_t, int32_t>("kuviFilterMedianColor_8u_C3R 3x3", kuviFilterMedianColor_8u_C3R, 3, 33);
  unbordered<uint8_t, int32_t>("kuviFilterMedianColor_8u_C3R 5x5", kuviFilterMedianColor_8u_C3R, 3, 55);
  unbordered<float, int32_t>("kuviFilterMedianColor_32f_C3R 3x3", kuviFilterMedianColor_32f_C3R, 3, 33);
  return true;
}();

}  // namespace
