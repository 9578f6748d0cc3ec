// Thresholds: values beyond a level become the level, or a given value.
#include "compare/per_channel.h"
#include "frame/stream.h"
#include "kuvi/compare.h"

namespace kuvi {
namespace {

// What every threshold is called with. In place, source and target are the same image.
template <class T, class L>
struct Images {
  // KUVI_FORMS fills these members by position, as {source, target, size}, so their order must not
  // change.
  Source<T, L> source;
  Target<T, L> target;
  Size roiSize;

  // For one channel firstOf gives the address of the constant itself, which can't be null; for
  // more channels it gives the caller's pointer, which can. So one check serves both kinds of
  // PerChannel.
  template <class... Constants>
  kuvStatus check(const Constants&... constants) const {
    return firstError(pointers(source.data, target.data), size(roiSize), steps(source.step, target.step),
                      pointers(firstOf(constants)...));
  }
  // Calls op(values, constants of their channels...).
  template <class Op, class... Constants>
  kuvStatus map(Op op, const Constants&... constants) const {
    // Each constant becomes one more operand of op, after the pixel values and in the order of the
    // arguments. The parameters of the lambdas below must follow that order.
    mapLargeImage(roiSize, Light{op}, target, source, Constant<T, L>(firstOf(constants))...);
    return kuvStatusOk;
  }
};

// Only the two strict comparisons make a threshold; any other kind, such as one for equality, ends
// in kuvStatusBadMode.
kuvStatus oneSided(ComparisonKind kind) {
  return require(kind == kuvCompareLess || kind == kuvCompareGreater, kuvStatusBadMode);
}

// --- The order of operands decides what becomes of a NaN: clamped, it becomes the level on either side; replaced by a
// value, it counts as below.

template <class T, class L>
kuvStatus clamp(const Images<T, L>& images, PerChannel<T, L> threshold, ComparisonKind kind) {
  // The images are checked before the kind, while replace checks the kind first. With a null
  // pointer and a bad kind, the two therefore answer with different statuses.
  if (kuvStatus error = firstError(images.check(threshold), oneSided(kind))) return error;
  // Values below the level are raised to it: with a level of 100, 40 becomes 100 and 200 stays.
  if (kind == kuvCompareLess) return images.map([](auto x, auto level) { return max(x, level); }, threshold);
  // Only kuvCompareGreater is left here, as oneSided has let nothing else through. With a level of
  // 100, 200 becomes 100 and 40 stays.
  return images.map([](auto x, auto level) { return min(x, level); }, threshold);
}

template <class T, class L>
kuvStatus replace(const Images<T, L>& images, PerChannel<T, L> threshold, PerChannel<T, L> value, ComparisonKind kind) {
  if (kuvStatus error = firstError(oneSided(kind), images.check(threshold, value))) return error;
  // A value equal to the level stays. The comparison is written as >= with x kept where it holds,
  // so a NaN, for which it fails, becomes v.
  if (kind == kuvCompareLess)
    return images.map([](auto x, auto level, auto v) { return x >= level ? x : v; }, threshold, value);
  // Here a failed comparison keeps x, so a NaN stays. With a level of 100 and a value of 0, 100
  // stays and 101 becomes 0.
  return images.map([](auto x, auto level, auto v) { return x > level ? v : x; }, threshold, value);
}

// Replaces on both sides in one pass, so a value put in for one side is not compared with the
// other level.
template <class T, class L>
kuvStatus replaceOutside(const Images<T, L>& images, PerChannel<T, L> low, PerChannel<T, L> valueLow,
                         PerChannel<T, L> high, PerChannel<T, L> valueHigh) {
  if (kuvStatus error = images.check(low, valueLow, high, valueHigh)) return error;
  // The levels are read only after the check above has refused null pointers. Copies of L::written
  // elements let one loop compare them, whether they came as a value or through a pointer.
  T lows[L::written], highs[L::written];
  std::memcpy(lows, firstOf(low), sizeof lows);
  std::memcpy(highs, firstOf(high), sizeof highs);
  // Equal levels are allowed, and then only that one value stays. One channel out of order refuses
  // the whole call before a pixel is written.
  for (int c = 0; c < L::written; ++c)
    if (highs[c] < lows[c]) return kuvStatusThresholdOrder;
  // With levels 50 and 200 and values 0 and 255, 49 becomes 0, 50 and 200 stay, and 201 becomes
  // 255. A NaN fails the first comparison and becomes `below`.
  return images.map([](auto x, auto lowest, auto below, auto highest, auto above) {
    return x >= lowest ? x > highest ? above : x : below;
  }, low, valueLow, high, valueHigh);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Both forms of an export. PARAMETERS follow the region's size, in brackets; the rest is what `function` gets.
#define KUVI_LIST(...) __VA_ARGS__
// NAME is empty or brings its own underscore. The in-place form passes one image as both source
// and target.
#define KUVI_FORMS(NAME, T, LAYOUT, PARAMETERS, FUNCTION, ...)                                                    \
  kuvStatus kuviThreshold##NAME##_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst,            \
                                                    int32_t dstStep, kuviSize roiSize, KUVI_LIST PARAMETERS) {    \
    return FUNCTION<px_##T, LAYOUT>({{pSrc, srcStep}, {pDst, dstStep}, roiSize}, __VA_ARGS__);                    \
  }                                                                                                               \
  kuvStatus kuviThreshold##NAME##_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize,       \
                                                     KUVI_LIST PARAMETERS) {                                      \
    return FUNCTION<px_##T, LAYOUT>({{pSrcDst, srcDstStep}, {pSrcDst, srcDstStep}, roiSize}, __VA_ARGS__);        \
  }
// Apart from KUVI_LAYOUT because C4 has these forms and no others. The kind is fixed, so oneSided
// can't fail for them.
#define KUVI_TO_VALUE(T, LAYOUT, VALUE)                                                                           \
  KUVI_FORMS(_GTVal, T, LAYOUT, (VALUE threshold, VALUE value), replace, threshold, value, kuvCompareGreater)     \
  KUVI_FORMS(_LTVal, T, LAYOUT, (VALUE threshold, VALUE value), replace, threshold, value, kuvCompareLess)
// VALUE must agree with PerChannel for the layout: the element type for C1, a pointer to const
// elements for the others.
#define KUVI_LAYOUT(T, LAYOUT, VALUE)                                                                             \
  KUVI_FORMS(, T, LAYOUT, (VALUE threshold, ComparisonKind kind), clamp, threshold, kind)                         \
  KUVI_FORMS(_GT, T, LAYOUT, (VALUE threshold), clamp, threshold, kuvCompareGreater)                              \
  KUVI_FORMS(_LT, T, LAYOUT, (VALUE threshold), clamp, threshold, kuvCompareLess)                                 \
  KUVI_FORMS(_Val, T, LAYOUT, (VALUE threshold, VALUE value, ComparisonKind kind), replace, threshold, value, kind) \
  KUVI_TO_VALUE(T, LAYOUT, VALUE)                                                                                 \
  KUVI_FORMS(_LTValGTVal, T, LAYOUT, (VALUE low, VALUE valueLow, VALUE high, VALUE valueHigh), replaceOutside,    \
             low, valueLow, high, valueHigh)
#define KUVI_THRESHOLDS(T)                                                                                        \
  KUVI_LAYOUT(T, C1, px_##T)                                                                                      \
  KUVI_LAYOUT(T, C3, const px_##T*)                                                                               \
  KUVI_LAYOUT(T, AC4, const px_##T*)                                                                              \
  KUVI_TO_VALUE(T, C4, const px_##T*)

KUVI_THRESHOLDS(8u)
KUVI_THRESHOLDS(16u)
KUVI_THRESHOLDS(16s)
KUVI_THRESHOLDS(32f)
