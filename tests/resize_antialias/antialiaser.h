// The exports of the resize with antialiasing behind one face. A Method's halfLen is the filter's radius here.
#pragma once

#include "resize/resizer.h"

// Doubles go straight to the single-channel export whatever the arguments say, so they are to be
// used with one channel.
template <class T>
kuvStatus callAntialiasing(const Arguments& a) {
  if constexpr (std::is_same_v<T, uint8_t>) return INVOKE(kuviResizeAntialiasing_8u);
  else if constexpr (std::is_same_v<T, uint16_t>) return INVOKE(kuviResizeAntialiasing_16u);
  else if constexpr (std::is_same_v<T, int16_t>) return INVOKE(kuviResizeAntialiasing_16s);
  else if constexpr (std::is_same_v<T, float>) return INVOKE(kuviResizeAntialiasing_32f);
  else return invoke(a, kuviResizeAntialiasing_64f_C1R);
}

// Picks the family of Init functions: wide takes kuviSizeL and a data type, doubles the 64f
// variants.
enum class Form { plain, doubles, wide };

// The type reaches only the wide Inits; the other forms ignore it.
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
    // Everything but linear and cubic ends here and passes halfLen as the number of lobes.
    default:
      if (wide) return kuviResizeAntialiasingLanczosInit_L(srcL, dstL, type, m.halfLen, spec, init);
      if (doubles) return kuviResizeAntialiasingLanczosInit_64f(src, dst, m.halfLen, spec, init);
      return kuviResizeAntialiasingLanczosInit(src, dst, m.halfLen, spec, init);
  }
}

// A source that only the Inits accept gets the block of a larger one.
template <class T>
struct Antialiaser : Prepared<T> {
  Antialiaser(Method m, kuviSize from, kuviSize to, bool wideForm = false)
      : Prepared<T>(m, wideForm, callAntialiasing<T>), src(from), dst(to) {
    // For a cubic 3 x 9 source the size is asked for 4 x 9, while the Init below still gets 3 x 9.
    const int least = m.interpolation == kuvInterpLinear ? 2 : 4;
    const kuviSize asked{std::max(src.width, least), std::max(src.height, least)};
    int32_t bytes = 0, initBytes = 0;
    EXPECT_EQ(Exports<T>::getSize(asked, dst, m.interpolation, 1, &bytes, &initBytes), 0);
    // The wide form wins over the element type, so doubles in wide form do not use the 64f Inits.
    const Form form = wideForm ? Form::wide : sizeof(T) == 8 ? Form::doubles : Form::plain;
    // The init buffer is a temporary that lives only until this call returns, so the spec must not
    // need it later.
    EXPECT_EQ(initAntialiasing(form, m, src, dst, this->newSpec(bytes), GuardedBlock(initBytes).data()), 0);
  }

  const kuviSize src, dst;
};
