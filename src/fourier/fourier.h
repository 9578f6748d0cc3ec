// The two passes of the Fourier transforms of real images, for callers that need them apart: one that knows rows to be
// zero, say.
//
//   const FourierSpec& spec = fourierSpec(pSpec);  // filled by kuviFFTInit_R_32f or kuviDFTInit_R_32f
//   transformRealRows<C1>(spec, Direction::forward, {band, step, band, step}, bandRows, pBuffer);
//   transformPackedColumns<C1>(spec, Direction::forward, {tile, step, tile, step}, pBuffer);
//
// The forward transform is the rows and then the columns, the inverse the columns and then the rows. The passes check
// nothing; they scale by the flag given to Init, work in place or not, and take the work buffer of the exports.
#pragma once

#include "fourier/line.h"
#include "fourier/strips.h"

namespace kuvi::fourier {

enum FourierId : uint32_t { complexFft = 27, realFft = 28, complexDft = 29, realDft = 30 };

struct FourierSpec {
  uint32_t id;
  int32_t width, height, flag, workBytes;
  Link<Plan> rows, columns;              // of complex values; a real image has no such rows
  Link<RealPlan> realRows, realColumns;  // only a real image has these

  // What the transform of a line of this length is multiplied by.
  float scale(Direction direction, int length) const;
};

inline const FourierSpec& fourierSpec(const void* pSpec) {
  return *reinterpret_cast<const FourierSpec*>(specOnCacheLine(pSpec));
}

// Any number of rows, from real values to their packed spectra or back. L is C1, C3, C4 or AC4.
template <class L>
void transformRealRows(const FourierSpec& spec, Direction direction, Images images, ptrdiff_t rows, uint8_t* pBuffer);

// All columns of an image whose rows are packed spectra.
template <class L>
void transformPackedColumns(const FourierSpec& spec, Direction direction, Images images, uint8_t* pBuffer);

}  // namespace kuvi::fourier
