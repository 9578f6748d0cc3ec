// Rings that grow ever narrower, reduced by 4. Without antialiasing, those that are too fine come back as false rings.
#include "demo.h"

namespace {

// Shows what antialiasing does to fine rings when a picture shrinks from 576 to 144 pixels a side.
// The page draws the rings once and passes them through reduce three times; each call sets up its
// own specification and buffers and returns a new picture.
constexpr kuviSize original{576, 576}, reduced{144, 144};

Grey reduce(const Grey& rings, kuviInterpolation interpolation, bool antialiasing) {
  int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
  CHECK(kuviResizeGetSize_8u(original, reduced, interpolation, antialiasing, &specBytes, &initBytes));
  Block memory(specBytes), init(initBytes);
  ResizeSpec* const spec = memory.as<ResizeSpec>();
  // This choice must agree with the function picked below. Without antialiasing the Lanczos pair
  // is used whatever `interpolation` says, so such a call has to pass kuvInterpLanczos for the
  // size query to match.
  if (!antialiasing) CHECK(kuviResizeLanczosInit_8u(original, reduced, 3, spec, init.data()));
  else if (interpolation == kuvInterpLinear)
    CHECK(kuviResizeAntialiasingLinearInit(original, reduced, spec, init.data()));
  else CHECK(kuviResizeAntialiasingLanczosInit(original, reduced, 3, spec, init.data()));
  // This query reads the specification, so it has to follow the initialisation.
  CHECK(kuviResizeGetBufferSize_8u(spec, reduced, 1, &bufferBytes));
  Block buffer(bufferBytes);

  Grey result(reduced);
  const auto resize = antialiasing ? kuviResizeAntialiasing_8u_C1R : kuviResizeLanczos_8u_C1R;
  CHECK(resize(rings.pixels, rings.step, result.pixels, result.step, {0, 0}, reduced, kuvBorderReplicate, nullptr, spec,
               buffer.data()));
  return result;
}

void antialiasing(Sheet& sheet) {
  const Grey rings(original);
  CHECK(kuviImageJaehne_8u_C1R(rings.pixels, rings.step, original));
  sheet.add(reduce(rings, kuvInterpLanczos, false), "by 4 lanczos");
  sheet.add(reduce(rings, kuvInterpLanczos, true), "by 4 lanczos antialiased");
  sheet.add(reduce(rings, kuvInterpLinear, true), "by 4 linear antialiased");
}

const Page page("geometry", antialiasing);

}  // namespace
