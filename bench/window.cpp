// Window functions beside a copy.
#include "yardstick.h"

namespace {

// Times window functions on images of 1024 pixels a row. The images and the work buffer are
// allocated before the timing starts. The bytes counted are one image read and one written, so the
// yardstick copies exactly one image.
template <class T>
void onWindow(const char* name, kuvStatus (*run)(const T*, int32_t, T*, int32_t, kuviSize, uint8_t*)) {
  onImages(name, [=](benchmark::State& state, int rows) {
    const Buffer<T> src(width, rows), dst(width, rows);
    int32_t bytes = 0;
    kuviWinHammingGetBufferSize(kuvDataType32f, {width, rows}, &bytes);
    std::vector<uint8_t> buffer(bytes);
    compareWithCopy(state, int64_t{2} * rows * src.step,
                    [&] { run(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, buffer.data()); });
  });
}

const bool table = [] {
  onWindow("Win/HammingSep_32f", kuviWinHammingSep_32f_C1R);
  onWindow("Win/HammingSep_8u", kuviWinHammingSep_8u_C1R);
  onWindow("Win/Hamming_32f", kuviWinHamming_32f_C1R);
  onWindow("Win/Bartlett_32f", kuviWinBartlett_32f_C1R);
  return true;
}();

}  // namespace
