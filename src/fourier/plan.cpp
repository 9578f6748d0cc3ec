// The tables of a plan: twiddles, positions and chirps.
#include "fourier/plan.h"

#include <array>
#include <cmath>

#include "fourier/line.h"
#include "vecmath/vecmath.h"

namespace kuvi::fourier {
namespace {

// Tables for a power of two above this length would outgrow its specification; products of two roots stand in.
constexpr int longestExact = 1 << 17;

// A quarter of a sine wave serves all powers of two up to its period.
constexpr int fixedPeriod = 1024;
constexpr auto fixedSines = [] {
  std::array<float, fixedPeriod / 4 + 1> sines{};
  for (int k = 0; k <= fixedPeriod / 4; ++k) sines[k] = static_cast<float>(sineOfTurn(k, fixedPeriod));
  return sines;
}();

// The second eighth is the cosine of the first, so that no angle exceeds π / 4 when it is rounded to a float.
const float* computeSines(int period, uint8_t* scratch) {
  const int eighth = period / 8;
  float* const sines = Carver(scratch).array<float>(2 * eighth + 1);
  const double step = 2 * std::numbers::pi / period;
  for (int k = 0; k <= 2 * eighth; ++k) sines[k] = static_cast<float>((k <= eighth ? k : 2 * eighth - k) * step);
  vecMath::sin.accurate(sines, sines, eighth + 1);
  vecMath::cos.accurate(sines + eighth + 1, sines + eighth + 1, eighth);
  return sines;
}

// exp(-2πi k / n) for k below n, with the symmetries of the circle exact. first(k) gives those from which the others
// follow.
template <class First>
Complex<float> bySymmetry(int64_t k, int64_t n, const First& first) {
  if (2 * k > n) return conjugate(bySymmetry(n - k, n, first));
  if (n % 2 == 0 && 4 * k > n) return conjugate(bySymmetry(n / 2 - k, n, first)) * -1.0f;
  if (n % 4 == 0 && 8 * k > n) return exchanged(first(n / 4 - k)) * -1.0f;
  return first(k);
}

Complex<float> nearestRoot(int64_t k, int64_t n) {
  return bySymmetry(k, n, [n](int64_t j) {
    const double angle = j * (2 * std::numbers::pi / n);
    return Complex<float>{static_cast<float>(std::cos(angle)), static_cast<float>(-std::sin(angle))};
  });
}

}  // namespace

// The roots of unity of one length and of its divisors.
class Planner::Roots {
 public:
  Roots(int length, uint8_t* scratch) : period(length > fixedPeriod ? length : fixedPeriod) {
    if (isPowerOfTwo(length)) sines = length > fixedPeriod ? computeSines(length, scratch) : fixedSines.data();
  }

  // exp(-2πi k / n)
  Complex<float> operator()(int64_t k, int64_t n) const {
    if (!sines) return nearestRoot(k, n);
    const int64_t angle = k << (orderOf(period) - orderOf(n));
    return {sine(angle + period / 4), -sine(angle)};
  }

 private:
  float sine(int64_t angle) const {
    const int64_t half = period / 2, within = angle & (half - 1);
    const float magnitude = sines[within <= half / 2 ? within : half - within];
    return angle & half ? -magnitude : magnitude;
  }

