// The resize and the remap of a volume of 64^3 beside plain loops of the same formulas, and the warp beside the remap.
#include <xmmintrin.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "yardstick.h"

namespace {

// Times the resize, remap and affine warp of a cube of 64 voxels a side. Scaling holds all that
// one resize needs, and Turn holds one oblique turn in two forms: maps from destination to source
// for the remap, and a forward matrix for the warp. The plain loops write to the same destination
// as the library calls they stand beside. In the buffers of voxels and maps one row is a whole
// plane, so their step is the distance between planes.
constexpr int side = 64, area = side * side;
constexpr VolumeSize srcSize = {side, side, side};
constexpr VolumeRegion wholeSource = {0, 0, 0, side, side, side};

// --- The resize.

template <class T>
using Resize = kuvStatus (*)(const T*, VolumeSize, int32_t, int32_t, VolumeRegion, T*, int32_t, int32_t, VolumeRegion,
                             double, double, double, double, double, double, kuviInterpolation, uint8_t*);

template <class T>
struct Scaling {
  const Resize<T> function;
  const kuviInterpolation code;
  const VolumeRegion region;
  const Buffer<T> src{area, side}, dst{region.width * region.height, region.depth};
  // Its size comes from bufferBytes(), which reads region and code, so both must be declared above
  // it.
  const Buffer<uint8_t> buffer{bufferBytes()};

  int bufferBytes() const {
    int32_t bytes = 0;
    kuvrResizeGetBufSize(wholeSource, region, 1, code, &bytes);
    return bytes;
  }
  int voxels() const { return region.width * region.height * region.depth; }
  void operator()() const {
    // The factors are destination over source: 128 / 64 = 2 when doubling and 0.5 when halving,
    // with no shift.
    function(src.pixels, srcSize, side * sizeof(T), src.step, wholeSource, dst.pixels, region.width * sizeof(T),
             dst.step, region, double(region.width) / side, double(region.height) / side, double(region.depth) / side,
             0, 0, 0, code, buffer.pixels);
  }
};

// Voxel by voxel, from one table for all axes.
void plainDoubling(const uint8_t* src, uint8_t* dst) {
  struct Taps {
    int lower, upper, weight;
  } taps[2 * side];
  // Voxel i lies at (i + 0.5) / 2 - 0.5 in the source. For i = 1 that is 0.25, so voxels 0 and 1
  // blend with 4096 / 16384 for the upper one; for i = 2 it is 0.75 and the weight 12288. At i = 0
  // and i = 127 both taps fall on the same edge voxel.
  for (int i = 0; i < 2 * side; ++i)
    taps[i] = {std::max(i - 1, 0) / 2, std::min((i + 1) / 2, side - 1), i % 2 ? 4096 : 12288};
  // Keeps the compiler from building the known table into the loops.
  benchmark::DoNotOptimize(taps);
  const auto blend = [](int a, int b, int w, int dropped) {
    // Weights have 14 fractional bits, and half of the last kept unit is added to round. The three
    // stages drop 8 + 14 + 20 = 42 = 3 x 14 bits. After the first, 255 becomes 255 x 64 = 16320,
    // and 16320 x 16384 = 267,386,880 still fits in an int.
    return (a * (16384 - w) + b * w + (1 << (dropped - 1))) >> dropped;
  };
  for (const Taps z : taps) {
    for (const Taps y : taps) {
      for (const Taps x : taps) {
        const auto inRow = [&](const uint8_t* row) { return blend(row[x.lower], row[x.upper], x.weight, 8); };
        const auto inPlane = [&](const uint8_t* plane) {
          return blend(inRow(plane + y.lower * side), inRow(plane + y.upper * side), y.weight, 14);
        };
        *dst++ =
            static_cast<uint8_t>(blend(inPlane(src + z.lower * area), inPlane(src + z.upper * area), z.weight, 20));
      }
    }
  }
}

void doublingBesidePlainLoop(benchmark::State& state) {
  const Scaling<uint8_t> doubling{kuvrResize_8u_C1V, kuvInterpLinear, {0, 0, 0, 2 * side, 2 * side, 2 * side}};
  compare(state, [&] { doubling(); }, [&] { plainDoubling(doubling.src.pixels, doubling.dst.pixels); });
  state.SetItemsProcessed(state.iterations() * doubling.voxels());
}

// Beside a copy of the destination.
template <class T>
void besideCopy(const char* name, Resize<T> function, kuviInterpolation code, int width = 2 * side,
                int depth = 2 * side) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    // The height follows the width, so only the depth can differ.
    const Scaling<T> scaling{function, code, {0, 0, 0, width, width, depth}};
    // Bytes read and written for a volume of the destination's size: 2 x 128^3 = 4,194,304 for
    // doubled bytes.
    compareWithCopy(state, 2 * sizeof(T) * scaling.voxels(), [&] { scaling(); });
    state.SetItemsProcessed(state.iterations() * scaling.voxels());
  });
}

