// A warp under test: its arguments, and its specification in guarded memory, with the exports behind one call.
#pragma once

#include <optional>

#include "kuvi.h"
#include "support/bordered.h"

struct Matrix {
  double c[3][3];
};

struct Settings {
  Matrix map;  // an affine one has the last row 0, 0, 1
  kuviInterpolation interpolation = kuvInterpLinear;
  kuviBorderType border = kuvBorderTransparent;
  kuviSize src = {23, 17}, dst = {41, 38};
  kuviDataType type = kuvDataType8u;
  int channels = 1;
  kuviWarpDirection direction = kuvWarpBackward;
  bool perspective = false, wide = false;  // which Init, and which export
  kuviRect region = kuviWarpGetRectInfinite();
  double b = 0.25, c = 0.4;
  double value[4] = {2.5, 70000.4, -3.5, 101};
  int smooth = 0;

  kuviRect whole() const { return {0, 0, dst.width, dst.height}; }
  bool hasRegion() const { return region.x >= 0; }
};

inline std::ostream& operator<<(std::ostream& out, const Settings& s) {
  return out << (s.perspective ? "perspective" : "affine") << ", interpolation " << s.interpolation << ", type "
             << s.type << ", C" << s.channels << (s.wide ? "R_L" : "R") << ", border 0x" << std::hex << s.border
             << std::dec << ", source " << s.src.width << " x " << s.src.height << ", c00 " << s.map.c[0][0];
}

inline constexpr kuviInterpolation interpolations[] = {kuvInterpNearest, kuvInterpLinear, kuvInterpCubic};

inline std::vector<kuviBorderType> warpBorders() {
  return borderTypes({kuvBorderReplicate, kuvBorderConstant, kuvBorderTransparent});
}

// Calls work(T(), settings) with every type and layout; perspective warps have no 64f.
template <class Work>
void eachFormat(Settings s, Work work) {
  for (int channels : {1, 3, 4}) {
    s.channels = channels;
    s.type = kuvDataType8u, work(uint8_t(), s);
    s.type = kuvDataType16u, work(uint16_t(), s);
    s.type = kuvDataType16s, work(int16_t(), s);
    s.type = kuvDataType32f, work(float(), s);
    if (!s.perspective) s.type = kuvDataType64f, work(double(), s);
  }
}

struct Sizes {
  kuvStatus status;
  int64_t spec, init;
  bool operator==(const Sizes&) const = default;
};
inline void PrintTo(const Sizes& s, std::ostream* out) { *out << s.status << ": " << s.spec << ", " << s.init; }

// Sizes that are not written stay -1.
Sizes querySizes(const Settings& s);
kuvStatus initSpec(const Settings& s, WarpSpec* spec, uint8_t* initBuffer);

struct Images {
  const void* src;
  int64_t srcStep;
  void* dst;  // the tile's first pixel
  int64_t dstStep;
};
kuvStatus callExport(const Settings& s, Images images, kuviRect tile, const WarpSpec* spec, uint8_t* buffer);

class Warp {
 public:
  // Runs on a copy of the block that Init filled.
  explicit Warp(const Settings& settings);

  const Settings s;
  kuvStatus initStatus;

  const WarpSpec* spec() const { return block->as<WarpSpec>(); }
  // With a buffer of just the size that is asked for.
  kuvStatus draw(Images images, kuviRect tile) const;
  // `dst` holds the tile alone.
  template <class Source, class T>
  kuvStatus draw(const Source& src, const TestImage<T>& dst, int x = 0, int y = 0) const {
    return draw({src.data(), src.step(), dst.data(), dst.step()}, {x, y, dst.width, dst.height});
  }

 private:
  std::optional<GuardedBlock> block;
};

// A source with just the pixels around it that the warp may read.
template <class T>
BorderedImage<T> sourceFor(const Settings& s) {
  const int reach = s.interpolation == kuvInterpCubic;
  return {s.src, s.channels, {reach, reach, reach, reach}, s.border, sizeof(T), uint64_t(s.channels)};
}
