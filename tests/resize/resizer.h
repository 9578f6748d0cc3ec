// The exports of the resizers behind one face: a method, a pixel type, and a form with sizes of 32 or of 64 bits.
#pragma once

#include <optional>

#include "kuvi.h"
#include "support/guarded.h"

// Lets templated tests drive the resize exports through one interface. A Method names the
// interpolation and its parameters. From it Resizer asks for the sizes, allocates the
// specification, runs the Init and settles the mode, and only then are the queries and run of
// Prepared ready for use. The path of a call is from run through an Arguments to Exports<T>::call,
// which picks the export by method, channel count and form. halfLen is half the number of taps in
// one direction, 0 for nearest, and serves Lanczos as its number of lobes too.
struct Method {
  kuviInterpolation interpolation;
  int halfLen;
  bool fast = false;
  float b = 0, c = 0;
};
constexpr Method nearest{kuvInterpNearest, 0}, linear{kuvInterpLinear, 1};
constexpr Method lanczos2{kuvInterpLanczos, 2}, lanczos3{kuvInterpLanczos, 3};
constexpr Method cubic(float b = 0, float c = 0.5f) { return {kuvInterpCubic, 2, false, b, c}; }
// Keeps the other parameters, so fast(cubic()) still has b = 0 and c = 0.5.
constexpr Method fast(Method m) { return {m.interpolation, m.halfLen, true, m.b, m.c}; }

// A call's arguments. `wide` chooses the _L form.
struct Arguments {
  kuviInterpolation interpolation;
  int channels;
  bool wide;
  const void* src;
  int srcStep;
  void* dst;
  int dstStep;
  kuviPoint offset;
  kuviSize size;
  kuviBorderType border;
  const ResizeSpec* spec;
  uint8_t* buffer;
};

// Step, Point and Size are deduced from the signature of f, so one body serves both forms; the int
// members widen inside the braces for _L.
template <class T, class Step, class Point, class Size>
kuvStatus invoke(const Arguments& a,
                 kuvStatus (*f)(const T*, Step, T*, Step, Point, Size, const ResizeSpec*, uint8_t*)) {
  return f(static_cast<const T*>(a.src), a.srcStep, static_cast<T*>(a.dst), a.dstStep, {a.offset.x, a.offset.y},
           {a.size.width, a.size.height}, a.spec, a.buffer);
}
// Overload resolution comes here when the export takes a border. The pointer to a border value is
// null in each such call.
template <class T, class Step, class Point, class Size>
kuvStatus invoke(const Arguments& a, kuvStatus (*f)(const T*, Step, T*, Step, Point, Size, kuviBorderType, const T*,
                                                    const ResizeSpec*, uint8_t*)) {
  return f(static_cast<const T*>(a.src), a.srcStep, static_cast<T*>(a.dst), a.dstStep, {a.offset.x, a.offset.y},
           {a.size.width, a.size.height}, a.border, nullptr, a.spec, a.buffer);
}

// Has no body, so using a pixel type without a specialisation fails to compile.
template <class T>
struct Exports;

