// Thumbnails of 8u frames of 1920 x 1080, with antialiasing.
#include <string>

#include "multiply_adds.h"
#include "yardstick.h"

namespace {

// Registers antialiased reductions by 4, 8 and 16 for the linear and Lanczos filters. One class
// owns the images, spec and buffer of a reduction and hands out closures, either the resize with a
// chosen border or the bare arithmetic. The table walks radii and channel counts, and each
// benchmark sets two such closures side by side.
constexpr kuviSize frame{1920, 1080};

// One reduction, with room for a border in memory. A radius of 1 is the linear filter, 3 is Lanczos.
class Thumbnail {
 public:
  // The size and channel count are declared before the images and the product count, which are
  // computed from them; members are initialised in order of declaration.
  Thumbnail(int radius, int ratio, int channelCount)
      : channels(channelCount),
        size{frame.width / ratio, frame.height / ratio},
        src(frame.width + 2 * margin, frame.height + 2 * margin, channels),
        dst(size.width, size.height, channels),
        products(int64_t{2} * radius * ratio * channels * size.width * (frame.height + size.height)) {
    int32_t specBytes = 0, initBytes = 0, bufferBytes = 0;
    kuviResizeGetSize_8u(frame, size, radius == 1 ? kuvInterpLinear : kuvInterpLanczos, 1, &specBytes, &initBytes);
    memory.resize(specBytes);
    buffer.resize(initBytes);
    if (radius == 1) kuviResizeAntialiasingLinearInit(frame, size, spec(), buffer.data());
    else kuviResizeAntialiasingLanczosInit(frame, size, radius, spec(), buffer.data());
    kuviResizeGetBufferSize_8u(spec(), size, channels, &bufferBytes);
    buffer.resize(bufferBytes);
  }

  // The closure refers to this object, which must outlive it. The source starts 64 rows down and
  // 64 pixels in: with one channel a row is 2048 bytes, so the offset is 64 * 2049 = 131136.
  auto with(kuviBorderType border) {
    const auto resize = channels == 1   ? kuviResizeAntialiasing_8u_C1R
                        : channels == 3 ? kuviResizeAntialiasing_8u_C3R
                                        : kuviResizeAntialiasing_8u_C4R;
    return [this, resize, border] {
      resize(src.pixels + margin * (src.step + channels), src.step, dst.pixels, dst.step, {0, 0}, size, border, nullptr,
             spec(), buffer.data());
    };
  }
  auto bareProducts() const {
    return [this] { multiplyAdds(products); };
  }

 private:
  // The widest filter here, radius 3 at ratio 16, reaches 3 * 16 = 48 source pixels to each side,
  // which fits in 64.
  static constexpr int margin = 64;
  ResizeSpec* spec() { return reinterpret_cast<ResizeSpec*>(memory.data()); }

  const int channels;
  const kuviSize size;
  const Buffer<uint8_t> src, dst;
  // The filter widens with the ratio to 2 * radius * ratio taps. Linear by 4 with one channel: 8 *
  // 480 * (1080 + 270) = 5184000.
  const int64_t products;
  std::vector<uint8_t> memory, buffer;
};

void thumbnails(int radius, int channels) {
  const auto add = [=](const std::string& what, int ratio, auto work) {
    const std::string name = "antialias/" + what + (radius == 1 ? "/linear_C" : "/lanczos3_C") +
                             std::to_string(channels) + "/by:" + std::to_string(ratio);
    benchmark::RegisterBenchmark(name.c_str(), [=](benchmark::State& state) {
      Thumbnail thumbnail(radius, ratio, channels);
      work(state, thumbnail);
    });
  };
  for (int ratio : {4, 8}) {
    add("beside_products", ratio,
        [](benchmark::State& state, Thumbnail& t) { compare(state, t.with(kuvBorderReplicate), t.bareProducts()); });
    add("beside_border_in_memory", ratio, [](benchmark::State& state, Thumbnail& t) {
      compare(state, t.with(kuvBorderReplicate), t.with(kuvBorderInMem));
    });
  }
  for (int ratio : {8, 16}) {
    add("beside_by_4", ratio, [=](benchmark::State& state, Thumbnail& t) {
      // The baseline is a second reduction of an equal frame, by 4 and with the same filter, so
      // the pair shows how cost changes with the ratio.
      Thumbnail quarter(radius, 4, channels);
      compare(state, t.with(kuvBorderInMem), quarter.with(kuvBorderInMem));
    });
  }
}

const bool table = [] {
  for (int radius : {1, 3})
    for (int channels : {1, 3, 4}) thumbnails(radius, channels);
  return true;
}();

}  // namespace
