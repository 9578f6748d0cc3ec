// What the tests of the general filter share: a kernel with its specification, and a run that is compared with a plain
// rule for one result.
#pragma once

#include <functional>
#include <string>

#include "kuvi/filter.h"
#include "support/bordered.h"
#include "support/data_type.h"

// The channel count must match the function, since filters() sizes its images by it. Source,
// result and border value share the type T.
template <class T>
struct Form {
  kuvStatus (*run)(const T*, int32_t, T*, int32_t, kuviSize, kuviBorderType, const T*, const FilterBorderSpec*,
                   uint8_t*);
  int channels;
};
// The order fixes the indices that the tests use: 0, 1 and 2 stand for 1, 3 and 4 channels.
#define FORMS(TYPE) \
  {{kuviFilterBorder_##TYPE##_C1R, 1}, {kuviFilterBorder_##TYPE##_C3R, 3}, {kuviFilterBorder_##TYPE##_C4R, 4}}
inline const Form<uint8_t> forms8u[] = FORMS(8u);
inline const Form<uint16_t> forms16u[] = FORMS(16u);
inline const Form<int16_t> forms16s[] = FORMS(16s);
inline const Form<float> forms32f[] = FORMS(32f);
inline const Form<double> form64f = {kuviFilterBorder_64f_C1R, 1};
#undef FORMS

template <class Tap>
struct Kernel {
  kuviSize size;
  std::vector<Tap> taps;
  // Reaches the library with int16_t taps only; init leaves it out for floats and doubles.
  int divisor = 1;
  kuviRoundMode mode = kuvRoundNearestEven;
  // Not part of init: filters() sets it by a separate call afterwards.
  int offset = 0;

  // Taps lie row by row: with width 3, row 1 and column 2 is taps[5].
  Tap operator()(int row, int column) const { return taps[row * size.width + column]; }

  kuvStatus init(kuviDataType type, int channels, FilterBorderSpec* spec) const {
    if constexpr (std::is_same_v<Tap, int16_t>)
      return kuviFilterBorderInit_16s(taps.data(), size, divisor, type, channels, mode, spec);
    else if constexpr (std::is_same_v<Tap, float>)
      return kuviFilterBorderInit_32f(taps.data(), size, type, channels, mode, spec);
    else return kuviFilterBorderInit_64f(taps.data(), size, type, channels, mode, spec);
  }
};

// Taps from `lowest` to `highest`; floats use all their digits.
template <class Tap>
Kernel<Tap> randomKernel(kuviSize size, double lowest, double highest) {
  Kernel<Tap> kernel{size, {}};
  // The formula takes -1563 to `lowest`, 0 to the middle and 1563 to `highest`; integer taps lose
  // their fraction in the cast.
  for (int k = 0; k < size.width * size.height; ++k)
    kernel.taps.push_back(
        static_cast<Tap>(lowest + (highest - lowest) * (testValue<float>(k * 31 + size.width) + 1563.0) / 3126));
  return kernel;
}

// Where a result lies in the band or interior that holds it.
struct Place {
  int x, y, width, height;
};

// A region no larger than the kernel in either direction stays whole. Otherwise bands along its
// sides surround an interior, and positions count from the part's own corner. A 5 x 3 kernel on 59
// x 8 with no side in memory leaves an interior of 55 x 6 that starts at 2, 1.
inline Place placeOf(int x, int y, kuviSize roi, kuviSize kernel, kuviBorderType border) {
  if (roi.width <= kernel.width || roi.height <= kernel.height) return {x, y, roi.width, roi.height};
  // Normally half the side, but a mirrored border with a side of 2 takes two lines instead of one.
  const auto farBand = [&](int side) { return side == 2 && (border & 0x0F) == kuvBorderMirror ? 2 : side / 2; };
  const int top = border & kuvBorderInMemTop ? 0 : (kernel.height - 1) / 2;
  const int bottom = border & kuvBorderInMemBottom ? 0 : farBand(kernel.height);
  const int left = border & kuvBorderInMemLeft ? 0 : (kernel.width - 1) / 2;
  const int right = border & kuvBorderInMemRight ? 0 : farBand(kernel.width);
  // Testing y first gives the corners to the top and bottom bands, which span the full width.
  if (y < top) return {x, y, roi.width, top};
  if (y >= roi.height - bottom) return {x, y - (roi.height - bottom), roi.width, bottom};
  const int height = roi.height - top - bottom;
  if (x < left) return {x, y - top, left, height};
  if (x >= roi.width - right) return {x - (roi.width - right), y - top, right, height};
  return {x - left, y - top, roi.width - left - right, height};
}

// One result as a rule sees it.
template <class T>
struct Result : Place {
  int channel, channels;
  // Gives the source value under a tap, border included. It refers to variables of the running
  // comparison, so a rule must not keep it.
  std::function<T(int row, int column)> window;
};

// Filters a random image, or one that `change` has changed, and compares every element with rule(Result).
template <class T, class Tap, class Rule>
::testing::AssertionResult filters(Form<T> form, const Kernel<Tap>& kernel, kuviSize roi, kuviBorderType border,
                                   Rule rule, std::function<T(std::type_identity_t<T>)> change = {}) {
  const int channels = form.channels;
  const Margins reach = marginsOf(kernel.size);
  BorderedImage<T> src(roi, channels, reach, border, roi.height % 2 * 3);
  // An empty `change` counts as false and leaves the random image alone. k counts elements, not
  // pixels.
  for (int y = 0; change && y < src.memory.height; ++y)
    for (int k = 0; k < src.memory.width * channels; ++k) src.memory.set(k, y, change(src.memory.get(k, y)));
  src.memory.remember();
  TestImage<T> dst(roi.width, roi.height, channels, 5, 2);

  int32_t specBytes = 0, bufferBytes = 0;
  EXPECT_EQ(kuviFilterBorderGetSize(kernel.size, roi, typeOf<T>, typeOf<Tap>, channels, &specBytes, &bufferBytes), 0);
  // The blocks get just the bytes that were reported for this kernel and region, and `spec` points
  // into the first, which must live until the run is over.
  const GuardedBlock block(specBytes), buffer(bufferBytes);
  FilterBorderSpec* const spec = block.as<FilterBorderSpec>();
  EXPECT_EQ(kernel.init(typeOf<T>, channels, spec), kuvStatusOk);
  // This must follow init, which fills the specification. The hint repeats the accuracy flag of
  // the mode, as the call takes both settings.
  if (kernel.offset != 0) {
    const AccuracyHint hint = kernel.mode & kuvRoundAccurateFlag ? kuvHintAccurate : kuvHintNone;
    EXPECT_EQ(kuviFilterBorderSetMode(hint, kernel.offset, spec), kuvStatusOk);
  }
  EXPECT_EQ(form.run(src.data(), src.step(), dst.data(), dst.step(), roi, border, src.value.data(), spec,
                     buffer.data()),
            kuvStatusOk);

  return dst.holds([&](int k, int y) -> T {
    // Elements of a row are interleaved: with 3 channels, k = 7 is channel 1 of pixel 2.
    const int x = k / channels, c = k % channels;
    const auto window = [&](int row, int column) {
      return src.extended(x - reach.left + column, y - reach.top + row, c);
    };
    return rule(Result<T>{placeOf(x, y, roi, kernel.size, border), c, channels, window});
  }) << "; kernel "
     << kernel.size.width << " x " << kernel.size.height << ", divisor " << kernel.divisor << ", mode " << kernel.mode
     << ", offset " << kernel.offset << ", border " << border << ", height " << roi.height;
}

// The value of a sum like "(D+0)+(1+2)", from left to right: D is the sum so far, a hexadecimal digit is p(digit).
template <class Real>
Real evaluate(const char*& text, Real sum, const std::function<Real(int)>& p) {
  const auto term = [&]() -> Real {
    const char c = *text++;
    // A parenthesis is evaluated by a nested call with the same D. `text` is a reference, so the
    // outer sum resumes after the closing parenthesis.
    return c == '(' ? evaluate(text, sum, p) : c == 'D' ? sum : p(c <= '9' ? c - '0' : c - 'a' + 10);
  };
  // The loop also steps over the character that ends the sum, a parenthesis or the terminating
  // zero. "0+3+(1+2)+D" gives ((p0 + p3) + (p1 + p2)) + D.
  Real value = term();
  while (*text++ == '+') value += term();
  return value;
}
// Takes the text by value, so the caller's pointer stays at the start while evaluate moves its
// own.
template <class Real>
Real grouped(const char* text, Real sum, const std::function<Real(int)>& p) {
  return evaluate(text, sum, p);
}
