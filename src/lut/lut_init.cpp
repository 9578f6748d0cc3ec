// Lookup-table specifications: their size, and the tables and coefficients in them.
#include <algorithm>
#include <limits>

#include "frame/block.h"
#include "lut/lut_spec.h"

namespace kuvi {
namespace {

// Works out how large the block behind a LutSpec must be and fills it. kuviLUT_GetSize and the
// Init functions build the same LutPlan from interpolation, type, layout and level counts, so the
// size told to the caller covers what initLut later lays out. Integer types get a finished result
// for each value of the type, while 32f gets copies of its levels and values, with coefficients
// for each interval unless the mapping is nearest. Places are handed out in one running order:
// tables, coefficients, then copies. The header is gathered in a local variable and written last.
constexpr int64_t headerBytes = 224;

// The result 0 stands for a layout that isn't supported, and callers turn it into
// kuvStatusBadChannel. AC4 counts 3 because its fourth channel has no levels of its own.
int mappedChannels(kuviChannelCode channels) {
  switch (channels) {
    case kuvChannelsC1: return 1;
    case kuvChannelsC3: return 3;
    case kuvChannelsC4: return 4;
    case kuvChannelsAC4: return 3;
    default: return 0;
  }
}

bool isInterpolation(kuviInterpolation i) {
  return i == kuvInterpNearest || i == kuvInterpLinear || i == kuvInterpCubic;
}

// Two levels bound one interval, so after this test count - 1 is at least 1 wherever intervals are
// counted.
kuvStatus levelCounts(const int32_t* nLevels, int channels) {
  for (int c = 0; c < channels; ++c)
    if (nLevels[c] < 2) return kuvStatusBadLevelCount;
  return kuvStatusOk;
}

// What the data of a specification are made of.
struct LutPlan {
  bool cubic;          // enough levels for it in every channel
  int terms;           // coefficients of an interval
  int64_t tableBytes;  // of one channel
  // Whether the caller's values and levels are copied behind the tables and coefficients.
  bool keepsLevels;
  int64_t bytes;  // of all data, as callers are told

