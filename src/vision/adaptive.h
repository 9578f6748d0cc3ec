// What the two adaptive thresholds share: their arguments, the checks of a mask, and the cases without a mean.
#pragma once

#include "frame/block.h"
#include "frame/bordered.h"
#include "frame/elements.h"
#include "kuvi/core.h"
#include "kuvi/vision.h"

namespace kuvi {

// One call. The mean is that of a square of `side` pixels, an odd number.
struct AdaptiveThreshold {
  Source<uint8_t> src;
  Target<uint8_t> dst;
  kuviSize size;
  ptrdiff_t side;
  float delta;
  uint8_t valGT, valLE;
  kuviBorderType borderType;
  uint8_t borderValue;

  InPlace inPlace() const { return InPlace{src.data == dst.data && src.step == dst.step}; }
  BorderedSource bordered() const { return {src, size, Reach::around(side / 2), borderType, &borderValue}; }

  // Fills the destination if no pixel could change the answer, and tells whether it did.
  bool settledByFill() const {
    if (side > 1 && delta > -255 && delta <= 255) return false;
    kuviSet_8u_C1R(delta > 0 ? valGT : valLE, dst.data, static_cast<int32_t>(dst.step), size);
    return true;
  }
};

// The results of a block of pixels from their comparisons.
class Verdict {
 public:
  explicit Verdict(const AdaptiveThreshold& call) : valGT(splat<u8x16>(call.valGT)), valLE(splat<u8x16>(call.valLE)) {}
  auto operator()(const auto& greater) const {
    return eachRegister([this](i8x16 mask) { return mask < 0 ? valGT : valLE; }, saturated<int8_t>(greater));
  }

 private:
  u8x16 valGT, valLE;
};

inline kuvStatus oddSquare(kuviSize mask) { return mask.width == mask.height ? oddMask(mask) : kuvStatusBadMaskSize; }

// The checks of the queries and of Init, after their pointers.
inline kuvStatus adaptiveSetup(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType, int32_t nChannel) {
  return firstError(size(roiSize), oddSquare(maskSize), dataTypeAmong<uint8_t>(dataType), oneChannel(nChannel));
}

}  // namespace kuvi
