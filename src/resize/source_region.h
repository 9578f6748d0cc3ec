// Which part of the source belongs to a tile of the destination.
#pragma once

#include "resize/spec.h"

namespace kuvi::resize {

// The pixel at which the source pointer of a tile with this offset stands.
kuviPointL sourceOffset(const ResizeSpec& spec, Position dstOffset);

}  // namespace kuvi::resize
