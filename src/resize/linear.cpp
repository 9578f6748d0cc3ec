// Linear resize: each pixel is a blend of 2 x 2 source pixels, across and then down.
#include "frame/float_control.h"
#include "interpolation/interior.h"
#include "interpolation/passes.h"
#include "resize/exports.h"
#include "resize/fixed_point.h"
#include "resize/halve.h"

namespace kuvi::resize {
namespace {

// --- Zones. They are half the factor of enlargement thick, and have arithmetic of their own.

template <class T>
struct InFloats {
  using Number = Real<T>;

  static Number fraction(const uint8_t* weights) { return load<Number>(weights); }
  static Number mix(Number a, Number b, Number f) { return blend(a, b, f); }
  // What a destination row adds a fraction of to `upper`. The side zones don't round the blend of a and b on its own.
  static Number distance(Number upper, Number lower) { return lower - upper; }
  static Number distance(Number upper, Number a, Number b, Number fx) { return (a - upper) + (b - a) * fx; }
  static T element(Number v) {
    if constexpr (std::is_floating_point_v<T>) return v;
    else return roundedTo<T, Rounding::callers>(Wide<f32x4, 4 / sizeof(T)>{{f32x4{v}}})[0];
  }
  static void writeRow(const uint8_t* uppers, const uint8_t* distances, Number fy, ptrdiff_t n, uint8_t* dst) {
    if constexpr (std::is_same_v<T, double>) {
      for (ptrdiff_t k = 0; k < n * 8; k += 8)
        store(dst + k, load<double>(uppers + k) + load<double>(distances + k) * fy);
    } else {
      writeElements<T>(n, dst, [&](ptrdiff_t k) {
        return load<f32x4>(uppers + k * 4) + load<f32x4>(distances + k * 4) * splat<f32x4>(fy);
      });
    }
  }
};

// Fast mode: bytes after each axis. Where the whole part is odd, a fraction just below the half goes up, too.
struct InBytes {
  using Number = int32_t;

