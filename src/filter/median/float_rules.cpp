// The comparisons that decide the median of a window with a NaN or with both zeros. Every operand's place matters:
// a comparison with a NaN is false, and so is one of +0 with -0.
#include "filter/median/float_rules.h"

#include <cmath>
#include <functional>

#include "filter/rank/unordered.h"

namespace kuvi::median {
namespace {

float smaller(float a, float b) { return a < b ? a : b; }
float larger(float a, float b) { return a > b ? a : b; }

// The values of a window in row order.
template <int N>
std::array<float, N> valuesOf(const Windows& window) {
  std::array<float, N> values{};
  float* next = values.data();
  window.eachInOrder([&](const uint8_t* p) { *next++ = load<float>(p); });
  return values;
}

// The same for any mask, in scratch memory.
struct [[gnu::packed, gnu::may_alias]] Slot {
  float value;
};
Slot* gather(const Windows& window, uint8_t* scratch) {
  Slot* const slots = reinterpret_cast<Slot*>(scratch);
  Slot* next = slots;
  window.eachInOrder([&](const uint8_t* p) { *next++ = load<Slot>(p); });
  return slots;
}

// --- One channel

struct Pair {
  float low, high;
};
Pair ordered(float p, float q) { return p >= q ? Pair{q, p} : Pair{p, q}; }

float clampThird(const Windows& window, ptrdiff_t, uint8_t*) {
  const auto v = valuesOf<3>(window);
  const Pair pair = ordered(v[1], v[0]);
  return smaller(larger(v[2], pair.low), pair.high);
}

float clampFifth(const Windows& window, ptrdiff_t, uint8_t*) {
  const auto v = valuesOf<5>(window);
  const Pair later = ordered(v[3], v[2]), earlier = ordered(v[1], v[0]);
  const float a = larger(later.low, earlier.low), b = smaller(later.high, earlier.high);
  return smaller(larger(b, a), larger(v[4], smaller(a, b)));
}

// Each sweep takes the least value out of the list. The fifth one's is the median of nine.
float sweepOutLeast(const Windows& window, ptrdiff_t, uint8_t*) {
  auto v = valuesOf<9>(window);
  float least = 0;
  for (int length = 9; length >= 5; --length) {
    least = v[0];
    for (int k = 1; k < length; ++k) {
      v[k - 1] = larger(v[k], least);
      least = smaller(least, v[k]);
    }
  }
  return least;
}

// Small values move to the end, past their neighbours, until the middle place is settled.
float bubble(const Windows& window, ptrdiff_t, uint8_t* scratch) {
  const ptrdiff_t middle = window.area() / 2;
  // Without a NaN this is a stable sort, and the middle value one of the zeros.
  bool nan = false;
  ptrdiff_t above = 0;
  window.eachInOrder([&](const uint8_t* p) {
    const float value = load<float>(p);
    nan |= std::isnan(value);
    above += value > 0;
  });
  if (!nan) {
    float result = 0;
    ptrdiff_t place = middle - above;
    window.eachInOrder([&](const uint8_t* p) {
      const float value = load<float>(p);
      if (value == 0 && place-- == 0) result = value;
    });
    return result;
  }
  Slot* const v = gather(window, scratch);
  for (ptrdiff_t last = window.area() - 1; last >= middle; --last)
    for (ptrdiff_t k = 0; k < last; ++k)
      if (v[k + 1].value > v[k].value) std::swap(v[k], v[k + 1]);
  return v[middle].value;
}

float bubble5x5(const Windows& window, ptrdiff_t x, uint8_t*) {
  uint8_t scratch[25 * sizeof(float)];
  return bubble(window, x, scratch);
}

// --- Three and four channels

// A few values, from which the extremes are taken one at a time.
struct List {
  std::array<float, 5> v{};
  int length = 0;

  void add(float value) { v[length++] = value; }
  float takeLargest() { return take(std::greater<float>()); }
  float takeSmallest() { return take(std::less<float>()); }
  float largest() const { return fold(larger); }
  float smallest() const { return fold(smaller); }

  // Each largest value stays in the place that its list gave up.
  void sort() {
    List rest = *this;
    while (rest.length > 1) rest.takeLargest();
    v = rest.v;
  }