// Calls the export of F with the layout and the form that `a` names.
#define INVOKE_FORM(F) (a.wide ? invoke(a, F##_L) : invoke(a, F))
// Needs a variable named a in scope. With three channels and wide set, INVOKE(kuviResizeLinear_8u)
// ends at kuviResizeLinear_8u_C3R_L. A count other than 1 or 3 goes to _C4R, so a wrong one is not
// noticed here.
#define INVOKE(F) \
  (a.channels == 1 ? INVOKE_FORM(F##_C1R) : a.channels == 3 ? INVOKE_FORM(F##_C3R) : INVOKE_FORM(F##_C4R))
// The constant type is for the _L functions that take the pixel type as an argument; the others
// carry it in their names.
#define QUERIES(N)                                                      \
  static constexpr kuviDataType type = kuvDataType##N;                  \
  static inline const auto getSize = kuviResizeGetSize_##N;             \
  static inline const auto getBufferSize = kuviResizeGetBufferSize_##N; \
  static inline const auto getBorderSize = kuviResizeGetBorderSize_##N; \
  static inline const auto getSrcOffset = kuviResizeGetSrcOffset_##N;   \
  static inline const auto getSrcRoi = kuviResizeGetSrcRoi_##N;
// init does not pass on m.fast, so the caller must set the mode afterwards. Whatever is not
// nearest, linear or cubic goes to Lanczos.
#define EXPORTS(T, N)                                                                              \
  template <>                                                                                      \
  struct Exports<T> {                                                                              \
    QUERIES(N)                                                                                     \
    static kuvStatus init(Method m, kuviSize src, kuviSize dst, ResizeSpec* spec, uint8_t* init) { \
      switch (m.interpolation) {                                                                   \
        case kuvInterpNearest: return kuviResizeNearestInit_##N(src, dst, spec);                   \
        case kuvInterpLinear: return kuviResizeLinearInit_##N(src, dst, spec);                     \
        case kuvInterpCubic: return kuviResizeCubicInit_##N(src, dst, m.b, m.c, spec, init);       \
        default: return kuviResizeLanczosInit_##N(src, dst, m.halfLen, spec, init);                \
      }                                                                                            \
    }                                                                                              \
    static kuvStatus call(const Arguments& a) {                                                    \
      switch (a.interpolation) {                                                                   \
        case kuvInterpNearest: return INVOKE(kuviResizeNearest_##N);                               \
        case kuvInterpLinear: return INVOKE(kuviResizeLinear_##N);                                 \
        case kuvInterpCubic: return INVOKE(kuviResizeCubic_##N);                                   \
        default: return INVOKE(kuviResizeLanczos_##N);                                             \
      }                                                                                            \
    }                                                                                              \
  };
EXPORTS(uint8_t, 8u)
EXPORTS(uint16_t, 16u)
EXPORTS(int16_t, 16s)
EXPORTS(float, 32f)
template <>
struct Exports<double> {
  // Doubles have only linear here: init ignores the method and call ignores the interpolation, so
  // a test must pass linear to mean what it runs.
  QUERIES(64f)
  static kuvStatus init(Method, kuviSize src, kuviSize dst, ResizeSpec* spec, uint8_t*) {
    return kuviResizeLinearInit_64f(src, dst, spec);
  }
  static kuvStatus call(const Arguments& a) { return INVOKE(kuviResizeLinear_64f); }
};
#undef EXPORTS
#undef QUERIES

// The _L Init; for 8u the one with a hint, which is left out where the mode is the default.
inline kuvStatus initWide(Method m, kuviDataType type, kuviSizeL src, kuviSizeL dst, ResizeSpec* spec, uint8_t* init) {
  // For types other than 8u the fast flag of the method has no effect here.
  const bool hinted = type == kuvDataType8u;
  const AccuracyHint hint = m.fast ? kuvHintFast : kuvHintNone;
  switch (m.interpolation) {
    case kuvInterpNearest: return kuviResizeNearestInit_L(src, dst, type, spec);
    // Linear turns the hint round. No hint stands for fast, and the accurate way has to be asked
    // for, while cubic and Lanczos have to ask for fast.
    case kuvInterpLinear:
      return hinted ? kuviResizeLinearInit_8u_L(src, dst, m.fast ? kuvHintNone : kuvHintAccurate, spec)
                    : kuviResizeLinearInit_L(src, dst, type, spec);
    case kuvInterpCubic:
      return hinted ? kuviResizeCubicInit_8u_L(src, dst, m.b, m.c, hint, spec, init)
                    : kuviResizeCubicInit_L(src, dst, type, m.b, m.c, spec, init);
    default:
      return hinted ? kuviResizeLanczosInit_8u_L(src, dst, m.halfLen, hint, spec, init)
                    : kuviResizeLanczosInit_L(src, dst, type, m.halfLen, spec, init);
  }
}

// A specification in a block of exactly its size, and the queries that a call needs.
template <class T>
class Prepared {
 public:
  // Needs newSpec to have filled the block. The memory belongs to this object, so the pointer must
  // not outlive it.
  ResizeSpec* spec() const { return block->as<ResizeSpec>(); }

  kuviPoint sourceOffset(kuviPoint offset) const {
    // Only the variable of the chosen form is handed to a query, and only that one is returned.
    kuviPoint point{};
    kuviPointL pointL{};
    EXPECT_EQ(wide ? kuviResizeGetSrcOffset_L(spec(), {offset.x, offset.y}, &pointL)
                   : Exports<T>::getSrcOffset(spec(), offset, &point),
              0);
    return wide ? kuviPoint{int(pointL.x), int(pointL.y)} : point;
  }

  // The tile is in destination pixels. Where it is larger than the destination the query does not
  // return 0, so the expectation below fails.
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
    // The tile is filled from its own first pixel, while offset says where that pixel lies in the
    // whole destination. pSrc must already point to the source pixel for that offset, as nothing
    // is added to it here.
    const kuviSize size{tile.width, tile.height};
    const GuardedBlock buffer(bufferBytes(size, tile.channels));
    return call({method.interpolation, tile.channels, wide, pSrc, srcStep, tile.data(), tile.step(), offset, size,
                 border, spec(), buffer.data()});
  }

  const Method method;
  const bool wide;

 protected:
  using Call = kuvStatus (*)(const Arguments&);
  Prepared(Method m, bool wideForm, Call calls) : method(m), wide(wideForm), call(calls) {}
  // A second call would free the first block and leave earlier pointers to it dangling.
  ResizeSpec* newSpec(int64_t bytes) { return block.emplace(bytes).as<ResizeSpec>(); }

 private:
  const Call call;
  // Empty at first, because the size is known only after a query in the derived constructor.
  std::optional<GuardedBlock> block;
};

// The Init's buffer is gone before the mode is set.
template <class T>
struct Resizer : Prepared<T> {
  Resizer(Method m, kuviSize src, kuviSize dst, bool wideForm = false) : Prepared<T>(m, wideForm, Exports<T>::call) {
    const kuviSizeL srcL{src.width, src.height}, dstL{dst.width, dst.height};
    // The Init already gets the mode through its hint, so this branch returns without
    // kuviResizeSetMode.
    if (wideForm) {
      int64_t bytes = 0, initBytes = 0;
      EXPECT_EQ(kuviResizeGetSize_L(srcL, dstL, Exports<T>::type, m.interpolation, 0, &bytes, &initBytes), 0);
      EXPECT_EQ(initWide(m, Exports<T>::type, srcL, dstL, this->newSpec(bytes), GuardedBlock(initBytes).data()), 0);
      return;
    }
    int32_t bytes = 0, initBytes = 0;
    EXPECT_EQ(Exports<T>::getSize(src, dst, m.interpolation, 0, &bytes, &initBytes), 0);
    EXPECT_EQ(Exports<T>::init(m, src, dst, this->newSpec(bytes), GuardedBlock(initBytes).data()), 0);
    // Only 8u linear starts out fast. So accurate 8u linear and fast 8u cubic both need a switch,
    // while a float resizer that is not fast stays as the Init left it.
    const bool fastByDefault = sizeof(T) == 1 && m.interpolation == kuvInterpLinear;
    if (m.fast != fastByDefault) {
      EXPECT_EQ(kuviResizeSetMode(m.fast ? kuvResizeModeFast : kuvResizeModeAccurate, this->spec()), 0);
    }
  }
};
