// The spectrum of a picture, and a motion blur undone in two ways.
#include <cmath>

#include "demo.h"

namespace {

// Odd, so that the kernel has a middle tap, number 4. The blur and both restorations read
// kernelSize * kernelSize coefficients, so all must agree on it.
constexpr int kernelSize = 9;

// The logarithm of the magnitudes, with the frequency 0 in the middle.
Grey logSpectrum(const Image<float>& image) {
  const kuviSize size = image.size();
  int32_t specBytes = 0, initBytes = 0, workBytes = 0, rowBytes = 0;
  // The size, scaling and hint must be repeated unchanged in the Init below.
  CHECK(kuviDFTGetSize_R_32f(size, kuvFFTScaleBoth, kuvHintNone, &specBytes, &initBytes, &workBytes));
  CHECK(kuviMagnitudePackGetBufferSize_32f(1, size, &rowBytes));
  Block spec(specBytes), init(initBytes), work(workBytes), row(rowBytes);
  CHECK(kuviDFTInit_R_32f(size, kuvFFTScaleBoth, kuvHintNone, spec.as<DFT2DSpec>(), init.data()));

  const Image<float> packed(image), magnitudes(size);
  // The transform works in place and leaves the packed half spectrum in the same image; the next
  // call unfolds it into a full picture of magnitudes.
  CHECK(kuviDFTFwd_RToPack_32f_C1IR(packed.pixels, packed.step, spec.as<DFT2DSpec>(), work.data()));
  CHECK(kuviMagnitudePack_32f_C1R(packed.pixels, packed.step, magnitudes.pixels, magnitudes.step, size, row.data()));
  const Grey shown(size);
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x) {
      // The transform puts frequency 0 in the corner. Reading half a picture further on, with
      // wrap-around, moves it to the middle: for 160 x 120, the pixel (80, 60) reads (0, 0). A
      // magnitude of 0 gives black, and from about 586 on the result stays at 255.
      const float magnitude = *magnitudes.at((x + size.width / 2) % size.width, (y + size.height / 2) % size.height);
      *shown.at(x, y) = static_cast<uint8_t>(std::fmin(255, 40 * std::log1p(magnitude)));
    }
  }
  return shown;
}

// What a camera sees that moves along the rows.
std::vector<float> motionKernel() {
  std::vector<float> kernel(kernelSize * kernelSize);
  // Only the middle row is filled, elements 36 to 44, each with 1/9. The sum is 1, so even areas
  // keep their brightness.
  for (int x = 0; x < kernelSize; ++x) kernel[kernelSize / 2 * kernelSize + x] = 1.f / kernelSize;
  return kernel;
}

// The picture is taken to lie on black.
Image<float> blurred(const Image<float>& image, const std::vector<float>& kernel) {
  const kuviSize taps{kernelSize, kernelSize};
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviFilterBorderGetSize(taps, image.size(), kuvDataType32f, kuvDataType32f, 1, &specBytes, &bufferBytes));
  Block spec(specBytes), buffer(bufferBytes);
  CHECK(kuviFilterBorderInit_32f(kernel.data(), taps, kuvDataType32f, 1, kuvRoundNearestEven,
                                 spec.as<FilterBorderSpec>()));
  const Image<float> result(image.size());
  // The value the filter sees beyond the edge, so the picture darkens towards its left and right
  // sides.
  const float black = 0;
  CHECK(kuviFilterBorder_32f_C1R(image.pixels, image.step, result.pixels, result.step, image.size(), kuvBorderConstant,
                                 &black, spec.as<FilterBorderSpec>(), buffer.data()));
  return result;
}

// Undoes the blur by dividing spectra, in one pass and in place: source and destination are the
// same image.
Image<float> divided(Image<float> image, const std::vector<float>& kernel) {
  // The order is a power of two: 2^8 = 256 points a side, more than the 160 + 9 - 1 = 168 that
  // picture and kernel take together.
  constexpr int order = 8;
  int32_t bytes = 0;
  CHECK(kuviDeconvFFTGetSize_32f(1, kernelSize, order, &bytes));
  Block spec(bytes);
  // The spectrum of nine equal taps comes near zero around multiples of 1/9 of the sampling rate.
  // The threshold 1e-3 keeps the division from blowing up there.
  CHECK(kuviDeconvFFTInit_32f_C1R(spec.as<DeconvFFTSpec>(), kernel.data(), kernelSize, order, 1e-3f));
  CHECK(kuviDeconvFFT_32f_C1R(image.pixels, image.step, image.pixels, image.step, image.size(),
                              spec.as<DeconvFFTSpec>()));
  return image;
}

// Approaches the sharp picture step by step instead of dividing, so more iterations cost more
// time. It also works in place.
Image<float> iterated(Image<float> image, const std::vector<float>& kernel, int iterations) {
  // The largest area the specification must serve, widened by the reach of the kernel: 168 x 128
  // for a picture of 160 x 120.
  const kuviSize room{image.width + kernelSize - 1, image.height + kernelSize - 1};
  int32_t bytes = 0;
  CHECK(kuviDeconvLRGetSize_32f(1, kernelSize, room, &bytes));
  Block spec(bytes);
  CHECK(kuviDeconvLRInit_32f_C1R(spec.as<DeconvLRSpec>(), kernel.data(), kernelSize, room, 1e-3f));
  CHECK(kuviDeconvLR_32f_C1R(image.pixels, image.step, image.pixels, image.step, image.size(), iterations,
                             spec.as<DeconvLRSpec>()));
  return image;
}

void spectra(Sheet& sheet) {
  // After the conversion to source, grey is only scratch space for show, which overwrites it each
  // time. That works because Sheet::add first turns a Grey into a new Picture. The conversion must
  // stay ahead of the first show.
  const Grey grey = greyOf(shapesPicture());
  const Image<float> source(grey.size());
  CHECK(kuviConvert_8u32f_C1R(grey.pixels, grey.step, source.pixels, source.step, grey.size()));
  const auto show = [&](const Image<float>& image, const char* label) {
    CHECK(kuviConvert_32f8u_C1R(image.pixels, image.step, grey.pixels, grey.step, grey.size(), kuvRoundNearestEven));
    sheet.add(grey, label);
  };
  const std::vector<float> kernel = motionKernel();
  // Both restorations start from this blurred image, and with the kernel that made it, so their
  // results can be compared.
  const Image<float> moved = blurred(source, kernel);
  sheet.add(logSpectrum(source), "log of magnitude spectrum");
  show(moved, "motion blur of 9 pixels");
  show(divided(moved, kernel), "restored by fft");
  show(iterated(moved, kernel, 50), "restored by 50 iterations");
}

const Page page("transforms", spectra);

}  // namespace
