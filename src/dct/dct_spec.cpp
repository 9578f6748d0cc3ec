// The specification of the cosine transform of an image: its sizes, and Init.
#include <cmath>

#include "dct/dct.h"
#include "fourier/sizes.h"
#include "kuvi/dct.h"

namespace kuvi::fourier {
namespace {

using std::numbers::pi, std::numbers::sqrt2;

// The parts arrive in double and are narrowed here, after all factors are in, so each is rounded
// to float once.
Complex<float> rounded(double re, double im) { return {static_cast<float>(re), static_cast<float>(im)}; }

// Whatever its factors, the core of a length that is no power of two takes a chirp.
void planByChirp(Planner& planner, DctPlan& plan, Direction direction) {
  // An even length needs only half as many complex points, an odd one as many as it has: 1000
  // gives a core of 500, while 1001 keeps 1001 and gets a real length of 2002.
  const int core = plan.length % 2 == 0 ? plan.length / 2 : plan.length;
  plan.real.length = 2 * core;
  // The convolution needs at least 2 * core - 1 points, or its ends would wrap onto the results: a
  // core of 500 asks for 999 and so takes 1024.
  planner.planChirp(plan.real.core, core, static_cast<int>(powerOfTwoFrom(2 * core - 1)), Method::chirpOfDct);
  const double step = pi / core;
  if (direction == Direction::forward) {
    plan.chirpWeights = planner.table(core / 2 + 1, [=](int64_t k) {
      return rounded(0.5 * std::cos(k * step), 0.5 - 0.5 * std::sin(k * step));
    });
  } else {
    plan.real.roots.fine = planner.table(core / 2 + 1,
                                         [=](int64_t k) { return rounded(std::cos(k * step), -std::sin(k * step)); });
  }
}

// The plan and its tables are carved from the planner's memory, so the caller must not free the
// pointer.
const DctPlan* newPlan(Planner& planner, int length, Direction direction) {
  DctPlan& plan = *planner.take<DctPlan>();
  plan.length = length;
  const double step = pi / (2.0 * length), root = std::sqrt(static_cast<double>(length));
  // Length 1 also lands here; its transform is the value itself.
  if (isPowerOfTwo(length) && length <= 8) {
    plan.path = DctPlan::butterflies;
  } else if (!isPowerOfTwo(length) && length < shortestDctByChirp) {
    plan.path = DctPlan::cosines;
    // With steps of π / (2 * length) the table spans one full turn, so an index may wrap at 4 *
    // length. Length 3 has 12 entries, 30 degrees apart.
    plan.cosine = planner.table(4 * length, [=](int64_t j) { return static_cast<float>(std::cos(j * step)); });
  } else {
    plan.path = DctPlan::fourier;
    if (isPowerOfTwo(length)) planner.plan(plan.real, length);
    else planByChirp(planner, plan, direction);
    // The merge of the inverse doubles every bin.
    const double factor = (direction == Direction::forward ? sqrt2 : 0.5 * sqrt2) / root;
    // Planning must come first, as it sets the core length that sizes this table. For length 16,
    // entry 0 is 0.25, and the others have magnitude 0.354 forward or 0.177 inverse.
    plan.twiddles = planner.table(plan.real.core.length, [=](int64_t k) {
      return k == 0 ? rounded(1 / root, 0) : rounded(std::cos(k * step) * factor, std::sin(k * step) * factor);
    });
  }
  return &plan;
}

// The sizes of the whole, without margins. The buffer holds four rows or eight columns beside the work of one line.
kuvStatus measure(kuviSize size, bool initMemoryMissing, Sizes& total) {
  total = {64, 0, 0};
  if (isOneBlock(size.width, size.height)) {
    total.work = 1024;
    return kuvStatusOk;
  }
  Sizes row, column;
  // Missing init memory is an error only if a line needs some, and an error of the length itself
  // takes precedence.
  const auto measureLine = [&](int length, Sizes& line) {
    const kuvStatus error = dctSizes(length, line);
    return !error && initMemoryMissing && line.init > 0 ? kuvStatusNullPointer : error;
  };
  if (kuvStatus error = firstError(measureLine(size.width, row), measureLine(size.height, column))) return error;
  // A square image has one plan for both directions, so it is counted once; this must agree with
  // the sharing in init.
  total.spec += wholeLines(row.spec) + (size.height != size.width ? wholeLines(column.spec) : 0);
  total.init = std::max(row.init, column.init);
  // Both passes use the same buffer, so the larger need decides. The products are taken in 64 bits
  // because a large side would overflow 32.
  total.work = std::max(16 * int64_t{size.width} + row.work, 32 * int64_t{size.height} + column.work);
  return require(fit(withMargins(total)), kuvStatusBadSize);
}

kuvStatus getSize(kuviSize roiSize, int32_t* pSizeSpec, int32_t* pSizeInit, int32_t* pSizeBuf) {
  if (kuvStatus error = firstError(pointers(pSizeSpec, pSizeInit, pSizeBuf), size(roiSize))) return error;
  Sizes sizes;
  if (kuvStatus error = measure(roiSize, false, sizes)) return error;
  return report(withMargins(sizes), pSizeSpec, pSizeInit, pSizeBuf);
}

kuvStatus init(Direction direction, DCT2DSpec* pSpec, kuviSize roiSize, uint8_t* pMemInit) {
  if (kuvStatus error = firstError(pointers(pSpec), size(roiSize))) return error;
  Planner planner(specOnCacheLine(pSpec), pMemInit);
  DctSpec& spec = *planner.take<DctSpec>();
  // Cleared before measure can fail, so a refused size does not leave an earlier identifier in
  // place.
  spec.id = 0;
  Sizes sizes;
  if (kuvStatus error = measure(roiSize, pMemInit == nullptr, sizes)) return error;

  spec.width = roiSize.width;
  spec.height = roiSize.height;
  spec.workBytes = static_cast<int32_t>(sizes.work);
  if (!isOneBlock(spec.width, spec.height)) {
    spec.rows = newPlan(planner, spec.width, direction);
    spec.columns = spec.height == spec.width ? spec.rows.get() : newPlan(planner, spec.height, direction);
  }
  // Set last, once the plans that it vouches for exist. A single block gets it without any plans.
  spec.id = DctSpec::idOf(direction);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi::fourier;

#define KUVI_DCT_SPEC(WAY, DIRECTION)                                                                                \
  kuvStatus kuviDCT##WAY##GetSize_32f(kuviSize roiSize, int32_t* pSizeSpec, int32_t* pSizeInit, int32_t* pSizeBuf) { \
    return getSize(roiSize, pSizeSpec, pSizeInit, pSizeBuf);                                                         \
  }                                                                                                                  \
  kuvStatus kuviDCT##WAY##Init_32f(DCT2DSpec* pSpec, kuviSize roiSize, uint8_t* pMemInit) {                          \
    return init(Direction::DIRECTION, pSpec, roiSize, pMemInit);                                                     \
  }
KUVI_DCT_SPEC(Fwd, forward)
KUVI_DCT_SPEC(Inv, inverse)
#undef KUVI_DCT_SPEC
