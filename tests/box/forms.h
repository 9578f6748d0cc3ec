// The box filters and window sums with a border, and one way to call any of them.
#pragma once

#include <algorithm>
#include <string>

#include "kuvi/box.h"
#include "support/bordered.h"

// Ties an exported function to what a generic test must know about it. The type is that of the
// source, for sums as well, since the buffer size is asked for with it.
template <class T, class R>
struct Form {
  kuvStatus (*function)(const T*, int32_t, R*, int32_t, kuviSize, kuviSize, kuviBorderType, const T*, uint8_t*);
  kuviDataType type;
  // Values in a pixel, and how many of them the function writes. They differ for AC4 alone, whose
  // fourth value stays as it was.
  int channels, written;
};
// The order is C1, C3, C4, AC4. Tests pick layouts by number, so it must not change.
template <class T, class R = T>
using Forms = std::array<Form<T, R>, 4>;

#define LAYOUTS(NAME, TYPE) \
  {{{NAME##_C1R, TYPE, 1, 1}, {NAME##_C3R, TYPE, 3, 3}, {NAME##_C4R, TYPE, 4, 4}, {NAME##_AC4R, TYPE, 4, 3}}}
inline const Forms<uint8_t> means8u = LAYOUTS(kuviFilterBoxBorder_8u, kuvDataType8u);
inline const Forms<uint16_t> means16u = LAYOUTS(kuviFilterBoxBorder_16u, kuvDataType16u);
inline const Forms<int16_t> means16s = LAYOUTS(kuviFilterBoxBorder_16s, kuvDataType16s);
inline const Forms<float> means32f = LAYOUTS(kuviFilterBoxBorder_32f, kuvDataType32f);
inline const Forms<uint8_t, int32_t> sums8u = LAYOUTS(kuviSumWindow_8u32s, kuvDataType8u);
inline const Forms<uint16_t, float> sums16u = LAYOUTS(kuviSumWindow_16u32f, kuvDataType16u);
inline const Forms<int16_t, float> sums16s = LAYOUTS(kuviSumWindow_16s32f, kuvDataType16s);
inline const Forms<float> sums32f = LAYOUTS(kuviSumWindow_32f, kuvDataType32f);
#undef LAYOUTS

struct Shape {
  kuviSize roi, mask;
};

inline std::string describe(Shape shape, kuviBorderType border, int channels, int written) {
  const auto text = [](kuviSize s) { return std::to_string(s.width) + " x " + std::to_string(s.height); };
  return "region " + text(shape.roi) + ", mask " + text(shape.mask) + ", border " + std::to_string(border) + ", " +
         std::to_string(written) + " of " + std::to_string(channels) + " channels";
}

// Calls a form with a guarded buffer of the size that it asks for.
template <class T, class R>
void call(const Form<T, R>& form, const BorderedImage<T>& src, int srcStep, R* dst, int dstStep, kuviSize mask) {
  int32_t bytes = 0;
  // Serves means as well, since BoxBufferSize holds both queries to the same answers.
  ASSERT_EQ(kuviSumWindowGetBufferSize(src.size, mask, form.type, form.channels, &bytes), kuvStatusOk);
  const GuardedBlock buffer(bytes);
  // No more values than the form may read.
  const std::vector<T> value(src.value.begin(), src.value.begin() + form.written);
  // The low four bits name the kind of border, the high four the sides in memory. Kinds other than
  // the constant get a null pointer, so a form must do without the value there.
  const T* const pValue = (src.type & 0x0F) == kuvBorderConstant ? value.data() : nullptr;
  EXPECT_EQ(form.function(src.data(), srcStep, dst, dstStep, src.size, mask, src.type, pValue, buffer.data()), 0);
}

// The results are expected(x, y, channel), and alpha stays.
template <class T, class R, class Expected>
::testing::AssertionResult gives(const Form<T, R>& form, const BorderedImage<T>& src, kuviSize mask,
                                 Expected expected) {
  const TestImage<R> dst(src.size.width, src.size.height, form.channels, 5, 2);
  call(form, src, src.step(), dst.data(), dst.step(), mask);
  return dst.holds([&](int k, int y) -> R {
    const int c = k % form.channels;
    return c < form.written ? expected(k / form.channels, y, c) : dst.old(k, y);
  }) << "; "
     << describe({src.size, mask}, src.type, form.channels, form.written);
}

// The same in place, where the source's step plays no part.
template <class T, class Expected>
::testing::AssertionResult givesInPlace(const Form<T, T>& form, const BorderedImage<T>& image, kuviSize mask,
                                        Expected expected) {
  // If the form used the source step of 1, it would read its rows from the wrong places. The
  // result lands in the image itself despite the const reference, so tests call gives before this.
  call(form, image, 1, image.data(), image.step(), mask);
  return image.holds([&](int k, int y) -> T {
    const int x = k / form.channels, c = k % form.channels;
    return c < form.written ? expected(x, y, c) : image.extended(x, y, c);
  }) << "; in place, "
     << describe({image.size, mask}, image.type, form.channels, form.written);
}

// The rectangles in which running sums start afresh, the interior first; where two overlap, the later one stands.
inline std::vector<kuviRect> sectionsOf(Shape shape, kuviBorderType border) {
  const int w = shape.roi.width, h = shape.roi.height, mw = shape.mask.width, mh = shape.mask.height;
  // With the four sides in memory, or a region no larger than the mask in one direction, the sums
  // run through in one piece.
  if ((border & 0xF0) == 0xF0 || w <= mw || h <= mh) return {{0, 0, w, h}};
  const Margins m = marginsOf(shape.mask);
  const bool mirror = (border & 0x0F) == kuvBorderMirror;
  const bool topThere = border & kuvBorderInMemTop, bottomThere = border & kuvBorderInMemBottom;
  // For a mirrored border and a mask 2 wide, the right strip takes one column more than the
  // margin, unless the pixels beyond it are in memory. The bottom strip follows the same rule.
  const int right = m.right + (mirror && mw == 2 && !(border & kuvBorderInMemRight));
  const int bottom = m.bottom + (mirror && mh == 2 && !bottomThere);
  const int sidesFrom = topThere ? 0 : m.top, sidesTo = bottomThere ? h : h - bottom;
  // A region 17 x 8 with margins of one and no side in memory gives the interior {1, 1, 15, 6},
  // top {0, 0, 17, 1}, bottom {0, 7, 17, 1}, left {0, 1, 1, 6} and right {16, 1, 1, 6}.
  std::vector<kuviRect> sections = {{m.left, m.top, w - m.left - right, h - m.top - bottom},
                                    topThere ? kuviRect{m.left, 0, w - mw + 1, m.top} : kuviRect{0, 0, w, m.top},
                                    bottomThere ? kuviRect{m.left, h - bottom, w - mw + 1, bottom}
                                                : kuviRect{0, h - bottom, w, bottom},
                                    {0, sidesFrom, m.left, sidesTo - sidesFrom},
                                    {w - right, sidesFrom, right, sidesTo - sidesFrom}};
  // A mask one pixel wide leaves strips of no width, and the right one would start at column w,
  // past the end of the rows that check copies into.
  std::erase_if(sections, [](kuviRect r) { return r.width == 0 || r.height == 0; });
  return sections;
}

// Every border type for the first layout, and every fifth for each of the others.
inline std::vector<kuviBorderType> someBorderTypes(int channels, int written) {
  std::vector<kuviBorderType> types = borderTypes();
  // Starting at 6, 8 and 7 for C3, C4 and AC4 makes these layouts keep different types.
  // kuvBorderInMem stays in the list and does not advance k.
  int k = channels + written;
  if (channels > 1) std::erase_if(types, [&](kuviBorderType type) { return type != kuvBorderInMem && k++ % 5 != 0; });
  return types;
}
