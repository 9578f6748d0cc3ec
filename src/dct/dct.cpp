// The orthonormal cosine transform of an image and its inverse: the rows, then the columns, strip by strip.
#include "dct/dct_short.h"
#include "fourier/split.h"
#include "kuvi/dct.h"

namespace kuvi::fourier {
namespace {

// Carries one line transform to the strip routines, which call it for each strip. It holds the
// plan by reference, so the plan must outlive it.
struct DctFlow {
  const DctPlan& plan;
  Direction direction;

  // Short lines are worked on in a local array of runShort and need no real room in the buffer;
  // the others need what their core asks for.
  ptrdiff_t room() const { return plan.path == DctPlan::fourier ? plan.real.core.room : 1; }

  template <class Lines>
  void operator()(const Strip<Lines>& strip) const {
    // Parity matters just on the fourier path: an even length N uses a core of N / 2 complex
    // values, an odd one a core of N.
    const bool even = plan.length % 2 == 0;
    if (plan.path != DctPlan::fourier) runShort(strip);
    else if (direction == Direction::forward) even ? forwardEven(strip) : forwardOdd(strip);
    else even ? inverseEven(strip) : inverseOdd(strip);
  }

  template <class V>
  [[gnu::noinline]] void transformShortLine(V* x) const {
    if (plan.path == DctPlan::butterflies) dctByButterflies(plan.length, x, direction);
    else if (direction == Direction::forward) DctByCosines(plan).forward(x);
    else DctByCosines(plan).inverse(x);
  }

  template <class Lines>
  [[gnu::noinline]] void runShort(const Strip<Lines> strip) const {
    strip.each([&](Lines lines, auto) {
      // The array has a fixed size, so a plan off the fourier path must not be longer than
      // shortestDctByChirp. A line is read completely before it is written, which lets source and
      // destination be the same.
      typename Lines::Lane x[shortestDctByChirp];
      for (int n = 0; n < plan.length; ++n) x[n] = lines.read(n);
      transformShortLine(x);
      for (int n = 0; n < plan.length; ++n) lines.write(n, x[n]);
    });
  }

  auto weightsOfSplit() const {
    // Weights stored in the plan take precedence; without them each is derived from the root for
    // k. The pointer and the view are captured by value, so the result does not refer to this
    // object.
    return [own = plan.chirpWeights ? plan.chirpWeights.get() : nullptr, roots = plan.real.roots.view()](ptrdiff_t k) {
      return own ? own[k] : splitWeights(roots(k));
    };
  }

  // In the reordered line, four neighbouring samples make value m of the core and value m from its end.
  template <class Lines>
  [[gnu::noinline]] void forwardEven(const Strip<Lines> strip) const {
    using V = typename Lines::Lane;
    const Plan& core = plan.real.core;
    const ptrdiff_t half = core.length;
    if (Lines::count == 1 && half % 8 == 0) {  // a long line goes by whole cache lines
      // Value m holds two samples that are two apart, from the even samples in the first half and
      // from the odd ones, backwards, in the second. With half = 8, m = 1 takes samples 4 and 6,
      // and m = 5 takes n = 4 * 3 - 1 = 11 and then 9.
      permute(core, Values<V>{strip.homes.at[0]}, false, [=](ptrdiff_t m) {
        const bool fromEnd = 2 * m >= half;
        const ptrdiff_t n = fromEnd ? 4 * (half - m) - 1 : 4 * m;
        return Complex<V>{strip.first.read(n), strip.first.read(fromEnd ? n - 2 : n + 2)};
      });
    } else {
      // Works from both ends at once, so half the positions suffice. It relies on value half - 1 -
      // m having its place at half - 1 - position.
      eachPosition(core, (half + 1) / 2, [&](ptrdiff_t m, ptrdiff_t position) {
        strip.each([&](Lines lines, auto values) {
          const auto first = lines.readPair(4 * m);
          // With an odd half the middle value is its own mirror and takes the last two samples.
          // For half = 5, m = 2 reads samples 8 and 9; the second pair would begin at 10, past the
          // end.
          if (2 * m + 1 == half) return values.set(position, first);
          const auto second = lines.readPair(4 * m + 2);
          values.set(position, {first.re, second.re});
          values.set(half - 1 - position, {second.im, first.im});
        });
      });
    }
    transformStrip(strip, core, Direction::forward, 1);
    const Complex<float>* twiddles = plan.twiddles.get();
    // The ends are coefficients 0 and N / 2. One factor serves both, because cos(π/4) * sqrt(2 /
    // N) equals sqrt(1 / N), the factor of coefficient 0.
    const auto writeEnds = [=](Lines lines, Complex<V> ends) {
      lines.write(0, ends.re * twiddles[0].re);
      lines.write(half, ends.im * twiddles[0].re);
    };
    // Bin k gives coefficients k and N - k. Those of columns wait until a row can be written at once.
    const auto turnBin = [=](Lines lines, Values<V> values, ptrdiff_t k, Complex<V> bin) {
      const Complex<V> coefficients = reflected(bin.re, bin.im, twiddles[k]);
      // The two coefficients replace the bin in the work memory, real part for k and imaginary
      // part for N - k, where writeRows picks them up.
      if constexpr (Lines::widens) return values.set(k, coefficients);
      lines.write(k, coefficients.re);
      lines.write(2 * half - k, coefficients.im);
    };
    // Must run after turnBin has stored bin k for all columns of the strip. With N = 16 and k = 3
    // it writes rows 3 and 13.
    const auto writeRows = [&](ptrdiff_t k) __attribute__((always_inline)) {
      if constexpr (!Lines::widens) return;
      strip.write(k, [=](Values<V> values) { return values[k].re; });
      strip.write(2 * half - k, [=](Values<V> values) { return values[k].im; });
    };
    split(strip, half, weightsOfSplit(), writeEnds, turnBin, writeRows);
  }

