// Fills a specification: the header, and for each destination column and row an index and the weights of its taps.
#include "resize/spec.h"

#include <numeric>

#include "frame/float_control.h"
#include "interpolation/weights.h"

ptrdiff_t ResizeAxisSpec::sourceOrigin(ptrdiff_t d) const {
  const kuvi::NearestScope scope;
  // At 1 : 3, position 3 begins in source pixel 1. Rounded down, the product would be just less
  // than 1 and the cast would give 0.
  return static_cast<ptrdiff_t>(static_cast<double>(d) * ratio());
}

namespace kuvi::resize {
namespace {

ptrdiff_t weightStepOf(const ResizeSpec& spec, const ResizeAxisSpec& axis) {
  // The size of a single pair, since the pairs of one position lie in separate tables.
  if (spec.mode == kuvResizeModeFast) return 2 * sizeof(int16_t);
  if (spec.interpolation == kuvInterpLinear) return elementBytes(spec.weightType);
  return 2 * axis.halfLen * sizeof(float);
}

// Needs the lengths and halfLen, and must run before a table is filled. The tables of x come
// first, then those of y. For 5 columns of linear in floats: indices at 272, weights at 304, and y
// begins at 336.
void placeTables(ResizeSpec& spec) {
  ptrdiff_t used = headerBytes;
  for (ResizeAxisSpec* axis : {&spec.axisX, &spec.axisY}) {
    axis->indexTable = used;
    axis->weights = roundedUp(used + ptrdiff_t{4} * axis->dstLen, 16);
    axis->weightStep = weightStepOf(spec, *axis);
    const ptrdiff_t tables = spec.mode == kuvResizeModeFast ? axis->halfLen : 1;
    used = roundedUp(axis->weights + tables * axis->weightStep * axis->dstLen, 16);
  }
}

// A centre that lies exactly between two source pixels takes the first.
void fillNearest(ResizeSpec& spec, const ResizeAxisSpec& axis) {
  // From 4 pixels to 2, the first centre lies at 0.5 * 2 = 1, where pixels 0 and 1 meet. Less
  // 1e-10, it truncates to 0.
  const double ratio = static_cast<double>(axis.srcLen) / axis.dstLen;
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d)
    store(spec.table(axis.indexTable + 4 * d), static_cast<int32_t>((static_cast<double>(d) + 0.5) * ratio - 1e-10));
}

// With 100 positions, pair 1 of position 3 lies 4 * 103 = 412 bytes behind the start of the
// weights.
void storePair(ResizeSpec& spec, const ResizeAxisSpec& axis, ptrdiff_t d, ptrdiff_t pair, int16_t a, int16_t b) {
  store(spec.table(axis.weights + 4 * (pair * axis.dstLen + d)), std::array{a, b});
}

void fillLinear(ResizeSpec& spec, const ResizeAxisSpec& axis) {
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d) {
    const double fraction = samplePoint(axis, d).fraction;
    if (spec.mode == kuvResizeModeFast) {
      // The first weight is what remains, so the two add up to exactly 16384 however the second
      // was rounded: a fraction of 0.25 gives 12288 and 4096.
      const int16_t second = toFixedPoint(fraction);
      storePair(spec, axis, d, 0, static_cast<int16_t>(16384 - second), second);
    } else if (spec.weightType == kuvDataType64f) {
      store(spec.table(axis.weights + 8 * d), fraction);
    } else {
      store(spec.table(axis.weights + 4 * d), static_cast<float>(fraction));
    }
  }
}

// weightsAt(fraction) is an array of floats.
template <class WeightsAt>
void fillWeights(ResizeSpec& spec, const ResizeAxisSpec& axis, WeightsAt weightsAt) {
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d) {
    const auto w = weightsAt(static_cast<float>(samplePoint(axis, d).fraction));
    if (spec.mode == kuvResizeModeFast) {
      // Pair k / 2 goes to the table of that number. placeTables reserved halfLen tables, so there
      // must be exactly 2 * halfLen weights.
      for (size_t k = 0; k < w.size(); k += 2)
        storePair(spec, axis, d, k / 2, toFixedPoint(w[k]), toFixedPoint(w[k + 1]));
    } else {
      // The size of the array must equal weightStep, or the positions would not lie where a reader
      // of the header looks for them.
      store(spec.table(axis.weights + d * sizeof w), w);
    }
  }
}

