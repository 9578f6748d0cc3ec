// Deinterlacing: the even rows stay; an odd row is interpolated from them, with the detail of the odd rows added.
#include "frame/map.h"
#include "kuvi/vision.h"

namespace kuvi {
namespace {

// A pixel of an odd row from the seven around it in its column: above3 to below3.
class Rebuild {
 public:
  // No detail reaches 2041, so a larger threshold may as well be one that a signed lane holds.
  explicit Rebuild(uint16_t limit) : threshold(splat<i16x8>(std::min<int>(limit, INT16_MAX))) {}

  u8x16 operator()(u8x16 above3, u8x16 above2, u8x16 above1, u8x16 own, u8x16 below1, u8x16 below2,
                   u8x16 below3) const {
    const auto smooth = weightedSum(above3, 1, above1, 7) + weightedSum(below1, 7, below3, 1);
    const auto detail = weightedSum(own, 4, above2, -4) + weightedSum(own, 4, below2, -4);
    const auto sixteenth = [](i16x8 sum) { return multiplyRounded(sum, splat<i16x8>(32768 / 16)); };
    const u8x16 value = narrow<u8x16>(sixteenth(smooth[0] + detail[0]), sixteenth(smooth[1] + detail[1]));
    const u8x16 between = min(max(value, min(above1, below1)), max(above1, below1));
    const i8x16 calm = narrow<i8x16>(abs(detail[0]) < threshold, abs(detail[1]) < threshold);
    return calm < 0 ? between : value;
  }

 private:
  i16x8 threshold;
};

void deinterlace(const Source<uint8_t>& src, const Target<uint8_t>& dst, Size size, Rebuild rebuild) {
  // Beyond the frame, the nearest row of the same field.
  const auto row = [&](ptrdiff_t y) {
    const ptrdiff_t field = y & 1;
    return reader(src, std::clamp(y, field, size.height - 2 + field));
  };
  for (ptrdiff_t y = 1; y < size.height; y += 2) {
    std::memmove(dst.row(y - 1), src.row(y - 1), size.width);
    mapRow<16>(size.width, rebuild, writer(dst, y), row(y - 3), row(y - 2), row(y - 1), row(y), row(y + 1), row(y + 2),
               row(y + 3));
  }
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviDeinterlaceFilterCAVT_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                           uint16_t threshold, kuviSize roiSize) {
  if (kuvStatus error = pointers(pSrc, pDst)) return error;
  if (roiSize.width < 1 || roiSize.height < 8 || roiSize.height % 2 != 0) return kuvStatusBadSize;
  deinterlace({pSrc, srcStep}, {pDst, dstStep}, roiSize, Rebuild(threshold));
  return kuvStatusOk;
}
