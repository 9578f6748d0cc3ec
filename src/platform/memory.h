// Memory from the operating system, aligned to cache lines.
#pragma once

#include <cstddef>

namespace kuvi {

void* allocateAligned(size_t bytes);  // on 64 bytes; null when there is none
void releaseAligned(void* p);         // null is allowed

}  // namespace kuvi
