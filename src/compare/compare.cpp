// Masks of one byte a pixel: 255 where every channel of a pixel has a relation to a second image or to a constant.
#include "compare/lanes.h"
#include "compare/per_channel.h"
#include "frame/rearrange.h"
#include "kuvi/compare.h"

namespace kuvi {
namespace {

// What is compared: an image, or one pixel, which is an image that stands still. So both forms share their code, and
// "greater" is "less" with the operands exchanged.
template <class T, class L>
class Operand {
 public:
  // The bytes of a whole pixel, including a fourth channel that is present in memory but does not
  // count.
  static constexpr int P = sizeof(T) * L::channels;
  using Element = Pixel<P>;

  Operand(const T* image, ptrdiff_t imageStep)
      : data(reinterpret_cast<const uint8_t*>(image)), step(imageStep), advance(P) {}
  // Reads only L::written constants from the caller, so with three written channels of four the
  // last stays zero. The pixel is repeated 16 times because a step of the loop reads 16 pixels at
  // once, and with advance and step at 0 every read starts at the same place.
  explicit Operand(const T* constants) : data(still), step(0), advance(0) {
    uint8_t pixel[P] = {};
    std::memcpy(pixel, constants, sizeof(T) * L::written);
    for (size_t k = 0; k < sizeof still; ++k) still[k] = pixel[k % P];
  }
  // For a constant, data points into the object's own array. A copy would still point into the
  // array of the object it came from, so operands are passed by reference.
  Operand(const Operand&) = delete;
  Operand& operator=(const Operand&) = delete;

  // Tells whether the rows can be read as one long row. Ten pixels of 3 bytes need a step of
  // exactly 30; a constant has no rows and fits any width.
  bool joined(ptrdiff_t width) const { return advance == 0 || step == width * P; }

  friend LaneReader<T, P> reader(const Operand& operand, ptrdiff_t y) {
    return {operand.data + y * operand.step, operand.advance};
  }

