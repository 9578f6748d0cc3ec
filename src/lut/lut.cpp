// Images mapped through lookup tables.
#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "frame/block.h"
#include "lut/lut_spec.h"

namespace kuvi {
namespace {

// Gives every written channel c of every pixel the value map(c, old value).
template <class T, class L, class Map>
void mapChannels(Source<T, L> source, Target<T, L> target, Size roiSize, Map map) {
  constexpr int C = L::channels;
  eachRow(roiSize, [&](ptrdiff_t width, const uint8_t* src, uint8_t* dst) {
    ptrdiff_t k = 0;
    // Eight bytes travel together; C such words hold whole pixels.
    if constexpr (sizeof(T) == 1 && L::written == C)
      for (; k + 8 * C <= width * C; k += 8 * C)
        for (int word = 0; word < C; ++word) {
          const uint64_t old = load<uint64_t>(src + k + 8 * word);
          uint64_t mapped = 0;
          for (int i = 0; i < 8; ++i)
            mapped |= uint64_t{map((8 * word + i) % C, static_cast<T>(old >> 8 * i))} << 8 * i;
          store(dst + k + 8 * word, mapped);
        }
    for (; k < width * C; k += C)
      for (int c = 0; c < L::written; ++c)
        store<T>(dst + (k + c) * sizeof(T), map(c, load<T>(src + (k + c) * sizeof(T))));
  }, source, target);
}

// The tables of a specification, one for each channel.
template <class T>
struct Table {
  static constexpr ptrdiff_t entries = ptrdiff_t{1} << (8 * sizeof(T));
  const uint8_t* table;
  T operator()(int c, T v) const {
    return load<T>(table + (c * entries + v - std::numeric_limits<T>::min()) * static_cast<ptrdiff_t>(sizeof(T)));
  }
};

// A channel's levels and values, where a value is looked for among them.
template <class V>
struct Levels {
  const uint8_t *levels, *values, *coefficients;
  int count;
  Levels(const uint8_t* block, const LutChannel& c)
      : levels(block + c.levels), values(block + c.values), coefficients(block + c.coefficients), count(c.count) {}
  V level(int i) const { return load<V>(levels + i * sizeof(V)); }
  V value(int i) const { return load<V>(values + i * sizeof(V)); }
  double coefficient(int term, int i) const { return load<double>(coefficients + (term * (count - 1) + i) * 8); }
};

// Few pixels don't fetch a table of 128 KB for the sake of a handful of levels.
template <class T>
struct Nearest {
  Levels<int32_t> channel[3];
  T operator()(int c, T v) const {
    const Levels<int32_t>& in = channel[c];
    if (v < in.level(0) || v >= in.level(in.count - 1)) return v;
    int low = 0;
    for (int count = in.count - 1; count > 1;) {
      const int half = count / 2;
      if (v >= in.level(low + half)) low += half, count -= half;
      else count = half;
    }
    using Limits = std::numeric_limits<T>;
    return static_cast<T>(std::clamp<int32_t>(in.value(low), Limits::min(), Limits::max()));
  }
};

// Equal cells between the second level and the last but one tell where to look among levels that rise. There are no
// more of them than pixels: a small image doesn't wait for a large index.
class FloatLevels : public Levels<float> {
  static constexpr ptrdiff_t most = 1024;
  static constexpr int few = 6;  // levels that are sooner counted than looked up

 public:
  using Index = int32_t[most + 1];

  FloatLevels(const uint8_t* block, const LutChannel& c, ptrdiff_t pixels, Index& index)
      : Levels(block, c), rising(c.rising), first(level(0)), end(level(count - 1)), before(index) {
    if (!rising || count <= few) return;
    cells = static_cast<int>(pixels < count ? 1 : std::min(pixels, most));
    origin = level(1);
    perValue = cells / std::abs(level(count - 2) - origin);
    std::fill_n(index, cells + 1, 0);
    if (cells == 1) index[1] = count - 2;
    else
      for (int k = 1; k + 1 < count; ++k) ++index[cell(level(k)) + 1];
    std::partial_sum(index, index + cells + 1, index);
  }

  // The first interval that holds v; count - 1 if none does.
  int find(float v) const {
    int i = 0;
    if (!rising) {
      while (i + 1 < count && !(level(i) <= v && v < level(i + 1))) ++i;
      return i;
    }
    if (!(first <= v && v < end)) return count - 1;
    if (count <= few) {
      for (int k = 1; k + 1 < count; ++k) i += level(k) <= v;
      return i;
    }
    const int at = cell(v);
    i = before[at];
    const int inside = before[at + 1] - i;
    if (inside <= 1) return i + (level(i + 1) <= v);
    for (int left = inside + 1; left > 1; left -= left / 2)
      if (level(i + left / 2) <= v) i += left / 2;
    return i;
  }

