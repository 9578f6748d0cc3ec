// The direct convolution beside the bare multiply-adds of as many taps; the convolution through the FFT and template
// matching beside the bare transforms of the same tiles.
#include <string>

#include "multiply_adds.h"
#include "support/data_type.h"
#include "yardstick.h"

namespace {

constexpr kuviSize frame{1920, 1080};

// `run` takes the arguments of a convolution of T, with `divisor` where it has one.
template <class T, class... Divisor>
void convolution(auto run, int channels, int side, ConvAlgType algorithm, auto measure, Divisor... divisor) {
  // A full convolution has frame + side - 1 results each way, 1922 x 1082 for a kernel of 3, and a
  // valid one fewer than the frame, so this destination holds either.
  const Buffer<T> src(frame.width, frame.height, channels), kernel(side, side, channels);
  const Buffer<T> dst(frame.width + side, frame.height + side, channels);
  int32_t bytes = 0;
  // The query must get the same algorithm and shape flags as the call below, since the buffer is
  // sized for them.
  kuviConvGetBufferSize(frame, {side, side}, typeOf<T>, channels, algorithm, &bytes);
  std::vector<uint8_t> buffer(bytes);
  // The callable refers to the local images and buffer, so measure has to finish with it before it
  // returns.
  measure([&] {
    run(src.pixels, src.step, frame, kernel.pixels, kernel.step, {side, side}, dst.pixels, dst.step, divisor...,
        algorithm, buffer.data());
  });
}

template <class T, class... Divisor>
void direct(const std::string& name, auto run, int channels, Divisor... divisor) {
  using Tap = std::conditional_t<std::is_integral_v<T>, int16_t, float>;
  // Both shapes are set against the same yardstick, which counts one result for each element of
  // the frame.
  for (ConvAlgType shape : {kuvConvFull, kuvConvValid}) {
    const auto work = [=](benchmark::State& state) {
      const int side = static_cast<int>(state.range(0));
      const int64_t elements = int64_t{frame.width} * frame.height * channels;
      // Each element costs side * side taps: a kernel of 3 on one channel makes 1920 * 1080 * 9 =
      // 18662400 multiply-adds.
      const auto measure = [&](auto call) { compare(state, call, [&] { multiplyAdds<Tap>(elements * side * side); }); };
      convolution<T>(run, channels, side, kuvConvDirect | shape, measure, divisor...);
      state.SetItemsProcessed(state.iterations() * elements);
    };
    // The width in the label is plain text and has to follow frame.width by hand.
    const std::string label = "kuviConv_" + name + (shape == kuvConvFull ? "/full" : "/valid") + "/width:1920";
    benchmark::RegisterBenchmark(label.c_str(), work)->ArgName("kernel")->Arg(3)->Arg(5)->Arg(7);
  }
}

// Beside a forward and an inverse transform for each tile of 2^order pixels a side that the valid results need.
void compareWithTransforms(benchmark::State& state, int order, int side, auto call) {
  // A tile yields only the results whose whole window lies in it: 128 - 32 + 1 = 97 a side.
  const int tileSide = 1 << order, block = tileSide - side + 1;
  // Rounds up the number of valid results, length - side + 1, over block. For 1920 that is 1985 /
  // 97 = 20 tiles and for 1080 it is 1145 / 97 = 11, so 220 in all.
  const auto blocks = [&](int length) { return (length - side + block) / block; };
  int32_t specBytes = 0, initBytes = 0, workBytes = 0;
  kuviFFTGetSize_R_32f(order, order, kuvFFTScaleInverse, kuvHintNone, &specBytes, &initBytes, &workBytes);
  // The extra byte keeps init from being empty, and its pointer usable, when the query asks for
  // zero bytes.
  std::vector<uint8_t> memory(specBytes), init(initBytes + 1), work(workBytes);
  auto* const spec = reinterpret_cast<FFT2DSpec*>(memory.data());
  kuviFFTInit_R_32f(order, order, kuvFFTScaleInverse, kuvHintNone, spec, init.data());
  const Buffer<float> tile(tileSide, tileSide);
  compare(state, call, [&] {
    // One tile is transformed in place over and over. Scaling the inverse brings its values back
    // each time; an unscaled pair would multiply them by 128 * 128 until they overflow.
    for (int left = blocks(frame.width) * blocks(frame.height); left > 0; --left) {
      kuviFFTFwd_RToPack_32f_C1IR(tile.pixels, tile.step, spec, work.data());
      kuviFFTInv_PackToR_32f_C1IR(tile.pixels, tile.step, spec, work.data());
    }
  });
  state.SetItemsProcessed(state.iterations() * frame.width * frame.height);
}

// The order is the exponent of the tile side, 2^7 = 128, and the tile must be larger than the
// template.
constexpr int templateSide = 32, orderOfItsTiles = 7;

// Leaves out kuvConvDirect, unlike direct(), and passes no divisor, as the float form has none.
void throughTheFft(benchmark::State& state) {
  const auto measure = [&](auto call) { compareWithTransforms(state, orderOfItsTiles, templateSide, call); };
  convolution<float>(kuviConv_32f_C1R, 1, templateSide, kuvConvValid, measure);
}

// query and run belong together: the buffer is sized by the first for the second, with the same
// flags. The yardstick holds transforms only, so whatever the normalisation costs shows up in the
// ratio.
template <class T>
void matching(const std::string& name, auto query, auto run, ConvAlgType normalisation) {
  benchmark::RegisterBenchmark(name.c_str(), [=](benchmark::State& state) {
    const kuviSize piece{templateSide, templateSide};
    const Buffer<T> src(frame.width, frame.height);
    const Buffer<float> dst(frame.width, frame.height);
    int32_t bytes = 0;
    query(frame, piece, kuvConvValid | normalisation, &bytes);
    std::vector<uint8_t> buffer(bytes);
    compareWithTransforms(state, orderOfItsTiles, templateSide, [&] {
      // The template is the top left corner of the source itself, so one valid position matches
      // perfectly.
      run(src.pixels, src.step, frame, src.pixels, src.step, piece, dst.pixels, dst.step, kuvConvValid | normalisation,
          buffer.data());
    });
  });
}

// Registers five entries for a type; the coefficient form exists here for the correlation only.
template <class T>
void allMeasures(const std::string& type, auto correlate, auto measure) {
  const std::string correlation = "kuviCrossCorrNorm_" + type, distance = "kuviSqrDistanceNorm_" + type;
  matching<T>(correlation + "/raw", kuviCrossCorrNormGetBufferSize, correlate, kuvConvNormNone);
  matching<T>(correlation + "/norm", kuviCrossCorrNormGetBufferSize, correlate, kuvConvNorm);
  matching<T>(correlation + "/coefficient", kuviCrossCorrNormGetBufferSize, correlate, kuvConvNormCoefficient);
  matching<T>(distance + "/raw", kuviSqrDistanceNormGetBufferSize, measure, kuvConvNormNone);
  matching<T>(distance + "/norm", kuviSqrDistanceNormGetBufferSize, measure, kuvConvNorm);
}

const bool table = [] {
  direct<float>("32f_C1R", kuviConv_32f_C1R, 1);
  direct<float>("32f_C3R", kuviConv_32f_C3R, 3);
  direct<float>("32f_C4R", kuviConv_32f_C4R, 4);
  // Integer forms take a divisor after the destination, and its presence here is what adds that
  // argument to the call.
  direct<int16_t>("16s_C1R", kuviConv_16s_C1R, 1, 1000);
  direct<int16_t>("16s_C3R", kuviConv_16s_C3R, 3, 1000);
  direct<int16_t>("16s_C4R", kuviConv_16s_C4R, 4, 1000);
  direct<uint8_t>("8u_C1R", kuviConv_8u_C1R, 1, 1000);
  direct<uint8_t>("8u_C3R", kuviConv_8u_C3R, 3, 1000);
  direct<uint8_t>("8u_C4R", kuviConv_8u_C4R, 4, 1000);
  benchmark::RegisterBenchmark("kuviConv_32f_C1R/fft", throughTheFft);
  allMeasures<uint8_t>("8u32f_C1R", kuviCrossCorrNorm_8u32f_C1R, kuviSqrDistanceNorm_8u32f_C1R);
  allMeasures<float>("32f_C1R", kuviCrossCorrNorm_32f_C1R, kuviSqrDistanceNorm_32f_C1R);
  return true;
}();

}  // namespace