  template <class Lines>
  [[gnu::noinline]] void inverseEven(const Strip<Lines> strip) const {
    using V = typename Lines::Lane;
    const Plan& core = plan.real.core;
    const ptrdiff_t half = core.length;
    const Complex<float>* twiddles = plan.twiddles.get();
    // Undoes writeEnds: coefficients 0 and N / 2 come back as one complex value, under the same
    // factor.
    const auto readEnds = [=](Lines lines) { return Complex<V>{lines.read(0), lines.read(half)} * twiddles[0].re; };
    // Coefficients k and N - k together make up bin k, as turnBin split them in the forward
    // direction.
    const auto readBin = [=](Lines lines, ptrdiff_t k) {
      return reflected(lines.read(k), lines.read(2 * half - k), twiddles[k]);
    };
    merge(strip, core, plan.real.roots.view(), readEnds, readBin);
    transformStrip(strip, core, Direction::inverse, 1);
    // The samples go back to their order; the values are still exchanged.
    for (ptrdiff_t m = 0; 2 * m < half; ++m) {
      // Values m and mirror hold samples 4m to 4m + 3 between them, with real and imaginary parts
      // swapped against the forward order. For half = 8 and m = 1, values 1 and 6 give samples 4
      // to 7.
      const ptrdiff_t mirror = half - 1 - m;
      strip.writePair(4 * m, [=](Values<V> values) { return Complex<V>{values[m].im, values[mirror].re}; });
      // With an odd half the middle value holds just two samples, already written; another pair
      // would lie past the end of the line.
      if (m == mirror) break;
      strip.writePair(4 * m + 2, [=](Values<V> values) { return Complex<V>{values[m].re, values[mirror].im}; });
    }
  }

  // Odd lengths take a chirp, which wants its values in natural order.
  template <class Lines>
  [[gnu::noinline]] void forwardOdd(const Strip<Lines> strip) const {
    using V = typename Lines::Lane;
    const ptrdiff_t length = plan.length, pairs = length / 2;
    for (ptrdiff_t m = 0; m < pairs; ++m)
      strip.each([&](Lines lines, Values<V> values) { values.set(m, lines.readPair(2 * m)); });
    // The last sample has no partner and gets an imaginary part of zero. The zeros after it bring
    // the core to its full length: for 101 samples, values 0 to 49 hold pairs, value 50 holds
    // sample 100, and values 51 to 100 are zero.
    strip.each([&](Lines lines, Values<V> values) {
      values.set(pairs, fromReal(lines.read(length - 1)));
      std::memset((values + (pairs + 1)).data, 0, pairs * values.valueBytes);
    });
    transformStrip(strip, plan.real.core, Direction::forward, 1);
    const Complex<float>* twiddles = plan.twiddles.get();
    const auto writeEnds = [=](Lines lines, Complex<V> ends) { lines.write(0, ends.re * twiddles[0].re); };
    // The zeros doubled the line, so each bin yields one coefficient, its own k; the second result
    // of reflected has no place in the line.
    const auto writeBin = [=](Lines lines, Values<V>, ptrdiff_t k, Complex<V> bin) {
      lines.write(k, reflected(bin.re, bin.im, twiddles[k]).re);
    };
    split(strip, length, weightsOfSplit(), writeEnds, writeBin);
  }

