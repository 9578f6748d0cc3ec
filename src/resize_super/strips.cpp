// The strips of super-sampling, and the pixels that are wider than one.
#include "resize_super/strips.h"

#include "resize_super/row_sums.h"

namespace kuvi::resize {
namespace {

constexpr ptrdiff_t stripElements = 512;

struct Strip {
  // Four lines of row sums. Once they are turned, the results take their place.
  f32x4 lines[stripElements];
  // Element by element, and then a pixel of zeros: entries of weight 0 read that, and never an infinity of the image.
  f32x4 turned[stripElements + 4];
  StripTable table;

  uint8_t* line(ptrdiff_t row) { return reinterpret_cast<uint8_t*>(lines + row * stripElements / 4); }

  // n elements of the first `rows` of four destination rows.
  template <class T>
  void sumAndTurn(Source<T> src, const std::array<Cover, 4>& covers, ptrdiff_t rows, ptrdiff_t n) {
    if (rows == 4 && n >= 16 && std::ranges::all_of(covers, suitsSideBySide))
      return sumSideBySide(src, covers, n, turned);
    for (ptrdiff_t r = 0; r < rows; ++r) sumLine(src, covers[r], n, line(r));
    for (ptrdiff_t r = rows; r < 4; ++r) std::memset(line(r), 0, n * sizeof(float));
    for (ptrdiff_t k = 0; k < n; k += 4) {
      Wide<u8x16, 4> four;
      for (int r = 0; r < 4; ++r) four[r] = load<u8x16>(line(r) + 4 * k);
      store(turned + k, transposeWords(four));
    }
  }

  // The entries of `pixels` positions, for a strip that begins at source column `left`.
  void layTable(const ResizeAxisSpec& axis, Entries entries, ptrdiff_t pixels, ptrdiff_t left, int channels,
                bool lowThirds) {
    std::fill_n(turned + stripElements, 4, f32x4{});
    ptrdiff_t entry = 0;
    for (ptrdiff_t x = 0; x < std::min<ptrdiff_t>(pixels, axis.dstLenReduced); ++x, entries.advance()) {
      for (ptrdiff_t t = 0; t < entries.taps; ++t) {
        float weight = entries.weight(t);
        const ptrdiff_t element = weight == 0 ? stripElements : (entries.pixel(t) - left) * channels;
        if (lowThirds && weight != 0 && weight != 1) weight = weight < 0.5f ? lowThird : lowTwoThirds;
        table.byteOffsets[entry] = static_cast<int32_t>(element * sizeof(f32x4));
        table.weights[entry++] = weight;
      }
    }
    // The other periods repeat the first, further on: twice as many each time.
    int32_t distance = axis.srcLenReduced * channels * static_cast<int32_t>(sizeof(f32x4));
    for (const ptrdiff_t n = pixels * axis.taps; entry < n; entry *= 2, distance *= 2) {
      repeat(table.byteOffsets, table.weights, std::min(entry, n - entry), distance, table.byteOffsets + entry,
             table.weights + entry);
    }
    std::fill_n(table.weights + pixels * axis.taps, StripTable::padding, 0.0f);
  }

 private:
  template <class T>
  void sumLine(Source<T> src, Cover rows, ptrdiff_t n, uint8_t* sums) {
    if (sizeof(T) > 1 || !suitsParts(rows)) return sumRows(src, rows, n, sums);
    const auto part = [&](ptrdiff_t y) { return Cover{rows.first + y, std::min(mostByteRows, rows.count - y), 1, 1}; };
    sumRows(src, part(0), n, sums);
    uint8_t* const more = reinterpret_cast<uint8_t*>(turned);
    for (ptrdiff_t y = mostByteRows; y < rows.count; y += mostByteRows) {
      sumRows(src, part(y), n, more);
      for (ptrdiff_t k = 0; k < 4 * n; k += 16) store(sums + k, load<f32x4>(sums + k) + load<f32x4>(more + k));
    }
  }

