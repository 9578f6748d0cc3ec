// A test image of rings around the centre, which become narrower towards the edges.
#include "frame/to_integer.h"
#include "kuvi/test_images.h"
#include "test_images/test_image.h"
#include "vecmath/vecmath.h"

namespace kuvi {
namespace {

// Sines become elements of the whole range of T; 16s keeps half of it.
template <class T>
void toElements(float* sines, T* elements, ptrdiff_t n) {
  constexpr bool halfRange = std::is_same_v<T, int16_t>;
  // Sines from -1 to 1 end up in 0 to 1 for floats, 0 to 256 for 8u before conversion, and -16384
  // to 16384 for 16s.
  constexpr float amplitude = std::is_same_v<T, float> ? 0.5f : sizeof(T) == 1 ? 128 : halfRange ? 16384 : 32768;
  constexpr float middle = halfRange ? 0 : amplitude;
  // The scaling overwrites `sines`, so the caller has to compute them afresh for each piece.
  for (ptrdiff_t i = 0; i < n; ++i) sines[i] = sines[i] * amplitude + middle;
  if constexpr (std::is_same_v<T, float>) std::copy_n(sines, n, elements);
  else convertRow(sines, elements, n, kuvRoundNearestEven, 0);
}

// Only the upper left quarter is computed; the others reflect it, whatever the rounding of its values.
template <class L, class T>
kuvStatus jaehneImage(T* pDst, ptrdiff_t dstStep, Size roiSize) {
  if (kuvStatus error = firstError(pointers(pDst), steps(dstStep), size(roiSize))) return error;
  const auto [width, height] = roiSize;
  const Target<T, L> image(pDst, dstStep);
  constexpr ptrdiff_t longest = 256, pixel = L::channels * sizeof(T);
  float sines[longest];
  T left[longest], right[longest];

  // With an even width the centre lies between two pixels: 1.5 for a width of 4, 2 for 5.
  const float centreX = static_cast<float>(width - 1) * 0.5f, centreY = static_cast<float>(height - 1) * 0.5f;
  const float twoHeights = static_cast<float>(height) + static_cast<float>(height);
  // Rounding up includes the middle row of an odd height, which is its own reflection and is
  // written twice with equal values.
  for (ptrdiff_t y = 0; y < (height + 1) / 2; ++y) {
    const float dy = static_cast<float>(y) - centreY;
    const ptrdiff_t half = (width + 1) / 2;
    for (ptrdiff_t x = 0; x < half; x += longest) {
      const int n = static_cast<int>(std::min(longest, half - x));
      for (int i = 0; i < n; ++i) {
        const float dx = static_cast<float>(static_cast<int>(x) + i) - centreX;
        // The phase grows by pi * r / height per pixel, so at r = height / 2 a ring is about four
        // pixels wide.
        sines[i] = (dx * dx + dy * dy) * 3.1415927f / twoHeights;
      }
      vecMath::sin.plain(sines, sines, n);
      toElements(sines, left, n);
      std::reverse_copy(left, left + n, right);
      for (uint8_t* row : {image.row(y), image.row(height - 1 - y)}) {
        writeGrey<L>(left, row + x * pixel, n);
        // Column x + i is reflected to width - 1 - x - i, hence the reversed copy. With width 5
        // and n = 3, `right` starts at column 2, where both halves hold the same value.
        writeGrey<L>(right, row + (width - x - n) * pixel, n);
      }
    }
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// Only the layout is named; the element type follows from `pDst`.
#define KUVI_JAEHNE(T, LAYOUT)                                                                                    \
  kuvStatus kuviImageJaehne_##T##_##LAYOUT##R(px_##T* pDst, int32_t dstStep, kuviSize roiSize) {                  \
    return jaehneImage<LAYOUT>(pDst, dstStep, roiSize);                                                           \
  }
#define KUVI_JAEHNES(T) KUVI_JAEHNE(T, C1) KUVI_JAEHNE(T, C3) KUVI_JAEHNE(T, C4) KUVI_JAEHNE(T, AC4)

KUVI_JAEHNES(8u)
KUVI_JAEHNES(16u)
KUVI_JAEHNES(16s)
KUVI_JAEHNES(32f)