 private:
  // Never lower for a higher value, whatever the levels and the caller's rounding.
  int cell(float value) const {
    return truncate(min(max((splat<f32x4>(value) - origin) * perValue, f32x4{}), splat<f32x4>(cells - 1)))[0];
  }

  bool rising;
  float first, end, origin, perValue;
  int cells;
  const int32_t* before;  // how many levels lie before each cell, not counting the first of all
};

// Floats are computed when they are met.
template <int Channels>
struct Interpolated {
  FloatLevels channel[Channels];
  kuviInterpolation interpolation;
  float operator()(int c, float v) const {
    const FloatLevels& in = channel[c];
    const int i = in.find(v);
    if (i + 1 == in.count) return v;
    if (interpolation == kuvInterpNearest) return in.value(i);
    if (interpolation == kuvInterpLinear) {
      const float distance = v - in.level(i);
      return static_cast<float>(distance * in.coefficient(0, i) + in.value(i));
    }
    const int j = std::min(std::max(i - 1, 0), in.count - 4) + 1;
    const double d = v - in.level(j), d2 = d * d;
    return static_cast<float>((in.coefficient(0, i) * d2 + in.coefficient(2, i)) * d +
                              (in.value(j) + in.coefficient(1, i) * d2));
  }
};

template <class L>
constexpr kuviChannelCode codeOf = L::channels == 1   ? kuvChannelsC1
                                   : L::channels == 3 ? kuvChannelsC3
                                   : L::written == 4  ? kuvChannelsC4
                                                      : kuvChannelsAC4;

template <class L, class T>
kuvStatus lookUp(const T* pSrc, ptrdiff_t srcStep, T* pDst, ptrdiff_t dstStep, Size roiSize, const LutSpec* pSpec) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pSpec), steps(srcStep, dstStep), size(roiSize))) return error;
  const uint8_t* block = specAtPointer(pSpec);
  const auto header = load<LutHeader>(block);
  kuviInterpolation interpolation = 0;
  for (kuviInterpolation i : {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic})
    if (header.id == lutId(i, dataTypeOf<T>, codeOf<L>)) interpolation = i;
  if (interpolation == 0) return kuvStatusBadArgument;

  const Source<T, L> source(pSrc, srcStep);
  const Target<T, L> target(pDst, dstStep);
  const auto& c = header.channel;
  if constexpr (std::is_same_v<T, float>) {
    // A cubic needs four levels in every channel; without them all are linear.
    if (std::any_of(c, c + L::written, [](const LutChannel& channel) { return channel.count < 4; }))
      interpolation = std::min<kuviInterpolation>(interpolation, kuvInterpLinear);
    [&]<int... k>(std::integer_sequence<int, k...>) {
      FloatLevels::Index index[L::written];
      const ptrdiff_t pixels = roiSize.width * roiSize.height;
      mapChannels(source, target, roiSize,
                  Interpolated<L::written>{{{block, c[k], pixels, index[k]}...}, interpolation});
    }(std::make_integer_sequence<int, L::written>());
  } else {
    if constexpr (sizeof(T) == 2 && L::channels != 4)
      if (interpolation == kuvInterpNearest && roiSize.width <= 4096 && roiSize.width * roiSize.height <= 4096) {
        mapChannels(source, target, roiSize, Nearest<T>{{{block, c[0]}, {block, c[1]}, {block, c[2]}}});
        return kuvStatusOk;
      }
    mapChannels(source, target, roiSize, Table<T>{block + header.table});
  }
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_LUT(T, LAYOUT)                                                                                       \
  kuvStatus kuviLUT_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, px_##T* pDst, int32_t dstStep,         \
                                      kuviSize roiSize, const LutSpec* pSpec) {                                   \
    return lookUp<LAYOUT>(pSrc, srcStep, pDst, dstStep, roiSize, pSpec);                                          \
  }                                                                                                               \
  kuvStatus kuviLUT_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize,                     \
                                       const LutSpec* pSpec) {                                                    \
    return lookUp<LAYOUT>(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, pSpec);                              \
  }
#define KUVI_LUTS(T) KUVI_LUT(T, C1) KUVI_LUT(T, C3) KUVI_LUT(T, C4) KUVI_LUT(T, AC4)

KUVI_LUTS(8u)
KUVI_LUTS(16u)
KUVI_LUTS(16s)
KUVI_LUTS(32f)
