// The last bits of the Fourier and cosine transforms, against plain recursive transforms in floats that round each
// product and each sum in the promised order.
#include <numeric>

#include "fourier/fourier_runs.h"

namespace {

struct Z {
  float re = 0, im = 0;
};
// Each operator returns plain float results, so the order of the operators in an expression fixes
// where rounding happens. Regrouping a sum further down changes the bits the tests expect.
Z operator+(Z a, Z b) { return {a.re + b.re, a.im + b.im}; }
Z operator-(Z a, Z b) { return {a.re - b.re, a.im - b.im}; }
Z operator*(float f, Z a) { return {f * a.re, f * a.im}; }
Z operator*(Z a, Z b) { return {a.re * b.re - a.im * b.im, a.re * b.im + a.im * b.re}; }
Z timesI(Z a) { return {-a.im, a.re}; }
Z conj(Z a) { return {a.re, -a.im}; }

using Line = std::vector<Z>;

template <class Value>
Line lineOf(size_t length, Value value) {
  Line line;
  for (int n = 0; n < int(length); ++n) line.push_back(value(n));
  return line;
}
Line scaled(const Line& x, float scale) {
  return lineOf(x.size(), [&](int n) { return scale * x[n]; });
}
Line conj(const Line& x) {
  return lineOf(x.size(), [&](int n) { return conj(x[n]); });
}
Line reversed(const Line& x) {
  // Element 0 stays in place and element n trades with size - n; the outer remainder is needed
  // because n = 0 would otherwise read one past the end. For length 5 the order is 0, 4, 3, 2, 1.
  return lineOf(x.size(), [&](int n) { return x[(x.size() - n) % x.size()]; });
}

// Gives e^(-2πik/n), computed in double and rounded once per part. Parts below 1e-12 become a
// plain 0, since the double cosine of a quarter turn is about 6e-17 rather than 0: root(1, 4) is
// exactly {0, -1}.
Z root(int k, int n) {
  const auto exact = [](double v) { return std::abs(v) < 1e-12 ? 0.0f : float(v); };
  return {exact(std::cos(2 * pi * k / n)), exact(-std::sin(2 * pi * k / n))};
}

// --- Butterflies.

Line four(const Line& x) {
  // The forward transform of four values needs no products: the quarter turns are swaps and sign
  // changes in timesI, which are exact.
  const Z a = x[0] + x[2], b = x[0] - x[2], s = x[1] + x[3], d = x[1] - x[3];
  return {a + s, b - timesI(d), a - s, b + timesI(d)};
}

// Joins the fours of the even and the odd elements. Bins 4 to 7 reuse the same twiddled values
// with a minus, because the eighth root of k is the negated one of k - 4. The constant c is a
// parameter because the callers need two neighbouring floats for it, which differ in the last bit.
Line eight(const Line& x, float c) {
  const Line e = four({x[0], x[2], x[4], x[6]}), o = four({x[1], x[3], x[5], x[7]});
  const Z w[] = {{1, 0}, {c, -c}, {0, -1}, {-c, -c}};
  return lineOf(8, [&](int k) { return k < 4 ? e[k] + o[k] * w[k] : e[k - 4] - o[k - 4] * w[k - 4]; });
}

// The same transform as eight(), but values four apart are combined first and c multiplies the
// differences. In exact arithmetic both agree; here the last bits differ, so the two can't replace
// each other.
Line pairedEight(const Line& x) {
  const float c = 0.707106769f;
  const Z u = x[0] + x[4], v = x[2] + x[6], w = x[1] + x[5], z = x[3] + x[7], a = x[0] - x[4], b = x[2] - x[6];
  const Z g = c * (x[1] - x[5]) + c * (x[7] - x[3]), h = c * (x[7] - x[3]) - c * (x[1] - x[5]);
  return {(u + v) + (w + z), (a + g) + timesI(h - b), (u - v) - timesI(w - z), (a - g) + timesI(h + b),
          (u + v) - (w + z), (a - g) - timesI(h + b), (u - v) + timesI(w - z), (a + g) - timesI(h - b)};
}

// The order in which odd() adds up: x[0] before the terms, x[0] after them, or the terms dealt out
// to two running sums that are joined later.
enum Start { first, last, twoSums };

// A direct transform of odd length r. Elements j and r - j share a cosine and have opposite sines,
// so their sum goes into a and their difference into b, and bins k and r - k are a + ib and a -
// ib.
Line odd(const Line& x, Start start) {
  const int r = x.size(), h = r / 2;
  const auto sum = [&](Z x0, Start how, auto term) {
    // Two chains take an even number of terms; a leftover is added after they are joined. For r =
    // 19, h is 9: terms 1 to 8 go to the chains, odd j to chains[1] and even j to chains[0], and
    // term 9 comes last. For the other orders paired is 0 and a single sum runs.
    const int paired = how == twoSums ? h / 2 * 2 : 0;
    Z chains[2] = {{}, how == last ? Z{} : x0};
    for (int j = 1; j <= paired; ++j) chains[j % 2] = chains[j % 2] + term(j);
    Z total = chains[0] + chains[1];
    for (int j = paired + 1; j <= h; ++j) total = total + term(j);
    return how == last ? total + x0 : total;
  };
  Line y(r);
  // Bin 0 never uses two chains: with twoSums it still adds the pairs one by one, starting from
  // x[0].
  y[0] = sum(x[0], start == last ? last : first, [&](int j) { return x[j] + x[r - j]; });
  for (int k = 1; k <= h; ++k) {
    const Z a = sum(x[0], start, [&](int j) { return root(j * k % r, r).re * (x[j] + x[r - j]); });
    const Z b = sum({}, start, [&](int j) { return root(j * k % r, r).im * (x[j] - x[r - j]); });
    y[k] = a + timesI(b);
    y[r - k] = a - timesI(b);
  }
  return y;
}

// Twice an odd length; the operands of the last additions are scaled.
Line twiceOdd(const Line& x, Start start, float scale) {
  // The prime factor split into two lines of odd length h. Picking the second line as (2t + h) mod
  // n leaves no twiddles, only a sign by the parity of k. For n = 6 the lines are elements 0, 2, 4
  // and 3, 5, 1.
  const int n = x.size(), h = n / 2;
  const Line u = scaled(odd(lineOf(h, [&](int t) { return x[2 * t]; }), start), scale);
  const Line v = scaled(odd(lineOf(h, [&](int t) { return x[(2 * t + h) % n]; }), start), scale);
  return lineOf(n, [&](int k) { return k % 2 ? u[k % h] - v[k % h] : u[k % h] + v[k % h]; });
}

// --- Whole lines. `radices` run from the last stage to the leaf.

Line stages(const Line& x, std::vector<int> radices, bool powerOfTwo, bool lastOfOdd = false) {
  // Splits x into r interleaved lines of m values, transforms each with the remaining radices,
  // multiplies by twiddles and joins them with one butterfly of radix r per j. The radices must
  // multiply to the length of x.
  const int n = x.size(), r = radices[0], m = n / r;
  const auto butterfly = [&](const Line& u) {
    if (r == 2) return Line{u[0] + u[1], u[0] - u[1]};
    if (r == 4) return four(u);
    if (r == 6) return twiceOdd(u, first, 1);
    // Radix 8 has three variants with different last bits: one for powers of two, one for the last
    // part under an odd radix, and the paired form elsewhere. With {3, 8}, parts 0 and 1 take
    // pairedEight() and part 2 takes eight().
    if (r == 8) return powerOfTwo ? eight(u, 0.70710683f) : lastOfOdd ? eight(u, 0.707106769f) : pairedEight(u);
    // For radices above 13 the order depends on how many butterflies the stage has: 53 over 4 has
    // m = 4 and starts from x[0], while 19 over 2 has m = 2 and uses two chains.
    return odd(u, r <= 5 ? first : r <= 13 ? last : m % 4 == 0 ? first : twoSums);
  };
  if (m == 1) return butterfly(x);
  radices.erase(radices.begin());
  std::vector<Line> parts;
  for (int t = 0; t < r; ++t)
    parts.push_back(stages(lineOf(m, [&](int i) { return x[t + i * r]; }), radices, powerOfTwo, r % 2 && t == r - 1));
  Line y(n);
  for (int j = 0; j < m; ++j) {
    const Line joined = butterfly(lineOf(r, [&](int t) { return parts[t][j] * root(t * j, n); }));
    // Bin k of butterfly j lands m apart from the next, so the joined line comes out in natural
    // order.
    for (int k = 0; k < r; ++k) y[j + k * m] = joined[k];
  }
  return y;
}

// One length with the radices that compute it. If they multiply to the length, it is transformed
// directly; if to more, by a chirp convolution of the larger size, which has to be at least 2 *
// length - 1 so that the wrapped ends don't overlap. For 53 the size is 128, and 105 is needed.
struct Method {
  int length;
  std::vector<int> radices;  // of the convolution, where they multiply to more than the length