 private:
  // The best of the others changes places with the last value if it beats that. Then the last place leaves the list.
  template <class Beats>
  float take(Beats beats) {
    const int last = --length;
    int best = last == 1 || beats(v[0], v[1]) ? 0 : 1;
    for (int k = 2; k < last; ++k)
      if (beats(v[k], v[best])) best = k;
    if (beats(v[best], v[last])) std::swap(v[best], v[last]);
    return v[last];
  }
  float fold(float (*pick)(float, float)) const {
    float result = pick(v[0], v[1]);
    for (int k = 2; k < length; ++k) result = pick(v[k], result);
    return result;
  }
};

List listOf(const Windows& line) {
  List list;
  line.eachInOrder([&](const uint8_t* p) { list.add(load<float>(p)); });
  return list;
}

float dropLargestOfThree(const Windows& window, ptrdiff_t, uint8_t*) {
  List list = listOf(window);
  list.takeLargest();
  return list.largest();
}

float sortFive(const Windows& window, ptrdiff_t, uint8_t*) {
  List list = listOf(window);
  list.sort();
  return list.v[2];
}

// For each rank, its values in the sorted columns of a square window. The columns stand as in a ring that was filled
// from the row's first window on.
template <int Side>
std::array<List, Side> ranksOf(const Windows& window, ptrdiff_t x) {
  std::array<List, Side> ranks;
  for (int slot = 0; slot < Side; ++slot) {
    Windows line = window.from((slot + Side - x % Side) % Side * window.pixelBytes);
    line.width = 1;
    List column = listOf(line);
    column.sort();
    for (int rank = 0; rank < Side; ++rank) ranks[rank].add(column.v[rank]);
  }
  return ranks;
}

float sortColumns3x3(const Windows& window, ptrdiff_t x, uint8_t*) {
  const auto ranks = ranksOf<3>(window, x);
  const auto middleOf = [](float a, float b, float c) { return larger(smaller(b, a), smaller(c, larger(a, b))); };
  return middleOf(ranks[0].largest(), middleOf(ranks[1].v[0], ranks[1].v[1], ranks[1].v[2]), ranks[2].smallest());
}

// As medianOfSortedColumns in networks.cpp: from the diagonal, and the values before and behind it.
float sortColumns5x5(const Windows& window, ptrdiff_t x, uint8_t*) {
  auto ranks = ranksOf<5>(window, x);
  List before, diagonal, behind;
  diagonal.add(ranks[0].takeLargest());
  before.add(ranks[0].largest());

  behind.add(ranks[1].takeLargest());
  diagonal.add(ranks[1].takeLargest());
  before.add(ranks[1].largest());

  ranks[2].takeSmallest();
  for (int rank = 2; rank < 5; ++rank) {
    if (rank < 4) before.add(ranks[rank].takeSmallest());
    diagonal.add(ranks[rank].takeSmallest());
    behind.add(ranks[rank].smallest());
  }

  diagonal.takeLargest();
  diagonal.takeLargest();
  const float low = before.largest(), middle = diagonal.largest(), high = behind.smallest();
  const float raised = larger(low, middle);
  return raised > high ? larger(high, smaller(middle, low)) : raised;
}

// Place after place gets the least of the values behind it, until the middle place is settled.
float exchange(const Windows& window, ptrdiff_t, uint8_t* scratch) {
  Slot* const v = gather(window, scratch);
  const ptrdiff_t count = window.area();
  for (ptrdiff_t place = 0; place <= count / 2; ++place)
    for (ptrdiff_t k = place + 1; k < count; ++k)
      if (v[place].value > v[k].value) std::swap(v[place], v[k]);
  return v[count / 2].value;
}

// --- Which windows need a rule

bool holdsUnordered(const Windows& windows, ptrdiff_t count, ptrdiff_t y) {
  return holdsNanOrNegativeZero(windows.rows[y], windows.rowBytes(count) / sizeof(float));
}

bool needsRule(const Windows& window, float median) {
  bool nan = false, positiveZero = false, negativeZero = false;
  window.eachInOrder([&](const uint8_t* p) {
    nan |= std::isnan(load<float>(p));
    positiveZero |= load<uint32_t>(p) == 0;
    negativeZero |= load<uint32_t>(p) == 0x80000000;
  });
  return nan || (median == 0 && positiveZero && negativeZero);
}

}  // namespace

Rule oneChannelRule(Size mask) {
  if (!hasNetwork(mask)) return bubble;
  const ptrdiff_t area = mask.width * mask.height;
  return area == 3 ? clampThird : area == 5 ? clampFifth : area == 9 ? sweepOutLeast : bubble5x5;
}

Rule colourRule(Size mask) {
  if (!hasNetwork(mask)) return exchange;
  const ptrdiff_t area = mask.width * mask.height;
  return area == 3 ? dropLargestOfThree : area == 5 ? sortFive : area == 9 ? sortColumns3x3 : sortColumns5x5;
}

void RuleCheck::correct(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  // Each source row is looked at when it enters the windows.
  const ptrdiff_t height = windows.rows.height, pixelBytes = windows.pixelBytes;
  for (ptrdiff_t y = begun ? height - 1 : 0; y < height; ++y)
    if (holdsUnordered(windows, count, y)) rowsToCheck = y + 1;
  begun = true;
  if (rowsToCheck == 0) return;
  --rowsToCheck;

  // Then short pieces are, and only then single windows.
  eachPiece(count, 48, [&](ptrdiff_t x, ptrdiff_t pixels) {
    uint32_t nan = 0, plus = 0, minus = 0;
    for (ptrdiff_t y = 0; y < height; ++y) {
      const uint8_t* const row = windows.from(x * pixelBytes).rows[y];
      const ptrdiff_t n = windows.rowBytes(pixels) / sizeof(float);
      for (ptrdiff_t i = 0; i < n; ++i) {
        const uint32_t bits = load<uint32_t>(row + 4 * i);
        nan |= -uint32_t(static_cast<int32_t>(bits & 0x7FFFFFFF) > 0x7F800000);
        plus |= -uint32_t(bits == 0);
        minus |= -uint32_t(bits == 0x80000000);
      }
    }
    if (!nan && !(plus && minus)) return;
    for (ptrdiff_t at = x * pixelBytes; at < (x + pixels) * pixelBytes; at += sizeof(float)) {
      const float median = load<float>(dst + at);
      if (!nan && median != 0) continue;
      const Windows window = windows.from(at);
      if (needsRule(window, median)) store(dst + at, rule(window, at / pixelBytes, scratch));
    }
  });
}

}  // namespace kuvi::median