  // Entries of weight 0 stay where they are.
  static void repeat(const int32_t* byteOffsets, const float* weights, ptrdiff_t n, int32_t distance,
                     int32_t* __restrict nextOffsets, float* __restrict nextWeights) {
    for (ptrdiff_t k = 0; k < n; ++k) {
      nextWeights[k] = weights[k];
      nextOffsets[k] = byteOffsets[k] + (weights[k] != 0 ? distance : 0);
    }
  }
};

// Means as elements: integers are rounded in the caller's mode.
template <class T, int K>
auto meansAs(const Wide<f32x4, K>& means) {
  if constexpr (std::is_floating_point_v<T>) return means;
  else return saturated<T>(eachRegister([](f32x4 v) { return toInteger(v); }, means));
}

// n sums of each of `rows` rows, at most four. `sums` has room for a register of elements at least.
template <class T>
void writeMeans(f32x4* sums, ptrdiff_t n, float scale, Target<T> dst, ptrdiff_t rows) {
  constexpr int perRegister = 16 / sizeof(T);
  // Four rows lie interleaved like four channels.
  const auto fourRows = [&](ptrdiff_t k) {
    Wide<f32x4, perRegister> means;
    for (int i = 0; i < perRegister; ++i) means[i] = sums[k + i] * scale;
    return split<sizeof(T), 4>(as<u8x16>(meansAs<T>(means)));
  };
  if (n < perRegister) {
    std::fill(sums + n, sums + perRegister, f32x4{});
    const Wide<u8x16, 4> elements = fourRows(0);
    for (int r = 0; r < rows; ++r) std::memcpy(dst.row(r), &elements[r], n * sizeof(T));
    return;
  }
  for (ptrdiff_t next = 0; next < n; next += perRegister) {
    const ptrdiff_t k = std::min(next, n - perRegister);
    const Wide<u8x16, 4> elements = fourRows(k);
    for (int r = 0; r < 4; ++r)
      if (r < rows) store(dst.row(r) + k * sizeof(T), elements[r]);
  }
}

// What the next `count` destination rows cover, at most four.
std::array<Cover, 4> coversOf(Entries& row, ptrdiff_t count) {
  std::array<Cover, 4> covers{};
  for (ptrdiff_t r = 0; r < count; ++r, row.advance()) covers[r] = row.cover();
  return covers;
}

template <class T>
void reduceStrip(const Reduction<T>& job, Rect area, Method method) {
  const ResizeAxisSpec& axis = job.spec.axisX;
  const ptrdiff_t pixelBytes = job.channels * sizeof(T);
  const Entries columns(job.spec, axis, area.x);
  const ptrdiff_t left = columns.cover().first, right = Entries(job.spec, axis, area.x + area.width - 1).cover().end();
  const ptrdiff_t n = (right - left) * job.channels;
  const Source<T> src(job.src.data + left * pixelBytes, job.src.step);
  const Formula formula = method.formula;
  const ptrdiff_t groups = formula.run ? area.width / (formula.periods * axis.dstLenReduced) : 0;

  Strip strip;
  if (!formula.run) strip.layTable(axis, columns, area.width, left, job.channels, method.lowThirds);
  Entries row(job.spec, job.spec.axisY, area.y);
  for (ptrdiff_t y = 0; y < area.height; y += 4) {
    const ptrdiff_t rows = std::min<ptrdiff_t>(4, area.height - y);
    const std::array<Cover, 4> covers = coversOf(row, rows);
    strip.sumAndTurn(src, covers, rows, n);
    f32x4* const sums = strip.lines;
    if (formula.run) formula.run(strip.turned, groups, sums);
    else acrossByTable(strip.turned, strip.table, axis.taps, method.order, job.channels, area.width, sums);
    const Target<T> dst(job.dst.row(area.y + y) + area.x * pixelBytes, job.dst.step);
    writeMeans(sums, area.width * job.channels, job.scale, dst, rows);
  }
}

// A pixel that is wider than a strip, in four destination rows. Its source pixels come strip by strip, so what they add
// up to waits in as many partial sums as take turns in their order.
template <class T, int C>
Wide<f32x4, C> sumWidePixel(Strip& strip, Source<T> src, const std::array<Cover, 4>& rows, ptrdiff_t rowCount,
                            const Entries& column) {
  constexpr bool inEights = sizeof(T) == 2 && C == 1;
  constexpr ptrdiff_t turns = inEights ? 8 : 1, most = stripElements / C / 64 * 64;  // whole cache lines of any type
  const Cover cover = column.cover();
  const ptrdiff_t grouped = column.taps / turns * turns;
  Wide<f32x4, C> partial[2 * turns] = {};
  ptrdiff_t tap = column.weight(0) == 0 ? 1 : 0;
  for (ptrdiff_t done = 0; done < cover.count; done += most) {
    const ptrdiff_t count = std::min(most, cover.count - done);
    const auto pixel = [&](ptrdiff_t i) { return load<Wide<f32x4, C>>(strip.turned + i * C); };
    strip.sumAndTurn<T>({src.data + (cover.first + done) * C * sizeof(T), src.step}, rows, rowCount, count * C);
    if (done == 0) store(strip.turned, pixel(0) * cover.firstShare);
    if (done + count == cover.count) store(strip.turned + (count - 1) * C, pixel(count - 1) * cover.lastShare);
    for (ptrdiff_t i = 0; i < count; ++i, ++tap) {
      auto& sum = partial[!inEights ? 0 : tap < grouped ? tap % turns : turns + tap - grouped];
      sum = sum + pixel(i);
    }
  }
  return addUp(inEights ? Order::eightSums : Order::ascending, turns + column.taps - grouped,
               [&](ptrdiff_t t) { return partial[t]; });
}

template <class T, int C>
[[gnu::flatten]] void reduceWidePixels(const Reduction<T>& job, Rect area) {
  Strip strip;
  Entries row(job.spec, job.spec.axisY, area.y);
  for (ptrdiff_t y = 0; y < area.height; y += 4) {
    const ptrdiff_t rows = std::min<ptrdiff_t>(4, area.height - y);
    const std::array<Cover, 4> covers = coversOf(row, rows);
    Entries column(job.spec, job.spec.axisX, area.x);
    for (ptrdiff_t x = area.x; x < area.x + area.width; ++x, column.advance()) {
      f32x4 sums[16];
      store(sums, sumWidePixel<T, C>(strip, job.src, covers, rows, column));
      writeMeans<T>(sums, C, job.scale, {job.dst.row(area.y + y) + x * C * sizeof(T), job.dst.step}, rows);
    }
  }
}

// The most destination pixels that a strip always holds; each end may add a source pixel that is covered in part.
ptrdiff_t pixelsPerStrip(const ResizeAxisSpec& axis, int channels) {
  return std::min((stripElements / channels - 2) * axis.dstLenReduced / axis.srcLenReduced,
                  StripTable::mostEntries / axis.taps);
}

}  // namespace

template <class T>
void reduceInStrips(const Reduction<T>& job, Rect area, Method method) {
  if (area.empty()) return;
  const ResizeAxisSpec& axis = job.spec.axisX;
  const ptrdiff_t most = pixelsPerStrip(axis, job.channels);
  if (most == 0) {
    constexpr std::array byChannels = {reduceWidePixels<T, 1>, reduceWidePixels<T, 2>, reduceWidePixels<T, 3>,
                                       reduceWidePixels<T, 4>};
    return byChannels[job.channels - 1](job, area);
  }
  // Strips of about one width, each of whole groups.
  const ptrdiff_t group = method.formula.run ? method.formula.periods * axis.dstLenReduced : 1;
  const ptrdiff_t groups = area.width / group, strips = (groups - 1) / (most / group) + 1;
  for (ptrdiff_t s = 0; s < strips; ++s) {
    const ptrdiff_t begin = groups * s / strips * group, end = groups * (s + 1) / strips * group;
    reduceStrip(job, {area.x + begin, area.y, end - begin, area.height}, method);
  }
}

template void reduceInStrips(const Reduction<px_8u>&, Rect, Method);
template void reduceInStrips(const Reduction<px_16u>&, Rect, Method);
template void reduceInStrips(const Reduction<px_16s>&, Rect, Method);
template void reduceInStrips(const Reduction<px_32f>&, Rect, Method);

}  // namespace kuvi::resize
