// Gradients of a video frame, beside a copy.
#include "video_frame.h"

namespace {

// Times gradient filters beside a copy that is charged the bytes each filter reads and writes. The
// enumerators are bits joined with |, so one lambda serves each choice of outputs: an output left
// out becomes a null pointer and adds nothing to the byte count. gradient() only builds that
// lambda, and withBorders receives it with a name and supplies the border. The table's initializer
// runs with the other static objects, which registers the rows without a call from elsewhere.
enum Wanted { derivatives = 1, magnitude = 2, angle = 4 };

template <class T, class D, class Value>
auto gradient(kuvStatus (*function)(const T*, int32_t, D*, int32_t, D*, int32_t, D*, int32_t, float*, int32_t, kuviSize,
                                    kuviMaskSize, kuviNormKind, kuviBorderType, Value, uint8_t*),
              kuviMaskSize mask, int wanted) {
  return [=](benchmark::State& state, kuviBorderType border) {
    // The type between the border and the work buffer tells the channels: a pointer means three, a
    // plain number one.
    constexpr int channels = std::is_pointer_v<Value> ? 3 : 1;
    const Frame<T> src(channels);
    const Buffer<D> gx(frame.width, frame.height), gy(frame.width, frame.height), length(frame.width, frame.height);
    const Buffer<float> direction(frame.width, frame.height);
    int32_t bytes;
    kuviGradientVectorGetBufferSize(frame, mask, kuvDataType32f, channels, &bytes);
    std::vector<uint8_t> buffer(bytes);
    // Starts as zero or null. A pointer parameter must lead to one value a channel, so the first
    // source pixel lends its three.
    Value value{};
    if constexpr (channels == 3) value = src.pixels;
    // For 8u to 16s, the derivatives write 2 * 2 = 4 bytes a pixel and the polar form 2 + 4 = 6.
    const size_t written = (wanted & derivatives ? 2 * sizeof(D) : 0) + (wanted & magnitude ? sizeof(D) : 0) +
                           (wanted & angle ? 4 : 0);
    compareWithCopy(state, framePixels * (channels * sizeof(T) + written), [&] {
      function(src.pixels, src.step, wanted & derivatives ? gx.pixels : nullptr, gx.step,
               wanted & derivatives ? gy.pixels : nullptr, gy.step, wanted & magnitude ? length.pixels : nullptr,
               length.step, wanted & angle ? direction.pixels : nullptr, direction.step, frame, mask, kuvNormL2, border,
               value, buffer.data());
    });
  };
}

const bool table = [] {
  withBorders("Sobel 3x3 8u derivatives", gradient(kuviGradientVectorSobel_8u16s_C1R, 33, derivatives));
  withBorders("Sobel 3x3 8u magnitude", gradient(kuviGradientVectorSobel_8u16s_C1R, 33, magnitude));
  withBorders("Sobel 5x5 8u polar", gradient(kuviGradientVectorSobel_8u16s_C1R, 55, magnitude | angle));
  withBorders("Prewitt 8u C3 derivatives", gradient(kuviGradientVectorPrewitt_8u16s_C3C1R, 33, derivatives));
  withBorders("Scharr 16u derivatives", gradient(kuviGradientVectorScharr_16u32f_C1R, 33, derivatives));
  withBorders("Sobel 3x3 32f derivatives", gradient(kuviGradientVectorSobel_32f_C1R, 33, derivatives));
  return true;
}();

}  // namespace
