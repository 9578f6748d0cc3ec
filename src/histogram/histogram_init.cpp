// Histogram specifications: their size, and the levels in them.
#include <algorithm>
#include <cmath>
#include <limits>

#include "frame/block.h"
#include "histogram/histogram_spec.h"

namespace kuvi {
namespace {

// Of the table that a histogram call fills for each channel: a 32-bit counter for every value.
int32_t tableBytes(kuviDataType type) {
  // Counters take 256 x 4 = 1024 bytes for 8u and 65536 x 4 = 262144 for the 16-bit types. 32f,
  // whose values can't index such a table, gets 0.
  return type == kuvDataType8u ? 0x400 : type == kuvDataType16u || type == kuvDataType16s ? 0x40000 : 0;
}

kuvStatus dataType(kuviDataType type) { return dataTypeAmong<px_8u, px_16u, px_16s, px_32f>(type); }

// Summed in 64 bits, since a single count near the int32_t limit already gives about 8 GB. Counts
// of 3 and 5 make 80 + 12 + 20 = 112 bytes.
int64_t specBytes(const int32_t* nLevels, int channels) {
  int64_t bytes = histogramHeaderBytes;
  for (int c = 0; c < channels; ++c) bytes += int64_t{4} * nLevels[c];
  return bytes;
}

// A size that could not be told has never been allocated.
kuvStatus totalSize(const int32_t* nLevels, int channels) {
  return specBytes(nLevels, channels) > std::numeric_limits<int32_t>::max() ? kuvStatusBadBinCount : kuvStatusOk;
}

// Saturated; a NaN gives the lowest value.
int32_t wholeLevel(double level) {
  using Limits = std::numeric_limits<int32_t>;
  // std::max returns its first argument when a comparison with NaN fails, so the lower limit has
  // to stand first. Both limits apply before the cast, which is undefined for values out of range
  // and otherwise cuts towards zero: -2.5 becomes -2.
  return static_cast<int32_t>(std::min<double>(std::max<double>(Limits::min(), level), Limits::max()));
}

// level(c, k) is level k of channel c, a number that is cut for integers.
template <class Level>
void fillSpec(kuviDataType type, bool uniform, const int32_t* nLevels, int channels, HistogramSpec* pSpec,
              Level level) {
  uint8_t* const block = specAtPointer(pSpec);
  HistogramHeader header{type, channels, uniform, HistogramHeader::filled, {}, {}};
  // Places run on from channel to channel: with counts 3 and 5 the levels begin at bytes 80 and
  // 92.
  int64_t place = histogramHeaderBytes;
  for (int c = 0; c < channels; ++c) {
    header.count[c] = nLevels[c];
    header.place[c] = place;
    for (int k = 0; k < nLevels[c]; ++k, place += 4) {
      if (type == kuvDataType32f) store(block + place, static_cast<float>(level(c, k)));
      else store(block + place, wholeLevel(level(c, k)));
    }
  }
  // Both callers refuse bad arguments before fillSpec, so a refused call leaves the block as it
  // was. The tag that kuviHistogramGetLevels looks for goes in after the levels.
  store(block, header);
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

kuvStatus kuviHistogramGetBufferSize(kuviDataType type, kuviSize roiSize, const int32_t* nLevels, int32_t nChannels,
                                     int32_t, int32_t* pSpecSize, int32_t* pBufferSize) {
  if (kuvStatus error = firstError(pointers(nLevels, pSpecSize, pBufferSize), size(roiSize), channelCount(nChannels)))
    return error;
  if (std::any_of(nLevels, nLevels + nChannels, [](int32_t n) { return n < 2; })) return kuvStatusBadBinCount;
  if (kuvStatus error = totalSize(nLevels, nChannels)) return error;
  *pSpecSize = static_cast<int32_t>(specBytes(nLevels, nChannels));
  *pBufferSize = tableBytes(type) * nChannels;
  // The type is judged last: for an unsupported one both sizes have been written by now, the
  // buffer's as 0.
  return dataType(type);
}

kuvStatus kuviHistogramInit(kuviDataType type, const float* const* pLevels, const int32_t* nLevels, int32_t nChannels,
                            HistogramSpec* pSpec) {
  if (kuvStatus error = firstError(dataType(type), pointers(pLevels, nLevels, pSpec), channelCount(nChannels)))
    return error;
  for (int c = 0; c < nChannels; ++c) {
    const float* const levels = pLevels[c];
    if (levels == nullptr) return kuvStatusNullPointer;
    if (nLevels[c] < 2) return kuvStatusBadBinCount;
    // Levels must rise strictly as floats. For integer types they may still meet once rounded: 0.2
    // and 0.7 both become 1.
    for (int k = 1; k < nLevels[c]; ++k)
      if (levels[k - 1] >= levels[k]) return kuvStatusBadRange;
  }
  if (kuvStatus error = totalSize(nLevels, nChannels)) return error;
  // Rounding up keeps whole numbers on their side of a level: v >= 2.3 and v >= 3 agree for whole
  // v, while the cut in wholeLevel alone would turn 2.3 into 2.
  fillSpec(type, false, nLevels, nChannels, pSpec,
           [&](int c, int k) { return type == kuvDataType32f ? pLevels[c][k] : std::ceil(pLevels[c][k]); });
  return kuvStatusOk;
}

kuvStatus kuviHistogramUniformInit(kuviDataType type, const float* pLowerBound, const float* pUpperBound,
                                   const int32_t* nLevels, int32_t nChannels, HistogramSpec* pSpec) {
  if (kuvStatus error = firstError(dataType(type), pointers(pLowerBound, pUpperBound, nLevels, pSpec),
                                   channelCount(nChannels)))
    return error;
  for (int c = 0; c < nChannels; ++c) {
    if (nLevels[c] < 2) return kuvStatusBadBinCount;
    if (pLowerBound[c] >= pUpperBound[c]) return kuvStatusBadRange;
  }
  if (kuvStatus error = totalSize(nLevels, nChannels)) return error;

  double width[4];
  bool narrow = false;
  for (int c = 0; c < nChannels; ++c) {
    // Subtracting as doubles keeps bounds of opposite sign near the float limits from overflowing.
    // The count is at least 2 here, so the divisor isn't 0.
    width[c] = (static_cast<double>(pUpperBound[c]) - pLowerBound[c]) / (nLevels[c] - 1);
    narrow |= width[c] < 1;
  }
  fillSpec(type, true, nLevels, nChannels, pSpec, [&](int c, int k) {
    // The outer levels come straight from the bounds, free of the rounding in k * width. Integer
    // types cut the inner ones: 0 to 10 with 4 levels gives 0, 3, 6, 10.
    return k == 0 ? pLowerBound[c] : k == nLevels[c] - 1 ? pUpperBound[c] : pLowerBound[c] + k * width[c];
  });
  // With a width below 1, integer levels can coincide: 0 to 2 with 5 levels gives 0, 0, 1, 1, 2.
  // The specification is filled with either status.
  return narrow && type != kuvDataType32f ? kuvStatusTileTrimmed : kuvStatusOk;
}

// Gives the levels as stored: 2.3 passed to kuviHistogramInit for 8u returns as 3. Each pLevels[c]
// needs room for as many floats as its channel has levels.
kuvStatus kuviHistogramGetLevels(const HistogramSpec* pSpec, float* const* pLevels) {
  if (kuvStatus error = pointers(pSpec, pLevels)) return error;
  const uint8_t* const block = specAtPointer(pSpec);
  const auto header = load<HistogramHeader>(block);
  if (header.tag != HistogramHeader::filled) return kuvStatusBadArgument;
  // Checked for all channels before the first write, and after the tag, without which the channel
  // count could be anything.
  if (std::count(pLevels, pLevels + header.channels, nullptr) > 0) return kuvStatusNullPointer;
  for (int c = 0; c < header.channels; ++c)
    for (int k = 0; k < header.count[c]; ++k) {
      const uint8_t* const level = block + header.place[c] + 4 * ptrdiff_t{k};
      pLevels[c][k] = header.dataType == kuvDataType32f ? load<float>(level) : static_cast<float>(load<int32_t>(level));
    }
  return kuvStatusOk;
}
