// Elementary functions of arrays:
//
//   vecMath::sin.plain(angles, sines, n);
//
// Every result depends on its element alone: neither on the place in the array, nor on the caller's rounding mode or
// flushing of small numbers. The destination may be a source.
//
// Errors: kuvStatusBadSize for n below 1, then kuvStatusNullPointer. A warning tells of the last element that gave one;
// all elements are written.
#pragma once

#include <cstddef>

#include "kuvi/status.h"

namespace kuvi {

// One function in three variants. `plain` stays within 4 units in the last place, `accurate` within 1; `fast` errs in
// the fourth digit.
template <class Function>
struct VecMathRecord {
  Function *plain, *accurate, *fast;
};

template <class T>
using ArrayFunction = kuvStatus(const T* src, T* dst, ptrdiff_t n);

namespace vecMath {

// Of angles of any size, in radians. Infinities give NaN and kuvStatusDomainWarning.
extern const VecMathRecord<ArrayFunction<float>> sin, cos;

}  // namespace vecMath
}  // namespace kuvi
