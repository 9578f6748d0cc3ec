// The stages of each length. Their order decides the last bits of a result, and callers have come to rely on it.
#include "fourier/lengths.h"

#include <algorithm>

namespace kuvi::fourier {
namespace {

// As few stages of 4 as leave the rest to stages of 8, but at least the leaf.
Radices radicesOfPowerOfTwo(int order) {
  int fours = 1;
  while ((order - 2 * fours) % 3 != 0) ++fours;
  Radices radices;
  radices.add(4, fours);
  radices.add(8, (order - 2 * fours) / 3);
  return radices;
}

// The prime factors of an odd number, from the largest down; none if they are beyond the butterflies.
Radices primesOf(int64_t odd, int largest) {
  Radices primes;
  for (int d = 3; d <= 47; d += 2)
    for (; odd % d == 0; odd /= d) primes.add(d);
  if (odd > largest) return {};
  if (odd > 1) primes.add(static_cast<int>(odd));
  std::reverse(primes.radix, primes.radix + primes.count);
  return primes;
}

}  // namespace

Radices radicesOf(int64_t length) {
  int twos = orderOf(length);
  if (isPowerOfTwo(length)) return radicesOfPowerOfTwo(twos);
  Radices primes = primesOf(length >> twos, twos >= 2 ? 149 : 47);
  if (twos == 0 || primes.count == 0) return primes;

  // An even length begins with a leaf of 2, 6, 4, 8 or twice 4, and ends with its largest prime.
  Radices radices;
  if (twos == 1 && primes.radix[primes.count - 1] == 3) {
    radices.add(6);
    --primes.count;
  } else if (twos <= 2) {
    radices.add(1 << twos);
  } else if (twos % 2 == 1) {
    radices.add(8);
  } else {
    radices.add(4, 2);
  }
  for (int i = 1; i < primes.count; ++i) radices.add(primes.radix[i]);
  radices.add(4, std::max(twos - 3, 0) / 2);
  radices.add(primes.radix[0]);
  return radices;
}

// Up to 8192 there are five lengths to an octave, then only powers of two.
int64_t convolutionLength(int64_t length) {
  const int64_t least = std::max<int64_t>(2 * length - 1, 128), octave = powerOfTwoFrom(least);
  if (octave <= 8192)
    for (int thirtySeconds : {18, 20, 24, 25})
      if (octave / 32 * thirtySeconds >= least) return octave / 32 * thirtySeconds;
  return octave;
}

}  // namespace kuvi::fourier
