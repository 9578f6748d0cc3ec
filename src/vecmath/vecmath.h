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

// The angle of the vector (x, y) from the x axis, -π to π, with the sign of y also where that is a zero.
extern const VecMathRecord<kuvStatus(const float* y, const float* x, float* dst, ptrdiff_t n)> angle;

// Of angles of any size, in radians. Infinities give NaN and kuvStatusDomainWarning. cos64.fast errs in the eighth
// digit.
extern const VecMathRecord<ArrayFunction<float>> sin, cos;
extern const VecMathRecord<ArrayFunction<double>> cos64;

// e^x. kuvStatusOverflowWarning: infinity for a finite x; kuvStatusUnderflowWarning: 0 or a subnormal number.
extern const VecMathRecord<ArrayFunction<float>> exp;

// The natural logarithm. kuvStatusSingularityWarning: -infinity for 0 and -0; kuvStatusDomainWarning: NaN for what lies
// below.
extern const VecMathRecord<ArrayFunction<float>> ln;

}  // namespace vecMath
}  // namespace kuvi
