// The walk that nearly every operation stands on: an image computed from others, block by block.
//
//   mapImage(roiSize, op, Target<T, C3>(pDst, dstStep), Source<T>(pSrc, srcStep), Constant<T, C3>(pValue));
//
// `op` gets one block of every source and returns the target's block: a register where the elements of that image fill
// one, a Wide where they are larger than the smallest elements of the call. It knows no image, no row end and no
// layout. In place is the same call with the source's pointer and step equal to the target's.
#pragma once

#include <algorithm>
#include <array>
#include <utility>

#include "frame/image.h"

namespace kuvi {

// Blocks of 3 channels line up with pixels again after three blocks, all others after one. (Two doubles are half a
// pixel of four channels: constants and masks need longer blocks there.)
template <class L>
constexpr int phases = L::channels == 3 ? 3 : 1;
template <class L, int N>
constexpr bool linesUp = L::channels == 3 || N % L::channels == 0;

// The first `bytes` bytes at p over and over, in K registers; they are fewer than these hold.
template <int K>
[[gnu::noinline]] Lanes<uint8_t, 16 * K> repeated(const uint8_t* p, ptrdiff_t bytes) {
  // Where the lanes of a register come from: the n bytes of another, in turns; or bytes that move up or down.
  static constexpr auto turns = [] {
    std::array<std::array<uint8_t, 32>, 17> index{};
    for (int n = 1; n <= 16; ++n)
      for (int k = 0; k < 32; ++k) index[n][k] = k % n;
    return index;
  }();
  static constexpr auto moved = [] {
    std::array<uint8_t, 48> index{};
    for (int k = 0; k < 48; ++k) index[k] = k < 16 || k > 31 ? 0x80 : k - 16;
    return index;
  }();
  Lanes<uint8_t, 16 * K> v;
  const auto set = [&](int k, u8x16 r) {
    if constexpr (K == 1) v = r;
    else v[k] = r;
  };
  if (K == 1 || bytes < 16) {
    const u8x16 few = loadFew(p, bytes);
    ptrdiff_t from = 0;
    for (int k = 0; k < K; ++k) {
      set(k, shuffle(few, load<u8x16>(turns[bytes].data() + from)));
      if (k + 1 < K) from = (from + 16) % bytes;
    }
  } else {
    ptrdiff_t from = 0;
    for (int k = 0; k < K; ++k) {
      const ptrdiff_t left = bytes - from;
      if (left >= 16) set(k, load<u8x16>(p + from));
      else
        set(k, shuffle(load<u8x16>(p + bytes - 16), load<u8x16>(moved.data() + 32 - left)) |
                   shuffle(load<u8x16>(p), load<u8x16>(moved.data() + 16 - left)));
      from += 16;
      if (from >= bytes) from -= bytes;
    }
  }
  return v;
}

// The first `bytes` bytes of K registers; they are fewer than these hold.
template <int K>
[[gnu::noinline]] void storeFirst(uint8_t* p, ptrdiff_t bytes, Lanes<uint8_t, 16 * K> v) {
  if constexpr (K == 1) storeFew(p, bytes, v);
  else
    for (int k = 0; k < K; ++k, bytes -= 16) {
      if (bytes < 16) {
        if (bytes > 0) storeFew(p + 16 * k, bytes, v[k]);
        return;
      }
      store(p + 16 * k, v[k]);
    }
}

// --- One row of an image, read and written in blocks of N elements. `i` is the block's first element; `phase` is the
// same counted from the last place where blocks and pixels line up.
template <class T>
struct RowReader {
  using Element = T;
  static constexpr int period = 1;
  const uint8_t* p;

  template <int N>
  Lanes<T, N> load(ptrdiff_t i, ptrdiff_t) const {
    return kuvi::load<Lanes<T, N>>(p + i * sizeof(T));
  }
  // A row shorter than a block, repeated until it fills one, so that every lane holds a real element.
  template <int N>
  Lanes<T, N> loadShort(ptrdiff_t n) const {
    return as<Vec<T>>(repeated<N * sizeof(T) / 16>(p, n * sizeof(T)));
  }
};

template <class T, class L>
struct RowWriter {
  using Element = T;
  static constexpr bool masked = L::written < L::channels;
  static constexpr int period = masked ? phases<L> : 1;
  uint8_t* p;