 private:
  const uint8_t* data;
  ptrdiff_t step, advance;
  alignas(16) uint8_t still[16 * P];
};

// One byte for a pixel whose channels have one each: ones if they are ones in every channel that counts.
template <class L, class Bytes>
u8x16 inAllChannels(const Bytes& bytes) {
  // Here bytes(k) is the k-th register of channel results, 16 to a register, so 16 pixels take as
  // many registers as they have channels.
  if constexpr (L::channels == 1) {
    return (u8x16)bytes(0);
  } else if constexpr (L::channels == 3) {
    const auto channel = split<1, 3>({{(u8x16)bytes(0), (u8x16)bytes(1), (u8x16)bytes(2)}});
    return channel[0] & channel[1] & channel[2];
  } else {
    // Four channel bytes are tested as one 32-bit number, whose top byte is the fourth channel.
    // Results FF FF FF 00 read as 0x00FFFFFF: with the fourth channel ignored the OR completes
    // them to ones and the mask is 255, otherwise it is 0.
    constexpr uint32_t ignored = L::written == 3 ? 0xFF000000 : 0;
    return (u8x16)toBytes<4>([&](int k) { return ((u32x4)bytes(k) | ignored) == 0xFFFFFFFF; }, 0);
  }
}

template <class T, class L, class Relation>
kuvStatus makeMask(const Target<uint8_t>& mask, Size roiSize, const Operand<T, L>& first, const Operand<T, L>& second,
                   Relation relation) {
  // The relation yields lanes as wide as T. They are narrowed to a byte for each channel first,
  // and only then joined to a byte for each pixel, so inAllChannels need not know T.
  const auto op = [relation](const auto& a, const auto& b) {
    const auto lanes = [&](int k) { return relation(a[k], b[k]); };
    return inAllChannels<L>([&](int k) { return toBytes<sizeof(T)>(lanes, k); });
  };
  if constexpr (sizeof(T) == 1 && L::channels != 3) mapImage(roiSize, Light{op}, mask, first, second);
  else mapImage(roiSize, op, mask, first, second);
  return kuvStatusOk;
}

// --- How a call names its relation: by its kind, or, a float, by the tolerance of an equality.

kuvStatus valid(ComparisonKind kind) {
  // Relies on the kinds being consecutive from kuvCompareLess to kuvCompareGreater. A new kind
  // outside this range would be refused, and one inside it without a case in compare would be
  // treated as equality.
  return kind < kuvCompareLess || kind > kuvCompareGreater ? kuvStatusBadMode : kuvStatusOk;
}
// Zero is allowed and asks for exact equality. A NaN also passes, since it is not less than 0, and
// then no pixel matches.
kuvStatus valid(float tolerance) { return tolerance < 0 ? kuvStatusBadEpsilon : kuvStatusOk; }

// Exchanging operands is not the same as inverting a mask. Pixel (1, 5, 1) against (3, 3, 3) is
// neither less nor greater in every channel, so both kinds give 0. NaN likewise fails every
// ordered relation. Naming the two lambdas lets both directions use the same instance of makeMask.
template <class T, class L>
kuvStatus compare(const Target<uint8_t>& mask, Size roiSize, const Operand<T, L>& a, const Operand<T, L>& b,
                  ComparisonKind kind) {
  const auto less = [](auto x, auto y) { return x < y; };
  const auto lessEqual = [](auto x, auto y) { return x <= y; };
  switch (kind) {
    case kuvCompareLess: return makeMask(mask, roiSize, a, b, less);
    case kuvCompareLessEqual: return makeMask(mask, roiSize, a, b, lessEqual);
    case kuvCompareGreaterEqual: return makeMask(mask, roiSize, b, a, lessEqual);
    case kuvCompareGreater: return makeMask(mask, roiSize, b, a, less);
    default: return makeMask(mask, roiSize, a, b, [](auto x, auto y) { return x == y; });
  }
}

// The bound is inclusive: 1.0 and 1.5 match at a tolerance of 0.5. Two equal infinities do not
// match, because their difference is NaN.
template <class T, class L>
kuvStatus compare(const Target<uint8_t>& mask, Size roiSize, const Operand<T, L>& a, const Operand<T, L>& b,
                  float tolerance) {
  return makeMask(mask, roiSize, a, b, [tolerance](f32x4 x, f32x4 y) { return magnitude(x - y) <= tolerance; });
}

template <class L, class T, class Relation>
kuvStatus compareImages(const T* pSrc1, ptrdiff_t src1Step, const T* pSrc2, ptrdiff_t src2Step, uint8_t* pDst,
                        ptrdiff_t dstStep, Size roiSize, Relation named) {
  if (kuvStatus error = firstError(pointers(pSrc1, pSrc2, pDst), steps(src1Step, src2Step, dstStep), size(roiSize),
                                   valid(named)))
    return error;
  // The type of `named` selects the overload of compare, as it did for valid. T and L are spelled
  // out because they cannot be deduced from braces, and the temporary operands live until the call
  // returns.
  return compare<T, L>({pDst, dstStep}, roiSize, {pSrc1, src1Step}, {pSrc2, src2Step}, named);
}

template <class L, class T, class Relation>
kuvStatus compareConstant(const T* pSrc, ptrdiff_t srcStep, const T* constants, uint8_t* pDst, ptrdiff_t dstStep,
                          Size roiSize, Relation named) {
  if (kuvStatus error = firstError(pointers(pSrc, constants, pDst), steps(srcStep, dstStep), size(roiSize),
                                   valid(named)))
    return error;
  // The constructor is explicit, so the constant operand has to be named here. It copies the
  // constants, after the check above has covered their pointer too.
  return compare<T, L>({pDst, dstStep}, roiSize, {pSrc, srcStep}, Operand<T, L>(constants), named);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

#define KUVI_COMPARE(NAME, T, LAYOUT, VALUE, RELATION)                                                            \
  kuvStatus kuvi##NAME##_##T##_##LAYOUT##R(const px_##T* pSrc1, int32_t src1Step, const px_##T* pSrc2,            \
                                           int32_t src2Step, uint8_t* pDst, int32_t dstStep, kuviSize roiSize,    \
                                           RELATION relation) {                                                   \
    return compareImages<LAYOUT>(pSrc1, src1Step, pSrc2, src2Step, pDst, dstStep, roiSize, relation);             \
  }                                                                                                               \
  kuvStatus kuvi##NAME##C_##T##_##LAYOUT##R(const px_##T* pSrc, int32_t srcStep, VALUE value, uint8_t* pDst,      \
                                            int32_t dstStep, kuviSize roiSize, RELATION relation) {               \
    return compareConstant<LAYOUT>(pSrc, srcStep, firstOf(value), pDst, dstStep, roiSize, relation);              \
  }
// Only C1 takes its constant by value; the other layouts take a pointer to one value for each
// channel that counts.
#define KUVI_LAYOUTS(NAME, T, RELATION)                                                                           \
  KUVI_COMPARE(NAME, T, C1, px_##T, RELATION)                                                                     \
  KUVI_COMPARE(NAME, T, C3, const px_##T*, RELATION)                                                              \
  KUVI_COMPARE(NAME, T, C4, const px_##T*, RELATION)                                                              \
  KUVI_COMPARE(NAME, T, AC4, const px_##T*, RELATION)

KUVI_LAYOUTS(Compare, 8u, ComparisonKind)
KUVI_LAYOUTS(Compare, 16u, ComparisonKind)
KUVI_LAYOUTS(Compare, 16s, ComparisonKind)
KUVI_LAYOUTS(Compare, 32f, ComparisonKind)
KUVI_LAYOUTS(CompareEqualEps, 32f, float)