void fillAxis(ResizeSpec& spec, ResizeAxisSpec& axis) {
  // Nearest has an index rule of its own and must not pass through placeSamplePoints. Its edge
  // counts stay 0.
  if (spec.interpolation == kuvInterpNearest) return fillNearest(spec, axis);
  placeSamplePoints(spec, axis);
  if (spec.interpolation == kuvInterpLinear) return fillLinear(spec, axis);

  const FlushingScope scope;
  if (spec.interpolation == kuvInterpCubic) {
    const CubicWeights cubic(spec.cubicB, spec.cubicC);
    fillWeights(spec, axis,
                [&](float f) { return spec.mode == kuvResizeModeFast ? cubic.forFixedPoint(f) : cubic(f); });
  } else if (axis.halfLen == 2) {
    fillWeights(spec, axis, lanczosWeights<2>);
  } else {
    // Any halfLen but 2 ends here with six weights, while the tables were laid out by halfLen, so
    // Lanczos must come with 2 or 3.
    fillWeights(spec, axis, lanczosWeights<3>);
  }
}

kuviDataType weightTypeFor(const Recipe& recipe) {
  if (recipe.dataType == kuvDataType64f) return kuvDataType64f;
  const bool fastLinear = recipe.mode == kuvResizeModeFast && recipe.interpolation == kuvInterpLinear;
  return fastLinear ? kuvDataType16s : kuvDataType32f;
}

}  // namespace

ResizeAxisSpec reducedAxis(ptrdiff_t srcLen, ptrdiff_t dstLen) {
  ResizeAxisSpec axis{};
  axis.srcLen = static_cast<int32_t>(srcLen);
  axis.dstLen = static_cast<int32_t>(dstLen);
  // 1920 to 1280 has the divisor 640 and becomes 3 : 2. If both lengths were 0, the divisor would
  // be 0, too.
  const int32_t divisor = std::gcd(axis.srcLen, axis.dstLen);
  axis.srcLenReduced = axis.srcLen / divisor;
  axis.dstLenReduced = axis.dstLen / divisor;
  return axis;
}

void placeSamplePoints(ResizeSpec& spec, ResizeAxisSpec& axis) {
  axis.lowEdgeCount = axis.highEdgeCount = 0;
  for (ptrdiff_t d = 0; d < axis.dstLen; ++d) {
    // May be -1: at 1 : 2, position 0 lies at 0.5 * 0.5 - 0.5 = -0.25, which is index -1 and
    // fraction 0.75.
    const int32_t index = samplePoint(axis, d).index;
    store(spec.table(axis.indexTable + 4 * d), index);
    // The taps run from index - halfLen + 1 to index + halfLen. With a halfLen of 2 and 100 source
    // pixels, indices below 1 count as low and those from 98 on as high. In a tiny source a
    // position can be both.
    axis.lowEdgeCount += index < axis.halfLen - 1;
    axis.highEdgeCount += index >= axis.srcLen - axis.halfLen;
  }
}

void buildSpec(const Recipe& recipe, ResizeSpec* pSpec) {
  ResizeSpec& spec = specIn(pSpec);
  // The id stays 0 until the tables are complete, so queryFits matches neither real id before
  // then.
  spec = {.specId = 0,
          .weightType = weightTypeFor(recipe),
          .interpolation = recipe.interpolation,
          .antialiasing = false,
          .mode = recipe.mode,
          .dataType = recipe.dataType,
          .cubicB = recipe.cubicB,
          .cubicC = recipe.cubicC,
          .axisX = reducedAxis(recipe.src.width, recipe.dst.width),
          .axisY = reducedAxis(recipe.src.height, recipe.dst.height)};
  // Must come before placeTables, which sizes the weights by it, and before fillAxis, which counts
  // the edges with it.
  spec.axisX.halfLen = spec.axisY.halfLen = recipe.halfLen;
  placeTables(spec);
  fillAxis(spec, spec.axisX);
  fillAxis(spec, spec.axisY);
  spec.specId = recipe.specId;
}

}  // namespace kuvi::resize
