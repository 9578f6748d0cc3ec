// The specification of the cosine transform of an image, which Init and the runs share.
#pragma once

#include "fourier/line.h"

namespace kuvi::fourier {

// One line, in one direction.
struct DctPlan {
  enum Path : int32_t {
    butterflies,  // 1, 2, 4 and 8
    cosines,      // other short lengths: plain sums
    fourier       // the spectrum of a real line, turned by a quarter of a sample
  };
  int32_t length;
  Path path;

  Link<float> cosine;  // cos(π j / 2N) for j below 4N

  // An even length is reordered: its even samples, then the odd ones backwards. An odd one is followed by as many
  // zeros.
  RealPlan real;
  Link<Complex<float>> twiddles;      // exp(πi k / 2N), with the factors that make the transform orthonormal
  Link<Complex<float>> chirpWeights;  // the forward split after a chirp has its weights rounded from doubles
};

struct DctSpec {
  uint32_t id;
  int32_t width, height, workBytes;
  Link<DctPlan> rows, columns;  // none for one block

  static uint32_t idOf(Direction direction) { return direction == Direction::forward ? 33 : 34; }
};

// An image of this size is transformed as one block of 8 x 8.
inline bool isOneBlock(int width, int height) { return width == 8 && height == 8; }

}  // namespace kuvi::fourier
