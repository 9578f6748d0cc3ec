// The general filter's kernels of integers on 8u and 16s: the exact sum, divided by the divisor, rounded, moved by the
// offset, saturated.
#include <bit>
#include <cmath>
#include <limits>

#include "filter/spec.h"
#include "frame/float_control.h"
#include "frame/to_integer.h"

namespace kuvi::filter {
namespace {

// --- How a part's sums are divided.

// As the control word has them.
enum Direction : uint32_t { nearest = 0, down = 0x2000, towardZero = roundingField };

// The result is round(sum / divisor + addend) + offset, with every step in one direction.
struct Division {
  Direction direction;
  bool approximate;  // a product with the float reciprocal stands for the quotient
  float addend;      // for 16s, with the sign of the quotient
  int32_t offset;
};

template <class T>
bool sumsFit32Bits(const Spec& spec) {
  return sizeof(T) == 1 ? spec.range.largestSum<T>() <= INT32_MAX : spec.range.weight() <= 65534;
}

// Only such parts may be rounded the fast way.
template <class T>
bool isWide(const Spec& spec, const Part<T>& part) {
  const auto [kernelWidth, kernelHeight] = spec.kernelSize;
  if (!sumsFit32Bits<T>(spec)) return false;
  if (kernelWidth == 1) return kernelHeight >= 3 && part.size.width >= 16;
  if (kernelHeight == 1) return true;
  const bool ordinaryTaps = spec.range.lowest > INT16_MIN && spec.range.highest < INT16_MAX;
  return kernelWidth >= 3 && ordinaryTaps && part.size.width >= (part.channels == 3 ? 15 : 16);
}

template <class T>
Division divisionFor(const Spec& spec, const Part<T>& part) {
  const bool wide = isWide(spec, part);
  if (wide && !spec.accurate && spec.roundMode != kuvRoundHalfAway) {
    if (isPowerOfTwo(spec.divisor)) return {nearest, false, 0, spec.offset};  // whichever mode was asked for
    return {spec.roundMode == kuvRoundToZero ? towardZero : nearest, true, 0, spec.offset};
  }
  // Negative quotients of 8u show only through an offset, and are rounded as if it had been added first.
  const Direction cut = sizeof(T) == 1 ? down : towardZero;
  if (spec.roundMode == kuvRoundToZero) return {cut, false, 0, spec.offset};
  if (spec.roundMode == kuvRoundHalfAway) return {cut, false, 0.5f, spec.offset};
  // In narrow parts the offset has a say in which way a half goes.
  const int32_t odd = wide ? 0 : spec.offset & 1;
  return {nearest, false, static_cast<float>(odd), spec.offset - odd};
}

// --- Sums to results, under a control word that rounds in the division's direction.

enum class By { multiplying, dividing };

template <class T, class Real, By Way>
class Quotient {
 public:
  Quotient(Real operand, const Division& division)
      : operand(operand),
        addend(division.addend),
        offset(division.offset),
        lowest(beforeOffset(Limits::min())),
        highest(beforeOffset(Limits::max())) {}

  T operator()(int64_t sum) const {
    const double whole = std::nearbyint(divided(splat<Vec<Real>>(sum))[0]);
    return static_cast<T>(std::clamp<double>(whole + offset, Limits::min(), Limits::max()));
  }

  template <int K>
  auto operator()(const Wide<i32x4, K>& sums) const {
    auto whole = eachRegister([this](i32x4 sum) { return rounded(sum); }, sums);
    if (sizeof(T) == 1 && offset != 0)
      whole = eachRegister([this](i32x4 q) { return min(max(q, lowest), highest) + offset; }, whole);
    return saturated<T>(whole);
  }

  // Of 16s, which has no offset.
  Lanes<T, 16> operator()(const Lanes<double, 16>& sums) const {
    return Round<T, Rounding::callers, Nan::lowest>()(eachRegister([this](f64x2 sum) { return divided(sum); }, sums));
  }

 private:
  using Limits = std::numeric_limits<T>;

  // Quotients are limited before the offset is added, so that nothing wraps.
  i32x4 beforeOffset(int64_t result) const { return splat<i32x4>(std::min<int64_t>(result - offset, INT32_MAX)); }

  Vec<Real> divided(Vec<Real> sum) const {
    if constexpr (Way == By::multiplying) return sum * operand;
    const Vec<Real> quotient = sum / operand, step = splat<Vec<Real>>(addend);
    return quotient + (sizeof(T) == 1 ? step : bySign(quotient, step, -step));
  }

  i32x4 rounded(i32x4 sum) const {
    if constexpr (std::is_same_v<Real, float>) return toInteger(divided(toFloat(sum)));
    else return toInteger(divided(toDouble(sum)[0]), divided(toDouble(sum)[1]));
  }

  Real operand, addend;
  int32_t offset;
  i32x4 lowest, highest;
};

// Sums in the narrowest lanes that hold them.
template <By Way, class T, class Real>
void filter(const Spec& spec, const Part<T>& part, Real operand, const Division& division) {
  const Quotient<T, Real, Way> quotient(operand, division);
  const WordTaps taps(spec.taps<int16_t>());
  const auto with = [&](auto sums) { filterPart(part, Finished{part.window(spec.kernelSize), sums, quotient}); };
  if constexpr (std::is_same_v<Real, double>) {
    if (!sumsFit32Bits<T>(spec)) {
      if constexpr (sizeof(T) == 2)
        if (WordSums<T, double>::serve(spec.range)) return with(WordSums<T, double>(taps, spec.range));
      return with(LongSums<T>{taps});
    }
  }
  withSumsIn32Bits<T>(taps, spec.range, spec.kernelSize.width, part.channels, with);
}

}  // namespace

template <class T>
void applyIntegers(const Spec& spec, const Part<T>& part) {
  const Division division = divisionFor(spec, part);
  const FloatControl scope(division.direction, roundingField, roundingField | allFlags);
  if (division.approximate) return filter<By::multiplying>(spec, part, spec.reciprocal, division);

  // Exact quotients, by the cheapest arithmetic that gives them.
  const double largest = spec.range.largestSum<T>();
  if (isPowerOfTwo(spec.divisor) && division.addend == 0) {
    if (largest <= 1 << 24) return filter<By::multiplying>(spec, part, spec.reciprocal, division);
    return filter<By::multiplying>(spec, part, double{spec.reciprocal}, division);
  }
  // A quotient that is no multiple of 1/2 lies at least 1 / (2 * divisor) from one. Floats tell that for small sums.
  if (largest + std::abs(static_cast<double>(spec.divisor)) < 1 << 22)
    return filter<By::dividing>(spec, part, static_cast<float>(spec.divisor), division);
  filter<By::dividing>(spec, part, static_cast<double>(spec.divisor), division);
}

template void applyIntegers(const Spec&, const Part<uint8_t>&);
template void applyIntegers(const Spec&, const Part<int16_t>&);

}  // namespace kuvi::filter
