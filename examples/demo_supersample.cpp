// A fine pattern reduced by nearest and by super-sampling, a shifted reduction, and a picture scaled as video frames.
#include <algorithm>
#include <cmath>

#include "demo.h"

namespace {

// Returns memory of the right size, but not yet a usable specification: the caller must run the
// Init that matches the interpolation before passing it to run. The size for the Init's own buffer
// is asked for only because the query returns both; the Inits used with this take none.
Block specFor(kuviSize from, kuviSize to, kuviInterpolation interpolation) {
  int32_t specBytes = 0, initBytes = 0;
  CHECK(kuviResizeGetSize_8u(from, to, interpolation, 0, &specBytes, &initBytes));
  return Block(specBytes);
}

// Nearest and super-sampling take the same arguments.
template <class Resize, int C>
void run(Resize resize, const ResizeSpec* spec, const Image<uint8_t, C>& from, const Image<uint8_t, C>& to) {
  // C is deduced from the images, which forces source and destination to have the same number of
  // channels and gives the buffer query that number. The images are const, yet their pixels can be
  // written.
  int32_t bytes = 0;
  CHECK(kuviResizeGetBufferSize_8u(spec, to.size(), C, &bytes));
  Block buffer(bytes);
  CHECK(resize(from.pixels, from.step, to.pixels, to.step, {0, 0}, to.size(), spec, buffer.data()));
}

void finePattern(Sheet& sheet) {
  // Both sides shrink by 5.25. Nearest keeps one pixel of about 27 and turns the fine rings into
  // false coarse ones, while super-sampling averages the whole area.
  const Grey rings(840, 630), result(160, 120);
  CHECK(kuviImageJaehne_8u_C1R(rings.pixels, rings.step, rings.size()));
  Block nearest = specFor(rings.size(), result.size(), kuvInterpNearest);
  CHECK(kuviResizeNearestInit_8u(rings.size(), result.size(), nearest.as<ResizeSpec>()));
  run(kuviResizeNearest_8u_C1R, nearest.as<ResizeSpec>(), rings, result);
  sheet.add(result, "rings by nearest");
  Block super = specFor(rings.size(), result.size(), kuvInterpSuper);
  CHECK(kuviResizeSuperInit_8u(rings.size(), result.size(), super.as<ResizeSpec>()));
  // The result can be used again, since the sheet made its own Picture of it when it was added.
  run(kuviResizeSuper_8u_C1R, super.as<ResizeSpec>(), rings, result);
  sheet.add(result, "rings super-sampled");
}

// Enlarged again, so that the blended line shows.
void shiftedThumbnail(Sheet& sheet) {
  // The thumbnail is a fifth of the picture on each side, then six times enlarged: 32 * 6 = 192
  // and 24 * 6 = 144.
  const Picture picture = shapesPicture(), thumbnail(32, 24), shown(192, 144);
  // With the transparent border, uncovered pixels keep what they held, so this magenta must be
  // there before the resize. It shows what was left alone and where the edge blends.
  fill(thumbnail, 255, 0, 255);
  Block shifted = specFor(picture.size(), thumbnail.size(), kuvInterpSuper);
  // Both shifts have a fraction, so the edge of the picture falls inside a pixel of the thumbnail
  // and not between two.
  CHECK(kuviResizeSuperShiftInit_8u(picture.size(), thumbnail.size(), 3.5, 2.4, kuvBorderTransparent, nullptr, 1, 3,
                                    shifted.as<ResizeSpec>()));
  run(kuviResizeSuper_8u_C3R, shifted.as<ResizeSpec>(), picture, thumbnail);
  Block nearest = specFor(thumbnail.size(), shown.size(), kuvInterpNearest);
  CHECK(kuviResizeNearestInit_8u(thumbnail.size(), shown.size(), nearest.as<ResizeSpec>()));
  run(kuviResizeNearest_8u_C3R, nearest.as<ResizeSpec>(), thumbnail, shown);
  sheet.add(shown, "shifted with a smooth edge");
}

// --- Frames. samples(x, y) says where a pixel's luma and chroma lie.

struct Samples {
  // Pointers into the frame. Where chroma is stored more coarsely than luma, neighbouring pixels
  // get the same blue and red pointers.
  uint8_t *luma, *blue, *red;
};

// The clamp comes before the cast because converting a double that a byte cannot hold is
// undefined.
uint8_t toByte(double value) { return static_cast<uint8_t>(std::clamp(std::round(value), 0.0, 255.0)); }

// Pixels that share chroma write it one after another, and the last one stays. Nothing is
// averaged: in 4:2:0 the bottom right pixel of each 2 x 2 block decides, in 4:2:2 the right one of
// each pair.
template <class Where>
void encode(const Picture& picture, Where samples) {
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const uint8_t* const rgb = picture.at(x, y);
      // The weights add up to 1, so greys get chroma 128. The divisors are 2 * (1 - 0.114) and 2 *
      // (1 - 0.299), which fit the differences into a byte: pure red has luma 76.245 and gives 128
      // + 127.5, held at 255.
      const double luma = 0.299 * rgb[0] + 0.587 * rgb[1] + 0.114 * rgb[2];
      const Samples s = samples(x, y);
      *s.luma = toByte(luma);
      *s.blue = toByte(128 + (rgb[2] - luma) / 1.772);
      *s.red = toByte(128 + (rgb[0] - luma) / 1.402);
    }
  }
}

