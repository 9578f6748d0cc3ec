// Where the points of a bilinear warp meet its sampler: rows of a destination, drawn in pieces.
#pragma once

#include <optional>

#include "geometry/polygon.h"
#include "remap/sampler.h"
#include "warp_bilinear/row_points.h"

namespace kuvi::remap {

struct Canvas {
  SampledImage source;
  Target<uint8_t> destination;  // pixel (0, 0)
  Sampler sampler;
  std::optional<Sampler> endOfRow = {};  // for a row's last pixel, where that has a rule of its own

  uint8_t* pixel(int64_t x, int64_t y) const { return destination.row(y) + x * sampler.format.pixelBytes(); }

  // Columns `first` to `last` of row y. A sampler that takes doubles needs points that are.
  template <class RowPoints>
  void drawRow(RowPoints points, int64_t first, int64_t last, int64_t y) const {
    if constexpr (std::is_same_v<decltype(points.next()), FourPoints<f64x4>>)
      if (sampler.takesDoubles) return drawRowIn<double>(points, first, last, y);
    drawRowIn<float>(points, first, last, y);
  }

 private:
  template <class F, class RowPoints>
  void drawRowIn(RowPoints points, int64_t first, int64_t last, int64_t y) const {
    constexpr int piece = 512;
    alignas(16) uint8_t xs[piece * sizeof(F)], ys[piece * sizeof(F)];
    const auto inPrecision = [](const auto& v) {
      if constexpr (std::is_same_v<F, float>) return toFloat(v);
      else return v;
    };
    for (int64_t x = first; x <= last; x += piece) {
      const int64_t count = std::min<int64_t>(piece, last + 1 - x);
      for (int64_t i = 0; i < count; i += 4) {
        const auto four = points.next();
        store(xs + i * sizeof(F), inPrecision(four.x));
        store(ys + i * sizeof(F), inPrecision(four.y));
      }
      sample(sampler, source, {xs, ys}, count, pixel(x, y));
      if (endOfRow && x + count > last)
        sample(*endOfRow, source, {xs + (count - 1) * sizeof(F), ys + (count - 1) * sizeof(F)}, 1, pixel(last, y));
    }
  }
};

}  // namespace kuvi::remap
