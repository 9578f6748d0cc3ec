// The middle one of three images.
#include "frame/planar.h"
#include "kuvi/extrema.h"
#include "median/select.h"

using namespace kuvi;

kuvStatus kuviMedian_8u_P3C1R(const uint8_t* const pSrc[3], int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                              kuviSize roiSize) {
  // Built ahead of the checks because planes() needs it, so the constructor also runs for
  // arguments that are then refused.
  const PlanarSource<uint8_t, 3> source(pSrc, srcStep);
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize), planes(source))) return error;
  // v[k] holds 16 bytes of plane k. Bytes 7, 200 and 9 at one place give 9.
  mapImage(roiSize, [](const Wide<u8x16, 3>& v) { return medianOfThree(v[0], v[1], v[2]); },
           Target<uint8_t>(pDst, dstStep), source);
  return kuvStatusOk;
}
