// The exports by element type and layout, and the cubic kernels written out.
#pragma once

#include <array>
#include <tuple>
#include <utility>

#include "support/volumes.h"

// Lets one test body call the resize, remap and warp exports for several element types and both
// layouts. A View carries the arguments for one volume; the three wrappers hand them to the export
// that ofType picks for T, either as one pointer with a plane step or as a list of plane pointers.
// The kernel, sum and roundedAway are the pieces from which a test computes a cubic result, down
// to the order of additions and the rounding.
inline constexpr int nearest = kuvInterpNearest, linear = kuvInterpLinear, lagrange = kuvInterpCubicLagrange,
                     bSpline = kuvInterpCubicBSpline, catmullRom = kuvInterpCubic, b05c03 = kuvInterpCubicB05C03;
inline constexpr int allCodes[] = {nearest, linear, lagrange, bSpline, catmullRom, b05c03};
inline constexpr double infinite = std::numeric_limits<double>::infinity(),
                        notANumber = std::numeric_limits<double>::quiet_NaN();

using Triple = std::array<double, 3>;
using Matrix = double[3][4];

enum Layout { stacked, listed };
inline std::ostream& operator<<(std::ostream& out, Layout layout) { return out << (layout == listed ? "C1PV" : "C1V"); }

inline VolumeRegion whole(VolumeSize s) { return {0, 0, 0, s.width, s.height, s.depth}; }
// Compares differences, since r.x + r.width could overflow for a huge region.
inline bool inRegion(VolumeRegion r, int x, int y, int z) {
  return x >= r.x && y >= r.y && z >= r.z && x - r.x < r.width && y - r.y < r.height && z - r.z < r.depth;
}

// What a call is told about a volume, in both layouts. Tests change it to make odd arguments.
template <class T>
struct View {
  VolumeSize size;
  T* data;
  int step, planeStep;
  std::vector<T*> planes;

  // Not explicit, so a TestVolume can be passed where a View is expected. The view only points
  // into the volume, which has to outlive it.
  View(const TestVolume<T>& v) : size(v.size), data(v.data()), step(v.step()), planeStep(v.planeStep()) {
    for (int z = 0; z < size.depth; ++z) planes.push_back(v.at(0, 0, z));
  }
  // Null data gives a null list, so a test that clears data gets a null pointer in either layout.
  T* const* list() const { return data ? planes.data() : nullptr; }

  // The same memory with rows and planes in the opposite order.
  static View reversed(const TestVolume<T>& v) {
    // Both ways to address the memory have to agree. In a volume of 4 x 4 x 4, the view's row 0 of
    // plane 0 is row 3 of plane 3, and the negative steps lead back from there.
    View view = v;
    for (int z = 0; z < v.size.depth; ++z) view.planes[z] = v.at(0, v.size.height - 1, v.size.depth - 1 - z);
    view.data = view.planes[0];
    view.step = -view.step;
    view.planeStep = -view.planeStep;
    return view;
  }
};

// Picks by position, so the functions must come in the order 8u, 16u, 32f, 16s. The last may be
// left out; int16_t then doesn't compile.
template <class T, class... Function>
auto ofType(Function... for8u16u32f16s) {
  constexpr int k = sizeof(T) == 1 ? 0 : std::is_unsigned_v<T> ? 1 : std::is_floating_point_v<T> ? 2 : 3;
  return std::get<k>(std::tuple(for8u16u32f16s...));
}

template <class T>
kuvStatus resize(Layout layout, const View<T>& src, VolumeRegion srcVoi, const View<T>& dst, VolumeRegion dstVoi,
                 Triple f, Triple s, int code, uint8_t* buffer) {
  if (layout == listed) {
    return ofType<T>(kuvrResize_8u_C1PV, kuvrResize_16u_C1PV, kuvrResize_32f_C1PV,
                     kuvrResize_16s_C1PV)(src.list(), src.size, src.step, srcVoi, dst.list(), dst.step, dstVoi, f[0],
                                          f[1], f[2], s[0], s[1], s[2], code, buffer);
  }
  return ofType<T>(kuvrResize_8u_C1V, kuvrResize_16u_C1V, kuvrResize_32f_C1V,
                   kuvrResize_16s_C1V)(src.data, src.size, src.step, src.planeStep, srcVoi, dst.data, dst.step,
                                       dst.planeStep, dstVoi, f[0], f[1], f[2], s[0], s[1], s[2], code, buffer);
}

