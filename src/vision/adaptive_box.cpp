// The threshold against the mean of a square, decided exactly in integers: n * pixel - sum > -ceil(n * delta).
//
// The rows under the mask are kept as totals: entry i is the sum of all their pixels left of column i. The sum under
// one mask is then the difference of two entries, whatever its size. Totals may wrap; their differences are right.
#include <cmath>

#include "frame/elements.h"
#include "frame/map.h"
#include "vision/adaptive.h"

namespace kuvi {
namespace {

// Up to this side, 32 bits hold a mask's sum together with n * delta.
constexpr ptrdiff_t longestNarrowSide = 2051;

// Each lane with all those before it added.
i16x8 runningSums(i16x8 v) {
  v += (i16x8)_mm_slli_si128((__m128i)v, 2);
  v += (i16x8)_mm_slli_si128((__m128i)v, 4);
  return v + (i16x8)_mm_slli_si128((__m128i)v, 8);
}

// One row of n pixels takes the place of another in the totals from entry 1 on.
template <class Total>
void exchangeRows(ptrdiff_t n, const uint8_t* entering, const uint8_t* leaving, Total* totals) {
  ptrdiff_t i = 0;
  Total change = 0;
  if constexpr (sizeof(Total) == 4) {
    u32x4 before{};
    for (; i + 16 <= n; i += 16) {
      const auto differences = weightedSum(load<u8x16>(entering + i), 1, load<u8x16>(leaving + i), -1);
      for (int half = 0; half < 2; ++half) {
        const auto sums = as<u32x4>(widen(runningSums(differences[half])));
        uint8_t* const entries = reinterpret_cast<uint8_t*>(totals + 1 + i + 8 * half);
        store(entries, load<Wide<u32x4, 2>>(entries) + (sums + before));
        before += splat<u32x4>(sums[1][3]);
      }
    }
    change = before[0];
  }
  for (; i < n; ++i) {
    change += entering[i] - leaving[i];
    totals[i + 1] += change;
  }
}

// What n * pixel - sum has to exceed. The product is rounded to a float first.
int64_t marginOf(const AdaptiveThreshold& call) {
  return -static_cast<int64_t>(std::ceil(static_cast<float>(call.side * call.side) * call.delta));
}

void decideRow(const AdaptiveThreshold& call, const uint8_t* pixels, const uint32_t* totals, uint8_t* dst) {
  const i32x4 area = splat<i32x4>(call.side * call.side), margin = splat<i32x4>(marginOf(call));
  const auto greater = [=](i32x4 pixel, u32x4 left, u32x4 right) {
    return pixel * area - as<i32x4>(right - left) > margin;
  };
  const auto decide = [=, verdict = Verdict(call)](u8x16 pixel, const auto& left, const auto& right) {
    return verdict(eachRegister(greater, integers(pixel), left, right));
  };
  const auto from = [totals](ptrdiff_t i) { return RowReader<uint32_t>{reinterpret_cast<const uint8_t*>(totals + i)}; };
  mapRow<16>(call.size.width, decide, RowWriter<uint8_t, C1>{dst}, RowReader<uint8_t>{pixels}, from(0),
             from(call.side));
}

void decideRow(const AdaptiveThreshold& call, const uint8_t* pixels, const uint64_t* totals, uint8_t* dst) {
  const int64_t area = call.side * call.side, margin = marginOf(call);
  for (ptrdiff_t x = 0; x < call.size.width; ++x) {
    const auto sum = static_cast<int64_t>(totals[x + call.side] - totals[x]);
    dst[x] = pixels[x] * area - sum > margin ? call.valGT : call.valLE;
  }
}

template <class Total>
void thresholdByBox(const AdaptiveThreshold& call, uint8_t* buffer) {
  const BorderedSource source = call.bordered();
  const ptrdiff_t n = source.rowBytes(call.size.width), radius = call.side / 2;
  Carver carver(buffer);
  // Entry 1, where the vectors begin, lies on 16 bytes.
  Total* const totals = carver.array<Total>(n + 4, 16) + 3;
  uint8_t* const leaving = carver.bytes(n);
  RowRing ring(source, carver.bytes(n * call.side), call.inPlace());
  std::fill_n(totals, n + 1, 0);
  std::fill_n(leaving, n, 0);

  for (ptrdiff_t y = 0; y < call.size.height; ++y) {
    const WindowRows rows = ring.next();
    for (ptrdiff_t i = y == 0 ? 0 : call.side - 1; i < call.side; ++i) exchangeRows(n, rows[i], leaving, totals);
    decideRow(call, rows[radius] + radius, totals, call.dst.row(y));
    std::memcpy(leaving, rows[0], n);  // the ring's next row will overwrite it
  }
}

// For both thresholds. The first term holds a ring of bordered rows, one of rows of floats, and one bordered row of
// floats. In a narrow region the rest lets that row hold a whole block. Callers count on the sum.
ByteCount bufferBytes(Size size, ptrdiff_t side) {
  const auto padded = [](ByteCount bytes) { return bytes.roundedUp(32); };
  const ptrdiff_t radius = side / 2;
  const ByteCount rings = padded(padded(size.width + side - 1) * side + padded(4 * size.width) * (side + 1) + 8 * side);
  if (side > size.width || side > size.height)
    return rings + padded(ByteCount(size.width + side - 1) * (size.height + side - 1));
  return rings + 2 * padded(radius * size.width) + 2 * padded(radius * size.height) +
         padded(ByteCount(3 * radius) * (std::max(size.width, size.height) + 2 * radius));
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviThresholdAdaptiveBoxGetBufferSize(kuviSize roiSize, kuviSize maskSize, kuviDataType dataType,
                                                int32_t nChannel, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(pBufferSize), adaptiveSetup(roiSize, maskSize, dataType, nChannel)))
    return error;
  return report(bufferBytes(roiSize, maskSize.width), pBufferSize);
}

kuvStatus kuviThresholdAdaptiveBox_8u_C1R(const uint8_t* pSrc, int32_t srcStep, uint8_t* pDst, int32_t dstStep,
                                          kuviSize roiSize, kuviSize maskSize, float delta, uint8_t valGT,
                                          uint8_t valLE, kuviBorderType borderType, uint8_t borderValue,
                                          uint8_t* pBuffer) {
  if (kuvStatus error = firstError(pointers(pSrc, pDst, pBuffer), size(roiSize), oddSquare(maskSize),
                                   borderWithoutMirror(borderType)))
    return error;
  const AdaptiveThreshold call = {{pSrc, srcStep}, {pDst, dstStep}, roiSize,    maskSize.width, delta,
                                  valGT,           valLE,           borderType, borderValue};
  if (call.settledByFill()) return kuvStatusOk;
  if (call.side <= longestNarrowSide) thresholdByBox<uint32_t>(call, pBuffer);
  else thresholdByBox<uint64_t>(call, pBuffer);
  return kuvStatusOk;
}

kuvStatus kuviThresholdAdaptiveBox_8u_C1IR(uint8_t* pSrcDst, int32_t srcDstStep, kuviSize roiSize, kuviSize maskSize,
                                           float delta, uint8_t valGT, uint8_t valLE, kuviBorderType borderType,
                                           uint8_t borderValue, uint8_t* pBuffer) {
  return kuviThresholdAdaptiveBox_8u_C1R(pSrcDst, srcDstStep, pSrcDst, srcDstStep, roiSize, maskSize, delta, valGT,
                                         valLE, borderType, borderValue, pBuffer);
}
