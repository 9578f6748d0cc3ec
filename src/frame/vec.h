// One register of pixels: the vector types, and the named operations on them that plain operators don't give.
// `a + b`, `a & b`, `a < b` and `m ? a : b` work lane by lane on these types as they stand; use them for unsigned
// and floating lanes, and the named functions wherever saturation, width or rounding matters.
#pragma once

#include <smmintrin.h>

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <type_traits>

namespace kuvi {

// P bytes that are only moved.
template <int P>
struct Pixel {
  uint8_t bytes[P];
};

using u8x16 = uint8_t __attribute__((vector_size(16)));
using i8x16 = int8_t __attribute__((vector_size(16)));
using u16x8 = uint16_t __attribute__((vector_size(16)));
using i16x8 = int16_t __attribute__((vector_size(16)));
using u32x4 = uint32_t __attribute__((vector_size(16)));
using i32x4 = int32_t __attribute__((vector_size(16)));
using u64x2 = uint64_t __attribute__((vector_size(16)));
using f32x4 = float __attribute__((vector_size(16)));
using f64x2 = double __attribute__((vector_size(16)));

namespace detail {
template <class T> struct RegisterOf;
template <> struct RegisterOf<uint8_t> {
  using type = u8x16;
};
template <> struct RegisterOf<int8_t> {
  using type = i8x16;
};
template <> struct RegisterOf<uint16_t> {
  using type = u16x8;
};
template <> struct RegisterOf<int16_t> {
  using type = i16x8;
};
template <> struct RegisterOf<uint32_t> {
  using type = u32x4;
};
template <> struct RegisterOf<int32_t> {
  using type = i32x4;
};
template <> struct RegisterOf<uint64_t> {
  using type = u64x2;
};
template <> struct RegisterOf<float> {
  using type = f32x4;
};
template <> struct RegisterOf<double> {
  using type = f64x2;
};
template <int P> struct RegisterOf<Pixel<P>> {
  using type = u8x16;
};
}  // namespace detail

// The register that holds elements of type T.
template <class T>
using Vec = typename detail::RegisterOf<T>::type;

// Elements that need more than one register.
template <class V, int K>
struct Wide {
  V r[K];
  V& operator[](int k) { return r[k]; }
  const V& operator[](int k) const { return r[k]; }
};

// N elements of type T: one register, or a Wide of them.
template <class T, int N>
using Lanes = std::conditional_t<N * sizeof(T) == 16, Vec<T>, Wide<Vec<T>, static_cast<int>(N * sizeof(T) / 16)>>;

// f applied register by register; single ones will do.
template <class F, class... V> auto eachRegister(F f, const V&... v) { return f(v...); }
template <class F, class V, int K, class... More>
auto eachRegister(F f, const Wide<V, K>& first, const More&... more) {
  Wide<decltype(f(first.r[0], more.r[0]...)), K> w;
  for (int k = 0; k < K; ++k) w.r[k] = f(first.r[k], more.r[k]...);
  return w;
}

namespace detail {
template <class F, class V, int K> Wide<V, K> combined(F f, const Wide<V, K>& a, const Wide<V, K>& b) {
  return eachRegister(f, a, b);
}
template <class F, class V, int K, class B> Wide<V, K> combined(F f, const Wide<V, K>& a, B b) {
  return eachRegister([f, b](V x) { return f(x, b); }, a);
}
}  // namespace detail

// Arithmetic lane by lane, as single registers have it. The second operand is a Wide like the first, or serves all its
// registers: one register, or a number of the lanes' type.
template <class V, int K, class B> Wide<V, K> operator+(const Wide<V, K>& a, const B& b) {
  return detail::combined([](auto x, auto y) { return x + y; }, a, b);
}
template <class V, int K, class B> Wide<V, K> operator-(const Wide<V, K>& a, const B& b) {
  return detail::combined([](auto x, auto y) { return x - y; }, a, b);
}
template <class V, int K, class B> Wide<V, K> operator*(const Wide<V, K>& a, const B& b) {
  return detail::combined([](auto x, auto y) { return x * y; }, a, b);
}
template <class V, int K, class B> Wide<V, K> operator/(const Wide<V, K>& a, const B& b) {
  return detail::combined([](auto x, auto y) { return x / y; }, a, b);
}

// --- Memory. Addresses need no alignment.

namespace detail {
template <class V> struct Access {
  static V load(const uint8_t* p) {
    V v;
    std::memcpy(static_cast<void*>(&v), p, sizeof v);
    return v;
  }
  static void store(uint8_t* p, const V& v) { std::memcpy(p, &v, sizeof v); }
};
template <class V, int K> struct Access<Wide<V, K>> {
  static Wide<V, K> load(const uint8_t* p) {
    Wide<V, K> w;
    for (int k = 0; k < K; ++k) w.r[k] = Access<V>::load(p + 16 * k);
    return w;
  }
  static void store(uint8_t* p, const Wide<V, K>& w) {
    for (int k = 0; k < K; ++k) Access<V>::store(p + 16 * k, w.r[k]);
  }
};
}  // namespace detail

// V is any type that is only bytes: an element, a register, a Wide, or a plain struct.
template <class V> V load(const void* p) { return detail::Access<V>::load(static_cast<const uint8_t*>(p)); }
template <class V> void store(void* p, const V& v) { detail::Access<V>::store(static_cast<uint8_t*>(p), v); }

// K bytes in a register, zeros behind them. Nothing beyond them is read.
template <int K>
u8x16 loadBytes(const uint8_t* p) {
  if constexpr (K == 16) return load<u8x16>(p);
  else if constexpr (K == 12) return (u8x16)u64x2{load<uint64_t>(p), load<uint32_t>(p + 8)};
  else if constexpr (K == 8) return (u8x16)u64x2{load<uint64_t>(p), 0};
  else if constexpr (K == 6) return (u8x16)_mm_insert_epi16((__m128i)loadBytes<4>(p), load<int16_t>(p + 4), 2);
  else if constexpr (K == 4) return (u8x16)u32x4{load<uint32_t>(p), 0, 0, 0};
  else if constexpr (K == 3) return (u8x16)u32x4{load<uint16_t>(p) | uint32_t{p[2]} << 16, 0, 0, 0};
  else if constexpr (K == 2) return (u8x16)u32x4{load<uint16_t>(p), 0, 0, 0};
  else return (u8x16)u32x4{*p, 0, 0, 0};
}

// The first K bytes of v. A copy of twelve would take the register through the stack.
template <int K, class V>
void storeBytes(uint8_t* p, const V& v) {
  static_assert(K <= sizeof v);
  if constexpr (K == 12) {
    store(p, ((u64x2)v)[0]);
    store(p + 8, ((u32x4)v)[2]);
  } else {
    std::memcpy(p, &v, K);
  }
}

// The first n bytes at p, 1 to 15 of them, with zeros behind. Nothing beyond them is read, nor written by the inverse.
inline u8x16 loadFew(const uint8_t* p, ptrdiff_t n) {
  if (n >= 8) return (u8x16)u64x2{load<uint64_t>(p), load<uint64_t>(p + n - 8) >> 1 >> (127 - 8 * n)};
  if (n >= 4) return (u8x16)u64x2{load<uint32_t>(p) | uint64_t{load<uint32_t>(p + n - 4)} << 8 * (n - 4), 0};
  return (u8x16)u64x2{uint64_t{p[0]} | uint64_t{p[n / 2]} << 8 * (n / 2) | uint64_t{p[n - 1]} << 8 * (n - 1), 0};
}
inline void storeFew(uint8_t* p, ptrdiff_t n, u8x16 v) {
  const uint64_t low = ((u64x2)v)[0];
  if (n >= 8) {
    store(p, low);
    if (n > 8) store(p + n - 8, low >> 8 * (n - 8) | ((u64x2)v)[1] << (128 - 8 * n));
  } else if (n >= 4) {
    store(p, static_cast<uint32_t>(low));
    store(p + n - 4, static_cast<uint32_t>(low >> 8 * (n - 4)));
  } else {
    p[0] = static_cast<uint8_t>(low);
    p[n / 2] = static_cast<uint8_t>(low >> 8 * (n / 2));
    p[n - 1] = static_cast<uint8_t>(low >> 8 * (n - 1));
  }
}

// What is left at p: up to 16 of n bytes, with zeros behind; none if n is 0 or less.
inline u8x16 loadRest(const uint8_t* p, ptrdiff_t n) {
  return n >= 16 ? load<u8x16>(p) : n > 0 ? loadFew(p, n) : u8x16{};
}

// To an address on 16 bytes, past the caches. A call that has done so ends with _mm_sfence().
inline void storePastCaches(uint8_t* p, u8x16 v) { _mm_stream_si128(reinterpret_cast<__m128i*>(p), (__m128i)v); }

// Reads the same bits as another type; of a Wide, those of each register.
template <class To, class From> To as(From v) {
  static_assert(sizeof(To) == sizeof(From));
  return reinterpret_cast<To>(v);
}
template <class To, class From, int K> Wide<To, K> as(const Wide<From, K>& w) {
  return eachRegister([](From v) { return as<To>(v); }, w);
}

// The same value in every lane. (A loop over the lanes would be repeated inside the caller's loops.)
template <class V, class T> V splat(T x) {
  using Lane = std::remove_cvref_t<decltype(V{}[0])>;
  const Lane value = static_cast<Lane>(x);
  if constexpr (std::is_same_v<Lane, float>) return (V)_mm_set1_ps(value);
  else if constexpr (std::is_same_v<Lane, double>) return (V)_mm_set1_pd(value);
  else if constexpr (sizeof(Lane) == 1) return (V)_mm_set1_epi8(value);
  else if constexpr (sizeof(Lane) == 2) return (V)_mm_set1_epi16(value);
  else if constexpr (sizeof(Lane) == 4) return (V)_mm_set1_epi32(value);
  else return (V)_mm_set1_epi64x(value);
}

// --- Bytes and choices.

// Lane k takes byte index[k] of v; an index with its top bit set gives 0.
inline u8x16 shuffle(u8x16 v, u8x16 index) { return (u8x16)_mm_shuffle_epi8((__m128i)v, (__m128i)index); }

// Each bit from a where the mask has a 1, from b elsewhere.
template <class V> V select(u8x16 mask, V a, V b) { return (V)(((u8x16)a & mask) | ((u8x16)b & ~mask)); }

template <class V, int K> Wide<V, K> select(const Wide<u8x16, K>& mask, const Wide<V, K>& a, const Wide<V, K>& b) {
  Wide<V, K> w;
  for (int k = 0; k < K; ++k) w.r[k] = select(mask.r[k], a.r[k], b.r[k]);
  return w;
}

// v, computed here and now: the compiler forgets where a register came from. Left alone it may load a value twice, or
// load all terms of a long sum before it adds the first and run out of registers. Other values just pass.
template <class V>
[[gnu::always_inline]] inline V settled(V v) {
  if constexpr (sizeof(V) == 16 && !std::is_class_v<V>) asm("" : "+x"(v));
  return v;
}

// One bit per byte: its sign.
template <class V> int signBits(V v) { return _mm_movemask_epi8((__m128i)v); }

// --- Integer lanes.

inline u8x16 addSaturated(u8x16 a, u8x16 b) { return (u8x16)_mm_adds_epu8((__m128i)a, (__m128i)b); }
inline i8x16 addSaturated(i8x16 a, i8x16 b) { return (i8x16)_mm_adds_epi8((__m128i)a, (__m128i)b); }
inline u16x8 addSaturated(u16x8 a, u16x8 b) { return (u16x8)_mm_adds_epu16((__m128i)a, (__m128i)b); }
inline i16x8 addSaturated(i16x8 a, i16x8 b) { return (i16x8)_mm_adds_epi16((__m128i)a, (__m128i)b); }
inline u8x16 subSaturated(u8x16 a, u8x16 b) { return (u8x16)_mm_subs_epu8((__m128i)a, (__m128i)b); }
inline i8x16 subSaturated(i8x16 a, i8x16 b) { return (i8x16)_mm_subs_epi8((__m128i)a, (__m128i)b); }
inline u16x8 subSaturated(u16x8 a, u16x8 b) { return (u16x8)_mm_subs_epu16((__m128i)a, (__m128i)b); }
inline i16x8 subSaturated(i16x8 a, i16x8 b) { return (i16x8)_mm_subs_epi16((__m128i)a, (__m128i)b); }

inline u8x16 min(u8x16 a, u8x16 b) { return (u8x16)_mm_min_epu8((__m128i)a, (__m128i)b); }
inline u8x16 max(u8x16 a, u8x16 b) { return (u8x16)_mm_max_epu8((__m128i)a, (__m128i)b); }
inline i8x16 min(i8x16 a, i8x16 b) { return (i8x16)_mm_min_epi8((__m128i)a, (__m128i)b); }
inline i8x16 max(i8x16 a, i8x16 b) { return (i8x16)_mm_max_epi8((__m128i)a, (__m128i)b); }
inline u16x8 min(u16x8 a, u16x8 b) { return (u16x8)_mm_min_epu16((__m128i)a, (__m128i)b); }
inline u16x8 max(u16x8 a, u16x8 b) { return (u16x8)_mm_max_epu16((__m128i)a, (__m128i)b); }
inline i16x8 min(i16x8 a, i16x8 b) { return (i16x8)_mm_min_epi16((__m128i)a, (__m128i)b); }
inline i16x8 max(i16x8 a, i16x8 b) { return (i16x8)_mm_max_epi16((__m128i)a, (__m128i)b); }
inline u32x4 min(u32x4 a, u32x4 b) { return (u32x4)_mm_min_epu32((__m128i)a, (__m128i)b); }
inline u32x4 max(u32x4 a, u32x4 b) { return (u32x4)_mm_max_epu32((__m128i)a, (__m128i)b); }
inline i32x4 min(i32x4 a, i32x4 b) { return (i32x4)_mm_min_epi32((__m128i)a, (__m128i)b); }
inline i32x4 max(i32x4 a, i32x4 b) { return (i32x4)_mm_max_epi32((__m128i)a, (__m128i)b); }

// Products of 16 bits, those of neighbours added.
inline i32x4 multiplyPairs(i16x8 a, i16x8 b) { return (i32x4)_mm_madd_epi16((__m128i)a, (__m128i)b); }
// The same for bytes, with a sign only in b. The sums saturate.
inline i16x8 multiplyPairs(u8x16 a, i8x16 b) { return (i16x8)_mm_maddubs_epi16((__m128i)a, (__m128i)b); }
// a * b / 2^15, halves rounded up.
inline i16x8 multiplyRounded(i16x8 a, i16x8 b) { return (i16x8)_mm_mulhrs_epi16((__m128i)a, (__m128i)b); }

// The upper half of each product.
inline u16x8 multiplyHigh(u16x8 a, u16x8 b) { return (u16x8)_mm_mulhi_epu16((__m128i)a, (__m128i)b); }
inline i16x8 multiplyHigh(i16x8 a, i16x8 b) { return (i16x8)_mm_mulhi_epi16((__m128i)a, (__m128i)b); }

// The sum of each eight bytes.
inline u64x2 sumOfEights(u8x16 v) { return (u64x2)_mm_sad_epu8((__m128i)v, _mm_setzero_si128()); }

// (a + b + 1) / 2, without a limit in between.
inline u8x16 average(u8x16 a, u8x16 b) { return (u8x16)_mm_avg_epu8((__m128i)a, (__m128i)b); }
inline u16x8 average(u16x8 a, u16x8 b) { return (u16x8)_mm_avg_epu16((__m128i)a, (__m128i)b); }

// The smallest value has no positive counterpart and stays as it is.
inline i8x16 abs(i8x16 v) { return (i8x16)_mm_abs_epi8((__m128i)v); }
inline i16x8 abs(i16x8 v) { return (i16x8)_mm_abs_epi16((__m128i)v); }
inline i32x4 abs(i32x4 v) { return (i32x4)_mm_abs_epi32((__m128i)v); }

// Shifts by one count for all lanes; a count of the lane's width or more leaves 0, or the sign in signed lanes.
inline u16x8 shiftLeft(u16x8 v, int n) { return (u16x8)_mm_sll_epi16((__m128i)v, _mm_cvtsi32_si128(n)); }
inline i16x8 shiftLeft(i16x8 v, int n) { return (i16x8)_mm_sll_epi16((__m128i)v, _mm_cvtsi32_si128(n)); }
inline u32x4 shiftLeft(u32x4 v, int n) { return (u32x4)_mm_sll_epi32((__m128i)v, _mm_cvtsi32_si128(n)); }
inline i32x4 shiftLeft(i32x4 v, int n) { return (i32x4)_mm_sll_epi32((__m128i)v, _mm_cvtsi32_si128(n)); }
inline u16x8 shiftRight(u16x8 v, int n) { return (u16x8)_mm_srl_epi16((__m128i)v, _mm_cvtsi32_si128(n)); }
inline i16x8 shiftRight(i16x8 v, int n) { return (i16x8)_mm_sra_epi16((__m128i)v, _mm_cvtsi32_si128(n)); }
inline u32x4 shiftRight(u32x4 v, int n) { return (u32x4)_mm_srl_epi32((__m128i)v, _mm_cvtsi32_si128(n)); }
inline i32x4 shiftRight(i32x4 v, int n) { return (i32x4)_mm_sra_epi32((__m128i)v, _mm_cvtsi32_si128(n)); }

// Twice as wide, in order.
inline Wide<i16x8, 2> widen(u8x16 v) {
  const __m128i zero = _mm_setzero_si128();
  return {{(i16x8)_mm_unpacklo_epi8((__m128i)v, zero), (i16x8)_mm_unpackhi_epi8((__m128i)v, zero)}};
}
inline Wide<i16x8, 2> widen(i8x16 v) {
  return {{(i16x8)_mm_cvtepi8_epi16((__m128i)v), (i16x8)_mm_cvtepi8_epi16(_mm_srli_si128((__m128i)v, 8))}};
}
inline Wide<i32x4, 2> widen(u16x8 v) {
  const __m128i zero = _mm_setzero_si128();
  return {{(i32x4)_mm_unpacklo_epi16((__m128i)v, zero), (i32x4)_mm_unpackhi_epi16((__m128i)v, zero)}};
}
inline Wide<i32x4, 2> widen(i16x8 v) {
  return {{(i32x4)_mm_cvtepi16_epi32((__m128i)v), (i32x4)_mm_cvtepi16_epi32(_mm_srli_si128((__m128i)v, 8))}};
}

// Lanes twice as wide, with a lane of `low` in the lower half and one of `high` in the upper, in order.
inline Wide<u16x8, 2> interleave(u8x16 low, u8x16 high) {
  return {
      {(u16x8)_mm_unpacklo_epi8((__m128i)low, (__m128i)high), (u16x8)_mm_unpackhi_epi8((__m128i)low, (__m128i)high)}};
}
inline Wide<u32x4, 2> interleave(u16x8 low, u16x8 high) {
  return {
      {(u32x4)_mm_unpacklo_epi16((__m128i)low, (__m128i)high), (u32x4)_mm_unpackhi_epi16((__m128i)low, (__m128i)high)}};
}

// Exact products, in lanes twice as wide, in order.
inline Wide<u16x8, 2> product(u8x16 a, u8x16 b) {
  const auto x = widen(a), y = widen(b);
  return {{as<u16x8>(x[0]) * as<u16x8>(y[0]), as<u16x8>(x[1]) * as<u16x8>(y[1])}};
}
inline Wide<u32x4, 2> product(u16x8 a, u16x8 b) { return interleave(a * b, multiplyHigh(a, b)); }
inline Wide<i32x4, 2> product(i16x8 a, i16x8 b) {
  const u16x8 high = (u16x8)_mm_mulhi_epi16((__m128i)a, (__m128i)b);
  return as<i32x4>(interleave(as<u16x8>(a) * as<u16x8>(b), high));
}

// a * wa + b * wb, in lanes twice as wide, in order: the processor multiplies and adds neighbours.
inline Wide<i16x8, 2> weightedSum(u8x16 a, int8_t wa, u8x16 b, int8_t wb) {
  const i8x16 w = as<i8x16>(splat<i16x8>((wa & 0xFF) | wb * 256));
  return eachRegister([w](u16x8 ab) { return multiplyPairs(as<u8x16>(ab), w); }, interleave(a, b));
}
inline Wide<i32x4, 2> weightedSum(i16x8 a, int16_t wa, i16x8 b, int16_t wb) {
  const i16x8 w = as<i16x8>(splat<i32x4>((wa & 0xFFFF) | wb * 65536));
  return eachRegister([w](u32x4 ab) { return multiplyPairs(as<i16x8>(ab), w); },
                      interleave(as<u16x8>(a), as<u16x8>(b)));
}

// Half as wide, saturated, in order: narrow<u8x16>(a, b).
template <class To> To narrow(i16x8 a, i16x8 b) {
  if constexpr (std::is_same_v<To, u8x16>) return (To)_mm_packus_epi16((__m128i)a, (__m128i)b);
  else return (To)_mm_packs_epi16((__m128i)a, (__m128i)b);
}
template <class To> To narrow(i32x4 a, i32x4 b) {
  if constexpr (std::is_same_v<To, u16x8>) return (To)_mm_packus_epi32((__m128i)a, (__m128i)b);
  else return (To)_mm_packs_epi32((__m128i)a, (__m128i)b);
}

// --- Floating lanes.

// As the processor defines them: b where a lane holds a NaN or both hold a zero.
inline f32x4 min(f32x4 a, f32x4 b) { return (f32x4)_mm_min_ps((__m128)a, (__m128)b); }
inline f32x4 max(f32x4 a, f32x4 b) { return (f32x4)_mm_max_ps((__m128)a, (__m128)b); }
inline f64x2 min(f64x2 a, f64x2 b) { return (f64x2)_mm_min_pd((__m128d)a, (__m128d)b); }
inline f64x2 max(f64x2 a, f64x2 b) { return (f64x2)_mm_max_pd((__m128d)a, (__m128d)b); }
inline f32x4 sqrt(f32x4 v) { return (f32x4)_mm_sqrt_ps((__m128)v); }
inline f64x2 sqrt(f64x2 v) { return (f64x2)_mm_sqrt_pd((__m128d)v); }

// Without its sign, also a NaN without its own.
inline f32x4 magnitude(f32x4 v) { return as<f32x4>(as<u32x4>(v) & 0x7FFFFFFF); }
inline f64x2 magnitude(f64x2 v) { return as<f64x2>(as<u64x2>(v) & 0x7FFFFFFFFFFFFFFF); }

// |a - b|. Differences of 16-bit elements need all 16 bits.
inline u8x16 magnitude(u8x16 a, u8x16 b) { return subSaturated(a, b) | subSaturated(b, a); }
inline u16x8 magnitude(u16x8 a, u16x8 b) { return subSaturated(a, b) | subSaturated(b, a); }
inline u16x8 magnitude(i16x8 a, i16x8 b) { return as<u16x8>(max(a, b)) - as<u16x8>(min(a, b)); }
inline f32x4 magnitude(f32x4 a, f32x4 b) { return magnitude(a - b); }

// Chosen by v's sign bit, which a NaN and a zero have, too.
inline f32x4 bySign(f32x4 v, f32x4 positive, f32x4 negative) {
  return (f32x4)_mm_blendv_ps((__m128)positive, (__m128)negative, (__m128)v);
}
inline f64x2 bySign(f64x2 v, f64x2 positive, f64x2 negative) {
  return (f64x2)_mm_blendv_pd((__m128d)positive, (__m128d)negative, (__m128d)v);
}

// Integer conversions; a NaN or a value outside the range gives INT32_MIN.
inline i32x4 truncate(f32x4 v) { return (i32x4)_mm_cvttps_epi32((__m128)v); }
inline i32x4 truncate(f64x2 a, f64x2 b) {
  return (i32x4)_mm_unpacklo_epi64(_mm_cvttpd_epi32((__m128d)a), _mm_cvttpd_epi32((__m128d)b));
}
inline f32x4 toFloat(i32x4 v) { return (f32x4)_mm_cvtepi32_ps((__m128i)v); }
inline Wide<f64x2, 2> toDouble(i32x4 v) {
  return {{(f64x2)_mm_cvtepi32_pd((__m128i)v), (f64x2)_mm_cvtepi32_pd(_mm_srli_si128((__m128i)v, 8))}};
}
inline Wide<f64x2, 2> toDouble(u32x4 v) {
  const auto w = toDouble((i32x4)(v ^ 0x80000000));
  // Where the caller rounds downwards, 2^31 - 2^31 is -0; max answers with its second operand where both are zeros.
  return {{max(w[0] + 0x1p31, f64x2{}), max(w[1] + 0x1p31, f64x2{})}};
}

// Floats to doubles and back, in order; the way back rounds as the caller's control word says.
inline Wide<f64x2, 2> widen(f32x4 v) {
  return {{(f64x2)_mm_cvtps_pd((__m128)v), (f64x2)_mm_cvtps_pd(_mm_movehl_ps((__m128)v, (__m128)v))}};
}
inline f32x4 narrow(f64x2 a, f64x2 b) {
  return (f32x4)_mm_movelh_ps(_mm_cvtpd_ps((__m128d)a), _mm_cvtpd_ps((__m128d)b));
}

enum class Rounding { toZero, nearestEven, halfAway, callers };

// Whole numbers as floats or doubles, whatever direction the caller's control word asks for. Halves away from zero look
// at the part that truncation cuts off; adding 0.5 would lift 0.49999997 to 1.
template <Rounding R, class V> V round(V v) {
  constexpr int direction = R == Rounding::nearestEven ? _MM_FROUND_TO_NEAREST_INT : _MM_FROUND_TO_ZERO;
  V whole;
  if constexpr (std::is_same_v<V, f32x4>) whole = (V)_mm_round_ps((__m128)v, direction | _MM_FROUND_NO_EXC);
  else whole = (V)_mm_round_pd((__m128d)v, direction | _MM_FROUND_NO_EXC);
  if constexpr (R != Rounding::halfAway) return whole;
  const V cut = v - whole;
  return cut >= 0.5f ? whole + 1 : cut <= -0.5f ? whole - 1 : whole;
}

// The same as integers; `callers` is the direction that the caller's control word asks for. Floats are below 2^30:
// doubled and truncated, a value keeps its half as the last bit. Those below -2^30 give -2^30 or less.
template <Rounding R = Rounding::callers> i32x4 toInteger(f32x4 v) {
  if constexpr (R == Rounding::callers) return (i32x4)_mm_cvtps_epi32((__m128)v);
  if constexpr (R == Rounding::toZero) return truncate(v);
  if constexpr (R == Rounding::nearestEven) return truncate(round<R>(v));
  const i32x4 halves = truncate(v + v);
  return (halves - (halves > -1)) >> 1;
}

// Doubles add the half: this lifts 0.49999999999999994 to 1, which callers count on.
template <Rounding R = Rounding::callers> i32x4 toInteger(f64x2 a, f64x2 b) {
  if constexpr (R == Rounding::callers)
    return (i32x4)_mm_unpacklo_epi64(_mm_cvtpd_epi32((__m128d)a), _mm_cvtpd_epi32((__m128d)b));
  if constexpr (R == Rounding::toZero) return truncate(a, b);
  if constexpr (R == Rounding::nearestEven) return truncate(round<R>(a), round<R>(b));
  return truncate(a + (a < 0 ? f64x2{} - 0.5 : f64x2{} + 0.5), b + (b < 0 ? f64x2{} - 0.5 : f64x2{} + 0.5));
}

}  // namespace kuvi
