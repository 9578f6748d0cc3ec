// A dense scan for HOG descriptors, beside a copy of them.
#include "video_frame.h"

namespace {

// Every window of 64 x 128 at a stride of 8.
void denseScan(benchmark::State& state) {
  constexpr kuviSize size = {640, 480};
  constexpr HOGConfig config = {0, 8, 16, 8, 9, 4, 0.2f, 64, 128};
  const Frame<uint8_t> src;
  int32_t specBytes, bytes, descriptorBytes;
  // The specification must be initialized before the next two queries, because they read it.
  kuviHOGGetSize(&config, &specBytes);
  std::vector<uint8_t> memory(specBytes);
  const auto spec = reinterpret_cast<HOGSpec*>(memory.data());
  kuviHOGInit(&config, spec);
  kuviHOGGetBufferSize(spec, size, &bytes);
  kuviHOGGetDescriptorSize(spec, &descriptorBytes);
  std::vector<uint8_t> buffer(bytes);
  std::vector<kuviPoint> windows;
  // Windows stay wholly inside the image: (480 - 128) / 8 + 1 = 45 rows of (640 - 64) / 8 + 1 =
  // 73, so 3285 in all.
  for (int y = 0; y + config.winHeight <= size.height; y += config.blockStride)
    for (int x = 0; x + config.winWidth <= size.width; x += config.blockStride) windows.push_back({x, y});
  const int count = static_cast<int>(windows.size());
  // One row for each window. The size comes in bytes, hence the division by the 4 of a float.
  const Buffer<float> descriptors(descriptorBytes / 4, count);
  // Counts the descriptors twice, once as read and once as written by a copy.
  compareWithCopy(state, int64_t{2} * descriptorBytes * count, [&] {
    kuviHOG_8u32f_C1R(src.pixels, src.step, size, windows.data(), count, descriptors.pixels, spec, kuvBorderReplicate,
                      0, buffer.data());
  });
}

const bool table = [] {
  benchmark::RegisterBenchmark("HOG dense scan", denseScan);
  return true;
}();

}  // namespace