  // A block with what stays of the image in it.
  template <int N>
  Lanes<T, N> completed(ptrdiff_t i, ptrdiff_t phase, const Lanes<T, N>& v) const {
    if constexpr (masked) return select(mask<N>(phase), v, kuvi::load<Lanes<T, N>>(p + i * sizeof(T)));
    else return v;
  }
  template <int N>
  void store(ptrdiff_t i, ptrdiff_t phase, const Lanes<T, N>& v) const {
    kuvi::store(p + i * sizeof(T), completed<N>(i, phase, v));
  }
  template <int N>
  void storeShort(ptrdiff_t n, Lanes<T, N> v) const {
    if constexpr (masked) v = select(mask<N>(0), v, RowReader<T>{p}.template loadShort<N>(n));
    storeFirst<N * sizeof(T) / 16>(p, n * sizeof(T), as<u8x16>(v));
  }

 private:
  template <int N>
  static constexpr auto maskBytes = [] {
    std::array<uint8_t, (period + 1) * N * sizeof(T)> bytes{};
    for (size_t k = 0; k < bytes.size(); ++k) bytes[k] = k / sizeof(T) % L::channels < L::written ? 0xFF : 0;
    return bytes;
  }();
  template <int N>
  static Lanes<Pixel<sizeof(T)>, N> mask(ptrdiff_t phase) {
    static_assert(linesUp<L, N>);
    return kuvi::load<Lanes<Pixel<sizeof(T)>, N>>(maskBytes<N>.data() + phase * sizeof(T));
  }
};

// One value per written channel, taken when the call begins: the caller may point into the image that changes.
// N is the block length of the call, which differs from the default only where elements of several sizes meet.
template <class T, class L = C1, int N = 16 / sizeof(T)>
class Constant {
 public:
  using Element = T;
  static constexpr int period = phases<L>;

  static_assert(linesUp<L, N>);

  explicit Constant(const T* value) {
    uint8_t pixel[L::channels * sizeof(T)] = {};
    std::memcpy(pixel, value, L::written * sizeof(T));
    for (size_t k = 0; k < sizeof pattern; ++k) pattern[k] = pixel[k % sizeof pixel];
  }

  bool joined(ptrdiff_t) const { return true; }
  const Constant& row(ptrdiff_t) const { return *this; }

  template <int M>
  Lanes<T, N> load(ptrdiff_t, ptrdiff_t phase) const {
    static_assert(M == N, "a constant's blocks are as long as the call's");
    return kuvi::load<Lanes<T, N>>(pattern + phase * sizeof(T));
  }
  template <int M>
  Lanes<T, N> loadShort(ptrdiff_t) const {
    return load<M>(0, 0);
  }

