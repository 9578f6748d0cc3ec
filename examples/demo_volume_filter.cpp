// A noisy volume: smoothed, median-filtered and given a border.
#include "demo_volume.h"

namespace {

// Adds noise to a ball volume and shows it beside a smoothed, a median-filtered and a framed copy,
// each from the front and from above. The three helpers read the same noisy volume and return new
// ones, so none builds on another's result. The two filters ask for sizes, allocate, run Init on
// the spec and only then filter; the frame needs no such memory.
Volume smoothed(const Volume& volume) {
  const VolumeSize kernel{3, 3, 3};
  std::vector<int16_t> binomial;
  // The product of three 1-2-1 rows: a corner weighs 1 and the centre 8.
  for (int deep : {1, 2, 1})
    for (int down : {1, 2, 1})
      for (int across : {1, 2, 1}) binomial.push_back(static_cast<int16_t>(deep * down * across));

  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuvrFilterBorderGetSize(kernel, volume.size, kuvDataType8u, kuvDataType16s, 1, &specBytes, &bufferBytes));
  Block memory(specBytes), buffer(bufferBytes);
  VolFilterBorderSpec* const spec = memory.as<VolFilterBorderSpec>();
  // 64 is the sum of the weights, 4 * 4 * 4, so even areas keep their brightness.
  CHECK(kuvrFilterBorderInit_16s(binomial.data(), kernel, 64, kuvDataType8u, 1, spec));
  Volume result(volume.size);
  // In this call planeStep stands before step, the other way round than in the resize and warp
  // calls for volumes.
  CHECK(kuvrFilterBorder_8u_C1V(volume.voxels(), volume.planeStep, volume.step, result.voxels(), result.planeStep,
                                result.step, volume.size, kuvBorderReplicate, nullptr, spec, buffer.data()));
  return result;
}

Volume median(const Volume& volume) {
  // The median is taken of 125 voxels, the 63rd in order of size.
  const VolumeSize mask{5, 5, 5};
  int32_t specBytes = 0, bufferBytes = 0;
  CHECK(kuvrFilterMedianGetSize(mask, volume.size, kuvDataType8u, 1, &specBytes, &bufferBytes));
  Block memory(specBytes), buffer(bufferBytes);
  VolFilterMedianSpec* const spec = memory.as<VolFilterMedianSpec>();
  CHECK(kuvrFilterMedianInit(mask, kuvDataType8u, 1, spec));
  Volume result(volume.size);
  CHECK(kuvrFilterMedian_8u_C1V(volume.voxels(), volume.planeStep, volume.step, result.voxels(), result.planeStep,
                                result.step, volume.size, kuvBorderMirror, nullptr, spec, buffer.data()));
  return result;
}

Volume framed(const Volume& volume) {
  constexpr int border = 10;
  const uint8_t black = 0;
  // The border is added on both sides, so 120 x 100 x 80 becomes 140 x 120 x 100.
  Volume result({volume.size.width + 2 * border, volume.size.height + 2 * border, volume.size.depth + 2 * border});
  CHECK(kuvrCopyConstBorder_8u_C1V(volume.voxels(), volume.planeStep, volume.step, volume.size, result.voxels(),
                                   result.planeStep, result.step, result.size, border, border, border, &black));
  return result;
}

void draw(Sheet& sheet) {
  const auto show = [&](const Volume& volume, const std::string& label) {
    sheet.add(volume.fromTheFront(), label);
    sheet.add(volume.fromAbove(), label + " from above");
  };
  const Volume noisy = ballVolume();
  uint32_t seed = 1;
  // The planes lie one below the other in one image, so a single call for 120 x 8000 pixels
  // reaches every voxel. It writes in place, and so must come before the filters read the volume.
  CHECK(kuviAddRandGauss_8u_C1IR(noisy.voxels(), noisy.step, noisy.planes.size(), 0, 40, &seed));
  show(noisy, "noisy ball");
  show(smoothed(noisy), "smoothed");
  show(median(noisy), "median");
  show(framed(noisy), "with border");
}

const Page page("volumes", draw);

}  // namespace
