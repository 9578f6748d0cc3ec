// Lines so short that one butterfly transforms them. Where each flow applies its scale shows in the last bits.
#include "fourier/butterflies.h"
#include "fourier/line.h"

namespace kuvi::fourier {
namespace {

// --- Complex values.

template <int R>
using Prime = SmallPrime<R, Order::zeroLast>;

// The butterfly scales the operands of its last additions, or the results are scaled.
enum class Scaling { inside, after };

// The butterfly works on a copy, so all inputs are read before any result is stored. With
// Scaling::inside the butterfly must accept the scale as a second argument, and the results are
// stored without another product.
template <class Butterfly, Scaling scaling = Scaling::after, class V>
void flow(Values<V> values, float scale) {
  Complex<V> x[Butterfly::radix];
  for (int n = 0; n < Butterfly::radix; ++n) x[n] = values[n];
  if constexpr (scaling == Scaling::inside) Butterfly{}(x, scale);
  else Butterfly{}(x);
  for (int k = 0; k < Butterfly::radix; ++k) values.set(k, scaling == Scaling::inside ? x[k] : x[k] * scale);
}

// --- Real values. These flows scale at the start. A spectrum is packed: R0, Re1, Im1, ... and R(N/2) last.

template <class V>
void real2(V* x, float scale) {
  // The sum waits in a local because the next line still needs the old x[0]. The same steps serve
  // both directions.
  const V sum = (x[0] + x[1]) * scale;
  x[1] = (x[0] - x[1]) * scale;
  x[0] = sum;
}

// Folds values j and R - j into pairs: sums lead to the real parts of the bins, differences to the
// imaginary ones. For R = 5 the pairs are 1, 4 and 2, 3, and the bins land in x[1], x[2] and x[3],
// x[4].
template <int R, class V>
void forwardPrime(V* x, float scale) {
  V sums[R / 2], differences[R / 2];
  for (int j = 1; j <= R / 2; ++j) {
    sums[j - 1] = (x[j] + x[R - j]) * scale;
    differences[j - 1] = (x[j] - x[R - j]) * scale;
  }
  // The bins overwrite x from the next line on, so every input must be in x0, sums or differences
  // by now.
  const V x0 = x[0] * scale;
  x[0] = plainTotal<Order::zeroLast>(R / 2, x0, sums);
  for (int k = 1; k <= R / 2; ++k) {
    const Complex<V> bin = weightedTotals<Order::zeroLast>(fixedRoots<R>, k, x0, sums, differences);
    x[2 * k - 1] = bin.re;
    x[2 * k] = bin.im;
  }
}

// Each bin counts twice, for itself and for its conjugate.
template <int R, class V>
void inversePrime(V* x, float scale) {
  V re[R / 2], im[R / 2];
  for (int k = 1; k <= R / 2; ++k) {
    re[k - 1] = (x[2 * k - 1] + x[2 * k - 1]) * scale;
    im[k - 1] = (x[2 * k] + x[2 * k]) * scale;
  }
  const V r0 = x[0] * scale;
  x[0] = plainTotal<Order::zeroFirst>(R / 2, r0, re);
  // One pair of totals gives two values, since n and R - n differ only in the sign of the sine
  // part, held in totals.im.
  for (int n = 1; n <= R / 2; ++n) {
    const Complex<V> totals = weightedTotals<Order::zeroFirst>(fixedRoots<R>, n, r0, re, im);
    x[n] = totals.re + totals.im;
    x[R - n] = totals.re - totals.im;
  }
}

// With scale 1, the values 1, 2, 3, 4 give even = 4 and odd = 6, and so 10, -2, 2, -2 as R0, Re1,
// Im1, R2.
template <class V>
void forward4(V* x, float scale) {
  const V even = (x[0] + x[2]) * scale, odd = (x[1] + x[3]) * scale;
  assign(x, even + odd, (x[0] - x[2]) * scale, (x[3] - x[1]) * scale, even - odd);
}

// Undoes forward4 up to a factor of 4: 10, -2, 2, -2 with scale 1 becomes 4, 8, 12, 16.
template <class V>
void inverse4(V* x, float scale) {
  const V sum = (x[0] + x[3]) * scale, difference = (x[0] - x[3]) * scale;
  const V re = (x[1] + x[1]) * scale, im = (x[2] + x[2]) * scale;
  assign(x, sum + re, difference - im, sum - re, difference + im);
}

// As 2 and 3 share no factor, two transforms of 3 join without twiddles, provided v starts at x[3]
// and steps by 2 modulo 6. Even bins add the two spectra and odd bins subtract them. Bin 2 of each
// is the conjugate of its bin 1, hence the negated imaginary sum.
template <class V>
void forward6(V* x, float scale) {
  V u[] = {x[0], x[2], x[4]}, v[] = {x[3], x[5], x[1]};
  forwardPrime<3>(u, scale);
  forwardPrime<3>(v, scale);
  assign(x, u[0] + v[0], u[1] - v[1], u[2] - v[2], u[1] + v[1], -(u[2] + v[2]), u[0] - v[0]);
}

// Rebuilds the two packed spectra of 3, then returns their values to the places where forward6
// took them: v goes to x[3], x[5], x[1].
template <class V>
void inverse6(V* x, float scale) {
  V u[] = {x[0] + x[5], x[3] + x[1], x[2] - x[4]}, v[] = {x[0] - x[5], x[3] - x[1], -(x[2] + x[4])};
  inversePrime<3>(u, scale);
  inversePrime<3>(v, scale);
  assign(x, u[0], v[2], u[1], v[0], u[2], v[1]);
}

// The sums of the two halves give the even bins, their differences the odd ones.
template <class V>
void forward8(V* x, float scale) {
  V even[4], d[4];
  for (int j = 0; j < 4; ++j) {
    even[j] = (x[j] + x[j + 4]) * scale;
    d[j] = (x[j] - x[j + 4]) * scale;
  }
  // The scale is already in even, so this call passes 1.
  forward4(even, 1);
  const V re = (d[1] - d[3]) * rootOfHalf, im = (d[1] + d[3]) * -rootOfHalf;
  assign(x, even[0], d[0] + re, im - d[2], even[1], even[2], d[0] - re, d[2] + im, even[3]);
}

template <class V>
void inverse8(V* x, float scale) {
  // Bins 0, 2 and 4 are the packed spectrum of a line of 4.
  V even[] = {x[0], x[3], x[4], x[7]};
  inverse4(even, scale);
  const V reSum = (x[1] + x[5]) * scale, reDifference = (x[1] - x[5]) * scale;
  const V imSum = (x[2] + x[6]) * scale, imDifference = (x[2] - x[6]) * scale;
  const V odd[] = {reSum + reSum, (reDifference - imSum) * (2 * rootOfHalf), -(imDifference + imDifference),
                   (reDifference + imSum) * (-2 * rootOfHalf)};
  // The odd bins change sign half a line later, so one odd[j] serves both j and j + 4.
  for (int j = 0; j < 4; ++j) {
    x[j] = even[j] + odd[j];
    x[j + 4] = even[j] - odd[j];
  }
}

}  // namespace

// The length must be 1 to 16 or 32: any other reaches the default, which reads and writes 4 * 8 =
// 32 values.
template <class V>
void transformShort(int length, Values<V> values, float scale) {
  switch (length) {
    case 1: return;  // every scale of this length is 1
    case 2: return flow<Radix2>(values, scale);
    case 3: return flow<Prime<3>>(values, scale);
    case 4: return flow<Radix4>(values, scale);
    case 5: return flow<Prime<5>>(values, scale);
    case 6: return flow<Coprime<Prime<3>, Radix2>, Scaling::inside>(values, scale);
    case 7: return flow<Prime<7>>(values, scale);
    case 8: return flow<Radix8<Turn::sumsFirst>>(values, scale);
    case 9: return flow<Twiddled<Prime<3>, Prime<3>>>(values, scale);
    case 10: return flow<Coprime<Prime<5>, Radix2>, Scaling::inside>(values, scale);
    case 11: return flow<Prime<11>>(values, scale);
    case 12: return flow<Coprime<Prime<3>, Radix4>>(values, scale);
    case 13: return flow<Prime<13>>(values, scale);
    case 14: return flow<Coprime<Prime<7>, Radix2>, Scaling::inside>(values, scale);
    case 15: return flow<Coprime<Prime<5>, Prime<3>>>(values, scale);
    case 16: return flow<Twiddled<Radix4, Radix4>, Scaling::inside>(values, scale);
    default: return flow<Twiddled<Radix4, Radix8<Turn::sumsFirst>>>(values, scale);
  }
}

// The lengths are 1 to 8, 11 and 13. Any other would be transformed as 13 by the default.
template <class V>
void transformShortReal(int length, V* x, Direction direction, float scale) {
  const bool forward = direction == Direction::forward;
  switch (length) {
    case 1: return;
    case 2: return real2(x, scale);
    case 3: return forward ? forwardPrime<3>(x, scale) : inversePrime<3>(x, scale);
    case 4: return forward ? forward4(x, scale) : inverse4(x, scale);
    case 5: return forward ? forwardPrime<5>(x, scale) : inversePrime<5>(x, scale);
    case 6: return forward ? forward6(x, scale) : inverse6(x, scale);
    case 7: return forward ? forwardPrime<7>(x, scale) : inversePrime<7>(x, scale);
    case 8: return forward ? forward8(x, scale) : inverse8(x, scale);
    case 11: return forward ? forwardPrime<11>(x, scale) : inversePrime<11>(x, scale);
    default: return forward ? forwardPrime<13>(x, scale) : inversePrime<13>(x, scale);
  }
}

// The templates are defined in this source, so other sources can link only to the element types
// listed here.
template void transformShort(int, Values<float>, float);
template void transformShort(int, Values<f32x4>, float);
template void transformShortReal(int, float*, Direction, float);
template void transformShortReal(int, f32x4*, Direction, float);

}  // namespace kuvi::fourier
