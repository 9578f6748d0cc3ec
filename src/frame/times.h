// A block of lanes times one factor, whether the block is a single register or a Wide of them.
#pragma once

#include "frame/vec.h"

namespace kuvi {

// `factor` is a number of the lanes' type, or one register that serves each of the block's.
template <class Block, class Factor>
Block times(const Block& block, Factor factor) {
  return eachRegister([factor](auto r) { return r * factor; }, block);
}

}  // namespace kuvi
