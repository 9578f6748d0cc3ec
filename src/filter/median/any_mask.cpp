// Medians under masks of any size: bit by bit in all lanes where that is possible, otherwise window after window.
#include "filter/median/kernels.h"
#include "filter/median/select.h"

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

// --- Bit by bit

// A row of at least K registers; the last ones overlap those before them.
template <class T, int K>
void searchBlocks(const Windows& windows, ptrdiff_t bytes, uint8_t* dst) {
  for (ptrdiff_t next = 0; next < bytes; next += 16 * K) {
    const ptrdiff_t at = std::min(next, bytes - 16 * K);
    const Windows block = windows.from(at);
    store(dst + at, medianBitByBit<T, K>(block.area(), [&](auto f) { block.eachValue(f); }));
  }
}

template <class T>
void searchBits(const Windows& windows, ptrdiff_t count, uint8_t* dst, uint8_t* scratch) {
  const ptrdiff_t bytes = count * windows.pixelBytes;
  if (bytes >= 64) searchBlocks<T, 4>(windows, bytes, dst);
  else if (bytes >= 16) searchBlocks<T, 1>(windows, bytes, dst);
  else oneByOne<T>()(windows, count, dst, scratch);
}

}  // namespace

template <class T>
Kernel kernelFor(Size mask, int channels) {
  if (hasNetwork(mask)) return networkKernel<T>(mask, channels);
  if constexpr (sizeof(T) <= 4) {
    if (mask.width * mask.height <= mostValuesBitByBit<T>) return searchBits<T>;
  }
  return oneByOne<T>();
}
template Kernel kernelFor<uint8_t>(Size, int);
template Kernel kernelFor<uint16_t>(Size, int);
template Kernel kernelFor<int16_t>(Size, int);
template Kernel kernelFor<float>(Size, int);
template Kernel kernelFor<double>(Size, int);

}  // namespace kuvi::median
