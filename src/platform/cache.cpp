// The processor is asked itself, which is the same on every system.
#include "platform/cache.h"

#include <cpuid.h>

#include <algorithm>

namespace kuvi {
namespace {

// Of the caches that a leaf of `cpuid` lists one by one.
ptrdiff_t largestListed(unsigned leaf) {
  ptrdiff_t largest = 0;
  unsigned kind, shape, sets, unused;
  for (unsigned i = 0; i < 16 && __get_cpuid_count(leaf, i, &kind, &shape, &sets, &unused) && (kind & 31); ++i) {
    const ptrdiff_t ways = (shape >> 22) + 1, partitions = (shape >> 12 & 0x3FF) + 1, line = (shape & 0xFFF) + 1;
    largest = std::max(largest, ways * partitions * line * (ptrdiff_t{sets} + 1));
  }
  return largest;
}

// From the older leaf, which has the second level in units of 1 KB and the third in units of 512 KB. Virtual machines
// often offer no other. It adds up the third levels of all dies of a processor, hundreds of MB, though a core reaches
// only that of its own die: so no more is believed than a die usually has.
ptrdiff_t largestSummarised() {
  constexpr ptrdiff_t ofOneDie = 32 << 20;
  unsigned unused, second, third;
  if (!__get_cpuid(0x80000006, &unused, &unused, &second, &third)) return 0;
  return std::max(ptrdiff_t{second >> 16} << 10, std::min(ptrdiff_t{third >> 18} << 19, ofOneDie));
}

}  // namespace

// Makers differ in the leaf. The answer is remembered, since a virtual machine takes microseconds over each question.
ptrdiff_t largestCacheBytes() {
  static const ptrdiff_t bytes = [] {
    const ptrdiff_t listed = std::max(largestListed(4), largestListed(0x8000001D));
    return listed > 0 ? listed : largestSummarised();
  }();
  return bytes;
}

}  // namespace kuvi
