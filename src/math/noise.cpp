// Noise added to images.
#include <cmath>

#include "frame/elements.h"
#include "kuvi/math.h"
#include "vecmath/array.h"

namespace kuvi {
namespace {

// A stream of words that the caller's seed starts: differences of the last words, with a borrow, on which the words of
// a congruential generator are added.
class NoiseStream {
 public:
  explicit NoiseStream(uint32_t seed) : first(advance(advance(seed))), second(advance(seed)), third(seed) {}

  int32_t next() {
    uint32_t difference = second - first + borrow;
    borrow = static_cast<int32_t>(difference) < 0 ? -1 : 0;
    difference -= borrow & 18;
    first = second;
    second = third;
    third = difference;
    congruential = advance(congruential);
    return static_cast<int32_t>(difference + congruential);
  }

  // Starts the stream of the caller's next call.
  uint32_t seed() const { return third; }

 private:
  static uint32_t advance(uint32_t word) { return word * 69069 + 1013904243; }

  uint32_t first, second, third, borrow = -1, congruential = 1131199209;
};

// n elements of whole pixels, of which those that L writes take the generator's next numbers and the others 0.
template <class L, class T, class Generator>
void fill(T* to, ptrdiff_t n, Generator& generator) {
  Generator own = generator;  // whose address nobody knows, so it stays in registers
  for (ptrdiff_t i = 0; i < n; i += L::channels)
    for (int c = 0; c < L::channels; ++c) to[i + c] = c < L::written ? static_cast<T>(own.next()) : 0;
  generator = own;
}

template <class T>
using Noise = std::conditional_t<std::is_same_v<T, float>, float, int32_t>;

// A stretch of a row whose noise is made at once: whole pixels of every layout.
constexpr ptrdiff_t stretch = 768;

// make(noise, n) gives the noise of the next n elements, in the order of the rows.
template <class L, class T, class Make>
void addNoise(const Target<T, L>& image, Size roiSize, Make make) {
  eachRow(roiSize, [&](ptrdiff_t width, uint8_t* row) {
    for (ptrdiff_t rest = L::elements(width); rest > 0; rest -= stretch, row += stretch * sizeof(T)) {
      const ptrdiff_t n = std::min(rest, stretch);
      Noise<T> noise[stretch];
      make(noise, n);
      const auto sum = [](Vec<T> x, const auto& y) {
        if constexpr (std::is_same_v<T, float>) return x + y;
        else return saturated<T>(integers(x) + y);
      };
      mapRow<blockLength<T, Noise<T>>>(n, sum, RowWriter<T, L>{row}, RowReader<T>{row},
                                       RowReader<Noise<T>>{reinterpret_cast<const uint8_t*>(noise)});
    }
  }, image);
}

// Pixels of 3 and 4 channels pass for rows of single elements, whose width is looked at before anything else.
template <class L>
kuvStatus check(const void* pSrcDst, ptrdiff_t step, Size roiSize, const uint32_t* pSeed) {
  const kuvStatus error = firstError(pointers(pSrcDst, pSeed), size(roiSize), steps(step));
  return L::written > 1 && L::written == L::channels ? firstError(size({roiSize.width, 1}), error) : error;
}

// Words of the stream become noise between two bounds: `low` the least of them, nearly `high` the greatest.
template <class L, class T>
class Between {
 public:
  // The difference and the sum of floats are floats.
  Between(T low, T high) {
    const double range = high - low, middle = (low + high) * 0.5;
    for (int lane = 0; lane < 4; ++lane) {
      const bool alpha = std::is_same_v<L, AC4> && lane == 3;  // whose noise is 0
      slope[lane / 2][lane % 2] = alpha ? 0 : range * 2.3283064365387e-10;
      offset[lane / 2][lane % 2] = alpha ? 0 : middle;
    }
  }

