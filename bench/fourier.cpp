// Fourier transforms beside FFTW; several channels beside one, and prime sides beside powers of two.
#include <bit>
#include <functional>

#include "fftw.h"

namespace {

// A specification and its work buffer.
struct Blocks {
  std::vector<uint8_t> spec, init, buffer;

  // query gets three pointers and must fill them in the order specification, initialisation, work
  // buffer.
  template <class Query>
  explicit Blocks(Query query) {
    int32_t specSize = 0, initSize = 0, bufferSize = 0;
    query(&specSize, &initSize, &bufferSize);
    spec.resize(specSize);
    init.resize(initSize);
    buffer.resize(bufferSize);
  }
  // The pointer leads into the vector's memory, so it lasts as long as this object and its size
  // stay unchanged.
  template <class Spec>
  Spec* as() {
    return reinterpret_cast<Spec*>(spec.data());
  }
};

// One DFT with its images. Powers of two run as they do in the FFT.
template <class T>
struct Dft {
  using Run = kuvStatus (*)(const T*, int32_t, T*, int32_t, const DFT2DSpec*, uint8_t*);
  // Chooses between the real and the complex library calls; any T other than float counts as
  // complex.
  static constexpr bool real = std::is_same_v<T, float>;
  Run run;
  Buffer<float> src, dst;
  Blocks blocks;

  // floats is the number of floats in a pixel: 2 for complex values, otherwise the number of
  // channels. Members are initialised in the order of their declaration, so blocks has its sizes
  // before the body fills the specification. The pack in the lambda stands for the three size
  // pointers.
  Dft(Run r, kuviSize size, int floats)
      : run(r), src(size.width, size.height, floats), dst(size.width, size.height, floats), blocks([=](auto... sizes) {
          (real ? kuviDFTGetSize_R_32f : kuviDFTGetSize_C_32fc)(size, kuvFFTScaleNone, kuvHintNone, sizes...);
        }) {
    (real ? kuviDFTInit_R_32f : kuviDFTInit_C_32fc)(size, kuvFFTScaleNone, kuvHintNone, blocks.as<DFT2DSpec>(),
                                                    blocks.init.data());
  }
  void operator()() {
    // The images are stored as floats, and for complex values the cast reads them in pairs.
    run(reinterpret_cast<T*>(src.pixels), src.step, reinterpret_cast<T*>(dst.pixels), dst.step, blocks.as<DFT2DSpec>(),
        blocks.buffer.data());
  }
};

template <class T>
auto fourier(Kind kind, typename Dft<T>::Run run) {
  return [=](benchmark::State& state, kuviSize size) {
    Dft<T> dft(run, size, kind == Kind::complex ? 2 : 1);
    // The reference spares a copy of the images and blocks when the work is passed by value. dft
    // outlives the call.
    compareWithFftw(state, kind, size, std::ref(dft));
  };
}

// Beside as many transforms of one channel.
auto fourierOfChannels(Dft<float>::Run run, int channels) {
  return [=](benchmark::State& state, kuviSize size) {
    // The specification doesn't depend on the number of channels; just the images and the function
    // differ.
    Dft<float> all(run, size, channels), one(kuviDFTFwd_RToPack_32f_C1R, size, 1);
    compare(state, std::ref(all), [&] {
      // The single-channel transform repeats on the same image, so its data may stay in cache.
      for (int c = 0; c < channels; ++c) one();
    });
  };
}

// Beside the next power of two.
void fourierOfPrimes(benchmark::State& state, kuviSize size) {
  // 251 becomes 256 and 1009 becomes 1024, so the two images are nearly equal in size.
  // std::bit_ceil accepts unsigned types only, hence the cast.
  const int side = static_cast<int>(std::bit_ceil(static_cast<unsigned>(size.width)));
  Dft<kuv32fc> prime(kuviDFTFwd_CToC_32fc_C1R, size, 2), power(kuviDFTFwd_CToC_32fc_C1R, {side, side}, 2);
  compare(state, std::ref(prime), std::ref(power));
}

const bool table = [] {
  // onSizes copies each size, so the list may end with this lambda.
  const std::initializer_list<kuviSize> images = {{64, 64},     {256, 256}, {512, 512},   {1024, 1024},
                                                  {2048, 2048}, {640, 480}, {1920, 1080}, {1024, 256}};
  onSizes("Fourier/complex", images, fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/RToPack", images, fourier<float>(Kind::forwardReal, kuviDFTFwd_RToPack_32f_C1R));
  onSizes("Fourier/PackToR", images, fourier<float>(Kind::inverseReal, kuviDFTInv_PackToR_32f_C1R));
  // A height of 1 makes these one-dimensional transforms, from 1024 up to 1048576 points.
  onSizes("Fourier/line", {{1 << 10, 1}, {1 << 14, 1}, {1 << 17, 1}, {1 << 20, 1}},
          fourier<kuv32fc>(Kind::complex, kuviDFTFwd_CToC_32fc_C1R));
  onSizes("Fourier/line PackToR", {{1 << 10, 1}, {1 << 17, 1}},
          fourier<float>(Kind::inverseReal, kuviDFTInv_PackToR_32f_C1R));
  // Both sides are prime and square, as fourierOfPrimes derives its power of two from the width
  // alone.
  onSizes("Fourier/prime beside power of two", {{251, 251}, {1009, 1009}}, fourierOfPrimes);
  onSizes("Fourier/C3 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C3R, 3));
  onSizes("Fourier/C4 beside C1", {{256, 256}, {1024, 1024}}, fourierOfChannels(kuviDFTFwd_RToPack_32f_C4R, 4));
  return true;
}();

}  // namespace
