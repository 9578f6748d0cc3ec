// From 2048 values on, the twiddles of an FFT are not the nearest floats: they are the library's own sines and cosines
// of angles that were rounded first.
#include <numbers>

#include "kuvi.h"
#include "support/guarded.h"
#include "vecmath/vecmath.h"

namespace {

// The spectrum of an impulse at 1 begins with the twiddles of the last stage.
TEST(FftTwiddles, ComeFromTheAccurateSineAndCosine) {
  constexpr int order = 11, length = 1 << order;
  int32_t specSize = 0, initSize = 0, bufferSize = 0;
  ASSERT_EQ(kuviFFTGetSize_C_32fc(order, 0, kuvFFTScaleNone, kuvHintNone, &specSize, &initSize, &bufferSize),
            kuvStatusOk);
  const GuardedBlock spec(specSize), init(initSize), buffer(bufferSize);
  ASSERT_EQ(kuviFFTInit_C_32fc(order, 0, kuvFFTScaleNone, kuvHintNone, spec.as<FFT2DSpec>(), init.data()), kuvStatusOk);
  TestImage<float> row(length, 1, 2);
  for (int k = 0; k < 2 * length; ++k) row.set(k, 0, k == 2);
  ASSERT_EQ(kuviFFTFwd_CToC_32fc_C1IR(reinterpret_cast<kuv32fc*>(row.data()), row.step(), spec.as<FFT2DSpec>(),
                                      buffer.data()),
            kuvStatusOk);

  for (int k = 0; k < length / 8; ++k) {
    const float angle = float(k * (2 * std::numbers::pi / length));
    float sine, cosine;
    kuvi::vecMath::sin.accurate(&angle, &sine, 1);
    kuvi::vecMath::cos.accurate(&angle, &cosine, 1);
    ASSERT_EQ(row.get(2 * k, 0), cosine) << k;
    ASSERT_EQ(row.get(2 * k + 1, 0), -sine) << k;
  }
}

}  // namespace
