// The formulas of the size queries.
#include "fourier/sizes.h"

#include "fourier/lengths.h"

namespace kuvi::fourier {
namespace {

// Rounds each part to whole cache lines before adding, so that parts laid end to end keep their
// alignment.
void add(Sizes& total, Sizes more) {
  total.spec += wholeLines(more.spec);
  total.init += wholeLines(more.init);
  total.work += wholeLines(more.work);
}

// --- Powers of two: the tables and the work of a complex line.

// From order 18 on, as if the line were cut into 16 or 256 rows, and these again until they are shorter.
Sizes ofLevels(int order) {
  if (order <= 17) return {(int64_t{8} << order) + 64, 0, int64_t{8} << order};
  // Orders 18 and 19 drop by 4 and higher ones by 8 until 17 or less is reached: 28 goes to 20 and
  // then to 12.
  const int rowBits = order < 20 ? 4 : 8;
  const Sizes row = ofLevels(order - rowBits);
  // The work is a maximum, not a sum. For order 20, the row of order 12 needs 32768 bytes and 512
  // << 8 is 131072, which wins.
  return {row.spec + (int64_t{4} << order), 0, std::max(row.work, int64_t{512} << rowBits)};
}

Sizes ofComplexOrder(int order) {
  // Real lines of orders 5 and 6 arrive here with cores of 4 and 5.
  if (order <= 5) return {};
  Sizes sizes = ofLevels(order);
  sizes.spec += order <= 18 ? (1 << order) + 64 : (1 << (order - 10)) + 4160;
  return sizes;
}

// --- Other lengths.

Sizes ofStages(int64_t length, const Radices& radices) {
  // Two stages of 4 at the beginning count as one leaf of 16.
  const int leafStages = orderOf(length) >= 4 && radices.radix[0] == 4 ? 2 : 1;
  int64_t spec = 0, size = length, blocks = 1, widest = 0;
  int lastPrime = 0;
  const auto addRoots = [&](int radix, int lanes) {
    if (radix < firstLargePrime) return;
    // Neighbouring stages of one large prime count its roots once: two of 17 add 16 * 17 = 272
    // bytes, rounded up, a single time.
    if (radix != lastPrime) spec += wholeLines(16 * radix);
    lastPrime = radix;
    widest = std::max<int64_t>(widest, radix * lanes);
  };
  // Runs from the last stage down, so size is the length that stage i produces. Radices 3, 5, 7
  // add 8 * 105 and then 8 * 15 bytes, each rounded up.
  for (int i = radices.count - 1; i >= leafStages; --i) {
    const int radix = radices.radix[i];
    addRoots(radix, length % 4 == 0 ? 4 : 1);
    spec += wholeLines(8 * size);
    // The test needs size before its division below. A stage longer than 2000 restarts the count,
    // so only the shorter ones after it multiply.
    if (i > leafStages) blocks = size > 2000 ? 1 : blocks * radix;
    size /= radix;
  }
  addRoots(radices.radix[0], 1);
  return {spec + wholeLines(4 * blocks), 0, 8 * (length + widest) + 128};
}

Sizes ofChirp(int64_t length) {
  const int64_t padded = convolutionLength(length);
  Sizes convolution;
  dftSizes(Data::complex, padded, convolution);
  const int64_t work = wholeLines(8 * padded + convolution.work + 64);
  // The local work already includes convolution.work, which the last field adds again. Merging the
  // two would change a reported number.
  return {wholeLines(8 * length) + wholeLines(8 * padded) + convolution.spec,
          wholeLines(2 * length) + convolution.init + work, convolution.work + work};
}

}  // namespace

kuvStatus fftSizes(Data data, int order, Sizes& sizes) {
  if (order < 0) return kuvStatusBadOrder;
  const int core = data == Data::real ? order - 1 : order;
  if (core > largestOrder) return kuvStatusBadOrder;
  // This also catches real order 0, whose core is -1, before anything is shifted by it.
  if (order <= (data == Data::real ? 4 : 5)) {
    sizes = {208, 0, 0};
    return kuvStatusOk;
  }
  const int64_t length = int64_t{1} << order;
  sizes = ofComplexOrder(core);
  if (data == Data::real) sizes.spec += 2 * (order >= 19 ? (length >> 9) + 8192 : 2 * length);
  sizes.spec += 256;
  sizes.init = order >= 11 ? length + 128 : 0;
  // Zero stays zero, so a line without work asks for no margin either.
  sizes.work += sizes.work > 0 ? 64 : 0;
  return kuvStatusOk;
}

kuvStatus dftSizes(Data data, int64_t length, Sizes& sizes) {
  Sizes total{768, 0, 0};
  if (length > 16 && isPowerOfTwo(length)) {
    Sizes fft;
    if (kuvStatus error = fftSizes(data, orderOf(length), fft)) return error;
    add(total, fft);
  } else if (length > 16) {
    // Powers of two took the branch above, where largestOrder is the limit.
    if (length >= 1 << 27) return kuvStatusBadSize;
    const bool halved = data == Data::real && length % 2 == 0;
    const int64_t core = halved ? length / 2 : length;
    add(total, {halved ? 2 * wholeLines(8 * ((length + 3) / 4)) : 0, 8 * length, 0});
    if (core > 16) {
      const Radices radices = radicesOf(core);
      // This check has to come before ofChirp, which returns sizes and cannot report an error.
      if (radices.count == 0 && core >= 1 << 26) return kuvStatusBadSize;
      if (radices.count == 0) add(total, ofChirp(core));
      else if (radices.count == 1) add(total, {16 * core, 0, (data == Data::real ? 4 : 8) * length});
      else add(total, ofStages(core, radices));
    }
  }
  sizes = withMargins(total);
  return kuvStatusOk;
}

kuvStatus dctSizes(int64_t length, Sizes& sizes) {
  if (isPowerOfTwo(length) && length <= 8) {
    sizes = {160, 0, 0};
    return kuvStatusOk;
  }
  if (length >= 1 << (isPowerOfTwo(length) ? 28 : 25)) return kuvStatusBadSize;
  if (isPowerOfTwo(length)) {
    // The limits above keep the order within 4 to 27, so the status needs no check.
    fftSizes(Data::real, orderOf(length), sizes);
    sizes.spec += 4 * length;
    sizes.work += 4 * length;
  } else if (length < shortestDctByChirp) {
    sizes = {16 * length, 0, 4 * length};
  } else {
    // Length 1000 has core 500, and 2 * 500 - 1 = 999 is padded to 1024.
    const int64_t core = length % 2 == 0 ? length / 2 : length, padded = powerOfTwoFrom(2 * core - 1);
    fftSizes(Data::complex, orderOf(padded), sizes);
    sizes = {sizes.spec + 8 * (3 * core + padded), std::max(sizes.init, sizes.work), sizes.work + 8 * padded};
  }
  // For length 16 the sizes so far are 272, 0 and 64, which become 464, 0 and 128.
  sizes = {sizes.spec + 192, sizes.init > 0 ? sizes.init + 64 : 0, sizes.work + 64};
  return kuvStatusOk;
}

}  // namespace kuvi::fourier