  const int64_t period;
  const float* sines = nullptr;
};

void Planner::planStage(Stage& stage, const Roots& roots, bool ofPowerOfTwo) {
  const int radix = stage.radix, size = radix * stage.span;
  if (radix >= firstLargePrime) stage.roots = table(radix, [&](int64_t k) { return roots(k, radix); });
  if (stage.span == 1) return;

  if (stage.hasPairs()) {
    const int legs = radix - 1;
    stage.twiddles = &table(stage.span * legs, [&](int64_t i) { return roots(i / legs * (i % legs + 1), size); })->re;
    return;
  }

  int butterflies = stage.span;
  if (ofPowerOfTwo && size > longestExact) {
    butterflies = Stage::stretch;
    stage.turns = table(stage.span / Stage::stretch * (radix - 1), [&](int64_t i) {
      return roots(i / (radix - 1) * Stage::stretch * (i % (radix - 1) + 1), size);
    });
  }
  float* const twiddles = take<float>(Stage::twiddleIndex(radix, roundedUp(butterflies, 4)), sizeof(f32x4));
  for (int64_t j = 0; j < butterflies; ++j) {
    float* entry = twiddles + Stage::twiddleIndex(radix, j);
    for (int leg = 1; leg < radix; ++leg, entry += 8) {
      const Complex<float> root = roots(leg * j, size);
      entry[0] = root.re;
      entry[4] = root.im;
    }
  }
  stage.twiddles = twiddles;
}

void Planner::planPositions(Plan& plan, const Radices& radices) {
  // The lowest digit of a value's index belongs to the last stage. Radices 4 and 8 count as binary digits: a power of
  // two then has its bits reversed, which can be done in place.
  Radices digits;
  for (int i = radices.count - 1; i >= 0; --i) {
    const int radix = radices.radix[i];
    if (isPowerOfTwo(radix)) digits.add(2, orderOf(radix));
    else digits.add(radix);
  }
  const auto position = [&](int64_t n) {
    int32_t reversed = 0;
    for (int digit : digits) {
      reversed = static_cast<int32_t>(reversed * digit + n % digit);
      n /= digit;
    }
    return reversed;
  };

  // The two tables are shortest where they are about equally long.
  int fineCount = 1;
  for (int digit : digits) {
    if (int64_t{fineCount} * fineCount * digit > plan.length) break;
    fineCount *= digit;
  }
  plan.fineCount = fineCount;
  plan.fine = table(fineCount, position);
  plan.coarse = table(plan.length / fineCount, [&](int64_t h) { return position(h * fineCount); });
}

void Planner::plan(Plan& plan, int length, const Roots& roots) {
  plan.length = plan.room = length;
  plan.method = Method::shortFlow;
  if (isShort(length)) return;
  const Radices radices = radicesOf(length);
  if (radices.count == 0) return planChirp(plan, length, static_cast<int>(convolutionLength(length)), Method::chirp);

  plan.method = Method::stages;
  plan.stageCount = radices.count;
  Stage* const stages = take<Stage>(radices.count);
  plan.stages = stages;
  for (int i = 0, span = 1; i < radices.count; span *= radices.radix[i++]) {
    stages[i].radix = radices.radix[i];
    stages[i].span = span;
    planStage(stages[i], roots, isPowerOfTwo(length));
  }
  planPositions(plan, radices);
}

void Planner::plan(Plan& plan, int length) { this->plan(plan, length, Roots(length, scratch)); }

void Planner::plan(RealPlan& plan, int length) {
  plan.length = length;
  if (length % 2 == 1) return this->plan(plan.core, length);
  const Roots roots(length, scratch);
  int fineCount = length / 4 + 1;
  if (isPowerOfTwo(length) && length / 2 > longestExact) {
    plan.roots.coarse = table(fineCount / SplitRoots::fineCount + 1,
                              [&](int64_t h) { return roots(h * SplitRoots::fineCount, length); });
    fineCount = SplitRoots::fineCount;
  }
  plan.roots.fine = table(fineCount, [&](int64_t k) { return roots(k, length); });
  this->plan(plan.core, length / 2, roots);
}

void Planner::planChirp(Plan& plan, int length, int convolutionLength, Method method) {
  plan.length = length;
  plan.method = method;
  plan.room = isPowerOfTwo(convolutionLength) ? convolutionLength : 2 * convolutionLength;
  Plan& convolution = *take<Plan>();
  plan.convolution = &convolution;
  this->plan(convolution, convolutionLength);

  const int64_t period = 2 * int64_t{length};
  const Complex<float>* chirp = table(length, [&](int64_t n) { return nearestRoot(n * n % period, period); });
  plan.chirp = chirp;

  // The conjugate chirp to both sides of 0, transformed. It carries the scale of the convolution.
  Complex<float>* const filter = take<Complex<float>>(convolutionLength, sizeof(f32x4));
  eachPosition(convolution, convolutionLength, [&](ptrdiff_t n, ptrdiff_t position) {
    const ptrdiff_t distance = n < length ? n : convolutionLength - n;
    filter[position] = distance < length ? conjugate(chirp[distance]) : Complex<float>{};
  });
  transformLine(convolution, Values<float>{reinterpret_cast<uint8_t*>(filter)}, Direction::forward,
                1.0f / static_cast<float>(convolutionLength));
  plan.filter = filter;
}

}  // namespace kuvi::fourier