  // Needs a supported layout and tested counts: nLevels[0] is read before the loop over the
  // channels.
  LutPlan(kuviInterpolation interpolation, kuviDataType type, kuviChannelCode code, const int32_t* nLevels) {
    const int channels = mappedChannels(code);
    // The sum is 64 bits wide, as four counts near the limit of int32_t would overflow it.
    int64_t levels = 0, fewest = nLevels[0];
    for (int c = 0; c < channels; ++c) levels += nLevels[c], fewest = std::min<int64_t>(fewest, nLevels[c]);
    const bool nearest = interpolation == kuvInterpNearest, floats = type == kuvDataType32f;
    // One short channel takes the cubic from all of them: counts of 5, 3 and 6 make fewest 3, and
    // every channel becomes linear.
    cubic = interpolation == kuvInterpCubic && fewest >= 4;
    terms = !floats || nearest ? 0 : cubic ? 3 : 1;
    // A 16-bit type has 65536 values of 2 bytes each, which makes 0x20000.
    tableBytes = floats ? 0 : type == kuvDataType8u ? 256 : 0x20000;
    keepsLevels = floats || (type != kuvDataType8u && nearest && (code == kuvChannelsC1 || code == kuvChannelsC3));

    // A level and its value take 4 bytes each, for integers as for floats.
    int64_t copies = keepsLevels ? 8 * levels : 0;
    if (code != kuvChannelsC1 || terms > 0) copies = roundedUp(copies, cacheLine);
    // A channel of n levels has n - 1 intervals, hence levels - channels. For 8u, C3 and linear
    // only the tables count: 3 * 256 = 768 bytes, and kuviLUT_GetSize reports 224 + 64 + 768 =
    // 1056.
    bytes = tableBytes * channels + copies + 8 * terms * (levels - channels);
  }
  // The size is reported as int32_t, so a larger plan is refused. The 64 leaves room for moving
  // the data up to a cache line.
  bool tooLarge() const { return headerBytes + 64 + bytes > std::numeric_limits<int32_t>::max(); }
};

// The cubic through four points, as terms of t = x - L[1].
struct Cubic {
  // There is no constant term: whoever evaluates the cubic adds the value of point 1.
  double a, b, c;
  // Distances of levels and values 0, 2 and 3 from those of point 1.
  Cubic(double p, double q, double r, double yp, double yq, double yr) {
    // Cramer's rule for the three equations a*t^3 + b*t^2 + c*t = y, with the determinant in
    // scale. Distances -1, 1 and 2 with values -1, 1 and 8 give the determinant 12, a = 1 and b =
    // c = 0, which is t^3.
    const double p2 = p * p, p3 = p2 * p, q2 = q * q, q3 = q2 * q, r2 = r * r, r3 = r2 * r;
    const double qp = q2 * p3 - p2 * q3, pr = p2 * r3 - r2 * p3, rq = r2 * q3 - q2 * r3;
    const double scale = 1 / (qp * r + (pr * q + rq * p));
    a = ((p2 * q - q2 * p) * yr + ((r2 * p - p2 * r) * yq + (q2 * r - r2 * q) * yp)) * scale;
    b = ((p3 * r - r3 * p) * yq + ((p * q3 - p3 * q) * yr + (q * r3 - r * q3) * yp)) * scale;
    c = (qp * yr + (pr * yq + rq * yp)) * scale;
  }
};

// The first of the four levels whose cubic serves interval k.
int cubicStart(int k, int count) { return std::min(std::max(k - 1, 0), count - 4); }

template <class T>
T saturated(double v) {
  using Limits = std::numeric_limits<T>;
  // The cast drops the fraction, so callers add 0.5 beforehand. A NaN fails both comparisons and
  // ends as the least value of T.
  return v >= Limits::max() ? Limits::max() : v > Limits::min() ? static_cast<T>(v) : Limits::min();
}

// Results for every value of an integer type. Later intervals replace earlier ones.
template <class T>
void fillTable(uint8_t* table, const int32_t* values, const int32_t* levels, int count, kuviInterpolation interpolation,
               bool cubic) {
  // 64 bits let high + 1 serve as an open end and keep x - low from overflowing. For 16s the
  // result for -32768 comes first and that for 0 at byte 65536.
  constexpr int64_t low = std::numeric_limits<T>::min(), high = std::numeric_limits<T>::max();
  const auto put = [table](int64_t x, T result) { std::memcpy(table + (x - low) * sizeof(T), &result, sizeof(T)); };
  const auto identity = [&](int64_t from, int64_t to) {
    for (int64_t x = std::max(from, low); x < std::min(to, high + 1); ++x) put(x, static_cast<T>(x));
  };
  // Values below the first level, and from the last level on, map to themselves.
  identity(low, levels[0]);
  for (int k = 0; k + 1 < count; ++k) {
    const int64_t level = levels[k], next = levels[k + 1];
    // Only the part of the interval within the type is filled: for 8u, levels -10 and 300 become 0
    // and 256. Equal or falling levels leave nothing, and skipping them also keeps next - level
    // above 0 for the division below.
    const int64_t from = std::clamp(level, low, high + 1), to = std::clamp(next, low, high + 1);
    if (from >= to) continue;
    // An interval of one value that is the level itself needs no curve. The test from == level
    // matters after clamping: for 8u, levels -5 and 1 leave only x = 0, which lies between the
    // levels and must be interpolated.
    if (interpolation == kuvInterpNearest || (to - from == 1 && from == level)) {
      for (int64_t x = from; x < to; ++x) put(x, saturated<T>(values[k]));
    } else if (cubic) {
      const int j = cubicStart(k, count);
      const int64_t origin = levels[j + 1], base = values[j + 1];
      const Cubic f(levels[j] - origin, levels[j + 2] - origin, levels[j + 3] - origin, values[j] - base,
                    values[j + 2] - base, values[j + 3] - base);
      for (int64_t x = from; x < to; ++x) {
        const double t = static_cast<double>(x - origin), t2 = t * t;
        put(x, saturated<T>((f.a * t2 + f.c) * t + (f.b * t2 + (base + 0.5))));
      }
    } else {
      // The difference of two int32_t values may not fit their type, so it is taken in 64 bits.
      // Levels 0 and 100 with values 0 and 50 give slope 0.5 and intercept 0.5, and x = 3 becomes
      // 2.
      const double slope = static_cast<double>(static_cast<int64_t>(values[k + 1]) - values[k]) / (next - level);
      const double intercept = (values[k] + 0.5) - level * slope;
      for (int64_t x = from; x < to; ++x) put(x, saturated<T>(x * slope + intercept));
    }
  }
  identity(levels[count - 1], high + 1);
}

// The terms of every interval of a channel of floats; those of empty intervals are never read.
void fillCoefficients(uint8_t* coefficients, const float* values, const float* levels, int count, bool cubic) {
  // Each term has a run of count - 1 doubles: with 5 levels, term 2 of interval 1 is number 2 * 4
  // + 1 = 9, at byte 72.
  const auto put = [&](int term, int k, double x) {
    std::memcpy(coefficients + (term * (count - 1) + k) * sizeof x, &x, sizeof x);
  };
  for (int k = 0; k + 1 < count; ++k) {
    if (cubic) {
      const int j = cubicStart(k, count);
      const float origin = levels[j + 1], base = values[j + 1];
      const Cubic f(levels[j] - origin, levels[j + 2] - origin, levels[j + 3] - origin, values[j] - base,
                    values[j + 2] - base, values[j + 3] - base);
      put(0, k, f.a), put(1, k, f.b), put(2, k, f.c);
    } else {
      put(0, k, (values[k + 1] - values[k]) / (levels[k + 1] - levels[k]));
    }
  }
}

// The channels' pointers and counts, in groups or channel by channel.
template <class V>
kuvStatus channelData(const V* const* pValues, const V* const* pLevels, const int32_t* nLevels, int channels,
                      bool grouped) {
  // The grouping decides which error wins. If channel 0 has one level and channel 1 a null
  // pointer, groups report the pointer and the other order reports the count.
  if (grouped) {
    for (int c = 0; c < channels; ++c)
      if (pValues[c] == nullptr || pLevels[c] == nullptr) return kuvStatusNullPointer;
    return levelCounts(nLevels, channels);
  }
  for (int c = 0; c < channels; ++c)
    if (kuvStatus error = firstError(pointers(pValues[c], pLevels[c]), levelCounts(nLevels + c, 1))) return error;
  return kuvStatusOk;
}

// V is the type of levels and values. Nothing is written before every test has passed.
template <class T, class V>
kuvStatus initLut(kuviInterpolation interpolation, kuviChannelCode code, Size roiSize, const V* const* pValues,
                  const V* const* pLevels, const int32_t* nLevels, LutSpec* pSpec) {
  if (!isInterpolation(interpolation)) return kuvStatusBadInterpolation;
  if (kuvStatus error = firstError(size(roiSize), pointers(pValues, pLevels, nLevels, pSpec))) return error;
  const int channels = mappedChannels(code);
  if (channels == 0) return kuvStatusBadChannel;
  const bool grouped = sizeof(T) == 1 || interpolation == kuvInterpCubic ||
                       (sizeof(T) == 2 && interpolation == kuvInterpLinear);
  if (kuvStatus error = channelData(pValues, pLevels, nLevels, channels, grouped)) return error;
  const LutPlan plan(interpolation, dataTypeOf<T>, code, nLevels);
  if (plan.tooLarge()) return kuvStatusBadLevelCount;

  uint8_t* const block = specAtPointer(pSpec);
  // Data begin on a cache line. The largest come first, so that all of them are aligned.
  int64_t place = alignedUp(block + headerBytes, cacheLine) - block;
  LutHeader header{};
  header.table = place;
  for (int c = 0; c < channels; ++c) {
    if constexpr (!std::is_same_v<T, float>)
      fillTable<T>(block + place, pValues[c], pLevels[c], nLevels[c], interpolation, plan.cubic);
    place += plan.tableBytes;
  }
  // With no terms nothing is written and place stays where it is, but the header still gets a
  // defined distance.
  for (int c = 0; c < channels; ++c) {
    header.channel[c].coefficients = place;
    if constexpr (std::is_same_v<T, float>)
      if (plan.terms > 0) fillCoefficients(block + place, pValues[c], pLevels[c], nLevels[c], plan.cubic);
    place += 8 * plan.terms * (nLevels[c] - int64_t{1});
  }
  for (int c = 0; c < channels; ++c) {
    LutChannel& channel = header.channel[c];
    channel.count = nLevels[c];
    const V* const end = pLevels[c] + nLevels[c];
    // The comparison is negated so that a NaN, which fails it on either side, ends the search
    // early. Equal neighbours pass.
    channel.rising = std::adjacent_find(pLevels[c], end, [](V a, V b) { return !(a <= b); }) == end;
    if (!plan.keepsLevels) continue;
    const int64_t bytes = nLevels[c] * int64_t{sizeof(V)};
    channel.values = place;
    channel.levels = place + bytes;
    std::memcpy(block + channel.values, pValues[c], bytes);
    std::memcpy(block + channel.levels, pLevels[c], bytes);
    place += 2 * bytes;
  }
  // The id records the interpolation asked for, so a cubic that fell back to linear still carries
  // the cubic id.
  header.id = lutId(interpolation, dataTypeOf<T>, code);
  std::memcpy(block, &header, sizeof header);
  return kuvStatusOk;
}

}  // namespace
}  // namespace kuvi

