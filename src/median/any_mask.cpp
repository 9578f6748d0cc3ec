// Medians under masks of any size. With a window in each lane, few values lose their extremes in turn, more are
// searched bit by bit; what remains goes window after window. All three give the same bits.
#include <cmath>

#include "frame/float_control.h"
#include "frame/unordered.h"
#include "median/kernels.h"
#include "median/select.h"

namespace kuvi::median {
namespace {

// --- Window after window

// An element as an integer of the same order, at any address. Floats keep the order that medianBitByBit gives them.
template <class T>
struct [[gnu::packed, gnu::may_alias]] Key {
  using Float = std::conditional_t<sizeof(T) == 8, int64_t, int32_t>;
  std::conditional_t<std::is_integral_v<T>, T, Float> bits;

  // From an element's bits to its key, and back: negative floats run the other way.
  Key turned() const {
    if constexpr (std::is_integral_v<T>) return *this;
    else return {bits < 0 ? bits ^ std::numeric_limits<Float>::max() : bits};
  }
  bool operator<(Key other) const { return bits < other.bits; }
};

template <class T>
void selectInScratch(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  Key<T>* const keys = reinterpret_cast<Key<T>*>(scratch);
  Key<T>* const middle = keys + windows.area() / 2;
  for (ptrdiff_t at = 0; at < count * windows.pixelBytes; at += sizeof(T)) {
    Key<T>* end = keys;
    windows.from(at).eachValue([&](const uint8_t* p) { *end++ = load<Key<T>>(p).turned(); });
    std::nth_element(keys, middle, end);
    store(dst + at, middle->turned());
  }
}

// Bytes: the histogram of one channel's window slides along the row, and the median walks from where it was.
void slideHistogram(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t*) {
  const ptrdiff_t channels = windows.pixelBytes, n = count * channels, half = windows.area() / 2;
  const ptrdiff_t entering = windows.rowBytes(1);
  const WindowRows rows = windows.rows;
  for (ptrdiff_t channel = 0; channel < channels; ++channel) {
    int32_t counts[256] = {};
    windows.from(channel).eachValue([&](const uint8_t* p) { ++counts[*p]; });
    int median = 0;
    ptrdiff_t below = 0;  // values below `median`
    for (ptrdiff_t i = channel;; i += channels) {
      while (below > half) below -= counts[--median];
      while (below + counts[median] <= half) below += counts[median++];
      dst[i] = static_cast<uint8_t>(median);
      if (i + channels >= n) break;
      for (ptrdiff_t y = 0; y < rows.height; ++y) {
        const uint8_t* p = rows.base + y * rows.step + i;  // in any order
        const int out = p[0], in = p[entering];
        --counts[out];
        ++counts[in];
        below += (in < median) - (out < median);
      }
    }
  }
}

template <class T>
constexpr Kernel oneByOne() {
  if constexpr (sizeof(T) == 1) return slideHistogram;
  else return selectInScratch<T>;
}

// --- A window in each lane

template <class T, bool Nans = false>
struct Dropping {
  // Its cost grows with the square of the area. Up to here it is the quickest.
  static constexpr int mostValues = sizeof(T) == 8 ? 400 : 25 * sizeof(T);
  static constexpr bool alsoInFewer = true;  // than four registers

  template <int K>
  static auto medians(const Windows& windows) {
    const auto medians = medianByDropping<Ordered, K, mostValues>(windows.area(), [&](auto f) {
      windows.eachValue([&](const uint8_t* p) { f(eachRegister(turned, load<Wide<Vec<Ordered>, K>>(p))); });
    });
    return eachRegister(turned, medians);
  }

 private:
  // Floats are sorted as their keys. For those of doubles the processor has no minimum, so NaNs become infinities.
  using Ordered = std::conditional_t<std::is_same_v<T, float>, int32_t, T>;
  static constexpr auto turned = [](Vec<Ordered> v) {
    if constexpr (std::is_same_v<T, float>) return v ^ (v >> 31 & INT32_MAX);
    else if constexpr (Nans) return v == v ? v : as<f64x2>((as<u64x2>(v) & uint64_t{1} << 63) | uint64_t{0x7FF} << 52);
    else return v;
  };
};

template <class T>
struct BitByBit {
  static constexpr bool alsoInFewer = false;

