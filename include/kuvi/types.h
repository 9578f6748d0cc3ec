// The types that the functions of this library share. Codes are 32-bit integers, so they are equally wide for every
// compiler; their names are constants.
#ifndef KUVI_TYPES_H
#define KUVI_TYPES_H

#include <stdint.h>

#if defined(_WIN32) && defined(KUVI_BUILD)
#define KUVI_API __declspec(dllexport)
#elif defined(_WIN32)
#define KUVI_API __declspec(dllimport)
#else
#define KUVI_API __attribute__((visibility("default")))
#endif

// Pixels of one element are 8u uint8_t, 8s int8_t, 16u uint16_t, 16s int16_t, 32u uint32_t, 32s int32_t, 32f float and
// 64f double; complex elements are these two.
typedef struct { int32_t re, im; } kuv32sc;
typedef struct { float re, im; } kuv32fc;

// Sizes, points and rectangles in pixels, passed by value. Functions whose names end in _L take the 64-bit forms.
typedef struct { int32_t width, height; } kuviSize;
typedef struct { int64_t width, height; } kuviSizeL;
typedef struct { int32_t x, y; } kuviPoint;
typedef struct { int64_t x, y; } kuviPointL;
typedef struct { int32_t x, y, width, height; } kuviRect;
typedef struct { int64_t x, y, width, height; } kuviRectL;

// The same for volumes, in voxels.
typedef struct { int32_t width, height, depth; } VolumeSize;
typedef struct { int64_t width, height, depth; } VolumeSizeL;
typedef struct { int32_t x, y, z; } VolumePoint;
typedef struct { int32_t x, y, z, width, height, depth; } VolumeRegion;

// How many pixels an operation reads beyond each side of its source.
typedef struct { uint32_t borderLeft, borderTop, borderRight, borderBottom; } kuviBorderSize;

// The mask of a filter that has only these sizes.
typedef int32_t kuviMaskSize;
enum { kuvMaskSize3x3 = 33, kuvMaskSize5x5 = 55 };

// What lies outside an image. A kind, and flags for the sides where the caller's memory goes on with real pixels.
typedef int32_t kuviBorderType;
enum {
  kuvBorderReplicate = 1,    // the nearest edge pixel
  kuvBorderMirror = 3,       // the image reflected, the edge pixel not repeated
  kuvBorderMirrorEdge = 4,   // the image reflected, the edge pixel repeated
  kuvBorderConstant = 6,     // a value
  kuvBorderTransparent = 7,  // destination pixels that would need it stay as they are
  kuvBorderInMemTop = 0x10,
  kuvBorderInMemBottom = 0x20,
  kuvBorderInMemLeft = 0x40,
  kuvBorderInMemRight = 0x80,
  kuvBorderInMem = 0xF0,
  kuvBorderInMemFront = 0x1000,
  kuvBorderInMemBack = 0x2000,
  kuvBorderInMem3D = 0x30F0
};

typedef int32_t kuviInterpolation;
enum {
  kuvInterpNearest = 1,
  kuvInterpLinear = 2,
  kuvInterpCubicLagrange = 4,
  kuvInterpCubicBSpline = 5,
  kuvInterpCubic = 6,
  kuvInterpCubicB05C03 = 7,  // cubic with B = 0.5, C = 0.3
  kuvInterpSuper = 8,
  kuvInterpLanczos = 16,
  kuvInterpSmoothEdge = INT32_MIN  // a flag: blend the edges of the result
};

// The type of a pixel's elements, where it is an argument.
typedef int32_t kuviDataType;
enum { kuvDataType8u = 1, kuvDataType16u = 5, kuvDataType16s = 7, kuvDataType32f = 13, kuvDataType64f = 19 };

// The channels of a pixel, where they are an argument.
typedef int32_t kuviChannelCode;
enum { kuvChannelsC1 = 1, kuvChannelsC3 = 3, kuvChannelsC4 = 4, kuvChannelsAC4 = 9 };

typedef int32_t kuviRoundMode;
enum { kuvRoundToZero = 0, kuvRoundNearestEven = 1, kuvRoundHalfAway = 2, kuvRoundAccurateFlag = 16 };

typedef int32_t AccuracyHint;
enum { kuvHintNone = 0, kuvHintFast = 1, kuvHintAccurate = 2 };

// The relation of a pixel to what it is compared with.
typedef int32_t ComparisonKind;
enum {
  kuvCompareLess = 0,
  kuvCompareLessEqual = 1,
  kuvCompareEqual = 2,
  kuvCompareGreaterEqual = 3,
  kuvCompareGreater = 4
};

typedef int32_t MirrorAxis;
enum {
  kuvAxisHorizontal = 0,  // top and bottom change places
  kuvAxisVertical = 1,    // left and right change places
  kuvAxisBoth = 2,
  kuvAxisMainDiagonal = 3,
  kuvAxisAntiDiagonal = 4
};

typedef int32_t kuviNormKind;
enum { kuvNormL1 = 2, kuvNormL2 = 4 };

// How a small image is moved over a large one: a method, a normalisation and a shape, joined with |.
typedef int32_t ConvAlgType;
enum {
  kuvConvAuto = 0,  // the method that the sizes suggest
  kuvConvDirect = 1,
  kuvConvFFT = 2,

  kuvConvNormNone = 0,
  kuvConvNorm = 0x100,             // divided by the norms of the small image and of what it covers
  kuvConvNormCoefficient = 0x200,  // the same, after their means are subtracted

  kuvConvFull = 0,         // to every place where the two overlap
  kuvConvValid = 0x10000,  // to every place where it lies inside the large one
  kuvConvSame = 0x20000    // with its middle to every pixel of the large one
};

// How two images with alpha are composed. The Premul forms take colours that are already multiplied by their alpha.
typedef int32_t kuviAlphaType;
enum {
  kuvAlphaOver = 0,
  kuvAlphaIn = 1,
  kuvAlphaOut = 2,
  kuvAlphaAtop = 3,
  kuvAlphaXor = 4,
  kuvAlphaPlus = 5,
  kuvAlphaOverPremul = 6,
  kuvAlphaInPremul = 7,
  kuvAlphaOutPremul = 8,
  kuvAlphaAtopPremul = 9,
  kuvAlphaXorPremul = 10,
  kuvAlphaPlusPremul = 11
};

#endif
