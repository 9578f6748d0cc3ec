// Wavelet transforms beside a copy.
#include "yardstick.h"

namespace {

// The four small images are the quarters of a large one. Both have a margin for the filters' borders.
void onWavelet(const char* name, bool forward, int channels, int taps) {
  onImages(name, [=](benchmark::State& state, int rows) {
    constexpr int margin = 16;
    // Both images have the same width and channels, hence the single `step` for all the pointers
    // below.
    const Buffer<float> whole(width + 2 * margin, rows + 2 * margin, channels),
        parts(width + 2 * margin, rows + 2 * margin, channels);
    const int step = whole.step;
    // Coordinates count from inside the margin: (0, 0) is pixel 16 * 1056 + 16 = 16912 of the
    // memory.
    const auto at = [&](const Buffer<float>& image, int x, int y) {
      return image.pixels + (int64_t{y + margin} * (width + 2 * margin) + x + margin) * channels;
    };
    // Quarters in the order top left, bottom left, top right, bottom right. They touch, so a
    // filter that reaches past one meets its neighbour or the margin.
    float *const large = at(whole, 0, 0), *const q[] = {at(parts, 0, 0), at(parts, 0, rows / 2),
                                                        at(parts, width / 2, 0), at(parts, width / 2, rows / 2)};
    int32_t specBytes, bufferBytes;
    (forward ? kuviWTFwdGetSize_32f : kuviWTInvGetSize_32f)(channels, taps, taps / 2, taps, taps / 2, &specBytes,
                                                            &bufferBytes);
    std::vector<uint8_t> memory(specBytes), buffer(bufferBytes);
    WTSpec* const spec = reinterpret_cast<WTSpec*>(memory.data());
    const std::vector<float> filter(taps, 0.25f);
    // Four initialisers share one signature, so the choice can be made once. It must come before
    // the transform, which reads the specification.
    const auto init = forward ? (channels == 1 ? kuviWTFwdInit_32f_C1R : kuviWTFwdInit_32f_C3R)
                              : (channels == 1 ? kuviWTInvInit_32f_C1R : kuviWTInvInit_32f_C3R);
    init(spec, filter.data(), taps, taps / 2, filter.data(), taps, taps / 2);
    // Size of one quarter, not of the large image: 512 by 4 for 8 rows.
    const kuviSize size{width / 2, rows / 2};
    // Four bytes a float, read once and written once, make 8; compareWithCopy halves this to one
    // whole image.
    compareWithCopy(state, int64_t{8} * width * rows * channels, [&] {
      if (forward)
        (channels == 1 ? kuviWTFwd_32f_C1R : kuviWTFwd_32f_C3R)(large, step, q[0], step, q[1], step, q[2], step, q[3],
                                                                step, size, spec, buffer.data());
      else
        (channels == 1 ? kuviWTInv_32f_C1R : kuviWTInv_32f_C3R)(q[0], step, q[1], step, q[2], step, q[3], step, size,
                                                                large, step, spec, buffer.data());
    });
  });
}

const bool table = [] {
  onWavelet("WT/Fwd_C1 2 taps", true, 1, 2);
  onWavelet("WT/Fwd_C1 8 taps", true, 1, 8);
  onWavelet("WT/Inv_C1 8 taps", false, 1, 8);
  onWavelet("WT/Fwd_C3 8 taps", true, 3, 8);
  return true;
}();

}  // namespace
