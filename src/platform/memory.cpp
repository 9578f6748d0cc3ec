// Aligned memory on each system.
#include "platform/memory.h"

#include <cstdlib>
#ifdef _WIN32
#include <malloc.h>
#endif

namespace kuvi {

#ifdef _WIN32
void* allocateAligned(size_t bytes) { return _aligned_malloc(bytes, 64); }
// Blocks from _aligned_malloc must go back through this call; std::free can't take them.
void releaseAligned(void* p) { _aligned_free(p); }
#else
void* allocateAligned(size_t bytes) {
  void* p = nullptr;
  // The returned status decides, since posix_memalign doesn't set errno on failure.
  return posix_memalign(&p, 64, bytes) == 0 ? p : nullptr;
}
void releaseAligned(void* p) { std::free(p); }
#endif

}  // namespace kuvi