// The inverse of encode with the same kind of samples function. Red and blue follow from their
// differences, and green is what the luma equation leaves; it uses them before they are rounded
// and clamped.
template <class Where>
Picture decode(kuviSize size, Where samples) {
  Picture picture(size);
  for (int y = 0; y < size.height; ++y) {
    for (int x = 0; x < size.width; ++x) {
      const Samples s = samples(x, y);
      const double red = *s.luma + 1.402 * (*s.red - 128), blue = *s.luma + 1.772 * (*s.blue - 128);
      uint8_t* const rgb = picture.at(x, y);
      rgb[0] = toByte(red);
      rgb[1] = toByte((*s.luma - 0.299 * red - 0.114 * blue) / 0.587);
      rgb[2] = toByte(blue);
    }
  }
  return picture;
}

using TwoBytes = Image<uint8_t, 2>;

Picture scaledAs420(const Picture& picture, kuviSize size) {
  const Grey luma(picture.size()), newLuma(size);
  // One pair of chroma bytes serves 2 x 2 pixels, so all sides must be even: 200 x 150 gets 100 x
  // 75 pairs.
  const TwoBytes chroma(picture.width / 2, picture.height / 2), newChroma(size.width / 2, size.height / 2);
  const auto in = [](const Grey& y, const TwoBytes& uv) {
    // Luma (5, 3) goes with chroma (2, 1), blue first and red after it. The lambda refers to the
    // images rather than holding them, so they must outlive it.
    return [&](int i, int j) { return Samples{y.at(i, j), uv.at(i / 2, j / 2), uv.at(i / 2, j / 2) + 1}; };
  };
  encode(picture, in(luma, chroma));

  int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
  CHECK(kuviResizeYUV420GetSize(picture.size(), size, kuvInterpLanczos, 0, &specBytes, &initBytes));
  Block memory(specBytes), init(initBytes);
  ResizeYUV420Spec* const spec = memory.as<ResizeYUV420Spec>();
  // The Init has to come before the buffer query, which reads the specification. The 3 is the
  // number of lobes.
  CHECK(kuviResizeYUV420LanczosInit(picture.size(), size, 3, spec, init.data()));
  CHECK(kuviResizeYUV420GetBufferSize(spec, size, &bufferBytes));
  Block buffer(bufferBytes);
  CHECK(kuviResizeYUV420Lanczos_8u_P2R(luma.pixels, luma.step, chroma.pixels, chroma.step, newLuma.pixels, newLuma.step,
                                       newChroma.pixels, newChroma.step, {0, 0}, size, kuvBorderReplicate, nullptr,
                                       spec, buffer.data()));
  return decode(size, in(newLuma, newChroma));
}

Picture scaledAs422(const Picture& picture, kuviSize size) {
  const TwoBytes frame(picture.size()), newFrame(size);
  const auto in = [](const TwoBytes& f) {
    // Two pixels share four bytes: luma, blue, luma, red. Clearing the lowest bit of i finds the
    // start of the pair: pixel 5 has its luma in byte 10 and its chroma in bytes 9 and 11. The
    // width must therefore be even.
    return [&](int i, int j) { return Samples{f.at(i, j), f.at(i & ~1, j) + 1, f.at(i & ~1, j) + 3}; };
  };
  encode(picture, in(frame));

  const kuviRect all{0, 0, picture.width, picture.height};
  int32_t bytes = 0;
  CHECK(kuviResizeYCbCr422GetBufSize(all, size, kuvInterpCubic, &bytes));
  Block buffer(bytes);
  CHECK(kuviResizeYCbCr422_8u_C2R(frame.pixels, frame.size(), frame.step, all, newFrame.pixels, newFrame.step, size,
                                  kuvInterpCubic, buffer.data()));
  return decode(size, in(newFrame));
}

void superSampling(Sheet& sheet) {
  finePattern(sheet);
  shiftedThumbnail(sheet);
  // 200 x 150 is the largest size that the sheet shows uncut.
  sheet.add(scaledAs420(shapesPicture(), {200, 150}), "420 frame by lanczos");
  sheet.add(scaledAs422(shapesPicture(), {200, 150}), "422 frame by cubic");
}

const Page page("geometry", superSampling);

}  // namespace
