// A detail of a picture, enlarged with each of the four interpolations; and the whole picture through the filter
// resize.
#include "demo.h"

namespace {

// Both sides grow by the same whole factor, 24 * 8 = 192 and 18 * 8 = 144, as the labels say.
constexpr kuviSize detail{24, 18}, enlarged{192, 144};

// The four steps of a resize: the specification's size, its Init, the work buffer's size, the call.
Picture enlarge(const Picture& picture, kuviPoint corner, kuviInterpolation interpolation) {
  int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
  CHECK(kuviResizeGetSize_8u(detail, enlarged, interpolation, 0, &specBytes, &initBytes));
  // The specification lives inside memory, which therefore has to last until the resize is done.
  // The init block serves the cubic and Lanczos Inits alone.
  Block memory(specBytes), init(initBytes);
  ResizeSpec* const spec = memory.as<ResizeSpec>();
  // The Init must belong to the interpolation that the size was asked for and that the call below
  // uses. Whatever is not named here is treated as Lanczos with 3 lobes. The cubic with 0 and 0.5
  // is the Catmull-Rom spline.
  switch (interpolation) {
    case kuvInterpNearest: CHECK(kuviResizeNearestInit_8u(detail, enlarged, spec)); break;
    case kuvInterpLinear: CHECK(kuviResizeLinearInit_8u(detail, enlarged, spec)); break;
    case kuvInterpCubic: CHECK(kuviResizeCubicInit_8u(detail, enlarged, 0, 0.5f, spec, init.data())); break;
    default: CHECK(kuviResizeLanczosInit_8u(detail, enlarged, 3, spec, init.data()));
  }
  // This reads the specification, so it can only come after the Init. The 3 is the number of
  // channels.
  CHECK(kuviResizeGetBufferSize_8u(spec, enlarged, 3, &bufferBytes));
  Block buffer(bufferBytes);

  Picture result(enlarged);
  const uint8_t* const src = picture.at(corner.x, corner.y);
  // Nearest takes no border arguments and so needs a call of its own. The other three share one
  // signature, which lets a single variable hold whichever is chosen.
  if (interpolation == kuvInterpNearest) {
    CHECK(
        kuviResizeNearest_8u_C3R(src, picture.step, result.pixels, result.step, {0, 0}, enlarged, spec, buffer.data()));
  } else {
    const auto resize = interpolation == kuvInterpLinear  ? kuviResizeLinear_8u_C3R
                        : interpolation == kuvInterpCubic ? kuviResizeCubic_8u_C3R
                                                          : kuviResizeLanczos_8u_C3R;
    // The rest of the picture is the detail's border.
    CHECK(resize(src, picture.step, result.pixels, result.step, {0, 0}, enlarged, kuvBorderInMem, nullptr, spec,
                 buffer.data()));
  }
  return result;
}

// The state is the only memory this resize needs, without a separate buffer. Sizes and filter must
// be the same in the query, the Init and, for the sizes, the run.
Grey filtered(const Grey& grey, kuviSize size) {
  int32_t bytes = 0;
  CHECK(kuviResizeFilterGetSize_8u_C1R(grey.size(), size, kuvResizeFilterLanczos, &bytes));
  Block memory(bytes);
  ResizeFilterState* const state = memory.as<ResizeFilterState>();
  CHECK(kuviResizeFilterInit_8u_C1R(state, grey.size(), size, kuvResizeFilterLanczos));
  Grey result(size);
  CHECK(kuviResizeFilter_8u_C1R(grey.pixels, grey.step, grey.size(), result.pixels, result.step, size, state));
  return result;
}

void resizing(Sheet& sheet) {
  const Picture picture = shapesPicture();
  // The detail covers columns 20 to 43 and rows 98 to 115, which holds part of the lettering. Four
  // rows remain below it for the filters to read as border; a corner nearer to the edge would
  // leave them less.
  constexpr kuviPoint corner{20, 98};
  sheet.add(enlarge(picture, corner, kuvInterpNearest), "8 times nearest");
  sheet.add(enlarge(picture, corner, kuvInterpLinear), "8 times linear");
  sheet.add(enlarge(picture, corner, kuvInterpCubic), "8 times cubic");
  sheet.add(enlarge(picture, corner, kuvInterpLanczos), "8 times lanczos");
  sheet.add(filtered(greyOf(picture), {200, 70}), "filter resize");
}

const Page page("geometry", resizing);

}  // namespace
