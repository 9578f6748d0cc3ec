// What the processor says about its caches.
#pragma once

#include <cstddef>

namespace kuvi {

// The bytes of the largest cache that a core uses; 0 if the processor doesn't tell.
ptrdiff_t largestCacheBytes();

}  // namespace kuvi