 private:
  alignas(16) uint8_t pattern[(period + 1) * N * sizeof(T)];
};

// Elements in a block: the smallest ones of the call fill a register.
template <class... T>
constexpr int blockLength = 16 / std::min({sizeof(T)...});

// Marks an operation of few instructions: mapImage(roiSize, Light{op}, ...) computes more blocks a turn. Processors
// fetch instructions in lines of 64 bytes, and some take twice as long over a loop that happens to lie within one.
template <class Op>
struct Light : Op {
  using Op::operator();
};
template <class Op> Light(Op) -> Light<Op>;
template <class Op> constexpr bool isLight = false;
template <class Op> constexpr bool isLight<Light<Op>> = true;

// Computes a row of n elements. The last block overlaps the one before it. It is computed first, from sources that
// an in-place call has not yet overwritten, and stored last; so `op` needs no second form for the row's end.
// All that `op` calls is inlined: its blocks stay in registers. So do the constants and what `op` holds: they come by
// value, out of reach of the loop's stores. But the last block takes the constants from where they are: at most of its
// phases a load from a fresh copy would wait for the stores that made the copy.
template <int N, class Op, class Out, class... In>
[[gnu::flatten]] inline void mapRow(ptrdiff_t n, Op op, Out out, const In&... rows) {
  constexpr int period = std::max({Out::period, In::period...});
  if (n < N) return out.template storeShort<N>(n, op(rows.template loadShort<N>(n)...));

  const ptrdiff_t last = n - N, lastPhase = last % (period * N);
  auto end = op(rows.template load<N>(last, lastPhase)...);
  constexpr bool completes = requires { out.template completed<N>(last, lastPhase, end); };
  if constexpr (completes) end = out.template completed<N>(last, lastPhase, end);
  [&](In... in) {
    ptrdiff_t i = 0;
    const auto block = [&](ptrdiff_t k) {
      out.template store<N>(i + k * N, k % period * N, op(in.template load<N>(i + k * N, k % period * N)...));
    };
    const auto turns = [&]<int... K>(std::integer_sequence<int, K...>) {
      constexpr int count = sizeof...(K);
      for (; i + (count - 1) * N < last; i += count * N) (block(K), ...);
    };
    constexpr int few = period == 3 ? 3 : isLight<Op> ? 2 : 1;
    if constexpr (isLight<Op>) turns(std::make_integer_sequence<int, period == 3 ? 6 : 8>());
    turns(std::make_integer_sequence<int, few>());
    if (few > 1 && i < last) block(0);
    if (few > 2 && i + N < last) block(1);
  }(rows...);
  if constexpr (completes) kuvi::store(out.p + last * sizeof(typename Out::Element), end);
  else out.template store<N>(last, lastPhase, end);
}

// For operations that tell about elements in their order: rows of one type in blocks from left to right, each element
// once. A short last block is filled up with `ordinary`, an element about which there is nothing to tell.
template <int N, class T, class Op, class... In>
void mapInOrder(ptrdiff_t n, T ordinary, Op op, uint8_t* dst, const In*... src) {
  using Block = Lanes<T, N>;
  const ptrdiff_t whole = n / N * N * sizeof(T), rest = n % N * sizeof(T);
  for (ptrdiff_t i = 0; i < whole; i += sizeof(Block)) store(dst + i, op(load<Block>(src + i)...));
  if (rest == 0) return;
  const auto filled = [&](const uint8_t* end) {
    T block[N];
    std::fill_n(block, N, ordinary);
    std::memcpy(block, end, rest);
    return load<Block>(block);
  };
  const Block end = op(filled(src + whole)...);
  std::memcpy(dst + whole, &end, rest);
}

// How each kind of operand gives its rows to mapRow.
template <class T, class L>
RowReader<T> reader(const Source<T, L>& image, ptrdiff_t y) {
  return {image.row(y)};
}
template <class T, class L, int N>
const Constant<T, L, N>& reader(const Constant<T, L, N>& constant, ptrdiff_t) {
  return constant;
}
template <class T, class L>
RowWriter<T, L> writer(const Target<T, L>& image, ptrdiff_t y) {
  return {image.row(y)};
}

// N, the elements of a block, follows from the element types unless the operation needs another.
template <int N = 0, class Op, class Out, class... In>
inline void mapImage(Size size, const Op& op, const Out& out, const In&... in) {
  constexpr int length = N ? N : blockLength<typename Out::Element, typename In::Element...>;
  if (out.joined(size.width) && (in.joined(size.width) && ...)) size = {size.width * size.height, 1};
  for (ptrdiff_t y = 0; y < size.height; ++y)
    mapRow<length>(Out::Layout::elements(size.width), op, writer(out, y), reader(in, y)...);
}

// A row from its first element to the last, each written right after its sources were read. `op` may look at the whole
// pixel of an element.
template <int N, class Op, class T, class L, class... In>
[[gnu::noinline]] void walkRow(ptrdiff_t width, Op op, RowWriter<T, L> out, In... in) {
  static_assert(L::channels <= N, "a block holds a pixel");
  for (; width > 0; --width) {
    for (int c = 0; c < L::written; ++c) {
      const Lanes<T, N> pixel = op(in.template loadShort<N>(L::channels)...);
      std::memcpy(out.p + c * sizeof(T), reinterpret_cast<const uint8_t*>(&pixel) + c * sizeof(T), sizeof(T));
    }
    out.p += L::channels * sizeof(T);
    ((in.p += L::channels * sizeof(typename In::Element)), ...);
  }
}

// As mapImage; and where the images overlap, the result is that of one element after the other, from the top down.
template <class Op, class T, class L, class... S>
void mapOverlapping(Size size, const Op& op, const Target<T, L>& out, const Source<S, L>&... in) {
  constexpr int N = blockLength<T, S...>;
  if (out.joined(size.width) && (in.joined(size.width) && ...)) size = {size.width * size.height, 1};
  const ptrdiff_t elements = size.width * L::channels;
  for (ptrdiff_t y = 0; y < size.height; ++y) {
    const auto allowsBlocks = [&, to = out.row(y)]<class E>(const Source<E, L>& image) {
      const uint8_t* const from = image.row(y);
      // Results that begin no later than their sources, and are no larger, never reach an element still to be read.
      return (to <= from && sizeof(T) <= sizeof(E)) || to + elements * sizeof(T) <= from ||
             from + elements * sizeof(E) <= to;
    };
    if ((allowsBlocks(in) && ...)) mapRow<N>(elements, op, writer(out, y), reader(in, y)...);
    else walkRow<N>(size.width, op, writer(out, y), reader(in, y)...);
  }
}

// For operations that gather marks from all blocks in one register: whether an element that L writes was marked. A lane
// meets the same channel in every block of four channels, and marks in an alpha channel that is kept don't count.
template <class L, class T>
bool anyWritten(auto marks) {
  constexpr int colours = L::written == L::channels ? 0xFFFF
                          : sizeof(T) == 1          ? 0x7777
                          : sizeof(T) == 2          ? 0x3F3F
                                                    : 0xFFF;
  return (signBits(marks) & colours) != 0;
}

}  // namespace kuvi