  auto operator()(i32x4 words) const {
    auto noise = toDouble(words);
    for (int k = 0; k < 2; ++k) noise[k] = noise[k] * slope[k] + offset[k];
    return noise;
  }

 private:
  Wide<f64x2, 2> slope, offset;
};

// Integer noise is rounded in the direction that the caller's control word asks for, in a column of single elements
// towards zero.
template <class L, class T>
kuvStatus addUniform(T* pSrcDst, ptrdiff_t step, Size roiSize, T low, T high, uint32_t* pSeed) {
  if (kuvStatus error = check<L>(pSrcDst, step, roiSize, pSeed)) return error;
  NoiseStream stream(*pSeed);
  const Between<L, T> between(low, high);
  const bool column = L::channels == 1 && roiSize.width == 1;
  // Floats of the fourth channel take part with noise of 0, which makes their -0 a 0.
  addNoise(Target<T, Layout<L::channels>>(pSrcDst, step), roiSize, [&](Noise<T>* noise, ptrdiff_t n) {
    int32_t words[stretch];
    fill<L>(words, n, stream);
    mapArray(noise, n, [&](i32x4 block) {
      const auto exact = between(block);
      if constexpr (std::is_same_v<T, float>) return narrow(exact[0], exact[1]);
      else return column ? truncate(exact[0], exact[1]) : toInteger(exact[0], exact[1]);
    }, words);
  });
  *pSeed = stream.seed();
  return kuvStatusOk;
}

// Normal values, in pairs: a point inside the unit circle gives two that don't depend on each other.
class NormalNoise {
 public:
  NormalNoise(uint32_t seed, double m, double s) : mean(m), deviation(s), stream(seed) {}

  double next() {
    if (pending) {
      pending = false;
      return second;
    }
    double x, y, square;
    do {
      x = stream.next() * 4.656612873077e-10;
      y = stream.next() * 4.656612873077e-10;
      square = y * y + x * x;
    } while (square >= 1 || square == 0);
    const double factor = std::sqrt(std::log(square) * -2.0 / square);
    second = y * deviation * factor + mean;
    pending = true;
    return x * deviation * factor + mean;
  }

  uint32_t seed() const { return stream.seed(); }

 private:
  double mean, deviation;
  NoiseStream stream;
  bool pending = false;
  double second = 0;
};

template <class L, class T>
kuvStatus addGauss(T* pSrcDst, ptrdiff_t step, Size roiSize, T mean, T deviation, uint32_t* pSeed) {
  if (kuvStatus error = check<L>(pSrcDst, step, roiSize, pSeed)) return error;
  NormalNoise normal(*pSeed, mean, deviation);
  addNoise(Target<T, L>(pSrcDst, step), roiSize, [&](Noise<T>* noise, ptrdiff_t n) { fill<L>(noise, n, normal); });
  *pSeed = normal.seed();
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_NOISE(T, LAYOUT)                                                                                     \
  kuvStatus kuviAddRandUniform_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize,          \
                                                  px_##T low, px_##T high, uint32_t* pSeed) {                     \
    return addUniform<LAYOUT>(pSrcDst, srcDstStep, roiSize, low, high, pSeed);                                    \
  }                                                                                                               \
  kuvStatus kuviAddRandGauss_##T##_##LAYOUT##IR(px_##T* pSrcDst, int32_t srcDstStep, kuviSize roiSize,            \
                                                px_##T mean, px_##T stdDev, uint32_t* pSeed) {                    \
    return addGauss<LAYOUT>(pSrcDst, srcDstStep, roiSize, mean, stdDev, pSeed);                                   \
  }
#define KUVI_NOISES(T) KUVI_NOISE(T, C1) KUVI_NOISE(T, C3) KUVI_NOISE(T, C4) KUVI_NOISE(T, AC4)

KUVI_NOISES(8u)
KUVI_NOISES(16u)
KUVI_NOISES(16s)
KUVI_NOISES(32f)
