// A large picture reduced and sharpened on all cores. Each thread has a band of rows and a work buffer of its own; the
// specification is for all.
#include <kuvi.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <thread>
#include <vector>

namespace {

void check(kuvStatus status, const char* what) {
  if (status >= kuvStatusOk) return;
  std::fprintf(stderr, "%s failed with status %d\n", what, status);
  std::exit(EXIT_FAILURE);
}

struct Picture {
  explicit Picture(kuviSize s) : size(s), step(s.width), pixels(size_t(step) * s.height) {}
  uint8_t* at(kuviPoint p) { return &pixels[size_t(p.y) * step + p.x]; }

  kuviSize size;
  int step;
  std::vector<uint8_t> pixels;
};

void resizeBand(Picture& src, Picture& dst, kuviPoint corner, kuviSize band, const ResizeSpec* spec) {
  int32_t bytes;
  check(kuviResizeGetBufferSize_8u(spec, band, 1, &bytes), "the second query");
  std::vector<uint8_t> buffer(bytes);
  kuviPoint from;
  check(kuviResizeGetSrcOffset_8u(spec, corner, &from), "finding a band's source");
  // The border is that of the whole picture, wherever the band lies.
  check(kuviResizeAntialiasing_8u_C1R(src.at(from), src.step, dst.at(corner), dst.step, corner, band,
                                      kuvBorderReplicate, nullptr, spec, buffer.data()),
        "resizing");
}

void sharpenBand(Picture& src, Picture& dst, kuviPoint corner, kuviSize band) {
  int32_t bytes;
  check(kuviFilterSharpenBorderGetBufferSize(band, kuvMaskSize3x3, kuvDataType8u, kuvDataType8u, 1, &bytes),
        "the filter's query");
  std::vector<uint8_t> buffer(bytes);
  // Above and below most bands the picture goes on, and the filter reads it there.
  kuviBorderType border = kuvBorderReplicate;
  if (corner.y > 0) border |= kuvBorderInMemTop;
  if (corner.y + band.height < src.size.height) border |= kuvBorderInMemBottom;
  check(kuviFilterSharpenBorder_8u_C1R(src.at(corner), src.step, dst.at(corner), dst.step, band, kuvMaskSize3x3, border,
                                       0, buffer.data()),
        "sharpening");
}

// Calls work(corner, size) for all bands at the same time, and waits for them.
template <class Work>
void inBands(int bands, kuviSize size, Work work) {
  std::vector<std::thread> threads;
  for (int i = 0; i < bands; ++i) {
    const int top = size.height * i / bands, bottom = size.height * (i + 1) / bands;
    threads.emplace_back(work, kuviPoint{0, top}, kuviSize{size.width, bottom - top});
  }
  for (std::thread& thread : threads) thread.join();
}

Picture reduced(Picture& src, kuviSize size, int bands) {
  int32_t specBytes, initBytes;
  check(kuviResizeGetSize_8u(src.size, size, kuvInterpLinear, 1, &specBytes, &initBytes), "the first query");
  std::vector<uint8_t> memory(specBytes), initBuffer(initBytes);
  const auto spec = reinterpret_cast<ResizeSpec*>(memory.data());
  check(kuviResizeAntialiasingLinearInit(src.size, size, spec, initBuffer.data()), "Init");

  Picture small(size), sharp(size);
  inBands(bands, size, [&](kuviPoint corner, kuviSize band) { resizeBand(src, small, corner, band, spec); });
  inBands(bands, size, [&](kuviPoint corner, kuviSize band) { sharpenBand(small, sharp, corner, band); });
  return sharp;
}

}  // namespace

int main() {
  Picture picture({6000, 4000});
  check(kuviImageJaehne_8u_C1R(picture.pixels.data(), picture.step, picture.size), "drawing");
  const int cores = std::max(1u, std::thread::hardware_concurrency());
  const bool same = reduced(picture, {2500, 1700}, cores).pixels == reduced(picture, {2500, 1700}, 1).pixels;
  std::printf("6000 x 4000 pixels are now 2500 x 1700; one band and %d give %s picture\n", cores,
              same ? "the same" : "not the same");
  return same ? EXIT_SUCCESS : EXIT_FAILURE;
}
