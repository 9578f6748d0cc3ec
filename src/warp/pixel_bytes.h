// Work that only moves pixels knows them by their size.
#pragma once

#include <utility>

namespace kuvi::warp {

// Calls work.operator()<P>() for pixels of 1, 3 or 4 elements of 1, 2, 4 or 8 bytes.
template <class Work>
void withPixelBytes(int bytes, Work work) {
  [&]<int... P>(std::integer_sequence<int, P...>) {
    ((bytes == P ? work.template operator()<P>() : void()), ...);
  }(std::integer_sequence<int, 1, 2, 3, 4, 6, 8, 12, 16, 24, 32>());
}

}  // namespace kuvi::warp