  Line forward(const Line& x) const {
    const int padded = std::accumulate(radices.begin(), radices.end(), 1, std::multiplies<>());
    const auto fft = [&](const Line& line) { return stages(line, radices, std::has_single_bit(unsigned(padded))); };
    if (padded == length) return fft(x);
    // The chirp is e^(-πi n² / length). Reducing n * n modulo 2 * length keeps the angle small
    // without changing the root. Beyond the length it is zero, which the filter below relies on.
    const auto chirp = [&](int n) { return n < length ? root(n * n % (2 * length), 2 * length) : Z{}; };
    // The conjugate chirp is laid around a ring, so negative offsets sit at the end. With length
    // 53 and size 128, place 127 holds offset -1, and places 53 to 75 are zero. The division by
    // the size is done here, which is why the convolution below has no scale.
    const Line filter = scaled(fft(lineOf(padded, [&](int n) { return conj(chirp(std::min(n, padded - n))); })),
                               1.0f / padded);
    const Line spectrum = fft(lineOf(padded, [&](int n) { return n < length ? x[n] * chirp(n) : Z{}; }));
    // Conjugating before and after a forward transform makes it the inverse one, so the same
    // stages serve both directions.
    const Line product = conj(fft(lineOf(padded, [&](int k) { return conj(spectrum[k] * filter[k]); })));
    return lineOf(length, [&](int k) { return product[k] * chirp(k); });
  }
  bool byChirp() const { return std::accumulate(radices.begin(), radices.end(), 1, std::multiplies<>()) > length; }
  // Both forms are the unscaled inverse, but they round differently: the convolution reverses the
  // finished bins, while direct stages conjugate input and output.
  Line inverse(const Line& x) const { return byChirp() ? reversed(forward(x)) : conj(forward(conj(x))); }
};

// From 53 on the entries go by convolution; the ones before it multiply to their length exactly.
// 53 appears both ways, as a radix within 212 and as a length of its own.
const Method methods[] = {{64, {4, 4, 4}},     {128, {8, 4, 4}},   {256, {8, 8, 4}},       {512, {8, 4, 4, 4}},
                          {18, {3, 6}},        {24, {3, 8}},       {20, {5, 4}},           {48, {3, 4, 4}},
                          {96, {3, 4, 8}},     {70, {7, 5, 2}},    {90, {5, 3, 6}},        {47, {47}},
                          {840, {7, 3, 5, 8}}, {429, {3, 11, 13}}, {960, {5, 4, 3, 4, 4}}, {323, {17, 19}},
                          {212, {53, 4}},      {38, {19, 2}},      {45, {3, 3, 5}},        {53, {8, 4, 4}},
                          {67, {3, 3, 4, 4}},  {97, {5, 5, 8}},    {106, {8, 8, 4}}};

// Bins 0 and M are the two parts of value 0. weights(k) is (cos / 2, (1 - sin) / 2) of π k / M.
template <class Weights>
Line split(const Line& z, Weights weights) {
  const int m = z.size();
  // Turns the transform of M complex values, which are 2M reals taken in pairs, into the bins of
  // the real line. Starting from the conjugate settles the middle bin of an even M, which the loop
  // leaves out: there the bin is just conj(z[M / 2]).
  Line y = conj(z);
  y[0] = {z[0].re + z[0].im, z[0].re - z[0].im};
  for (int k = 1; 2 * k < m; ++k) {
    const Z a = z[k], b = z[m - k], w = weights(k);
    // The two mirrored bins share re and im, so one pair of rotated values serves both. Starting
    // from b.re and a.re rather than from their half sum is what makes the (1 - sin) / 2 weight
    // necessary.
    const float d = a.re - b.re, s = a.im + b.im, re = w.im * d + w.re * s, im = w.im * s - w.re * d;
    y[k] = {b.re + re, im - b.im};
    y[m - k] = {a.re - re, im - a.im};
  }
  return y;
}
Line split(const Line& z) {
  // The sine is rounded to float in root() first, and then halved and shifted in double before a
  // second rounding. For k / M = 1 / 6 the weights are about (0.433, 0.25).
  return split(z, [&](int k) {
    const Z w = root(k, 2 * z.size());
    return Z{0.5f * w.re, float(0.5 * w.im + 0.5)};
  });
}

// Undoes split() up to a factor: the halves are left out, so merged(split(z)) is 2z in exact
// arithmetic. With a scale of 1 / √(2M) in each direction, that 2 and the M of the unscaled
// inverse cancel out.
Line merged(const Line& x) {
  const int m = x.size();
  Line z(m);
  z[0] = {x[0].re + x[0].im, x[0].re - x[0].im};
  // When 2k equals m, both assignments hit the same element; they agree in exact arithmetic, and
  // the second one stands.
  for (int k = 1; 2 * k <= m; ++k) {
    const Z s = x[k] + conj(x[m - k]), e = timesI((x[k] - conj(x[m - k])) * conj(root(k, 2 * m)));
    z[k] = s + e;
    z[m - k] = conj(s - e);
  }
  return z;
}

// --- The library's side.

Line testLine(int length) {
  // An element depends on its index alone, not on the length, so a shorter test line is a prefix
  // of a longer one.
  return lineOf(length, [](int n) { return Z{testValue<float>(2 * n) / 3, testValue<float>(2 * n + 1) / 7}; });
}
std::vector<float> floatsOf(const Line& x) {
  std::vector<float> floats;
  for (Z value : x) floats.insert(floats.end(), {value.re, value.im});
  return floats;
}
std::vector<float> packed(const Line& bins) {
  std::vector<float> floats = floatsOf(bins);
  // Moves the real bin M from the second place to the end: {X0, XM, re1, im1} becomes {X0, re1,
  // im1, XM}.
  std::rotate(floats.begin() + 1, floats.begin() + 2, floats.end());
  return floats;
}

// Every channel of one row holds x, and must become `want`. Four channels are four lanes; one channel is a lone line.
template <class Transform>
void checkRow(int channels, const std::vector<float>& x, const std::vector<float>& want, Transform transform) {
  TestImage<float> row(x.size(), 1, channels);
  for (size_t k = 0; k < x.size() * channels; ++k) row.set(k, 0, x[k / channels]);
  ASSERT_EQ(transform(row), kuvStatusOk);
  // Compares with ==, without tolerance: one wrong last bit fails, though 0 and -0 count as equal.
  for (size_t k = 0; k < x.size() * channels; ++k) ASSERT_EQ(row.get(k, 0), want[k / channels]) << "float " << k;
}

void checkFourier(const Pixels& pixels, Way way, const std::vector<float>& x, const std::vector<float>& want) {
  const bool complex = &pixels == &complexPixels;
  // Complex rows hold two floats per element, so the transform length is half the number of
  // floats; for real pixels the two are the same.
  const Fourier fourier(pixels, {int(x.size()) / (complex ? 2 : 1), 1}, kuvFFTScaleBoth);
  SCOPED_TRACE(fourier.name(way));
  checkRow(complex ? 1 : pixels.floats, x, want,
           [&](const TestImage<float>& row) { return fourier.run(way, row, row); });
}

float rootScale(int length) { return float(1 / std::sqrt(length)); }

TEST(Rounding, ComplexLines) {
  for (const Method& method : methods) {
    SCOPED_TRACE(method.length);
    const Line x = testLine(method.length);
    checkFourier(complexPixels, forward, floatsOf(x), floatsOf(scaled(method.forward(x), rootScale(method.length))));
    checkFourier(complexPixels, inverse, floatsOf(x), floatsOf(scaled(method.inverse(x), rootScale(method.length))));
  }
}

// Rows of one value and three zeros make four equal columns.
TEST(Rounding, ComplexColumns) {
  for (const Method& method : methods) {
    SCOPED_TRACE(method.length);
    const Line x = testLine(method.length);
    const Fourier fourier(complexPixels, {4, method.length}, kuvFFTScaleBoth);
    for (Way way : {forward, inverse}) {
      SCOPED_TRACE(fourier.name(way));
      // The whole image has 4 * length values, so its scale is 1 / √(4 * length). Halving a float
      // is exact, so this adds no rounding of its own.
      const Line want = scaled(way == forward ? method.forward(x) : method.inverse(x), rootScale(method.length) / 2);
      TestImage<float> image(8, method.length);
      for (int y = 0; y < method.length; ++y)
        for (int k = 0; k < 8; ++k) image.set(k, y, k == 0 ? x[y].re : k == 1 ? x[y].im : 0);
      ASSERT_EQ(fourier.run(way, image, image), kuvStatusOk);
      for (int y = 0; y < method.length; ++y)
        for (int k = 0; k < 8; ++k) ASSERT_EQ(image.get(k, y), k % 2 ? want[y].im : want[y].re) << k << ", " << y;
    }
  }
}

TEST(Rounding, ShortComplexLines) {
  for (int length : {3, 5, 7, 11, 13, 6, 10, 14}) {
    SCOPED_TRACE(length);
    const Line x = testLine(length);
    // Unlike the same radices within stages(), these add x[0] last. Odd lengths are scaled at the
    // end, but twice-odd ones before their last additions, which rounds differently.
    const Line want = length % 2 ? scaled(odd(x, last), rootScale(length)) : twiceOdd(x, last, rootScale(length));
    checkFourier(complexPixels, forward, floatsOf(x), floatsOf(want));
  }
  checkFourier(complexPixels, forward, floatsOf(testLine(16)),
               floatsOf(scaled(stages(testLine(16), {4, 4}, true), 0.25f)));
}

TEST(Rounding, EvenRealLines) {
  for (const Method& method : methods) {
    SCOPED_TRACE(method.length);
    const Line x = testLine(method.length), core = method.forward(x);
    const float scale = rootScale(2 * method.length);
    // The place of the scaling shows in the last bits: powers of two scale the complex bins before
    // the split, other lengths scale the finished bins. The test is on the length itself, so 106
    // scales afterwards although its convolution has 256 points.
    const Line bins = std::has_single_bit(x.size()) ? split(scaled(core, scale)) : scaled(split(core), scale);
    for (const Pixels* pixels : {&c1, &c4}) {
      checkFourier(*pixels, forward, floatsOf(x), packed(bins));
      checkFourier(*pixels, inverse, packed(x), floatsOf(scaled(method.inverse(merged(x)), scale)));
    }
  }
}

// Those without stages of their own: the bits of a complex line without imaginary parts.
TEST(Rounding, OddRealLines) {
  for (const Method& method : {Method{47, {47}}, Method{67, {3, 3, 4, 4}}}) {
    const int n = method.length;
    const Line x = lineOf(n, [&](int i) { return Z{testLine(n)[i].re, 0}; });
    std::vector<float> samples, bins = floatsOf(scaled(method.forward(x), rootScale(n)));
    for (Z value : x) samples.push_back(value.re);
    // Bin 0 of a real line has no imaginary part, so that float is dropped, and the upper,
    // mirrored bins are cut off. For 47, 94 floats become 93 and then 47: bin 0 and the pairs of
    // bins 1 to 23.
    bins.erase(bins.begin() + 1);
    bins.resize(n);
    checkFourier(c3, forward, samples, bins);
  }
}

TEST(Rounding, EightRealValues) {
  const std::vector<float> x = floatsOf(testLine(4));
  const float scale = rootScale(8);
  // The scale goes onto the first sums and differences, before the later additions, and each
  // difference of odd elements is multiplied by the constant once, after the addition.
  const auto s = [&](int j) { return (x[j] + x[j + 4]) * scale; };
  const auto d = [&](int j) { return (x[j] - x[j + 4]) * scale; };
  const float t1 = (d(1) - d(3)) * 0.70710677f, t2 = (d(1) + d(3)) * -0.70710677f, u = s(0) + s(2), p = s(1) + s(3);
  checkFourier(c1, forward, x, {u + p, d(0) + t1, t2 - d(2), s(0) - s(2), s(3) - s(1), d(0) - t1, d(2) + t2, u - p});
}

TEST(Rounding, EvenCosineLines) {
  for (const Method& method : {Method{128, {8, 4, 4}}, Method{19, {4, 4, 4}}, Method{40, {8, 4, 4}}}) {
    SCOPED_TRACE(method.length);
    const int m = method.length, n = 2 * m;
    const std::vector<float> x = floatsOf(testLine(m));
    // Even samples ascending, then odd ones descending: for n = 8 the order is 0, 2, 4, 6, 7, 5,
    // 3, 1. It turns the cosine transform into a real Fourier transform followed by a rotation.
    const auto sampleOf = [&](int j) { return j < m ? 2 * j : 2 * (n - 1 - j) + 1; };
    // The rotation and the scale √(2 / n) are multiplied in double and rounded once. The inverse
    // passes a factor of 0.5 to make up for the doubling in merged().
    const auto twiddle = [&](int k, double factor) {
      const double s = factor * std::sqrt(2.0) / std::sqrt(n);
      return Z{float(std::cos(k * pi / (2 * n)) * s), float(std::sin(k * pi / (2 * n)) * s)};
    };
    const auto fromDoubles = [&](int k) {
      return Z{float(0.5 * std::cos(pi * k / m)), float(0.5 - 0.5 * std::sin(pi * k / m))};
    };

    const Line core = method.forward(lineOf(m, [&](int i) { return Z{x[sampleOf(2 * i)], x[sampleOf(2 * i + 1)]}; }));
    const Line bins = method.byChirp() ? split(core, fromDoubles) : split(core);
    std::vector<float> coefficients(n), samples(n);
    for (int k = 0; k < m; ++k) {
      // One rotated bin yields coefficients k and n - k. Bin 0 holds the two real bins 0 and m
      // instead, and both get √(1 / n), so coefficient m comes from the pair at k = 0.
      const Z pair = k == 0 ? rootScale(n) * bins[0] : conj(bins[k]) * twiddle(k, 1);
      coefficients[k] = pair.re;
      coefficients[k == 0 ? m : n - k] = pair.im;
    }
    const Line z = merged(
        lineOf(m, [&](int k) { return k == 0 ? rootScale(n) * Z{x[0], x[m]} : Z{x[k], -x[n - k]} * twiddle(k, 0.5); }));
    // For convolutions the bins are reversed before the transform, not after it as in
    // Method::inverse; the sums then round in another order.
    const std::vector<float> v = floatsOf(method.byChirp() ? method.forward(reversed(z)) : method.inverse(z));
    for (int j = 0; j < n; ++j) samples[sampleOf(j)] = v[j];

    for (Way way : {forward, inverse}) {
      const auto run = way == forward ? kuviDCTFwd_32f_C4R : kuviDCTInv_32f_C4R;
      const Tested tested(run);
      const Blocks blocks = dctBlocks(way, {n, 1});
      checkRow(4, x, way == forward ? coefficients : samples, [&](const TestImage<float>& row) {
        return run(row.data(), row.step(), row.data(), row.step(), blocks.spec.as<DCT2DSpec>(), blocks.buffer.data());
      });
    }
  }
}

// The inverse of a short odd length: whole fours of even frequencies, and one, two or three more.
TEST(Rounding, MiddleOfOddCosineLines) {
  for (int length : {9, 19, 29, 31}) {
    TestImage<float> row(length, 1);
    // The expected value must be built before the library call below, because that call overwrites
    // the row these terms are read from.
    float sums[4] = {};
    const auto term = [&](int k) { return row.get(k, 0) * float(std::sqrt(k == 0 ? 1.0 : 2.0) / std::sqrt(length)); };
    // Four even frequencies span eight indices. Length 29 gives 24, leaving 24, 26 and 28 for the
    // loop after; length 31 gives 32 and leaves none.
    const int inFours = (length + 1) / 8 * 8;
    for (int k = 0; k < inFours; k += 2) sums[k % 8 / 2] += term(k);
    float added = sums[0] + sums[2], subtracted = sums[1] + sums[3];
    // At the middle sample the cosine is cos(πk / 2): zero for odd k, 1 where k is a multiple of 4
    // and -1 for the other even k.
    for (int k = inFours; k < length; k += 2) (k % 4 == 0 ? added : subtracted) += term(k);

    const Blocks blocks = dctBlocks(inverse, {length, 1});
    ASSERT_EQ(kuviDCTInv_32f_C1R(row.data(), row.step(), row.data(), row.step(), blocks.spec.as<DCT2DSpec>(),
                                 blocks.buffer.data()),
              kuvStatusOk);
    EXPECT_EQ(row.get(length / 2, 0), added - subtracted) << length;
  }
}

TEST(Rounding, EightCosines) {
  const std::vector<float> x = floatsOf(testLine(4));
  // Mirrored samples are added for the even coefficients and subtracted for the odd ones. The
  // brackets are part of the expectation, as another grouping may round differently.
  const float t0 = (x[0] + x[7]) + (x[3] + x[4]), t1 = (x[1] + x[6]) + (x[2] + x[5]);
  const float e0 = (x[0] + x[7]) - (x[3] + x[4]), e1 = (x[1] + x[6]) - (x[2] + x[5]);
  const float a = (x[0] - x[7]) * 1.4142135f, b = (x[3] - x[4]) * 1.4142135f;
  const float p = (x[2] - x[5]) + (x[1] - x[6]), m = (x[1] - x[6]) - (x[2] - x[5]);
  const float k1 = 0.34675997f, k2 = 0.068974845f, k3 = 0.19642374f, k4 = 0.2939689f;
  const std::vector<float> want = {(t0 + t1) * 0.35355338f,
                                   k1 * (a + p) + k2 * (b + m),
                                   0.46193975f * e0 + 0.19134171f * e1,
                                   (a - p) * k4 - k3 * (b - m),
                                   (t0 - t1) * 0.35355338f,
                                   k3 * (a - p) + k4 * (b - m),
                                   e0 * 0.19134171f - 0.46193975f * e1,
                                   (a + p) * k2 - k1 * (b + m)};
  const Blocks blocks = dctBlocks(forward, {8, 1});
  checkRow(1, x, want, [&](const TestImage<float>& row) {
    // The step of 32 bytes is exactly eight floats, which is enough for a single row.
    return kuviDCTFwd_32f_C1R(row.data(), 32, row.data(), 32, blocks.spec.as<DCT2DSpec>(), blocks.buffer.data());
  });
}

}  // namespace
