// What every function answers: 0, a negative error, or a positive warning.
// On an error nothing was written, unless the function says otherwise. On a warning the work is done, unless there was
// none: kuvStatusNothingToDo may leave even a query's sizes and an Init's specification unwritten.
#ifndef KUVI_STATUS_H
#define KUVI_STATUS_H

#include <stdint.h>

typedef int32_t kuvStatus;
enum {
  kuvStatusOk = 0,

  kuvStatusBadArgument = -5,                // an argument that the operation does not accept
  kuvStatusBadSize = -6,                    // a size below its minimum
  kuvStatusBadRange = -7,                   // a lower bound above its upper bound
  kuvStatusNullPointer = -8,                // a required pointer is null
  kuvStatusBadBuffer = -9,                  // a work buffer that is null once it is aligned
  kuvStatusDivideByZero = -10,              // division by a constant that is zero
  kuvStatusOutOfRange = -11,                // an offset outside its image, or a bit size outside 1 to 16
  kuvStatusEmptyRange = -12,                // an upper range value that is not above the lower one
  kuvStatusSpecMismatch = -13,              // a specification that was not initialised, or was built for something else
  kuvStatusBadMode = -14,                   // an unsupported mode or kind value
  kuvStatusBadStep = -16,                   // a row step that the operation does not accept, most often below 1
  kuvStatusBadOrder = -17,                  // an FFT order too large
  kuvStatusBadFlag = -18,                   // an FFT or DFT normalisation flag other than 1, 2, 4 or 8
  kuvStatusThresholdOrder = -19,            // an upper threshold below the lower one
  kuvStatusZeroMoment = -21,                // a zero-order moment too small to normalise by
  kuvStatusBadAxis = -22,                   // a mirror axis out of range
  kuvStatusBadInterpolation = -23,          // an interpolation code that the operation does not accept
  kuvStatusBadFactor = -24,                 // a resize factor that is not above 0
  kuvStatusBadMaskSize = -33,               // a mask or kernel size that the operation does not accept
  kuvStatusBadAnchor = -34,                 // an anchor outside the mask
  kuvStatusBadEpsilon = -36,                // a negative tolerance
  kuvStatusStepTooSmall = -37,              // a step smaller than the bytes of a row
  kuvStatusBadChannel = -47,                // a channel number, index or channel code outside what the form accepts
  kuvStatusZeroScale = -49,                 // a scale that is zero
  kuvStatusBadAlphaType = -50,              // an alpha composition type out of range
  kuvStatusZeroDivisor = -51,               // an integer kernel whose divisor is zero
  kuvStatusBadChannelCount = -53,           // a number of channels that the operation does not support
  kuvStatusBadCoefficients = -56,           // singular or unusable transform coefficients
  kuvStatusDegenerateRect = -57,            // a rectangle of zero extent
  kuvStatusDegenerateQuad = -58,            // a quadrangle that is no quadrangle
  kuvStatusBadDataType = -59,               // a data-type code other than those the operation accepts
  kuvStatusBadChannelOrder = -60,           // a channel order entry out of range
  kuvStatusBadLevelCount = -106,            // a lookup table with fewer than 2 levels
  kuvStatusBadBinCount = -107,              // a histogram with fewer than 2 levels
  kuvStatusStepNotAligned = -108,           // a step that is not a multiple of the element size
  kuvStatusBadNoiseLevel = -125,            // a noise level outside [0, 1)
  kuvStatusQualityUndefined = -210,         // a channel has no quality index; its result is NaN
  kuvStatusBadWeight = -211,                // a weight that is not above 0
  kuvStatusBadFraction = -212,              // a decimation fraction code out of range
  kuvStatusBadRoundMode = -213,             // a rounding mode out of range
  kuvStatusBadBorder = -225,                // a border type that the operation does not accept
  kuvStatusOddOffset = -227,                // an offset or size that must be even and is not
  kuvStatusBadAlgorithm = -228,             // a convolution or correlation algorithm selector out of range
  kuvStatusBadDirection = -231,             // a warp direction other than 0 or 1
  kuvStatusSizeTooLarge = -232,             // a size beyond what the interface can express
  kuvStatusBadTransform = -233,             // a transform kind out of range

  kuvStatusNothingToDo = 1,                 // a side is 0, or no pixel is to be written
  kuvStatusZeroDivisorWarning = 2,          // division by zero, or by a norm next to zero
  kuvStatusSqrtNegativeWarning = 3,         // a square root of a negative element
  kuvStatusLogZeroWarning = 7,              // a logarithm of zero
  kuvStatusLogNegativeWarning = 8,          // a logarithm of a negative element
  kuvStatusOverflowWarning = 12,            // a result too large for its type
  kuvStatusUnderflowWarning = 17,           // a result too small for its type
  kuvStatusSingularityWarning = 18,         // an argument at which the function has a pole
  kuvStatusDomainWarning = 19,              // an argument outside the function's domain
  kuvStatusNotParallelogram = 28,           // the quadrangle is not a parallelogram
  kuvStatusNoIntersection = 29,             // the source region lies outside the source image
  kuvStatusQuadEmpty = 30,                  // nothing of the quadrangle lies inside the image
  kuvStatusOddSize = 35,                    // odd sizes in an image with shared chroma
  kuvStatusEvenWeight = 39,                 // the weight was even; one less was used
  kuvStatusNoVolumeIntersection = 40,       // the volume of interest does not meet the volume
  kuvStatusNoAntialiasing = 46,             // antialiasing does not go with nearest or super-sampling interpolation
  kuvStatusTileTrimmed = 48,                // a tile was cut to the destination, or another argument made to fit
  kuvStatusHintIgnored = 52                 // there is no accurate path for this kernel; the hint was ignored
};

#endif