  static Number fraction(const uint8_t* weights) { return load<int16_t>(weights + 2); }
  static Number mix(Number a, Number b, Number f) {
    const Number sum = (a << 14) + (b - a) * f;
    return (sum + (sum >> 14 & 1) + 8192) >> 14;
  }
  static Number distance(Number upper, Number lower) { return lower - upper; }
  static Number distance(Number upper, Number a, Number b, Number fx) { return mix(a, b, fx) - upper; }
  static uint8_t element(Number v) { return static_cast<uint8_t>(v); }
  static void writeRow(const uint8_t* uppers, const uint8_t* distances, Number fy, ptrdiff_t n,
                       uint8_t* __restrict dst) {
    for (ptrdiff_t k = 0; k < n; ++k) {
      const Number upper = load<Number>(uppers + k * 4);
      dst[k] = element(mix(upper, upper + load<Number>(distances + k * 4), fy));
    }
  }
};

// At a replicated border one row or one column of a zone stands for all of them. The axis whose two taps are the same
// pixel is left out, which shows with infinities.
template <class T, class Arithmetic, bool Across>
void replicateZone(const Tile& tile, Rect zone, ptrdiff_t channels) {
  using Number = typename Arithmetic::Number;
  const Piece piece = tile.piece(zone);
  const SourceEdges edgesX = tile.edgesX, edgesY = tile.edgesY;
  const ptrdiff_t pixelBytes = channels * sizeof(T), rowBytes = zone.width * pixelBytes;
  const ptrdiff_t width = Across ? zone.width : 1, height = Across ? 1 : zone.height;
  for (ptrdiff_t y = 0; y < height; ++y) {
    uint8_t* const row = piece.dst.row(y);
    const auto tapRow = [&](int i) { return piece.src.row(edgesY(piece.rows.index(y) + i)); };
    const uint8_t *const upper = tapRow(0), *const lower = Across ? upper : tapRow(1);
    for (ptrdiff_t x = 0; x < width; ++x) {
      const auto offset = [&](int i) { return edgesX(piece.columns.index(x) + i) * pixelBytes; };
      const uint8_t *const first = upper + offset(0), *const second = lower + offset(Across);
      const Number f = Arithmetic::fraction(Across ? piece.columns.weightsOf(x) : piece.rows.weightsOf(y));
      for (ptrdiff_t channel = 0; channel < pixelBytes; channel += sizeof(T)) {
        const auto tap = [channel](const uint8_t* pixel) { return static_cast<Number>(load<T>(pixel + channel)); };
        store(row + x * pixelBytes + channel, Arithmetic::element(Arithmetic::mix(tap(first), tap(second), f)));
      }
    }
    for (ptrdiff_t done = width * pixelBytes; done < rowBytes; done *= 2)
      std::memcpy(row + done, row, std::min(done, rowBytes - done));
  }
  for (ptrdiff_t y = height; y < zone.height; ++y) std::memmove(piece.dst.row(y), piece.dst.row(y - 1), rowBytes);
}

// At a mirror, the rows between the same two source rows differ only in their fraction.
template <class T, class Arithmetic>
void mirrorZone(const Tile& tile, Rect zone, ptrdiff_t channels, bool regrouped, uint8_t* buffer) {
  using Number = typename Arithmetic::Number;
  const Piece piece = tile.piece(zone);
  const SourceEdges edgesX = tile.edgesX, edgesY = tile.edgesY;
  const ptrdiff_t pixelBytes = channels * sizeof(T), n = zone.width * channels;
  Carver lines(buffer);
  uint8_t *const uppers = lines.bytes(n * sizeof(Number), 16), *const distances = lines.bytes(n * sizeof(Number), 16);

  const auto fillLines = [&](const uint8_t* upperRow, const uint8_t* lowerRow) {
    for (ptrdiff_t x = 0, line = 0; x < zone.width; ++x) {
      const ptrdiff_t left = edgesX(piece.columns.index(x)) * pixelBytes,
                      right = edgesX(piece.columns.index(x) + 1) * pixelBytes;
      const Number fx = Arithmetic::fraction(piece.columns.weightsOf(x));
      for (ptrdiff_t channel = 0; channel < pixelBytes; channel += sizeof(T), line += sizeof(Number)) {
        const auto tap = [channel](const uint8_t* pixel) { return static_cast<Number>(load<T>(pixel + channel)); };
        const Number upper = Arithmetic::mix(tap(upperRow + left), tap(upperRow + right), fx), a = tap(lowerRow + left),
                     b = tap(lowerRow + right);
        store(uppers + line, upper);
        store(distances + line, regrouped ? Arithmetic::distance(upper, a, b, fx)
                                          : Arithmetic::distance(upper, Arithmetic::mix(a, b, fx)));
      }
    }
  };
  for (ptrdiff_t y = 0; y < zone.height; ++y) {
    const ptrdiff_t index = piece.rows.index(y);
    if (y == 0 || index != piece.rows.index(y - 1))
      fillLines(piece.src.row(edgesY(index)), piece.src.row(edgesY(index + 1)));
    Arithmetic::writeRow(uppers, distances, Arithmetic::fraction(piece.rows.weightsOf(y)), n, piece.dst.row(y));
  }
}

template <class T, class Arithmetic>
void blendZones(const Tile& tile, ptrdiff_t channels, uint8_t* buffer) {
  const bool mirrored = tile.edgesX.kind == kuvBorderMirror;
  for (Rect zone : tile.rowZones()) {
    if (mirrored) mirrorZone<T, Arithmetic>(tile, zone, channels, false, buffer);
    else replicateZone<T, Arithmetic, true>(tile, zone, channels);
  }
  for (Rect zone : tile.sideZones()) {
    // The one side zone that rounds like the interior. It shows in the last bit.
    const bool rightOf64fC1 = std::is_same_v<T, double> && channels == 1 && zone.x >= tile.interior().x;
    if (mirrored) mirrorZone<T, Arithmetic>(tile, zone, channels, !rightOf64fC1, buffer);
    else replicateZone<T, Arithmetic, false>(tile, zone, channels);
  }
}

// --- The interior.

template <int C>
void interiorInDoubles(const Piece piece, uint8_t* buffer) {
  const ptrdiff_t n = piece.columns.count * C;
  const auto at = [](const uint8_t* p, ptrdiff_t k) { return load<double>(p + k * 8); };
  const auto acrossRow = [&](ptrdiff_t y, uint8_t* __restrict line) {
    const uint8_t* const row = piece.src.row(y);
    for (ptrdiff_t x = 0; x < piece.columns.count; ++x) {
      const uint8_t* const taps = row + piece.columns.index(x) * C * 8;
      const double fraction = at(piece.columns.weights, x);
      for (int c = 0; c < C; ++c) store(line + (x * C + c) * 8, blend(at(taps, c), at(taps, C + c), fraction));
    }
  };
  const auto downLines = [&](ptrdiff_t j, auto line) {
    const Lines<2> taps = lines<2>(line);
    const double fraction = at(piece.rows.weights, j);
    uint8_t* const row = piece.dst.row(j);
    for (ptrdiff_t k = 0; k < n; ++k) store(row + k * 8, blend(at(taps[0], k), at(taps[1], k), fraction));
  };
  LineRing ring(buffer, 2, n * 8);
  throughRing(piece.rows, SourceEdges{}, ring, acrossRow, downLines);
}

template <class T, int C>
void accurateInterior(const Tile& tile, uint8_t* buffer) {
  const Piece piece = tile.piece(tile.interior());
  if constexpr (std::is_same_v<T, double>) interiorInDoubles<C>(piece, buffer);
  else resizeInterior<T, C, 2>(piece.source<T>(), piece.target<T>(), piece.columns, piece.rows, buffer);
}

// A reduction by 2 on both axes has no zones, and its blends are exact means. Those of the fast mode round halves up,
// the others as the caller does; but 16 bits without a mirror round them to even in any mode.
template <class T, int C>
bool halved(const Tile& tile) {
  if (tile.spec.axisX.ratio() != 2 || tile.spec.axisY.ratio() != 2) return false;
  const Piece piece = tile.piece(tile.whole());
  const Source<T> src(piece.src.row(piece.rows.index(0)) + piece.columns.index(0) * C * sizeof(T), piece.src.step);
  if (sizeof(T) == 1 && tile.spec.mode == kuvResizeModeFast)
    halve<uint8_t, C, Halves::up>({src.data, src.step}, piece.dst, tile.place.size());
  else if (roundsToNearest() || (sizeof(T) == 2 && tile.edgesX.kind != kuvBorderMirror))
    halve<T, C>(src, piece.target<T>(), tile.place.size());
  else return false;
  return true;
}

template <class T, int C>
void resizeTile(const Tile& tile, uint8_t* buffer) {
  if constexpr (std::is_integral_v<T>)
    if (halved<T, C>(tile)) return;
  if (sizeof(T) == 1 && tile.spec.mode == kuvResizeModeFast) {
    if (!tile.interior().empty()) resizeInFixedPoint<C, 2>(tile, tile.interior(), buffer);
    blendZones<uint8_t, InBytes>(tile, C, buffer);
  } else {
    if (!tile.interior().empty()) accurateInterior<T, C>(tile, buffer);
    blendZones<T, InFloats<T>>(tile, C, buffer);
  }
}

// One pixel outside, the mirror that repeats the edge is the replicated border. Bits above the sides' get lost with it.
kuvStatus settleBorder(Call& call) {
  if (call.specId == specId_L) return borderAmong<kuvBorderReplicate>(call.border);
  if (kindOf(call.border) == kuvBorderMirrorEdge) call.border = sidesInMemory(call.border) | kuvBorderReplicate;
  return borderAmong<kuvBorderReplicate, kuvBorderMirror>(call.border);
}

template <class T, int C>
kuvStatus linear(Call call) {
  if (kuvStatus error = settleBorder(call)) return error;
  if (kuvStatus error = checkPlainCall(call, dataTypeOf<T>, kuvInterpLinear)) return error;
  const Tile tile(call, C * sizeof(T));
  resizeTile<T, C>(tile, call.pBuffer);
  return trimWarning(tile.spec, call.size);
}

}  // namespace
}  // namespace kuvi::resize

using namespace kuvi;
using namespace kuvi::resize;

KUVI_RESIZE_CALLS(kuviResizeLinear, linear, 8u)
KUVI_RESIZE_CALLS(kuviResizeLinear, linear, 16u)
KUVI_RESIZE_CALLS(kuviResizeLinear, linear, 16s)
KUVI_RESIZE_CALLS(kuviResizeLinear, linear, 32f)
KUVI_RESIZE_CALLS(kuviResizeLinear, linear, 64f)
