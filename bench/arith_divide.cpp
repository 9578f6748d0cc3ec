// Division, beside a plain loop that divides as many floats, four at a time, in the first cache.
#include <xmmintrin.h>

#include "yardstick.h"

namespace {

// Runs work beside enough vector divisions to cover `elements` quotients, whatever the element
// type of work. The yardstick goes over the same single line of floats again and again, so memory
// traffic hardly counts in it.
template <class Work>
void compareWithDivisions(benchmark::State& state, int64_t elements, Work work) {
  const Buffer<float> a(width), b(width), dst(width);
  // The values of a are the divisors; adding one turns a zero into a one.
  for (int i = 0; i < width; ++i) a.pixels[i] += 1;
  compare(state, work, [&] {
    // Each pass makes width quotients. The callers ask for width * rows * channels, so the passes
    // come out at exactly rows * channels.
    for (int64_t done = 0; done < elements; done += width) {
      // Steps by four floats, so width has to be a multiple of four; otherwise the last load and
      // store would run past the line.
      for (int i = 0; i < width; i += 4)
        _mm_storeu_ps(dst.pixels + i, _mm_div_ps(_mm_loadu_ps(b.pixels + i), _mm_loadu_ps(a.pixels + i)));
      // Makes the compiler assume that the stored quotients are read, so it cannot drop passes
      // that overwrite the same floats.
      benchmark::ClobberMemory();
    }
  });
}

template <class T, class... Last>
auto quotient(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, T*, int32_t, kuviSize, Last...), int channels,
              Last... last) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> a(width, rows, channels), b(width, rows, channels), dst(width, rows, channels);
    // The first image holds the divisors, as in the yardstick, and gets the same shift by one in
    // every channel, alpha included.
    for (int64_t i = 0; i < int64_t(width) * rows * channels; ++i) a.pixels[i] += 1;
    compareWithDivisions(state, int64_t(width) * rows * channels, [&] {
      function(a.pixels, a.step, b.pixels, b.step, dst.pixels, dst.step, {width, rows}, last...);
    });
  };
}

// The calls name T and Value explicitly: from a literal 7 the compiler would deduce int, which
// contradicts the uint8_t in the function's type.
template <class T, class Value, class... Scale>
auto byConstant(kuvStatus (*function)(const T*, int32_t, Value, T*, int32_t, kuviSize, Scale...), int channels,
                Value value, Scale... scale) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows, channels), dst(width, rows, channels);
    compareWithDivisions(state, int64_t(width) * rows * channels,
                         [&] { function(src.pixels, src.step, value, dst.pixels, dst.step, {width, rows}, scale...); });
  };
}

// The benchmarks keep only a pointer to these arrays and read them later, so they need static
// storage.
constexpr uint8_t bytes[] = {3, 5, 7, 9};
constexpr uint16_t words[] = {3, 5, 7, 9};

const bool table = [] {
  onImages("kuviDiv_8u_C1RSfs", quotient(kuviDiv_8u_C1RSfs, 1, 0));
  onImages("kuviDiv_8u_AC4RSfs", quotient(kuviDiv_8u_AC4RSfs, 4, 0));
  onImages("kuviDiv_16u_C1RSfs", quotient(kuviDiv_16u_C1RSfs, 1, 0));
  onImages("kuviDiv_16u_C1RSfs factor -8", quotient(kuviDiv_16u_C1RSfs, 1, -8));
  onImages("kuviDiv_16u_AC4RSfs", quotient(kuviDiv_16u_AC4RSfs, 4, 0));
  onImages("kuviDiv_16s_C1RSfs", quotient(kuviDiv_16s_C1RSfs, 1, 0));
  onImages("kuviDiv_32f_C1R", quotient(kuviDiv_32f_C1R, 1));
  // The cast turns the enumerator into the exact type of the function's parameter, since Last is
  // deduced from both.
  onImages("kuviDiv_Round_16s_C1RSfs half away", quotient(kuviDiv_Round_16s_C1RSfs, 1, int32_t(kuvRoundHalfAway), 0));
  onImages("kuviDivC_8u_C1RSfs", byConstant<uint8_t, uint8_t>(kuviDivC_8u_C1RSfs, 1, 7, 0));
  onImages("kuviDivC_8u_C3RSfs", byConstant<uint8_t, const uint8_t*>(kuviDivC_8u_C3RSfs, 3, bytes, 0));
  onImages("kuviDivC_16u_C3RSfs", byConstant<uint16_t, const uint16_t*>(kuviDivC_16u_C3RSfs, 3, words, 0));
  onImages("kuviDivC_16s_C1RSfs", byConstant<int16_t, int16_t>(kuviDivC_16s_C1RSfs, 1, 7, 0));
  onImages("kuviDivC_32f_C1R", byConstant<float, float>(kuviDivC_32f_C1R, 1, 7.0f));
  return true;
}();

}  // namespace