  template <int K>
  static auto medians(const Windows& windows) {
    return medianBitByBit<T, K>(windows.area(), [&](auto f) { windows.eachValue(f); });
  }
  // Of the windows in one register, whose values lie in slots, with room for three more.
  static Vec<T> ofSlots(Slot<Vec<T>>* slots, ptrdiff_t count) {
    constexpr uint32_t least = sizeof(T) == 1 ? 0x80808080 : sizeof(T) == 2 ? 0x80008000 : 0x80000000;
    std::fill_n(slots + count, 3, Slot<Vec<T>>{as<Vec<T>>(splat<u32x4>(least))});
    return medianBitByBit<T, 4, true>(count, [&](auto f) {
      for (ptrdiff_t i = 0; i < count; i += 4) f(reinterpret_cast<const uint8_t*>(slots + i));
    })[0];
  }
};

// In blocks of as many registers as the results fill, four at most. The last one overlaps the one before it.
template <class T, class Method>
[[gnu::noinline]] void inBlocks(const Windows& windows, ptrdiff_t bytes, uint8_t* dst) {
  const auto inBlocksOf = [&]<int K>() {
    for (ptrdiff_t next = 0; next < bytes; next += 16 * K) {
      const ptrdiff_t at = std::min(next, bytes - 16 * K);
      store(dst + at, Method::template medians<K>(windows.from(at)));
    }
  };
  if (bytes >= 64) inBlocksOf.template operator()<4>();
  else if (bytes >= 32) inBlocksOf.template operator()<2>();
  else inBlocksOf.template operator()<1>();
}

// At most 16 bytes of results. Their windows are gathered first: fewer can't be read where they lie, and one register
// of them is searched bit by bit in an order of its own.
template <class T, class Method>
[[gnu::noinline]] void inOneRegister(const Windows& windows, ptrdiff_t bytes, uint8_t* dst) {
  using V = Vec<T>;
  uint8_t memory[16 * (mostSlots<T> + 3)], results[16];
  Slot<V>* const slots = reinterpret_cast<Slot<V>*>(memory);
  Slot<V>* end = slots;
  if (bytes == 16) windows.eachValue([&](const uint8_t* p) { *end++ = {load<V>(p)}; });
  else windows.eachValue([&](const uint8_t* p) { *end++ = {as<V>(loadFew(p, bytes))}; });
  if constexpr (Method::alsoInFewer) inBlocks<T, Method>({{memory, 0, 1}, windows.area(), 16}, 16, results);
  else store(results, Method::ofSlots(slots, windows.area()));
  std::memcpy(dst, results, bytes);
}

template <class T, class Method>
void inLanes(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  const ptrdiff_t bytes = count * windows.pixelBytes, rest = bytes % 64;
  const bool tooLarge = windows.area() > mostSlots<T>;
  // One float is selected sooner than a register of them, and a histogram of a few bytes is quicker, too.
  const ptrdiff_t few = sizeof(T) == 2 ? 0 : std::max<ptrdiff_t>(sizeof(T), 4);
  if (bytes <= few || (tooLarge && bytes < 16)) return oneByOne<T>()(windows, count, dst, scratch);

  // Four registers keep a processor busy. What they leave goes into as few as hold it, unless that saves nothing.
  const bool fill = rest > 32 || windows.area() <= 25;
  const ptrdiff_t inFours = bytes > 64 && fill ? bytes : bytes - rest;
  if (inFours > 0) inBlocks<T, Method>(windows, inFours, dst);
  if (inFours == bytes) return;
  if (bytes >= 16 && (Method::alsoInFewer || tooLarge)) {
    const ptrdiff_t at = std::min(inFours, bytes - (bytes >= 32 && rest > 16 ? 32 : 16));
    return inBlocks<T, Method>(windows.from(at), bytes - at, dst + at);
  }
  for (ptrdiff_t next = inFours; next < bytes; next += 16) {
    const ptrdiff_t at = std::max(std::min(next, bytes - 16), ptrdiff_t{0});
    inOneRegister<T, Method>(windows.from(at), std::min(bytes, ptrdiff_t{16}), dst + at);
  }
}

// In lanes, comparisons give doubles the order of their keys, apart from zeros and NaNs.
[[gnu::noinline]] void doublesInLanes(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  Unordered<double> seen;
  for (ptrdiff_t y = 0; y < windows.rows.height; ++y)
    seen.look(windows.rows[y], windows.rowBytes(count) / sizeof(double));
  (seen.nan() ? inLanes<double, Dropping<double, true>> : inLanes<double, Dropping<double>>)(windows, count, dst,
                                                                                             scratch);
  if (!seen.nan() && !seen.bothZeros()) return;

  for (ptrdiff_t at = 0; at < count * ptrdiff_t{sizeof(double)}; at += sizeof(double)) {
    const double median = load<double>(dst + at);
    if (median == 0) {
      // All negative values and -0 come before +0.
      ptrdiff_t before = 0;
      windows.from(at).eachValue([&](const uint8_t* p) { before += load<uint64_t>(p) >> 63; });
      store(dst + at, before > windows.area() / 2 ? -0.0 : 0.0);
    } else if (std::isinf(median)) {
      selectInScratch<double>(windows.from(at), 1, dst + at, scratch);
    }
  }
}

// They have it only while subnormals are not zeros.
void doublesInAnyMode(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  const FloatControl subnormalsCount(0, denormalsAreZero, denormalsAreZero);
  doublesInLanes(windows, count, dst, scratch);
}

}  // namespace

template <class T>
Kernel kernelFor(Size mask, int channels) {
  if (hasNetwork(mask)) return networkKernel<T>(mask, channels);
  const ptrdiff_t area = mask.width * mask.height;
  if constexpr (std::is_same_v<T, double>) {
    if (area <= Dropping<T>::mostValues) return doublesInAnyMode;
  } else {
    if (area <= Dropping<T>::mostValues) return inLanes<T, Dropping<T>>;
    if (area <= mostValuesBitByBit<T>) return inLanes<T, BitByBit<T>>;
  }
  return oneByOne<T>();
}
template Kernel kernelFor<uint8_t>(Size, int);
template Kernel kernelFor<uint16_t>(Size, int);
template Kernel kernelFor<int16_t>(Size, int);
template Kernel kernelFor<float>(Size, int);
template Kernel kernelFor<double>(Size, int);

template <class V>
V medianOfSlots(Slot<V>* slots, ptrdiff_t count) {
  if constexpr (std::is_arithmetic_v<V>) {
    uint8_t* const memory = reinterpret_cast<uint8_t*>(slots);
    V median;
    selectInScratch<V>({{memory, 0, 1}, count, sizeof(V)}, 1, reinterpret_cast<uint8_t*>(&median), memory);
    return median;
  } else {
    using T = std::remove_cvref_t<decltype(V{}[0])>;
    if (count == 25) return medianOfLanes(load<Wide<V, 25>>(slots));
    if (count == 27) return medianOfLanes(load<Wide<V, 27>>(slots));
    if constexpr (sizeof(T) == 4) {
      if (count > Dropping<T>::mostValues) return BitByBit<T>::ofSlots(slots, count);
    }
    return medianByDropping<T, 1, Dropping<T>::mostValues>(count, [&](auto f) {
      for (ptrdiff_t i = 0; i < count; ++i) f(Wide<V, 1>{slots[i].value});
    })[0];
  }
}
template float medianOfSlots(Slot<float>*, ptrdiff_t);
template double medianOfSlots(Slot<double>*, ptrdiff_t);
template f32x4 medianOfSlots(Slot<f32x4>*, ptrdiff_t);
template f64x2 medianOfSlots(Slot<f64x2>*, ptrdiff_t);

}  // namespace kuvi::median
