// Images in memory: rows that begin on cache lines.
#include <limits>

#include "frame/image.h"
#include "kuvi/core.h"
#include "platform/memory.h"

namespace kuvi {
namespace {

// The step tells which limit was met: 0 for the sizes and the row, the true step for the whole image.
template <class T>
void* allocateImage(T width, T height, T* step, uint64_t pixelBytes) {
  if (step == nullptr) return nullptr;
  *step = 0;
  if (width < 1 || height < 1) return nullptr;

  constexpr uint64_t limit = std::numeric_limits<T>::max();
  if (static_cast<uint64_t>(width) > (limit - 63) / pixelBytes) return nullptr;
  const uint64_t row = (width * pixelBytes + 63) / 64 * 64;
  *step = static_cast<T>(row);
  if (static_cast<uint64_t>(height) > limit / row) return nullptr;
  return allocateAligned(row * height);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_MALLOC_FORM(T, LAYOUT, CHANNELS, L)                                                   \
  px_##T* kuviMalloc_##T##_##LAYOUT##L(Int##L widthPixels, Int##L heightPixels, Int##L* pStepBytes) { \
    return static_cast<px_##T*>(allocateImage(widthPixels, heightPixels, pStepBytes, CHANNELS * sizeof(px_##T))); \
  }
#define KUVI_MALLOC(T, LAYOUT, CHANNELS) \
  KUVI_MALLOC_FORM(T, LAYOUT, CHANNELS, ) KUVI_MALLOC_FORM(T, LAYOUT, CHANNELS, _L)
#define KUVI_MALLOCS(T) \
  KUVI_MALLOC(T, C1, 1) KUVI_MALLOC(T, C2, 2) KUVI_MALLOC(T, C3, 3) KUVI_MALLOC(T, C4, 4) KUVI_MALLOC(T, AC4, 4)

KUVI_MALLOCS(8u)
KUVI_MALLOCS(16u)
KUVI_MALLOCS(16s)
KUVI_MALLOCS(32s)
KUVI_MALLOCS(32f)
KUVI_MALLOCS(32sc)
KUVI_MALLOCS(32fc)

void kuviFree(void* ptr) { releaseAligned(ptr); }
