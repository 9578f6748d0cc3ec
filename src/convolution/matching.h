// Template matching: the call that cross-correlation and squared distance share, and the two ways to compute it.
#pragma once

#include "convolution/tiles.h"

namespace kuvi::convolution {

enum class Measure { correlation, distance };

struct MatchPlan {
  Size dstSize{0, 0};
  Tiling tiling;
  int32_t bufferBytes = 0;
};

struct Match : MatchPlan {
  Measure measure;
  Algorithm algorithm;
  Operand src, tpl;
  kuviDataType srcType;
  Target<uint8_t> dst;
  kuviDataType dstType;  // 8u or 32f
  int32_t scaleFactor;
  uint8_t* buffer;
};

// Norms and energies below this count as none.
constexpr float epsilon = 0x1p-23f;

kuvStatus matchByFft(const Match& call);

// Only the correlation coefficient has a direct way, for narrow results of the valid shape.
bool isMatchedDirectly(const Match& call);
void matchDirectly(const Match& call);

}  // namespace kuvi::convolution
