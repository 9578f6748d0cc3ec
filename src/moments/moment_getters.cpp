// What a moment state tells: moments about the image's origin or about the centre of gravity, normalized ones, and the
// invariants of Hu. How the terms are grouped is part of the results.
#include <cmath>
#include <limits>

#include "moments/moments.h"

namespace kuvi {
namespace {

// A channel's moments by their orders along two axes, which may change places: most formulas then serve both.
struct Moments {
  ChannelMoments sums;
  bool swapped = false;
  double operator()(int i, int j) const { return swapped ? sums.m[i][j] : sums.m[j][i]; }
  Moments otherWay() const { return {sums, !swapped}; }
};

// The state counts x and y from the region's first pixel, which lies at (x, y) in the image.
double spatialMoment(const Moments& s, int m, int n, double x, double y) {
  if (m == 1 && n == 2)
    return ((s(0, 0) * x + s(1, 0)) * y + 2 * x * s(0, 1)) * y + ((x * s(0, 2) + s(1, 2)) + 2 * y * s(1, 1));
  if (m < n) return spatialMoment(s.otherWay(), n, m, y, x);
  switch (10 * m + n) {
    case 0: return s(0, 0);
    case 10: return x * s(0, 0) + s(1, 0);
    case 20: return (2 * x * s(1, 0) + s(2, 0)) + x * x * s(0, 0);
    case 11: return (s(0, 0) * y + s(0, 1)) * x + (y * s(1, 0) + s(1, 1));
    case 30: return ((s(1, 0) * x + s(2, 0)) * 3 + x * x * s(0, 0)) * x + s(3, 0);
    default:  // 21
      return ((2 * x * s(1, 0) + s(2, 0)) + x * x * s(0, 0)) * y + ((2 * x * s(1, 1) + s(2, 1)) + x * x * s(0, 1));
  }
}

double centralMoment(const Moments& s, int m, int n) {
  if (m < n) return centralMoment(s.otherWay(), n, m);
  const double inverse = 1 / s(0, 0), x = s(1, 0) * inverse, y = s(0, 1) * inverse;
  switch (10 * m + n) {
    case 0: return s(0, 0);
    case 10: return 0;
    case 20: return s(2, 0) - x * s(1, 0);
    case 11: return s(1, 1) - x * s(0, 1);
    case 30: return (2 * x * s(1, 0) - 3 * s(2, 0)) * x + s(3, 0);
    default: return (s(0, 1) * x - s(1, 1)) * (2 * x) + (s(2, 1) - y * s(2, 0));  // 21
  }
}

// Finds a channel's moments for a getter, or its first error.
kuvStatus findMoments(const MomentState* pState, int64_t m, int64_t n, int32_t channel, const double* pResult,
                      Moments& s) {
  if (kuvStatus error = pointers(pState, pResult)) return error;
  const auto state = load<MomentData>(pState);
  if (state.id != MomentData::ready) return kuvStatusSpecMismatch;
  if (m < 0 || n < 0 || m + n > 3) return kuvStatusBadSize;
  if (channel < 0 || channel >= state.channels) return kuvStatusBadChannel;
  s = {state.channel[channel]};
  return kuvStatusOk;
}

// A total that others can be divided by.
kuvStatus total(const Moments& s) {
  return require(std::abs(s(0, 0)) > std::numeric_limits<double>::epsilon(), kuvStatusZeroMoment);
}

// Makes a moment independent of the image's scale.
double normalizer(const Moments& s, int order) { return std::pow(s(0, 0), (order + 2) * -0.5); }

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviGetSpatialMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
                                   kuviPoint roiOffset, double* pValue) {
  Moments s;
  if (kuvStatus error = findMoments(pState, mOrd, nOrd, nChannel, pValue, s)) return error;
  *pValue = spatialMoment(s, mOrd, nOrd, roiOffset.x, roiOffset.y);
  return kuvStatusOk;
}

kuvStatus kuviGetNormalizedSpatialMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
                                             kuviPoint roiOffset, double* pValue) {
  Moments s;
  if (kuvStatus error = findMoments(pState, mOrd, nOrd, nChannel, pValue, s)) return error;
  *pValue = spatialMoment(s, mOrd, nOrd, roiOffset.x, roiOffset.y);
  if (kuvStatus error = total(s)) return error;
  *pValue *= normalizer(s, mOrd + nOrd);
  return kuvStatusOk;
}

kuvStatus kuviGetCentralMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
                                   double* pValue) {
  Moments s;
  if (kuvStatus error = findMoments(pState, mOrd, nOrd, nChannel, pValue, s)) return error;
  if (kuvStatus error = total(s)) return error;
  *pValue = centralMoment(s, mOrd, nOrd);
  return kuvStatusOk;
}

kuvStatus kuviGetNormalizedCentralMoment_64f(const MomentState* pState, int32_t mOrd, int32_t nOrd, int32_t nChannel,
                                             double* pValue) {
  Moments s;
  if (kuvStatus error = findMoments(pState, mOrd, nOrd, nChannel, pValue, s)) return error;
  if (kuvStatus error = total(s)) return error;
  *pValue = centralMoment(s, mOrd, nOrd) * normalizer(s, mOrd + nOrd);
  return kuvStatusOk;
}

kuvStatus kuviGetHuMoments_64f(const MomentState* pState, int32_t nChannel, double* pHu) {
  Moments s;
  if (kuvStatus error = findMoments(pState, 0, 0, nChannel, pHu, s)) return error;
  if (kuvStatus error = total(s)) return error;
  const double second = normalizer(s, 2), third = normalizer(s, 3);
  const double n20 = centralMoment(s, 2, 0) * second, n11 = centralMoment(s, 1, 1) * second;
  const double n02 = centralMoment(s, 0, 2) * second, n30 = centralMoment(s, 3, 0) * third;
  const double n21 = centralMoment(s, 2, 1) * third, n12 = centralMoment(s, 1, 2) * third;
  const double n03 = centralMoment(s, 0, 3) * third;
  const double a = n30 - 3 * n12, b = n21 + n03, c = 3 * n21 - n03, d = n20 - n02, e = n30 + n12;
  const double f = e * e - 3 * b * b, g = 3 * e * e - b * b;
  pHu[0] = n20 + n02;
  pHu[1] = n11 * (4 * n11) + d * d;
  pHu[2] = a * a + c * c;
  pHu[3] = e * e + b * b;
  pHu[4] = a * e * f + c * b * g;
  pHu[5] = d * (e * e - b * b) + 4 * n11 * e * b;
  pHu[6] = c * e * f - a * b * g;
  return kuvStatusOk;
}