// The three maps share the steps of x, so y and z must be laid out like it. There is no region for
// the destination: its whole size is passed.
template <class T>
kuvStatus remap(Layout layout, const View<T>& src, VolumeRegion srcVoi, const View<float>& x, const View<float>& y,
                const View<float>& z, const View<T>& dst, int code) {
  if (layout == listed) {
    return ofType<T>(kuvrRemap_8u_C1PV, kuvrRemap_16u_C1PV, kuvrRemap_32f_C1PV)(src.list(), src.size, src.step, srcVoi,
                                                                                x.list(), y.list(), z.list(), x.step,
                                                                                dst.list(), dst.step, dst.size, code);
  }
  return ofType<T>(kuvrRemap_8u_C1V, kuvrRemap_16u_C1V,
                   kuvrRemap_32f_C1V)(src.data, src.size, src.step, src.planeStep, srcVoi, x.data, y.data, z.data,
                                      x.step, x.planeStep, dst.data, dst.step, dst.planeStep, dst.size, code);
}

// The matrix arrives as a pointer to its rows, so a test can pass null for it.
template <class T>
kuvStatus warp(Layout layout, const View<T>& src, VolumeRegion srcVoi, const View<T>& dst, VolumeRegion dstVoi,
               const Matrix matrix, int code, uint8_t* buffer = nullptr) {
  if (layout == listed) {
    return ofType<T>(kuvrWarpAffine_8u_C1PV, kuvrWarpAffine_16u_C1PV, kuvrWarpAffine_32f_C1PV)(
        src.list(), src.size, src.step, srcVoi, dst.list(), dst.step, dstVoi, matrix, code, buffer);
  }
  return ofType<T>(kuvrWarpAffine_8u_C1V, kuvrWarpAffine_16u_C1V,
                   kuvrWarpAffine_32f_C1V)(src.data, src.size, src.step, src.planeStep, srcVoi, dst.data, dst.step,
                                           dst.planeStep, dstVoi, matrix, code, buffer);
}

// The status of a call while one of its arguments has another value.
template <class Argument, class Call>
kuvStatus statusWith(Argument& argument, std::type_identity_t<Argument> value, Call call) {
  // The call must refer to the argument itself, not to a copy, to see the new value. The second
  // swap puts the old one back for the next check.
  std::swap(argument, value);
  const kuvStatus status = call();
  std::swap(argument, value);
  return status;
}

// Takes a distance, so x must not be negative. At 0 and 1 the Lagrange and Catmull-Rom kernels
// give 1 and 0 but for rounding, and so return a voxel itself at a whole index; the B-spline gives
// 2/3 and 1/6 and smooths. Regrouping a polynomial can change the last bit of the result.
inline float kernel(int code, double x) {
  if (x >= 2) return 0;
  switch (code) {
    case lagrange:
      return x < 1 ? (0.5 * x * x - x - 0.5) * x + 1 : (-0.16666666666666666 * x * x + x - 1.8333333333333333) * x + 1;
    case bSpline:
      return x < 1 ? (0.5 * x * x - x) * x + 0.6666666666666666
                   : (-0.16666666666666666 * x * x + x) * x + ((1.3333333333333333 - x) - x);
    case catmullRom: return x < 1 ? (1.5 * x - 2.5) * x * x + 1 : ((-0.5 * x + 2.5) * x - 4) * x + 2;
    default:
      return x < 1 ? (0.95 * x - 1.7) * x * x + 0.8333333333333334
                   : ((-0.38333333333333336 * x + 2) * x - 3.4) * x + 1.8666666666666667;
  }
}

// The orders in which p(0) to p(3) are added.
enum class Order { oneByOne, pairs, alternating };

// Floats make the order visible: 1e8, 1, -1e8 and 0 add up to 0 one by one and in pairs, but to 1
// when alternating.
template <class Product>
float sum(Order order, Product p) {
  if (order == Order::oneByOne) return ((p(0) + p(1)) + p(2)) + p(3);
  return order == Order::pairs ? (p(0) + p(1)) + (p(2) + p(3)) : (p(0) + p(2)) + (p(1) + p(3));
}

// Plus 0.5000001 in the precision of v, away from zero; truncated and saturated. Floats stay as they are.
template <class T, class Real>
T roundedAway(Real v) {
  // For whole types, 4.5 grows to 5.0000001 and is cut to 5, and -4.5 becomes -5.
  if constexpr (std::is_floating_point_v<T>) return v;
  else return asResult<T>(std::trunc(v > 0 ? v + Real(0.5000001) : v - Real(0.5000001)));
}
