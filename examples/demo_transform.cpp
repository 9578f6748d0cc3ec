// A picture through a window, the Fourier transform, blocks of cosines and a wavelet.
#include <algorithm>
#include <cmath>

#include "demo.h"

namespace {

Image<float> floatsOf(const Grey& grey) {
  Image<float> image(grey.size());
  CHECK(kuviConvert_8u32f_C1R(grey.pixels, grey.step, image.pixels, image.step, grey.size()));
  return image;
}

// Rounds back to bytes, so callers must first move values such as negative wavelet details into 0
// to 255.
Grey shown(const Image<float>& image) {
  Grey grey(image.size());
  CHECK(kuviConvert_32f8u_C1R(image.pixels, image.step, grey.pixels, grey.step, image.size(), kuvRoundNearestEven));
  return grey;
}

Grey windowed(const Grey& picture) {
  int32_t bytes = 0;
  CHECK(kuviWinHammingGetBufferSize(kuvDataType8u, picture.size(), &bytes));
  Block buffer(bytes);
  Grey result(picture.size());
  CHECK(kuviWinHamming_8u_C1R(picture.pixels, picture.step, result.pixels, result.step, picture.size(), buffer.data()));
  return result;
}

// Only waves longer than 10 pixels stay. The FFT wants sides that are powers of two: zeros fill the picture up.
Grey lowPass(const Grey& picture) {
  // 256 x 128 is the smallest pair of powers of two that holds 160 x 120. A larger picture needs
  // higher orders, or the conversion below would write past the tile.
  constexpr int orderX = 8, orderY = 7, width = 1 << orderX, height = 1 << orderY;
  int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
  // Only the inverse is scaled, by 1 / (256 * 128), so that forward and inverse together return
  // the original brightness.
  CHECK(kuviFFTGetSize_R_32f(orderX, orderY, kuvFFTScaleInverse, kuvHintNone, &specBytes, &initBytes, &bufferBytes));
  Block spec(specBytes), init(initBytes), buffer(bufferBytes);
  CHECK(kuviFFTInit_R_32f(orderX, orderY, kuvFFTScaleInverse, kuvHintNone, spec.as<FFT2DSpec>(), init.data()));

  Image<float> tile(width, height);
  CHECK(kuviConvert_8u32f_C1R(picture.pixels, picture.step, tile.pixels, tile.step, picture.size()));
  CHECK(kuviFFTFwd_RToPack_32f_C1IR(tile.pixels, tile.step, spec.as<FFT2DSpec>(), buffer.data()));
  for (int y = 0; y < height; ++y) {
    // Each row holds real and imaginary parts in turn: x = 0 is frequency 0, x = 1 and 2 are both
    // frequency 1, and x = 255 is frequency 128. Downwards, rows past the middle are negative
    // frequencies, so row 127 counts as 1.
    for (int x = 0; x < width; ++x) {
      // The first and the last column of a packed spectrum are packed themselves.
      const int u = (x + 1) / 2, v = x == 0 || x == width - 1 ? (y + 1) / 2 : std::min(y, height - y);
      // The limit of 0.1 waves a pixel is the wavelength of 10. Along the first row u = 25,
      // columns 49 and 50, has 0.098 and stays; u = 26 has 0.102 and goes. Both parts of a
      // frequency share u and v, so they are kept or cleared together.
      if (std::hypot(1.0 * u / width, 1.0 * v / height) > 0.1) *tile.at(x, y) = 0;
    }
  }
  CHECK(kuviFFTInv_PackToR_32f_C1IR(tile.pixels, tile.step, spec.as<FFT2DSpec>(), buffer.data()));
  // Only the top left part, the size of the picture, is taken back; the filling is dropped.
  Grey result(picture.size());
  CHECK(kuviConvert_32f8u_C1R(tile.pixels, tile.step, result.pixels, result.step, result.size(), kuvRoundNearestEven));
  return result;
}

Grey fromQuarterOfCoefficients(const Grey& picture) {
  Grey result(picture.size());
  // Only whole blocks are worked on. A picture of 160 x 120 divides into 20 x 15 of them without a
  // rest.
  for (int y = 0; y + 8 <= picture.height; y += 8) {
    for (int x = 0; x + 8 <= picture.width; x += 8) {
      int16_t block[64];
      CHECK(kuviDCT8x8Fwd_8u16s_C1R(picture.at(x, y), picture.step, block));
      // The inverse uses only the 4 x 4 lowest of the 64 coefficients, which is the quarter, and
      // puts the pixels in their place in block.
      CHECK(kuviDCT8x8Inv_4x4_16s_C1I(block));
      // The step is in bytes: a row is 8 values of 2 bytes.
      CHECK(kuviConvert_16s8u_C1R(block, 16, result.at(x, y), result.step, {8, 8}));
    }
  }
  return result;
}

// Means and differences of two pixels, which need no border. The details are shown around a middle grey.
Grey waveletImages(const Grey& picture) {
  // The pixels 100 and 60 give a mean of 80 and a difference of 20 in size. Means stay within 0 to
  // 255, and differences within 127.5 of zero.
  const float low[] = {0.5f, 0.5f}, high[] = {0.5f, -0.5f};
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuviWTFwdGetSize_32f(1, 2, 1, 2, 1, &specBytes, &bufferBytes));
  Block spec(specBytes), buffer(bufferBytes);
  CHECK(kuviWTFwdInit_32f_C1R(spec.as<WTSpec>(), low, 2, 1, high, 2, 1));

  const Image<float> source = floatsOf(picture), all(picture.size());
  const kuviSize half{picture.width / 2, picture.height / 2};
  // The four results are quarters of one image, so they all use its step. The means take the top
  // left quarter. The sides of the picture must be even for the quarters to fill it.
  float* const details[] = {all.at(0, half.height), all.at(half.width, 0), all.at(half.width, half.height)};
  CHECK(kuviWTFwd_32f_C1R(source.pixels, source.step, all.pixels, all.step, details[0], all.step, details[1], all.step,
                          details[2], all.step, half, spec.as<WTSpec>(), buffer.data()));
  // Only the details are raised by 128. The means are in range already and would be too bright.
  for (float* detail : details) CHECK(kuviAddC_32f_C1IR(128, detail, all.step, half));
  return shown(all);
}

void transforms(Sheet& sheet) {
  // The low pass gets the faded picture because the window lowers the edges to a small part of
  // their brightness. Against the zeros around it, the plain picture would have a hard step, which
  // rings when its high frequencies are cut.
  const Grey picture = greyOf(shapesPicture()), faded = windowed(picture);
  sheet.add(picture, "source");
  sheet.add(faded, "round hamming window");
  sheet.add(lowPass(faded), "its low pass by fft");
  sheet.add(fromQuarterOfCoefficients(picture), "blocks from 4x4 cosines");
  sheet.add(waveletImages(picture), "four wavelet images");
}

const Page page("transforms", transforms);

}  // namespace