  template <class Lines>
  [[gnu::noinline]] void inverseOdd(const Strip<Lines> strip) const {
    using V = typename Lines::Lane;
    const ptrdiff_t pairs = plan.length / 2;
    const Complex<float>* twiddles = plan.twiddles.get();
    // Each coefficient makes a bin by itself. The ends go through here as well: the twiddle of 0
    // has no imaginary part, so the second end is zero.
    const auto readBin = [=](Lines lines, ptrdiff_t k) {
      const V coefficient = lines.read(k);
      return Complex<V>{coefficient * twiddles[k].re, coefficient * twiddles[k].im};
    };
    merge(strip, plan.real.core, plan.real.roots.view(), [=](Lines lines) { return readBin(lines, 0); }, readBin);
    transformStrip(strip, plan.real.core, Direction::inverse, 1);
    // The transform leaves real and imaginary parts exchanged, so they are swapped back before
    // writing. Values beyond pairs belong to the doubled half of the line and are not written.
    for (ptrdiff_t m = 0; m < pairs; ++m)
      strip.writePair(2 * m, [=](Values<V> values) { return exchanged(values[m]); });
    // The odd last sample, number length - 1, stands alone in the real part after the swap.
    strip.write(2 * pairs, [=](Values<V> values) { return exchanged(values[pairs]).re; });
  }
};

template <class L>
void transformOneBlock(Direction direction, Images images) {
  for (int c = 0; c < L::written; ++c) {
    // The 8 x 8 routines work in place on contiguous floats, so each channel is gathered here
    // first. Reading all 64 values before writing lets source and destination coincide. Alpha is
    // skipped, as the loop ends at L::written.
    float block[8][8];
    const auto row = [&](int y) {
      return SideBySide<1>{images.first + images.down * y + 4 * c, Steps::both(4 * L::channels)};
    };
    for (int y = 0; y < 8; ++y)
      for (int x = 0; x < 8; ++x) block[y][x] = row(y).read(x);
    (direction == Direction::forward ? kuviDCT8x8Fwd_32f_C1I : kuviDCT8x8Inv_32f_C1I)(block[0]);
    for (int y = 0; y < 8; ++y)
      for (int x = 0; x < 8; ++x) row(y).write(x, block[y][x]);
  }
}

// Unless alpha lies between them, the channels are just more columns.
template <class L>
void transformColumns(Images images, ptrdiff_t width, const StripMemory& memory, const DctFlow& flow) {
  // With alpha in between, columns go in groups of the written channels, a whole pixel apart.
  // Otherwise every float is a column of its own: an image of 100 pixels with three channels has
  // 300 columns, 4 bytes apart.
  if constexpr (L::written < L::channels) {
    eachStrip(Columns<L::written>{{images.first, images.down}}, width, Steps::both(4 * L::channels), flow.room(),
              memory, flow);
  } else {
    eachStripOfOneChannel(Columns<4>{{images.first, images.down}}, width * L::channels, Steps::both(4), flow.room(),
                          memory, flow);
  }
}

template <class L>
kuvStatus transformImage(Direction direction, Images images, const DCT2DSpec* pSpec, uint8_t* pBuffer) {
  // This fixes which error is returned if several arguments are wrong. The inverse on four
  // channels reports a null buffer before it looks at the specification; the other forms leave the
  // buffer to checkImagesAndBuffer, after the test of the id.
  const bool bufferFirst = direction == Direction::inverse && L::channels == 4;
  if (kuvStatus error = bufferFirst ? pointers(pSpec, pBuffer) : pointers(pSpec)) return error;
  const DctSpec& spec = *reinterpret_cast<const DctSpec*>(specOnCacheLine(pSpec));
  // The directions have different ids, so a specification made for one is refused by the other
  // before its plans are used.
  if (spec.id != DctSpec::idOf(direction)) return kuvStatusSpecMismatch;
  if (kuvStatus error = checkImagesAndBuffer(images, pBuffer)) return error;

  // Has to come before the plans are used, since a specification for one block has no links to
  // them.
  if (isOneBlock(spec.width, spec.height)) {
    transformOneBlock<L>(direction, images);
    return kuvStatusOk;
  }
  const StripMemory memory(pBuffer, spec.workBytes);
  // The row pass brings the result into the destination, and the column pass then works there in
  // place. Both use the same work memory, one after the other.
  const DctFlow rows{*spec.rows, direction};
  eachStripOfRows<L>(images, spec.height, rows.room(), memory, rows);
  // An image of height 1 is finished after the rows: the orthonormal transform of a single value
  // is that value.
  if (spec.height > 1) transformColumns<L>(images.destination(), spec.width, memory, {*spec.columns, direction});
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi::fourier

using namespace kuvi;
using namespace kuvi::fourier;

#define KUVI_DCT(WAY, DIRECTION, LAYOUT)                                                                     \
  kuvStatus kuviDCT##WAY##_32f_##LAYOUT##R(const float* pSrc, int32_t srcStep, float* pDst, int32_t dstStep, \
                                           const DCT2DSpec* pSpec, uint8_t* pBuffer) {                       \
    return transformImage<LAYOUT>(Direction::DIRECTION, {pSrc, srcStep, pDst, dstStep}, pSpec, pBuffer);     \
  }
// clang-format off
KUVI_DCT(Fwd, forward, C1)  KUVI_DCT(Fwd, forward, C3)  KUVI_DCT(Fwd, forward, C4)  KUVI_DCT(Fwd, forward, AC4)
KUVI_DCT(Inv, inverse, C1)  KUVI_DCT(Inv, inverse, C3)  KUVI_DCT(Inv, inverse, C4)  KUVI_DCT(Inv, inverse, AC4)
// clang-format on
#undef KUVI_DCT
