// The geometry of warps: where a map takes a rectangle, and which map does what is wanted. No pixel is touched.
// Pixel (i, j) is the point x = i, y = j. Coefficients are doubles, a row for each coordinate:
//   affine       X = c00 x + c01 y + c02
//   bilinear     X = c00 x y + c01 x + c02 y + c03
//   perspective  X = (c00 x + c01 y + c02) / (c20 x + c21 y + c22)
// and Y likewise with the second row. A quadrangle is four points (x, y): the images of the centres of a rectangle's
// top left, top right, bottom right and bottom left pixels. With -pedantic, C before C23 asks for
// (const double(*)[2])quad where a parameter is const and your array is not.
#ifndef KUVI_GEOMETRY_H
#define KUVI_GEOMETRY_H

#include "kuvi/status.h"
#include "kuvi/types.h"

#ifdef __cplusplus
extern "C" {
#endif

// What coefficients map.
typedef int32_t kuviWarpDirection;
enum {
  kuvWarpForward = 0,  // source to destination
  kuvWarpBackward = 1  // destination to source
};

// The quadrangle to which the map takes srcRoi.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a negative x or y), and kuvStatusBadCoefficients where the
// quadrangle is degenerate or not convex; it is written all the same.
KUVI_API kuvStatus kuviGetAffineQuad(kuviRect srcRoi, double quad[4][2], const double coeffs[2][3]);
KUVI_API kuvStatus kuviGetAffineQuad_L(kuviRectL srcRoi, double quad[4][2], const double coeffs[2][3]);
KUVI_API kuvStatus kuviGetBilinearQuad(kuviRect srcRoi, double quad[4][2], const double coeffs[2][4]);
KUVI_API kuvStatus kuviGetPerspectiveQuad(kuviRect srcRoi, double quad[4][2], const double coeffs[3][3]);

// That quadrangle's least x and y, then its greatest, not rounded. Errors as above.
KUVI_API kuvStatus kuviGetAffineBound(kuviRect srcRoi, double bound[2][2], const double coeffs[2][3]);
KUVI_API kuvStatus kuviGetAffineBound_L(kuviRectL srcRoi, double bound[2][2], const double coeffs[2][3]);
KUVI_API kuvStatus kuviGetBilinearBound(kuviRect srcRoi, double bound[2][2], const double coeffs[2][4]);
KUVI_API kuvStatus kuviGetPerspectiveBound(kuviRect srcRoi, double bound[2][2], const double coeffs[3][3]);

// The map that takes srcRoi to a quadrangle. An affine one is found from the first three corners, and warns with
// kuvStatusNotParallelogram if it misses the fourth.
// To straighten a photographed page, take the perspective map from the wanted rectangle to the page's corners in the
// photograph, and warp with it and kuvWarpBackward.
// Errors: kuvStatusNullPointer, kuvStatusBadSize (also a negative x or y), kuvStatusDegenerateQuad (also one that is
// not convex), kuvStatusDegenerateRect (a single row or column).
KUVI_API kuvStatus kuviGetAffineTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[2][3]);
KUVI_API kuvStatus kuviGetAffineTransform_L(kuviRectL srcRoi, const double quad[4][2], double coeffs[2][3]);
KUVI_API kuvStatus kuviGetBilinearTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[2][4]);
KUVI_API kuvStatus kuviGetPerspectiveTransform(kuviRect srcRoi, const double quad[4][2], double coeffs[3][3]);

// The rectangle of the source around the points that a region of the destination maps back to. It is at least as
// large as that of 2 x 2 destination pixels, and is moved and cut to lie in the source. A cubic warp reads one pixel
// more on each side.
// Errors: kuvStatusNullPointer (srcRoi) and kuvStatusSizeTooLarge (a side of dstRoiSize from 2^25), which change places
// in the _L form; kuvStatusNullPointer, kuvStatusOutOfRange (a negative offset), kuvStatusBadSize,
// kuvStatusBadDirection, kuvStatusBadCoefficients (a determinant below 2^-52).
KUVI_API kuvStatus kuviGetAffineSrcRoi(kuviSize srcSize, const double coeffs[2][3], kuviWarpDirection direction,
    kuviPoint dstRoiOffset, kuviSize dstRoiSize, kuviRect* srcRoi);
KUVI_API kuvStatus kuviGetAffineSrcRoi_L(kuviSizeL srcSize, const double coeffs[2][3], kuviWarpDirection direction,
    kuviPointL dstRoiOffset, kuviSizeL dstRoiSize, kuviRectL* srcRoi);

// The affine map that turns about (0, 0) by `angle` degrees, anticlockwise on a screen, and then shifts. Multiples of
// 90 degrees are exact.
// Errors: kuvStatusOutOfRange (an angle that is not finite), kuvStatusNullPointer.
KUVI_API kuvStatus kuviGetRotateTransform(double angle, double xShift, double yShift, double coeffs[2][3]);
KUVI_API kuvStatus kuviGetRotateTransform_L(double angle, double xShift, double yShift, double coeffs[2][3]);

// The shifts with which that map turns about (xCenter, yCenter); NaNs for an angle that is not finite. The middle of an
// image is at (width - 1) / 2 and (height - 1) / 2.
// Errors: kuvStatusNullPointer.
KUVI_API kuvStatus kuviGetRotateShift(double xCenter, double yCenter, double angle, double* xShift, double* yShift);
KUVI_API kuvStatus kuviGetRotateShift_L(double xCenter, double yCenter, double angle, double* xShift, double* yShift);

#ifdef __cplusplus
}
#endif

#endif
