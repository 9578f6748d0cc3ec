// The exports of the resize with antialiasing behind one face. A Method's halfLen is the filter's radius here.
#pragma once

#include "resize/resizer.h"

// Sizes and fills a resize specification, asks it for source offsets and work buffer sizes, and
// runs the resize on a tile of the destination. The constructor of Antialiaser does the sizing and
// the init; sourceOffset, bufferBytes and run then read the same block, so they depend on an init
// that succeeded. run gathers the arguments and comes here, where element type, channels and the
// wide flag pick the export. Doubles have a single export, so for them neither channels nor wide
// is looked at.
template <class T>
kuvStatus callAntialiasing(const Arguments& a) {
#define FORM(F) (a.wide ? invoke(a, F##_L) : invoke(a, F))
#define LAYOUT(F) (a.channels == 1 ? FORM(F##_C1R) : a.channels == 3 ? FORM(F##_C3R) : FORM(F##_C4R))
  if constexpr (std::is_same_v<T, uint8_t>) return LAYOUT(kuviResizeAntialiasing_8u);
  else if constexpr (std::is_same_v<T, uint16_t>) return LAYOUT(kuviResizeAntialiasing_16u);
  else if constexpr (std::is_same_v<T, int16_t>) return LAYOUT(kuviResizeAntialiasing_16s);
  else if constexpr (std::is_same_v<T, float>) return LAYOUT(kuviResizeAntialiasing_32f);
  else return invoke(a, kuviResizeAntialiasing_64f_C1R);
#undef LAYOUT
#undef FORM
}

enum class Form { plain, doubles, wide };

// Any interpolation other than linear and cubic goes to the Lanczos Inits with m.halfLen. `type`
// reaches the wide Inits only; the others tell doubles from the rest by the export that is called.
inline kuvStatus initAntialiasing(Form form, Method m, kuviSize src, kuviSize dst, ResizeSpec* spec, uint8_t* init,
                                  kuviDataType type = kuvDataType16s) {
  const kuviSizeL srcL{src.width, src.height}, dstL{dst.width, dst.height};
  const bool wide = form == Form::wide, doubles = form == Form::doubles;
  switch (m.interpolation) {
    case kuvInterpLinear:
      if (wide) return kuviResizeAntialiasingLinearInit_L(srcL, dstL, type, spec, init);
      return (doubles ? kuviResizeAntialiasingLinearInit_64f : kuviResizeAntialiasingLinearInit)(src, dst, spec, init);
    case kuvInterpCubic:
      if (wide) return kuviResizeAntialiasingCubicInit_L(srcL, dstL, type, m.b, m.c, spec, init);
      if (doubles) return kuviResizeAntialiasingCubicInit_64f(src, dst, m.b, m.c, spec, init);
      return kuviResizeAntialiasingCubicInit(src, dst, m.b, m.c, spec, init);
    default:
      if (wide) return kuviResizeAntialiasingLanczosInit_L(srcL, dstL, type, m.halfLen, spec, init);
      if (doubles) return kuviResizeAntialiasingLanczosInit_64f(src, dst, m.halfLen, spec, init);
      return kuviResizeAntialiasingLanczosInit(src, dst, m.halfLen, spec, init);
  }
}

// A specification in a block of exactly its size. A source that only the Inits accept gets the size of a larger one.
template <class T>
class Antialiaser {
 public:
  // Members are initialized in the order of their declaration, so method, src and dst must stay
  // declared above block: specBytes() reads them to size it.
  Antialiaser(Method m, kuviSize from, kuviSize to, bool wideForm = false)
      : method(m), src(from), dst(to), wide(wideForm), block(specBytes()) {
    const Form form = wide ? Form::wide : sizeof(T) == 8 ? Form::doubles : Form::plain;
    // The init buffer is a temporary that lives to the end of this statement, long enough for the
    // Init. EXPECT_EQ is used because ASSERT_EQ cannot stand in a constructor.
    EXPECT_EQ(initAntialiasing(form, m, src, dst, spec(), GuardedBlock(8 * (dst.width + dst.height)).data()), 0);
  }

  ResizeSpec* spec() const { return block.as<ResizeSpec>(); }

  // A wide specification answers in 64-bit coordinates, which are narrowed to int for the caller.
  kuviPoint sourceOffset(kuviPoint offset) const {
    kuviPoint point{};
    kuviPointL pointL{};
    EXPECT_EQ(wide ? kuviResizeGetSrcOffset_L(spec(), {offset.x, offset.y}, &pointL)
                   : Exports<T>::getSrcOffset(spec(), offset, &point),
              0);
    return wide ? kuviPoint{int(pointL.x), int(pointL.y)} : point;
  }

  int64_t bufferBytes(kuviSize tile, int channels) const {
    int32_t bytes = 0;
    int64_t bytesL = 0;
    EXPECT_EQ(wide ? kuviResizeGetBufferSize_L(spec(), {tile.width, tile.height}, channels, &bytesL)
                   : Exports<T>::getBufferSize(spec(), tile, channels, &bytes),
              0);
    return wide ? bytesL : bytes;
  }

  // Fills all of `tile`, with a work buffer of exactly its size.
  kuvStatus run(const void* pSrc, int srcStep, TestImage<T>& tile, kuviPoint offset, kuviBorderType border) const {
    const kuviSize size{tile.width, tile.height};
    // The size depends on the tile and its channels, so it is asked for anew in each run.
    const GuardedBlock buffer(bufferBytes(size, tile.channels));
    return callAntialiasing<T>({method.interpolation, tile.channels, wide, pSrc, srcStep, tile.data(), tile.step(),
                                offset, size, border, spec(), buffer.data()});
  }

  const Method method;
  const kuviSize src, dst;
  const bool wide;

 private:
  int32_t specBytes() const {
    // With cubic, a source of 3x10 is asked for as 4x10; with linear, 1x10 becomes 2x10. src
    // itself stays as it is, so the Init still gets the small source.
    const int least = method.interpolation == kuvInterpLinear ? 2 : 4;
    const kuviSize asked{std::max(src.width, least), std::max(src.height, least)};
    int32_t bytes = 0, initBytes = 0;
    EXPECT_EQ(Exports<T>::getSize(asked, dst, method.interpolation, 1, &bytes, &initBytes), 0);
    return bytes;
  }

  const GuardedBlock block;
};
