// A caller may set up a specification on one thread, ask for a tile's source on another, and resize it on a third; each
// may round in its own way. All must mean the same pixels.
#include "resize_super/reducer.h"
#include "support/rounding_scope.h"

namespace {

using Bytes = TestImage<uint8_t>;

// `at` counts in the destination and `from` in the source. The query must fill in `from` before a
// resize can use it.
struct Tile {
  kuviPoint at, from;  // `from` is the answer of the query
  kuviSize size;
};

// Frames of 4:2:0 have their chroma below the luma, in half as many rows.
struct Way {
  // The specifications differ in type, so they pass through here as void pointers, and each entry
  // casts back to its own. An entry's three functions must therefore agree on that type.
  const char* name;
  int channels;
  void (*init)(kuviSize from, kuviSize to, void* spec, uint8_t* work);
  kuvStatus (*query)(const void* spec, Tile& tile);
  kuvStatus (*resize)(const Bytes& src, const Bytes& dst, const Tile& tile, const void* spec, uint8_t* work);
};

// Gives a typed query the untyped signature of Way::query. The query is a template argument, so
// the result is a plain function pointer without state.
template <class Spec, auto Query>
kuvStatus ask(const void* spec, Tile& tile) {
  return Query(static_cast<const Spec*>(spec), tile.at, &tile.from);
}
constexpr auto askPlain = ask<ResizeSpec, kuviResizeGetSrcOffset_8u>;
constexpr auto ask420 = ask<ResizeYUV420Spec, kuviResizeYUV420GetSrcOffset>;
constexpr auto ask422 = ask<ResizeYUV422Spec, kuviResizeYUV422GetSrcOffset>;

// The source pointer moves to the tile's first source pixel, while the destination image is the
// tile itself and starts at its own corner.
template <auto Resize>
kuvStatus superSample(const Bytes& src, const Bytes& dst, const Tile& t, const void* spec, uint8_t* work) {
  return Resize(src.at(t.from.x, t.from.y), src.step(), dst.data(), dst.step(), t.at, t.size,
                static_cast<const ResizeSpec*>(spec), work);
}

template <bool Lanczos>
kuvStatus resize420(const Bytes& src, const Bytes& dst, const Tile& t, const void* block, uint8_t* work) {
  const auto* const spec = static_cast<const ResizeYUV420Spec*>(block);
  // The image has half as many rows again as the luma: for 50 x 20 it has 30, and 30 / 3 * 2 = 20
  // is the first chroma row. U and V alternate in one plane, so a chroma row is as wide in bytes
  // as a luma row and x carries over, provided it is even.
  const uint8_t *const y = src.at(t.from.x, t.from.y), *const uv = src.at(t.from.x, src.height / 3 * 2 + t.from.y / 2);
  uint8_t* const toUV = dst.at(0, t.size.height);
  // The two calls take different arguments, as Lanczos needs a border as well.
  if constexpr (Lanczos)
    return kuviResizeYUV420Lanczos_8u_P2R(y, src.step(), uv, src.step(), dst.data(), dst.step(), toUV, dst.step(), t.at,
                                          t.size, kuvBorderReplicate, nullptr, spec, work);
  else
    return kuviResizeYUV420Super_8u_P2R(y, src.step(), uv, src.step(), dst.data(), dst.step(), toUV, dst.step(), t.at,
                                        t.size, spec, work);
}

// The lambdas capture nothing, which is what lets them convert to the function pointers of Way.
const Way ways[] = {
    {"super", 3,
     [](kuviSize from, kuviSize to, void* spec, uint8_t*) {
  kuviResizeSuperInit_8u(from, to, static_cast<ResizeSpec*>(spec));
}, askPlain, superSample<kuviResizeSuper_8u_C3R>},
    // 1e-10 is the tolerance for a pixel's edge.
    {"shifted", 4,
     [](kuviSize from, kuviSize to, void* spec, uint8_t*) {
  // Both shifts stop 1e-10 short of a whole pixel, one to each side, so a last bit rounded
  // differently could move an edge across the tolerance.
  kuviResizeSuperShiftInit_8u(from, to, -0.9999999999, 0.9999999999, kuvBorderTransparent, nullptr, 0, 4,
                              static_cast<ResizeSpec*>(spec));
}, askPlain, superSample<kuviResizeSuper_8u_C4R>},
    {"4:2:0 super", 1,
     [](kuviSize from, kuviSize to, void* spec, uint8_t*) {
  kuviResizeYUV420SuperInit(from, to, static_cast<ResizeYUV420Spec*>(spec));
}, ask420, resize420<false>},
    {"4:2:0 Lanczos", 1,
     [](kuviSize from, kuviSize to, void* spec, uint8_t* work) {
  // The one Init here that needs the work buffer.
  kuviResizeYUV420LanczosInit(from, to, 2, static_cast<ResizeYUV420Spec*>(spec), work);
}, ask420, resize420<true>},
    {"4:2:2 nearest", 2,
     [](kuviSize from, kuviSize to, void* spec, uint8_t*) {
  kuviResizeYUV422NearestInit(from, to, static_cast<ResizeYUV422Spec*>(spec));
}, ask422,
     [](const Bytes& src, const Bytes& dst, const Tile& t, const void* spec, uint8_t* work) {
  return kuviResizeYUV422Nearest_8u_C2R(src.at(t.from.x, t.from.y), src.step(), dst.data(), dst.step(), t.at, t.size,
                                        static_cast<const ResizeYUV422Spec*>(spec), work);
}},
    {"4:2:2 linear", 2,
     [](kuviSize from, kuviSize to, void* spec, uint8_t*) {
  kuviResizeYUV422LinearInit(from, to, static_cast<ResizeYUV422Spec*>(spec));
}, ask422,
     [](const Bytes& src, const Bytes& dst, const Tile& t, const void* spec, uint8_t* work) {
  return kuviResizeYUV422Linear_8u_C2R(src.at(t.from.x, t.from.y), src.step(), dst.data(), dst.step(), t.at, t.size,
                                       kuvBorderReplicate, nullptr, static_cast<const ResizeYUV422Spec*>(spec), work);
}},
};

TEST(RoundingModes, InitQueryAndCallMeanTheSamePixels) {
  constexpr int modes[] = {FE_TONEAREST, FE_DOWNWARD, FE_UPWARD};
  // The ratios are 5 : 3, 7 : 3 and 1 : 1. All sides are even, as the halved chroma requires.
  const kuviSize sizes[][2] = {{{50, 20}, {30, 12}}, {{98, 28}, {42, 12}}, {{44, 20}, {44, 20}}};
  // Shared by all runs, and large enough for the greediest entry. Each run sets the specification
  // up anew.
  const GuardedBlock spec(20000), work(50000);
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    for (const auto& [from, to] : sizes) {
      // The offsets are even for the sake of the chroma, and lie inside the smallest destination,
      // 30 x 12. The last leaves a tile of 6 x 6 there.
      for (const kuviPoint at : {kuviPoint{6, 6}, {12, 0}, {24, 6}}) {
        const kuviSize size{to.width - at.x, to.height - at.y};
        // C++17 lambdas cannot capture structured bindings by name, hence the copies of `from` and
        // `to`. A failed ASSERT inside leaves just the lambda.
        const auto run = [&, from = from, to = to](int init, int query, int call, const Bytes& dst) {
          // The extra rows are for the chroma of 4:2:0; the other entries have no use for them.
          const Bytes src(from.width, from.height / 2 * 3, way.channels, 0, 1, at.y ? Guard::last : Guard::first);
          Tile tile{at, {}, size};
          {
            // The braces end one step's mode before the next begins. Image and tile are made
            // outside, in the thread's usual mode.
            const RoundingScope scope(init);
            way.init(from, to, spec.data(), work.data());
          }
          {
            const RoundingScope scope(query);
            ASSERT_EQ(way.query(spec.data(), tile), 0);
          }
          // Lasts to the end of the lambda, so it covers the resize alone.
          const RoundingScope scope(call);
          ASSERT_EQ(way.resize(src, dst, tile, spec.data(), work.data()), 0);
        };
        const Bytes expected(size.width, size.height / 2 * 3, way.channels);
        // Rounding to nearest in all three steps is the reference for this tile.
        run(modes[0], modes[0], modes[0], expected);
        // k is a number of three digits in base 3, for Init, query and call. 14 is 1, 1, 2: down,
        // down, up. 0 is the reference itself and is left out.
        for (int k = 1; k < 27; ++k) {
          SCOPED_TRACE(::testing::Message() << from.width << " at " << at.x << ", modes " << k);
          const Bytes dst(size.width, size.height / 2 * 3, way.channels);
          run(modes[k / 9], modes[k / 3 % 3], modes[k % 3], dst);
          // The results themselves are rounded as the call's thread does.
          ASSERT_TRUE(within(dst, 1, [&](int i, int y) { return expected.get(i, y); }));
        }
      }
    }
  }
}

}  // namespace