// --- The remap and the warp: an oblique turn about the centre, enlarged so that every point lies inside.

struct Turn {
  const Buffer<uint8_t> src{area, side}, dst{area, side};
  const Buffer<float> maps[3] = {Buffer<float>(area, side), Buffer<float>(area, side), Buffer<float>(area, side)};
  double forward[3][4];

  Turn() {
    // The rows are orthonormal, as 36 + 4 + 9 = 49, so the transpose undoes the turn.
    constexpr double turn[3][3] = {{6 / 7., -2 / 7., 3 / 7.}, {3 / 7., 6 / 7., -2 / 7.}, {-2 / 7., 3 / 7., 6 / 7.}};
    constexpr double zoom = 1.6, centre = (side - 1) / 2.;
    for (int r = 0; r < 3; ++r) {
      for (int c = 0; c < 3; ++c) forward[r][c] = zoom * turn[r][c];
      // Keeps the centre in place: 31.5 - 1.6 x 31.5 = -18.9, and 1.6 x 31.5 - 18.9 = 31.5.
      forward[r][3] = centre - zoom * centre;  // each row of the turn adds up to 1
      for (int i = 0; i < area * side; ++i) {
        // Reads the matrix by columns, which applies the inverse turn. The farthest corner is 31.5
        // x 11 / 7 = 49.5 from the centre along an axis; divided by 1.6 that is about 30.9, so
        // coordinates stay between about 0.6 and 62.4.
        const double turnedBack = turn[0][r] * (i % side) + turn[1][r] * (i / side % side) + turn[2][r] * (i / area);
        maps[r].pixels[i] = static_cast<float>((turnedBack - centre) / zoom + centre);
      }
    }
  }

  void remap(kuviInterpolation code) const {
    kuvrRemap_8u_C1V(src.pixels, srcSize, side, area, wholeSource, maps[0].pixels, maps[1].pixels, maps[2].pixels,
                     side * sizeof(float), maps[0].step, dst.pixels, side, area, srcSize, code);
  }
  void warp(kuviInterpolation code) const {
    // Takes the matrix from source to destination, whereas the maps of the remap lead the other
    // way; both describe the same turn.
    kuvrWarpAffine_8u_C1V(src.pixels, srcSize, side, area, wholeSource, dst.pixels, side, area, wholeSource, forward,
                          code, nullptr);
  }

  template <class Voxel>
  void plainLoop(Voxel voxel) const {
    const uint8_t* const source = src.pixels;
    const float *const xs = maps[0].pixels, *const ys = maps[1].pixels, *const zs = maps[2].pixels;
    uint8_t* const out = dst.pixels;
    for (int i = 0; i < area * side; ++i) {
      const float x = xs[i], y = ys[i], z = zs[i];
      // A point outside, or one with a NaN coordinate, leaves its destination voxel as it was. The
      // conversion rounds to the nearest integer, to even on a tie, in the default mode; the clamp
      // is needed because cubic weights can overshoot 0 to 255.
      if (x >= 0 && y >= 0 && z >= 0 && x <= side - 1 && y <= side - 1 && z <= side - 1)
        out[i] = static_cast<uint8_t>(std::clamp(_mm_cvtss_si32(_mm_set_ss(voxel(source, x, y, z))), 0, 255));
    }
  }
};

constexpr auto trilinear = [](const uint8_t* src, float x, float y, float z) {
  // Stopping at side - 2 keeps the upper neighbour inside: x = 63 gives i = 62 and a fraction of
  // 1.
  const int i = std::min(int(x), side - 2), j = std::min(int(y), side - 2), k = std::min(int(z), side - 2);
  const auto blend = [](float a, float b, float f) { return a * (1 - f) + b * f; };
  const auto inPlane = [&](const uint8_t* p) {
    return blend(blend(p[0], p[1], x - i), blend(p[side], p[side + 1], x - i), y - j);
  };
  const uint8_t* const corner = src + k * area + j * side + i;
  return blend(inPlane(corner), inPlane(corner + area), z - k);
};

