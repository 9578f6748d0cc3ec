// The exports of super-sampling behind one face, and the exact mean that they stand for.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "kuvi.h"
#include "support/guarded.h"

// Left undefined, so a pixel type without an EXPORTS line does not compile.
template <class T>
struct Exports;

// The index is the number of channels less one. The null entry keeps the place of two channels and
// must not be called.
#define LAYOUTS(N, L) \
  {kuviResizeSuper_##N##_C1R##L, nullptr, kuviResizeSuper_##N##_C3R##L, kuviResizeSuper_##N##_C4R##L}
// The arrays take their element type from the one-channel function, so a layout with another
// signature would not compile. An empty second argument to LAYOUTS gives the names without a
// suffix.
#define EXPORTS(T, N)                                                                      \
  template <>                                                                              \
  struct Exports<T> {                                                                      \
    static constexpr kuviDataType type = kuvDataType##N;                                   \
    static inline const auto init = kuviResizeSuperInit_##N;                               \
    static inline const auto shiftInit = kuviResizeSuperShiftInit_##N;                     \
    static inline decltype(&kuviResizeSuper_##N##_C1R) const call[] = LAYOUTS(N, );        \
    static inline decltype(&kuviResizeSuper_##N##_C1R_L) const callL[] = LAYOUTS(N, _L);   \
  };
EXPORTS(uint8_t, 8u)
EXPORTS(uint16_t, 16u)
EXPORTS(int16_t, 16s)
EXPORTS(float, 32f)
#undef EXPORTS
#undef LAYOUTS

struct Shift {
  // Measured in destination pixels, positive to the right and down: exactMean() subtracts the
  // shift before it scales to the source.
  double x = 0, y = 0;
  bool smooth = false;
};

// A copy of a rectangle of an image, next to an unreadable page.
template <class T>
struct Cutout : TestImage<T> {
  // `r` counts pixels, not elements, and must lie within `whole`, since nothing is clipped here.
  Cutout(const TestImage<T>& whole, kuviRect r, Guard guard = Guard::last)
      : TestImage<T>(r.width, r.height, whole.channels, 2 * sizeof(T), 1, guard) {
    // Rows are copied one by one because the two images may have different steps.
    for (int y = 0; y < r.height; ++y)
      std::memcpy(this->at(0, y), whole.at(r.x, r.y + y), r.width * whole.channels * sizeof(T));
  }
};

template <class T, class Value>
void fillWith(TestImage<T>& image, Value value) {
  for (int y = 0; y < image.height; ++y)
    for (int k = 0; k < image.width * image.channels; ++k) image.set(k, y, static_cast<T>(value(k, y)));
  image.remember();
}

// A specification in a block of exactly its size. `wide` chooses the _L forms.
template <class T>
class Reducer {
 public:
  // The block must have its size before an Init can write to it. specBytes() is static, as it runs
  // while the members are still being set up.
  Reducer(kuviSize src, kuviSize dst, std::optional<Shift> shift = {}, bool wideForm = false)
      : wide(wideForm), block(specBytes(src, dst)) {
    // EXPECT and not ASSERT, because a failed ASSERT returns from its function and does not
    // compile in a constructor.
    EXPECT_EQ(shift  ? Exports<T>::shiftInit(src, dst, shift->x, shift->y, kuvBorderTransparent, nullptr, shift->smooth,
                                             1, spec())
              : wide ? kuviResizeSuperInit_L({src.width, src.height}, {dst.width, dst.height}, Exports<T>::type, spec())
                     : Exports<T>::init(src, dst, spec()),
              0);
  }

  ResizeSpec* spec() const { return block.as<ResizeSpec>(); }

  // Fills `dst` as the tile at `offset`. The call sees only the tile's source region, and a buffer of exactly its size.
  kuvStatus run(const TestImage<T>& src, TestImage<T>& dst, kuviPoint offset = {}, Guard guard = Guard::last) const {
    const int c = dst.channels;
    if (wide) {
      const kuviPointL at{offset.x, offset.y};
      kuviPointL from{};
      kuviSizeL size{dst.width, dst.height}, extent{};
      int64_t bytes = 0;
      // The statuses of the queries are left aside: a trimmed tile brings a warning from them too,
      // and the caller judges the status of the resize itself.
      kuviResizeGetSrcRoi_L(spec(), at, size, &from, &extent);
      kuviResizeGetBufferSize_L(spec(), size, c, &bytes);
      const Cutout<T> region(src, {int(from.x), int(from.y), int(extent.width), int(extent.height)}, guard);
      // The source pointer is the region's first pixel, while `at` still counts from the whole
      // destination's corner. The buffer is a temporary that lives until the call has returned.
      return Exports<T>::callL[c - 1](region.data(), region.step(), dst.data(), dst.step(), at, size, spec(),
                                      GuardedBlock(bytes).data());
    }
    kuviPoint from{};
    kuviSize size{dst.width, dst.height}, extent{};
    int32_t bytes = 0;
    kuviResizeGetSrcRoi_8u(spec(), offset, size, &from, &extent);
    kuviResizeGetBufferSize_8u(spec(), size, c, &bytes);
    // A shift can move the image off the tile, which leaves an empty region. One pixel then stands
    // in for it, so that the call still gets a source to point to and can answer with its own
    // status.
    const bool misses = extent.width < 1 || extent.height < 1;
    const Cutout<T> region(src, misses ? kuviRect{0, 0, 1, 1} : kuviRect{from.x, from.y, extent.width, extent.height},
                           guard);
    return Exports<T>::call[c - 1](region.data(), region.step(), dst.data(), dst.step(), offset, size, spec(),
                                   GuardedBlock(bytes).data());
  }

 private:
  // The 8u query serves every pixel type and both forms.
  static int32_t specBytes(kuviSize src, kuviSize dst) {
    int32_t bytes = 0, initBytes = 0;
    EXPECT_EQ(kuviResizeGetSize_8u(src, dst, kuvInterpSuper, 0, &bytes, &initBytes), 0);
    return bytes;
  }

  const bool wide;
  const GuardedBlock block;
};

// The mean under element k of destination row y. Beyond the source its edge pixels go on.
template <class T>
double exactMean(const TestImage<T>& src, kuviSize dst, int k, int y, Shift shift = {}) {
  const double width = double(src.width) / dst.width, height = double(src.height) / dst.height;
  // Halving a row with a shift of 0.25 gives pixel 0 the span from -0.5 to 1.5. For 10, 20, 31, 40
  // that is (0.5 * 10 + 10 + 0.5 * 20) / 2 = 12.5, with the first pixel repeated on the left.
  const double left = (k / src.channels - shift.x) * width, top = (y - shift.y) * height;
  const auto overlap = [](int i, double from, double length) {
    const double share = std::min(i + 1.0, from + length) - std::max<double>(i, from);
    // A sliver this thin comes from rounding or from a shift on the tolerance, and must not draw
    // in the next pixel.
    return share > 1e-9 ? share : 0;
  };
  double sum = 0;
  // The span may start below zero, where a bare cast would round up and lose pixel -1.
  for (int j = int(std::floor(top)); j < top + height; ++j) {
    for (int i = int(std::floor(left)); i < left + width; ++i) {
      const double area = overlap(i, left, width) * overlap(j, top, height);
      const int element = std::clamp(i, 0, src.width - 1) * src.channels + k % src.channels;
      if (area > 0) sum += area * src.get(element, std::clamp(j, 0, src.height - 1));
    }
  }
  // Clamped pixels keep their full area, so the divisor is the same at the edges.
  return sum / (width * height);
}

// Every element lies within `tolerance` of expected(k, y), and nothing between the rows has changed.
template <class T, class Expected>
::testing::AssertionResult within(const TestImage<T>& image, double tolerance, Expected expected) {
  // holds() compares with the value returned here, so an element in tolerance returns itself. If
  // the wanted value casts to the very element that failed, as 10.4 does against 10 with a
  // tolerance of 0.25, its neighbour 11 is returned to force the mismatch.
  return image.holds([&](int k, int y) {
    const double want = expected(k, y);
    const T have = image.get(k, y), other = static_cast<T>(have + 1);
    return std::abs(have - want) <= tolerance ? have : static_cast<T>(want) != have ? static_cast<T>(want) : other;
  });
}
