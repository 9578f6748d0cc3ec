// Local binary patterns: a code for each pixel, whose bits tell which of its neighbours are at least as large as it.
#include "frame/elements.h"
#include "frame/runs.h"
#include "frame/window.h"
#include "kuvi/vision.h"

namespace kuvi {
namespace {

struct Offset {
  int dx, dy;
};

// The neighbours, clockwise.
struct Square {
  static constexpr int radius = 1, count = 8;
  static constexpr Offset neighbours[count] = {{-1, -1}, {0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}};
};
struct Diamond {
  static constexpr int radius = 2, count = 8;
  static constexpr Offset neighbours[count] = {{-1, -1}, {0, -2}, {1, -1}, {2, 0}, {1, 1}, {0, 2}, {-1, 1}, {-2, 0}};
};
struct Circle {
  static constexpr int radius = 2, count = 16;
  static constexpr Offset neighbours[count] = {{-2, -1}, {-1, -1}, {-1, -2}, {0, -2}, {1, -2}, {1, -1},
                                               {2, -1},  {2, 0},   {2, 1},   {1, 1},  {1, 2},  {0, 2},
                                               {-1, 2},  {-1, 1},  {-2, 1},  {-2, 0}};
};

// The neighbour that sets a bit of the code.
template <class Shape>
constexpr Offset neighbourFor(int mode, int bit) {
  const int first = mode & 2 ? Shape::count - 1 : 0, clockwise = mode & 1;
  return Shape::neighbours[(first + (clockwise ? bit : Shape::count - bit)) % Shape::count];
}

// A byte of ones for each pixel where a >= b.
u8x16 atLeast(u8x16 a, u8x16 b) { return as<u8x16>(min(a, b) == b); }
u8x16 atLeast(const Wide<f32x4, 4>& a, const Wide<f32x4, 4>& b) {
  return as<u8x16>(saturated<int8_t>(eachRegister([](f32x4 x, f32x4 y) { return x >= y; }, a, b)));
}

// The codes of 16 pixels.
template <class Shape, int Mode>
struct Codes {
  template <class At>
  auto operator()(const At& at) const {
    if constexpr (Shape::count == 8) return eightBits(at, 0);
    else return interleave(eightBits(at, 0), eightBits(at, 8));
  }

  // The average with a byte of ones or zeros shifts that bit in from the top.
  template <class At>
  static u8x16 eightBits(const At& at, int lowest) {
    const auto centre = at(0, 0);
    u8x16 code{};
#pragma GCC unroll 8
    for (int bit = 0; bit < 8; ++bit) {
      const Offset neighbour = neighbourFor<Shape>(Mode, lowest + bit);
      code = average(code, atLeast(at(neighbour.dx, neighbour.dy), centre));
    }
    return code;
  }
};

// There is no work buffer: the region is cut into strips whose rows fit the stack, each with the next one in memory.
template <class Shape, int Mode, class T, class Code>
void codeImage(const Source<T>& src, const Target<Code>& dst, Size size, kuviBorderType borderType) {
  constexpr int side = 2 * Shape::radius + 1;
  constexpr ptrdiff_t longest = 4096 / sizeof(T);
  uint8_t rows[side * (longest + side - 1) * sizeof(T)];
  eachPiece(size.width, longest, [&](ptrdiff_t x, ptrdiff_t width) {
    const int innerSides = (x > 0 ? kuvBorderInMemLeft : 0) | (x + width < size.width ? kuvBorderInMemRight : 0);
    const BorderedSource strip(Source<T>(src.data + x * sizeof(T), src.step), {width, size.height},
                               Reach::around(Shape::radius), replicated(borderType) | innerSides, nullptr);
    mapWindows<T, side, side, 16>(strip, Codes<Shape, Mode>{}, Target<Code>(dst.data + x * sizeof(Code), dst.step),
                                  rows);
  });
}

template <class Shape, class T, class Code>
kuvStatus patterns(const T* pSrc, ptrdiff_t srcStep, Code* pDst, ptrdiff_t dstStep, Size roiSize, int32_t mode,
                   kuviBorderType borderType) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst), size(roiSize))) return error;
  constexpr std::array inMode = {&codeImage<Shape, 0, T, Code>, &codeImage<Shape, 1, T, Code>,
                                 &codeImage<Shape, 2, T, Code>, &codeImage<Shape, 3, T, Code>};
  inMode[mode & 3]({pSrc, srcStep}, {pDst, dstStep}, roiSize, borderType);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_PATTERNS(NAME, SHAPE, T, CODE)                                                                     \
  kuvStatus kuviLBPImageMode##NAME##_C1R(const px_##T* pSrc, int32_t srcStep, px_##CODE* pDst, int32_t dstStep, \
                                         kuviSize roiSize, int32_t mode, kuviBorderType borderType) {           \
    return patterns<SHAPE>(pSrc, srcStep, pDst, dstStep, roiSize, mode, borderType);                            \
  }
KUVI_PATTERNS(3x3_8u, Square, 8u, 8u)
KUVI_PATTERNS(3x3_32f8u, Square, 32f, 8u)
KUVI_PATTERNS(5x5_8u, Diamond, 8u, 8u)
KUVI_PATTERNS(5x5_32f8u, Diamond, 32f, 8u)
KUVI_PATTERNS(5x5_8u16u, Circle, 8u, 16u)
KUVI_PATTERNS(5x5_32f16u, Circle, 32f, 16u)
#undef KUVI_PATTERNS