const auto catmullRomTable = [] {
  // 200 weights for distances from 0 to 1.99 in steps of 0.01, then two zeros. A distance of
  // exactly 2 gives k = 200, and the interpolation also reads entry k + 1 = 201.
  std::array<float, 202> table = {};
  for (int k = 0; k < 200; ++k) {
    const float d = k / 100.f;
    // The two pieces meet at d = 1, where both are 0; at d = 0 the weight is 1.
    table[k] = d < 1 ? (1.5f * d - 2.5f) * d * d + 1 : ((-0.5f * d + 2.5f) * d - 4) * d + 2;
  }
  return table;
}();

struct CubicTaps {
  int index[4];
  float weight[4];

  explicit CubicTaps(float c) {
    for (int t = 0; t < 4; ++t) {
      // Near a side the edge voxel repeats: for c = 0.6 the first index would be -1 and becomes 0.
      index[t] = std::clamp(int(c) + t - 1, 0, side - 1);
      // For c = 10.25 the four distances are 1.25, 0.25, 0.75 and 1.75, so s is 125, 25, 75 and
      // 175.
      const float s = std::abs((t - 1) - (c - int(c))) * 100;
      const int k = int(s);
      weight[t] = catmullRomTable[k] + (s - k) * (catmullRomTable[k + 1] - catmullRomTable[k]);
    }
  }
  template <class Value>
  float weigh(Value at) const {
    return (at(index[0]) * weight[0] + at(index[1]) * weight[1]) +
           (at(index[2]) * weight[2] + at(index[3]) * weight[3]);
  }
};

constexpr auto tricubic = [](const uint8_t* src, float x, float y, float z) {
  const CubicTaps columns(x), rows(y), planes(z);
  // Weighs four planes of four rows of four voxels, 64 reads for one result. The taps of each axis
  // are worked out once, before the nesting.
  return planes.weigh([&](int k) {
    return rows.weigh([&](int j) { return columns.weigh([&](int i) { return src[k * area + j * side + i]; }); });
  });
};

template <class Work, class Yardstick>
void onTurn(const char* name, Work work, Yardstick yardstick) {
  benchmark::RegisterBenchmark(name, [=](benchmark::State& state) {
    // Built once for each run of the benchmark, before timing, because filling the maps visits
    // every voxel three times.
    const Turn turn;
    compare(state, [&] { work(turn); }, [&] { yardstick(turn); });
    state.SetItemsProcessed(state.iterations() * area * side);
  });
}

template <class Voxel>
void remapBesidePlainLoop(const char* name, kuviInterpolation code, Voxel voxel) {
  onTurn(name, [=](const Turn& turn) { turn.remap(code); }, [=](const Turn& turn) { turn.plainLoop(voxel); });
}

void warpBesideRemap(const char* name, kuviInterpolation code) {
  onTurn(name, [=](const Turn& turn) { turn.warp(code); }, [=](const Turn& turn) { turn.remap(code); });
}

const bool table = [] {
  benchmark::RegisterBenchmark("VolumeResize_8u/linear beside plain loop", doublingBesidePlainLoop);
  besideCopy("VolumeResize_8u/nearest", kuvrResize_8u_C1V, kuvInterpNearest);
  besideCopy("VolumeResize_8u/linear", kuvrResize_8u_C1V, kuvInterpLinear);
  // 128 x 128 x 512 voxels, so that only the depth grows by 8.
  besideCopy("VolumeResize_8u/linear, z times 8", kuvrResize_8u_C1V, kuvInterpLinear, 2 * side, 8 * side);
  besideCopy("VolumeResize_8u/linear halving", kuvrResize_8u_C1V, kuvInterpLinear, side / 2, side / 2);
  besideCopy("VolumeResize_8u/linear quartering", kuvrResize_8u_C1V, kuvInterpLinear, side / 4, side / 4);
  besideCopy("VolumeResize_8u/cubic", kuvrResize_8u_C1V, kuvInterpCubic);
  besideCopy("VolumeResize_16u/linear", kuvrResize_16u_C1V, kuvInterpLinear);
  besideCopy("VolumeResize_16s/cubic", kuvrResize_16s_C1V, kuvInterpCubic);
  besideCopy("VolumeResize_32f/linear", kuvrResize_32f_C1V, kuvInterpLinear);
  remapBesidePlainLoop("VolumeRemap_8u/linear", kuvInterpLinear, trilinear);
  remapBesidePlainLoop("VolumeRemap_8u/cubic", kuvInterpCubic, tricubic);
  warpBesideRemap("VolumeWarp_8u/nearest beside remap", kuvInterpNearest);
  warpBesideRemap("VolumeWarp_8u/linear beside remap", kuvInterpLinear);
  warpBesideRemap("VolumeWarp_8u/cubic beside remap", kuvInterpCubic);
  return true;
}();

}  // namespace
