// What the engines for floats work on.
#pragma once

#include "frame/image.h"

namespace kuvi::box {

// A rectangle of results, with a source that is readable as far as the mask reaches. Running sums start afresh in each.
struct Section {
  Source<uint8_t> windows;  // begins with the top left pixel under the mask of the first result
  Target<uint8_t> results;
  Size size, mask;
  uint8_t* ring = nullptr;  // only where the results replace pixels of the windows: room for rows that must wait
};

}  // namespace kuvi::box