using namespace kuvi;

// The counts must pass before LutPlan adds them up, and *pSpecSize is written only on success.
kuvStatus kuviLUT_GetSize(kuviInterpolation interpolation, kuviDataType dataType, kuviChannelCode channels,
                          kuviSize roiSize, const int32_t* nLevels, int32_t* pSpecSize) {
  if (!isInterpolation(interpolation)) return kuvStatusBadInterpolation;
  if (kuvStatus error = firstError(pointers(nLevels, pSpecSize), size(roiSize))) return error;
  if (mappedChannels(channels) == 0) return kuvStatusBadChannel;
  if (kuvStatus error = levelCounts(nLevels, mappedChannels(channels))) return error;
  if (kuvStatus error = dataTypeAmong<px_8u, px_16u, px_16s, px_32f>(dataType)) return error;
  const LutPlan plan(interpolation, dataType, channels, nLevels);
  if (plan.tooLarge()) return kuvStatusBadLevelCount;
  *pSpecSize = static_cast<int32_t>(headerBytes + 64 + plan.bytes);
  return kuvStatusOk;
}

// V is deduced from the pointers: int32_t levels and values for the integer types, float for 32f.
#define KUVI_LUT_INIT(T, V)                                                                                       \
  kuvStatus kuviLUT_Init_##T(kuviInterpolation interpolation, kuviChannelCode channels, kuviSize roiSize,         \
                             const V* const* pValues, const V* const* pLevels, const int32_t* nLevels,            \
                             LutSpec* pSpec) {                                                                    \
    return initLut<px_##T>(interpolation, channels, roiSize, pValues, pLevels, nLevels, pSpec);                   \
  }
KUVI_LUT_INIT(8u, int32_t)
KUVI_LUT_INIT(16u, int32_t)
KUVI_LUT_INIT(16s, int32_t)
KUVI_LUT_INIT(32f, float)
