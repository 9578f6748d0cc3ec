// Cosine transforms beside FFTW.
#include "fftw.h"

namespace {

// Times cosine transforms of whole images and of 8 x 8 blocks through compareWithFftw. cosine
// prepares the specification and buffers before the timed call, while onBlock needs nothing but
// two blocks of 64 values. Both pass Kind::cosine, so inverse transforms are also set beside the
// forward plan.
auto cosine(bool forward) {
  return [=](benchmark::State& state, kuviSize size) {
    const Buffer<float> src(size.width, size.height), dst(size.width, size.height);
    int32_t specBytes, initBytes, bufferBytes;
    // The forward query sizes the blocks for both directions. The specification lives inside
    // memory, so that vector must outlast the timed calls.
    kuviDCTFwdGetSize_32f(size, &specBytes, &initBytes, &bufferBytes);
    std::vector<uint8_t> memory(specBytes), init(initBytes), buffer(bufferBytes);
    auto* const spec = reinterpret_cast<DCT2DSpec*>(memory.data());
    (forward ? kuviDCTFwdInit_32f : kuviDCTInvInit_32f)(spec, size, init.data());
    compareWithFftw(state, Kind::cosine, size, [&] {
      (forward ? kuviDCTFwd_32f_C1R : kuviDCTInv_32f_C1R)(src.pixels, src.step, dst.pixels, dst.step, spec,
                                                          buffer.data());
    });
  };
}

template <class T>
void onBlock(const char* name, kuvStatus (*run)(const T*, T*)) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    const Buffer<T> src(64), dst(64);
    // The other side works on its own float images, so the 16-bit blocks are measured beside a
    // float transform too.
    compareWithFftw(state, Kind::cosine, {8, 8}, [&] { run(src.pixels, dst.pixels); });
  });
}

const bool table = [] {
  onSizes("DCT/Fwd", {{256, 256}, {1024, 1024}, {640, 480}, {1920, 1080}, {255, 255}}, cosine(true));
  onSizes("DCT/Inv", {{256, 256}, {1024, 1024}, {640, 480}}, cosine(false));
  onBlock("DCT8x8/Fwd_32f", kuviDCT8x8Fwd_32f_C1);
  onBlock("DCT8x8/Inv_32f", kuviDCT8x8Inv_32f_C1);
  onBlock("DCT8x8/Fwd_16s", kuviDCT8x8Fwd_16s_C1);
  onBlock("DCT8x8/Inv_16s", kuviDCT8x8Inv_16s_C1);
  onBlock("DCT8x8/Inv_4x4_16s", kuviDCT8x8Inv_4x4_16s_C1);
  onBlock("DCT8x8/To4x4Inv_16s", kuviDCT8x8To4x4Inv_16s_C1);
  return true;
}();

}  // namespace
