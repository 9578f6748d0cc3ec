// The Fourier exports behind one call: the FFT where the sides allow it, and in place where both images are the same.
#pragma once

#include <bit>
#include <functional>

#include "support/planes.h"

struct Run {
  const char* name;
  std::function<kuvStatus(const TestImage<float>& src, const TestImage<float>& dst, const Blocks& blocks)> call;
};

template <class T, class Spec>
Run runOf(const char* name, kuvStatus (*apart)(const T*, int32_t, T*, int32_t, const Spec*, uint8_t*),
          kuvStatus (*inPlace)(T*, int32_t, const Spec*, uint8_t*)) {
  return {name, [=](const TestImage<float>& src, const TestImage<float>& dst, const Blocks& blocks) {
    T *const from = reinterpret_cast<T*>(src.data()), *const to = reinterpret_cast<T*>(dst.data());
    return from == to ? inPlace(to, dst.step(), blocks.spec.as<Spec>(), blocks.buffer.data())
                      : apart(from, src.step(), to, dst.step(), blocks.spec.as<Spec>(), blocks.buffer.data());
  }};
}

struct Pixels {
  int floats, written;
  Run fft[2], dft[2];
};

#define RUN(NAME) runOf(#NAME, NAME##R, NAME##IR)
#define RUNS(FORWARD, INVERSE) \
  {RUN(kuviFFTFwd_##FORWARD), RUN(kuviFFTInv_##INVERSE)}, {RUN(kuviDFTFwd_##FORWARD), RUN(kuviDFTInv_##INVERSE)}
inline const Pixels complexPixels{2, 2, RUNS(CToC_32fc_C1, CToC_32fc_C1)};
inline const Pixels c1{1, 1, RUNS(RToPack_32f_C1, PackToR_32f_C1)};
inline const Pixels c3{3, 3, RUNS(RToPack_32f_C3, PackToR_32f_C3)};
inline const Pixels c4{4, 4, RUNS(RToPack_32f_C4, PackToR_32f_C4)};
inline const Pixels ac4{4, 3, RUNS(RToPack_32f_AC4, PackToR_32f_AC4)};
#undef RUNS
#undef RUN

class Fourier {
  const Pixels& pixels;
  const bool isFft;

 public:
  const Blocks blocks;

  Fourier(const Pixels& p, kuviSize size, FFTNormFlag flag)
      : pixels(p),
        isFft(std::has_single_bit(uint64_t(size.width) * size.height)),
        blocks(isFft ? fftBlocks(std::countr_zero(unsigned(size.width)), std::countr_zero(unsigned(size.height)), flag)
                     : dftBlocks(size, flag)) {}

  kuvStatus run(Way way, const TestImage<float>& src, const TestImage<float>& dst) const {
    return runs()[way].call(src, dst, blocks);
  }
  // What the names of the exports for a way begin with.
  const char* name(Way way) const { return runs()[way].name; }

 private:
  const Run* runs() const { return isFft ? pixels.fft : pixels.dft; }
  Blocks fftBlocks(int orderX, int orderY, FFTNormFlag flag) const {
    const auto query = &pixels == &complexPixels ? kuviFFTGetSize_C_32fc : kuviFFTGetSize_R_32f;
    const auto init = &pixels == &complexPixels ? kuviFFTInit_C_32fc : kuviFFTInit_R_32f;
    BlockSizes s;
    EXPECT_EQ(query(orderX, orderY, flag, kuvHintNone, &s.spec, &s.init, &s.buffer), kuvStatusOk);
    return {s, [&](const GuardedBlock& spec, uint8_t* memory) {
      return init(orderX, orderY, flag, kuvHintFast, spec.as<FFT2DSpec>(), memory);
    }};
  }
  Blocks dftBlocks(kuviSize size, FFTNormFlag flag) const {
    const auto query = &pixels == &complexPixels ? kuviDFTGetSize_C_32fc : kuviDFTGetSize_R_32f;
    const auto init = &pixels == &complexPixels ? kuviDFTInit_C_32fc : kuviDFTInit_R_32f;
    BlockSizes s;
    EXPECT_EQ(query(size, flag, kuvHintNone, &s.spec, &s.init, &s.buffer), kuvStatusOk);
    return {s, [&](const GuardedBlock& spec, uint8_t* memory) {
      return init(size, flag, kuvHintAccurate, spec.as<DFT2DSpec>(), memory);
    }};
  }
};

inline Plane complexPlane(const TestImage<float>& image) {
  return {image.width, image.height,
          [&](int x, int y) { return Number(image.get(2 * x, y), image.get(2 * x + 1, y)); }};
}
