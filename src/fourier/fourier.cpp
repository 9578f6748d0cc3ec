// Fourier transforms of images: a pass over the rows and a pass over the columns, strip by strip. A flow takes a strip
// from the source into the work buffer, has it transformed there, and writes it to the destination.
#include "fourier/fourier.h"
#include "fourier/split.h"
#include "fourier/sweeps.h"
#include "frame/overlap.h"
#include "frame/rearrange.h"
#include "kuvi/fourier.h"

namespace kuvi::fourier {
namespace {

// Exchanging the parts turns z into i times its conjugate. Doing so on the way into a forward
// transform and again on the way out therefore leaves the inverse one. A flow has to do both or
// neither: one exchange alone gives a wrong result, not a partial one.
template <Direction direction, class V>
Complex<V> exchangedIfInverse(Complex<V> value) {
  return direction == Direction::inverse ? exchanged(value) : value;
}

// A factor of exactly 1 skips the multiplication. Scales puts a 1 in the place that is not to
// scale, so that place costs a comparison only.
template <class V>
Complex<V> scaled(Complex<V> value, float scale) {
  return scale == 1 ? value : value * scale;
}

// A scale is applied while the results are written out, which saves a pass, unless the bits ask for an earlier place:
// short flows have their own, and a real power of two is scaled before its split.
struct Scales {
  float withTransform, atEnd;
  // One of the two gets the scale and the other gets 1, so their product is the scale wherever it
  // is applied. With 0.25 and early set, withTransform is 0.25 and atEnd is 1. Code that uses one
  // of them has to use the other too.
  Scales(float scale, bool early) : withTransform(early ? scale : 1), atEnd(early ? 1 : scale) {}
};

// Transforms complex lines, rows or columns alike, since only the strip knows how its lines lie in
// the image. The plan is held by reference and has to outlive the flow.
struct ComplexFlow {
  const Plan& plan;
  Direction direction;
  float scale;

  template <class Lines>
  void operator()(const Strip<Lines>& strip) const {
    // The direction becomes a template argument here, once per strip, so that the loops over
    // values don't test it.
    direction == Direction::forward ? run<Direction::forward>(strip) : run<Direction::inverse>(strip);
  }

  template <Direction way, class Lines>
  [[gnu::noinline]] void run(const Strip<Lines> strip) const {
    // Value n of every line goes from the source into the work buffer, with its parts exchanged
    // for an inverse. The start that gather returns belongs to this strip and has to reach
    // whichever transform follows.
    const Start start = gather(strip, plan,
                               [](Lines lines, ptrdiff_t n) { return exchangedIfInverse<way>(lines.read(n)); });
    // Here the last stage writes its results straight to the destination instead of back into the
    // buffer. The return skips the scaling and writing below, so this call takes the whole scale
    // and its writer does the second exchange.
    if constexpr (Lines::widens)
      if (plan.method == Method::stages && isUsual(plan.lastStage()))
        return transformAndWrite(strip, plan, scale, start, [](Lines lines, ptrdiff_t k, auto value) {
          lines.write(k, exchangedIfInverse<way>(value));
        });
    const Scales scales(scale, plan.method == Method::shortFlow);
    transformStrip(strip, plan, way, scales.withTransform, start);
    // From the bottom up: the rows that were read last are still in the cache, and so are those that the next strip
    // reads first.
    for (ptrdiff_t k = plan.length - 1; k >= 0; --k)
      strip.write(k, [=](auto values) { return exchangedIfInverse<way>(scaled(values[k], scales.atEnd)); });
  }
};

// Between real lines and their packed spectra.
struct RealFlow {
  const RealPlan& plan;
  Direction direction;
  float scale;

  template <class Lines>
  void operator()(const Strip<Lines>& strip) const {
    // Short lengths go first, even or odd. After them, an even length has a core plan of half its
    // length, while an odd one has a core of its full length, so the two kinds of flow can't stand
    // in for each other.
    if (isShortReal(plan.length)) runShort(strip);
    else if (plan.length % 2 == 0) direction == Direction::forward ? forwardEven(strip) : inverseEven(strip);
    else direction == Direction::forward ? forwardOdd(strip) : inverseOdd(strip);
  }

  template <class Lines>
  [[gnu::noinline]] void runShort(const Strip<Lines> strip) const {
    // The whole line is read into x before any result is written, so this also works in place. The
    // array has longestShortReal elements, and isShortReal must not accept a longer line.
    strip.each([&](Lines lines, auto) {
      typename Lines::Lane x[longestShortReal];
      for (int n = 0; n < plan.length; ++n) x[n] = lines.read(n);
      transformShortReal(plan.length, x, direction, scale);
      for (int n = 0; n < plan.length; ++n) lines.write(n, x[n]);
    });
  }

  // Samples 2n and 2n + 1 become the real and imaginary part of one complex value, so a line of 8
  // needs a transform of 4 only. The spectra of the even and the odd samples come out mixed, and
  // split separates them while it writes the packed result.
  template <class Lines>
  [[gnu::noinline]] void forwardEven(const Strip<Lines> strip) const {
    const ptrdiff_t half = plan.core.length;
    const Scales scales(scale, isPowerOfTwo(plan.length));
    const Start start = gather(strip, plan.core, [](Lines lines, ptrdiff_t n) { return lines.readPair(2 * n); });
    transformStrip(strip, plan.core, Direction::forward, scales.withTransform, start);
    // Bin 0 and bin `half` of a real line have no imaginary parts, so they arrive together as one
    // complex value. For a length of 8 they go to floats 0 and 7.
    const auto writeEnds = [&](Lines lines, auto ends) {
      lines.write(0, ends.re * scales.atEnd);
      lines.write(2 * half - 1, ends.im * scales.atEnd);
    };
    // Bin k fills floats 2k - 1 and 2k. For a length of 8, bins 1, 2 and 3 start at floats 1, 3
    // and 5, which leaves 0 and 7 to the ends.
    const auto writeBin = [&](Lines lines, auto, ptrdiff_t k, auto bin) {
      lines.writePair(2 * k - 1, scaled(bin, scales.atEnd));
    };
    split(strip, half, [roots = plan.roots.view()](ptrdiff_t k) { return splitWeights(roots(k)); }, writeEnds,
          writeBin);
  }

  // The way back through forwardEven: merge makes the half-length complex values from the packed
  // bins, and the core transforms them. It takes the place of gather, so there is no start to hand
  // on.
  template <class Lines>
  [[gnu::noinline]] void inverseEven(const Strip<Lines> strip) const {
    const ptrdiff_t half = plan.core.length;
    const Scales scales(scale, isPowerOfTwo(plan.length) && plan.core.method == Method::shortFlow);
    const auto readEnds = [&](Lines lines) {
      return Complex<typename Lines::Lane>{lines.read(0), lines.read(2 * half - 1)};
    };
    const auto readBin = [](Lines lines, ptrdiff_t k) { return lines.readPair(2 * k - 1); };
    merge(strip, plan.core, plan.roots.view(), readEnds, readBin);
    transformStrip(strip, plan.core, Direction::inverse, scales.withTransform);
    // The exchange completes the inverse. After it, the real part of value n is sample 2n and the
    // imaginary part is sample 2n + 1.
    for (ptrdiff_t n = 0; n < half; ++n)
      strip.writePair(2 * n, [=](auto values) { return scaled(exchanged(values[n]), scales.atEnd); });
  }

  // An odd length is a complex line without imaginary parts.
  template <class Lines>
  [[gnu::noinline]] void forwardOdd(const Strip<Lines> strip) const {
    const ptrdiff_t length = plan.length;
    const Start start = gather(strip, plan.core, [](Lines lines, ptrdiff_t n) { return fromReal(lines.read(n)); });
    transformStrip(strip, plan.core, Direction::forward, scale, start);
    strip.write(0, [](auto values) { return values[0].re; });
    // Bins above the middle are conjugates of those below and are left out. A length of 5 gives
    // bin 0 as a single float, then bins 1 and 2 as pairs at floats 1 and 3, five floats in all.
    for (ptrdiff_t k = 1; 2 * k < length; ++k) strip.writePair(2 * k - 1, [=](auto values) { return values[k]; });
  }

  // The forward transform of the conjugate spectrum has the same real parts as the inverse.
  template <class Lines>
  [[gnu::noinline]] void inverseOdd(const Strip<Lines> strip) const {
    const ptrdiff_t length = plan.length;
    // The packed line holds only half of the bins. Bin length - k of a real line is the conjugate
    // of bin k, and since the input is conjugated as a whole, position k gets the conjugate and
    // its mirror gets the bin as read.
    ptrdiff_t mirror = 0;  // the position of bin length - k, which follows from that of bin k - 1
    eachPosition(plan.core, length / 2 + 1, [&](ptrdiff_t k, ptrdiff_t position) {
      strip.each([&](Lines lines, auto values) {
        if (k == 0) return values.set(0, fromReal(lines.read(0)));
        const auto bin = lines.readPair(2 * k - 1);
        values.set(position, conjugate(bin));
        values.set(mirror, bin);
      });
      // This relies on positions that are symmetric, so that index length - 1 - j lies at length -
      // 1 minus the position of j. With j = k - 1 that is bin length - k of the next round. Hence
      // k has to rise by one each time, and the update has to wait until all lines of the strip
      // have used the old mirror.
      mirror = length - 1 - position;
    });
    // The whole scale goes into the transform, so the loop below writes the real parts as they
    // are.
    transformStrip(strip, plan.core, Direction::forward, scale);
    for (ptrdiff_t n = 0; n < length; ++n) strip.write(n, [=](auto values) { return values[n].re; });
  }
};

// --- Where rows lie.

// Columns that go in sweeps want the rows of the image at the positions that their plan names. Single columns, which
// don't, are brought back to the natural order.
enum class RowOrder { natural, atPositions };

// Strips of whole columns do as well in narrow images, and in those that take less than about 3 MB of the caches.
bool sweepsPay(const FourierSpec& spec, ptrdiff_t rowBytes, ptrdiff_t step) {
  // All three conditions have to hold. A step of 8192 bytes, for example, reaches the 3 << 20
  // bytes from 384 rows on.
  return rowBytes >= 1024 && step * spec.height >= 3 << 20 && Sweep::takes(*spec.columns);
}

// Whether rows may go anywhere in the destination without spoiling the source.
bool areApart(Place first, Steps down, ptrdiff_t rowBytes, ptrdiff_t rows) {
  return !overlap({first.src, down.src, rowBytes, rows}, {first.dst, down.dst, rowBytes, rows});
}

// Tells the row pass where to put its results. Rows that go to positions land on rows that may not
// have been read yet, so this is possible only if source and destination are apart. The column
// pass has to be given the same order, or it would take the rows for others.
RowOrder orderAfterRows(const FourierSpec& spec, Images images, ptrdiff_t pixelBytes) {
  const ptrdiff_t rowBytes = spec.width * pixelBytes;
  const bool free = sweepsPay(spec, rowBytes, images.down.dst) &&
                    areApart(images.first, images.down, rowBytes, spec.height);
  return free ? RowOrder::atPositions : RowOrder::natural;
}

// Calls row(place) for all rows of an image.
template <class Row>
void eachRow(const FourierSpec& spec, Images images, RowOrder order, Row row) {
  // In natural order, row y goes to row y. Otherwise y counts the rows of the source, and only the
  // place in the destination follows the plan.
  if (order == RowOrder::natural)
    for (ptrdiff_t y = 0; y < spec.height; ++y) row(images.first + images.down * y);
  else
    eachPosition(*spec.columns, spec.height, [&](ptrdiff_t y, ptrdiff_t position) {
      row(images.first + Steps{images.down.src * y, images.down.dst * position});
    });
}

// Calls flow(strip) for all rows of one channel, which go to their positions four at a time.
template <class Four, class Flow>
void eachFourToPositions(const FourierSpec& spec, Images images, ptrdiff_t room, const StripMemory& memory,
                         const Flow& flow) {
  // Rows y, y + quarter, y + 2 quarter and y + 3 quarter go to four neighbouring positions, so one
  // position serves all four. With a height of 16, rows 1, 5, 9 and 13 go together. The height has
  // to be a multiple of four, or the last rows would be left out.
  const ptrdiff_t quarter = spec.height / 4;
  eachPosition(*spec.columns, quarter, [&](ptrdiff_t y, ptrdiff_t position) {
    const Place first = images.first + Steps{images.down.src * y, images.down.dst * position};
    eachStrip(Four{first, {images.down.src * quarter, images.down.dst}}, 1, Steps{}, room, memory, flow);
  });
}

// Moves the first `bytes` of all rows to their positions. In place, the rows of a power of two change places in pairs.
void moveToPositions(const Plan& columns, Place first, Steps down, ptrdiff_t bytes) {
  // The swap is done only for y < position, since the partner row comes up later in the loop and
  // would undo it. It needs positions that are their own inverse, and equal steps in source and
  // destination. Without a swap, the two images must not overlap.
  eachPosition(columns, columns.length, [=](ptrdiff_t y, ptrdiff_t position) {
    const uint8_t* const from = first.src + y * down.src;
    uint8_t* const to = first.dst + position * down.dst;
    if (first.src != first.dst) std::memcpy(to, from, bytes);
    else if (y < position) std::swap_ranges(to, to + bytes, first.dst + y * down.dst);
  });
}

// Moves a few floats of each row back from its position.
void moveFromPositions(const Plan& columns, uint8_t* first, ptrdiff_t down, ptrdiff_t floats, uint8_t* buffer) {
  // One column of floats at a time is collected in the buffer in natural order and then written
  // back, since a direct move would overwrite values still needed. The buffer has to hold 4 bytes
  // for each row.
  for (ptrdiff_t i = 0; i < floats; ++i, first += 4) {
    eachPosition(columns, columns.length,
                 [=](ptrdiff_t y, ptrdiff_t position) { store(buffer + 4 * y, load<float>(first + position * down)); });
    for (ptrdiff_t y = 0; y < columns.length; ++y) store(first + y * down, load<float>(buffer + 4 * y));
  }
}

// --- The passes.

// A complex row in the destination itself. That spares a copy, and the buffer is too short for the longest rows.
template <Direction direction>
void transformInDestination(const Plan& plan, Place row, float scale) {
  const Values<float> values{row.dst};
  // The values are put at their positions as they are read, with the first exchange of an inverse.
  // There is no later copy to hide the second one in, so the loop at the end does it in the
  // destination.
  permute(plan, values, row.src == row.dst,
          [=](ptrdiff_t n) { return exchangedIfInverse<direction>(load<Complex<float>>(row.src + 8 * n)); });
  transformLine(plan, values, direction, scale);
  if constexpr (direction == Direction::inverse) exchange(values, plan.length);
}

// A complex row of a power of two, four neighbouring values at a time. That spares the way into lanes and back. The
// buffer takes the row.
template <Direction direction>
void transformInQuads(const Plan& plan, Place row, float scale, uint8_t* buffer) {
  // The first stage runs while the row is read, the inner ones in the buffer, and the last one
  // while the results are written. The buffer has to hold 8 bytes per value, which is 64 KB for a
  // row of 8192.
  const ptrdiff_t quarter = plan.length / 4;
  const int32_t *fine = plan.fine.get(), *coarse = plan.coarse.get();
  for (ptrdiff_t first = 0; first < quarter; first += plan.fineCount, ++coarse)
    for (ptrdiff_t l = 0; l < plan.fineCount; l += 4) {
      Complex<f32x4> x[4];
      for (int leg = 0; leg < 4; ++leg) {
        // Each leg takes four neighbours, and the legs are a quarter of the row apart. With a
        // length of 256 and first + l = 4, they read values 4 to 7, 68 to 71, 132 to 135 and 196
        // to 199.
        const uint8_t* const p = row.src + 8 * (first + l + leg * quarter);
        x[leg] = exchangedIfInverse<direction>(fromPairs(load<f32x4>(p), load<f32x4>(p + 16)));
      }
      Radix4{}(x);
      // After the radix 4 step, a vector holds one result for each of four neighbours. The
      // transposition collects the four results of one neighbour, which belong at consecutive
      // positions and can be stored at once. A position is the sum of a coarse and a fine part.
      const auto re = transposeWords(Wide<f32x4, 4>{x[0].re, x[1].re, x[2].re, x[3].re});
      const auto im = transposeWords(Wide<f32x4, 4>{x[0].im, x[1].im, x[2].im, x[3].im});
      for (int i = 0; i < 4; ++i) Values<f32x4>{buffer + 8 * ptrdiff_t{*coarse + fine[l + i]}}.set(0, {re[i], im[i]});
    }
  runInnerStages(plan, {buffer});

  using Pairs = std::conditional_t<direction == Direction::forward, FourComplexColumns, FourExchangedColumns>;
  const Stage& last = plan.lastStage();
  const Place values{buffer, buffer}, results{row.dst, row.dst};
  // Legs are last.span values of 8 bytes apart. A group is four values in 32 bytes: in the buffer
  // four real parts and then, 16 bytes on, four imaginary ones; in the destination ordinary pairs.
  const Steps toLeg = Steps::both(8 * last.span);
  const Groups<ComplexSideBySide<4>> from{{values, toLeg, 16}, 32};
  const Groups<Pairs> to{Pairs{results, toLeg}, 32};
  const QuadTwiddles twiddles{last.twiddles.get()};
  // Any radix but 4 is taken for 8, so a plan that comes here has to end in one of these two.
  if (last.radix == 4) joinGroups(Radix4{}, from, to, last.span / 4, 1, twiddles, scale);
  else joinGroups(Radix8<Turn::largerProductsFirst>{}, from, to, last.span / 4, 1, twiddles, scale);
}

void transformComplexRows(const FourierSpec& spec, Direction direction, Images images, uint8_t* pBuffer,
                          RowOrder order) {
  const StripMemory memory(pBuffer, spec.workBytes);
  const ComplexFlow flow{*spec.rows, direction, spec.scale(direction, spec.width)};
  const bool forward = direction == Direction::forward;
  constexpr int shortestInQuads = 128, longestInQuads = 8192;  // beyond them, other ways are faster
  if (isPowerOfTwo(spec.width) && spec.width >= shortestInQuads && spec.width <= longestInQuads) {
    const auto transformRow = forward ? transformInQuads<Direction::forward> : transformInQuads<Direction::inverse>;
    return eachRow(spec, images, order,
                   [&](Place row) { transformRow(flow.plan, row, flow.scale, memory.callersPart()); });
  }
  const bool byFours = spec.height >= 4 && memory.holds(flow.plan.room * Values<f32x4>::valueBytes);
  // In place, only a power of two can bring its values to their positions.
  const bool permutes = images.first.src != images.first.dst || isPowerOfTwo(spec.width);
  // Strips go through the work buffer, so they also suit the lengths that can't be permuted in
  // place and the plans without stages. What remains is done row by row in the destination.
  if (byFours || flow.plan.method != Method::stages || !permutes) {
    if (order == RowOrder::atPositions)
      return eachFourToPositions<FourComplexRows<true>>(spec, images, flow.plan.room, memory, flow);
    const FourComplexRows<> rows{{images.first, images.down}};
    return eachStripOfOneChannel(rows, spec.height, images.down, flow.plan.room, memory, flow);
  }
  const auto transformRow = forward ? transformInDestination<Direction::forward>
                                    : transformInDestination<Direction::inverse>;
  eachRow(spec, images, order, [&](Place row) { transformRow(flow.plan, row, flow.scale); });
}

// Groups of complex columns in place, with the rows of the image at their positions.
template <class L>
void sweepColumns(const ComplexFlow& flow, uint8_t* first, ptrdiff_t down, ptrdiff_t groups, uint8_t* buffer) {
  constexpr ptrdiff_t pixel = 4 * L::channels;
  const bool forward = flow.direction == Direction::forward;
  const Place image{first, first};
  const Steps along = Steps::both(down);
  const auto sweep = [&](auto columns, auto between) {
    // The bytes from one group to the next: four complex values, 32 bytes, for one channel, else a
    // real and an imaginary pixel, which is 24 bytes with three channels.
    constexpr ptrdiff_t next = L::channels == 1 ? 8 * pixel : 2 * pixel;
    transformInSweeps(flow.plan, Groups<decltype(columns)>{columns, next}, Groups<decltype(between)>{between, next},
                      groups, flow.scale, buffer);
  };
  if constexpr (L::channels == 1) {
    const ComplexSideBySide<4> between{image, along, 16};
    if (forward) sweep(FourComplexColumns{image, along}, between);
    else sweep(FourExchangedColumns{image, along}, between);
  } else {
    // Starting at the imaginary pixel and stepping one pixel back reads the parts already
    // exchanged, so the inverse needs no shuffles.
    const ComplexSideBySide<L::written> columns{image, along, pixel}, exchanged{image + pixel, along, -pixel};
    sweep(forward ? columns : exchanged, columns);
  }
}

// Columns whose real and imaginary parts are neighbouring pixels of layout L.
template <class L>
void transformComplexColumns(const FourierSpec& spec, Direction direction, Place first, Steps down, ptrdiff_t count,
                             const StripMemory& memory, RowOrder order) {
  constexpr ptrdiff_t pixel = 4 * L::channels, columnsOfGroup = L::channels == 1 ? 4 : 1;
  const ComplexFlow flow{*spec.columns, direction, spec.scale(direction, spec.height)};
  const Steps toNext = Steps::both(2 * pixel);
  // Asks whether rows in natural order may still be moved for sweeps. Whole pixels are moved, so a
  // layout with a channel that isn't written is ruled out: its values would change rows. In place,
  // rows can only be swapped, which takes a power of two.
  const auto canMove = [&] {
    const bool inPlace = first.src == first.dst && down.src == down.dst;
    const ptrdiff_t rowBytes = count * toNext.dst;
    if (L::written != L::channels || !sweepsPay(spec, rowBytes, down.dst)) return false;
    return inPlace ? isPowerOfTwo(spec.height) : areApart(first, down, rowBytes, spec.height);
  };
  if (order == RowOrder::atPositions || canMove()) {
    // Only whole groups are swept. Of 10 columns of one channel, 8 are swept and 2 remain. If the
    // rows were at positions already, those 2 have to return to natural order, 4 floats per row;
    // if they were moved here, the move left those 2 out.
    const ptrdiff_t groups = count / columnsOfGroup, swept = groups * columnsOfGroup;
    if (order == RowOrder::natural) moveToPositions(flow.plan, first, down, swept * toNext.dst);
    sweepColumns<L>(flow, first.dst, down.dst, groups, memory.callersPart());
    first = first + toNext * swept;
    count -= swept;
    if (order == RowOrder::atPositions)
      moveFromPositions(flow.plan, first.dst, down.dst, count * 2 * L::channels, memory.callersPart());
  }
  // Takes the columns that were not swept: all of them if sweeps don't pay, else a remainder that
  // may be empty.
  if constexpr (L::channels == 1)
    eachStripOfOneChannel(FourComplexColumns{first, down}, count, toNext, flow.plan.room, memory, flow);
  else eachStrip(ComplexSideBySide<L::written>{first, down, pixel}, count, toNext, flow.plan.room, memory, flow);
}

template <class L>
void transformRealRows(const FourierSpec& spec, Direction direction, Images images, ptrdiff_t rows, uint8_t* pBuffer,
                       RowOrder order) {
  const StripMemory memory(pBuffer, spec.workBytes);
  const RealFlow flow{*spec.realRows, direction, spec.scale(direction, spec.width)};
  const ptrdiff_t room = flow.plan.core.room;
  // Only this way uses `rows`. With rows at positions, the loops below go over spec.height, so a
  // caller has to pass that height.
  if (order == RowOrder::natural) return eachStripOfRows<L>(images, rows, room, memory, flow);
  if constexpr (L::channels == 1) {
    eachFourToPositions<FourRows<true>>(spec, images, room, memory, flow);
  } else {
    eachRow(spec, images, order, [&](Place row) {
      eachStrip(SideBySide<L::written>{row, Steps::both(4 * L::channels)}, 1, Steps{}, room, memory, flow);
    });
  }
}

// The first column is real, and so is the last of an even width. Those between them are pairs.
template <class L>
void transformPackedColumns(const FourierSpec& spec, Direction direction, Images images, uint8_t* pBuffer,
                            RowOrder order) {
  constexpr ptrdiff_t pixel = 4 * L::channels;
  const StripMemory memory(pBuffer, spec.workBytes);
  const RealFlow flow{*spec.realColumns, direction, spec.scale(direction, spec.height)};
  const auto transformRealColumn = [&](ptrdiff_t x) {
    const Place first = images.first + x * pixel;
    // The positions come from the plan of the complex columns, which set the order of the rows,
    // although the column itself is transformed with the real plan. This has to happen before the
    // strip reads the column.
    if (order == RowOrder::atPositions)
      moveFromPositions(*spec.columns, first.dst, images.down.dst, L::written, memory.callersPart());
    eachStrip(SideBySide<L::written>{first, images.down}, 1, Steps::both(pixel), flow.plan.core.room, memory, flow);
  };
  transformRealColumn(0);
  // A width of 6 has real columns 0 and 5 with two pairs between them; a width of 5 has column 0
  // and two pairs. A width of 1 gives no pairs and no last column, so the single column isn't
  // transformed twice.
  transformComplexColumns<L>(spec, direction, images.first + pixel, images.down, (spec.width - 1) / 2, memory, order);
  if (spec.width % 2 == 0) transformRealColumn(spec.width - 1);
}

kuvStatus checkRun(FourierId id, Images images, const void* pSpec, const uint8_t* pBuffer) {
  // The pointer has to be tested before the id is read through it. The id then tells whether the
  // spec was made for this kind of transform, before anything else in it is used.
  if (kuvStatus error = pointers(pSpec)) return error;
  if (fourierSpec(pSpec).id != id) return kuvStatusSpecMismatch;
  return checkImagesAndBuffer(images, pBuffer);
}

kuvStatus transformComplex(FourierId id, Direction direction, Images images, const void* pSpec, uint8_t* pBuffer) {
  if (kuvStatus error = checkRun(id, images, pSpec, pBuffer)) return error;
  const FourierSpec& spec = fourierSpec(pSpec);
  RowOrder order = RowOrder::natural;
  // A width of 1 needs no row pass, but a single pixel still goes through it, as nothing else
  // would bring it to the destination. After the pass, the columns work in place on the
  // destination, and `order` tells them where its rows lie.
  if (spec.width > 1 || spec.height == 1) {
    order = orderAfterRows(spec, images, 8);
    transformComplexRows(spec, direction, images, pBuffer, order);
    images = images.destination();
  }
  if (spec.height > 1)
    transformComplexColumns<C1>(spec, direction, images.first, images.down, spec.width, {pBuffer, spec.workBytes},
                                order);
  return kuvStatusOk;
}

template <class L>
kuvStatus transformReal(FourierId id, Direction direction, Images images, const void* pSpec, uint8_t* pBuffer) {
  if (kuvStatus error = checkRun(id, images, pSpec, pBuffer)) return error;
  const FourierSpec& spec = fourierSpec(pSpec);
  if (spec.height == 1) {
    transformRealRows<L>(spec, direction, images, 1, pBuffer);
  } else if (spec.width == 1) {
    // A single column is real, and the column pass does all the work, from source to destination.
    transformPackedColumns<L>(spec, direction, images, pBuffer);
  } else if (direction == Direction::forward) {
    // Forward, the rows come first, as they make the packed spectra that the columns expect, and
    // they may leave them at positions. The inverse undoes the columns first, so its rows are read
    // and written in natural order.
    const RowOrder order = orderAfterRows(spec, images, 4 * L::channels);
    transformRealRows<L>(spec, direction, images, spec.height, pBuffer, order);
    transformPackedColumns<L>(spec, direction, images.destination(), pBuffer, order);
  } else {
    transformPackedColumns<L>(spec, direction, images, pBuffer);
    transformRealRows<L>(spec, direction, images.destination(), spec.height, pBuffer);
  }
  return kuvStatusOk;
}

}  // namespace

// The entry for other callers, who get the rows in natural order and needn't know of positions.
template <class L>
void transformRealRows(const FourierSpec& spec, Direction direction, Images images, ptrdiff_t rows, uint8_t* pBuffer) {
  transformRealRows<L>(spec, direction, images, rows, pBuffer, RowOrder::natural);
}

template <class L>
void transformPackedColumns(const FourierSpec& spec, Direction direction, Images images, uint8_t* pBuffer) {
  transformPackedColumns<L>(spec, direction, images, pBuffer, RowOrder::natural);
}

// The templates are defined in this source file, so each layout that other files use has to be
// instantiated here.
#define KUVI_PASSES(LAYOUT)                                                                            \
  template void transformRealRows<LAYOUT>(const FourierSpec&, Direction, Images, ptrdiff_t, uint8_t*); \
  template void transformPackedColumns<LAYOUT>(const FourierSpec&, Direction, Images, uint8_t*);
KUVI_PASSES(C1)
KUVI_PASSES(C3)
KUVI_PASSES(C4)
KUVI_PASSES(AC4)
#undef KUVI_PASSES

}  // namespace kuvi::fourier

using namespace kuvi;
using namespace kuvi::fourier;

// Defines a function from source to destination and one in place. The latter passes the same
// pointer and step twice, and the passes recognise work in place by these equal pointers.
#define KUVI_RUN(NAME, T, SPEC, TRANSFORM, ID, DIRECTION)                                                            \
  kuvStatus NAME##R(const T* pSrc, int32_t srcStep, T* pDst, int32_t dstStep, const SPEC* pSpec, uint8_t* pBuffer) { \
    return TRANSFORM(ID, Direction::DIRECTION, {pSrc, srcStep, pDst, dstStep}, pSpec, pBuffer);                      \
  }                                                                                                                  \
  kuvStatus NAME##IR(T* pSrcDst, int32_t srcDstStep, const SPEC* pSpec, uint8_t* pBuffer) {                          \
    return NAME##R(pSrcDst, srcDstStep, pSrcDst, srcDstStep, pSpec, pBuffer);                                        \
  }
// The FFT and DFT functions share one transform. They differ in the type of the spec and in the
// id, which checkRun compares with that in the spec.
#define KUVI_REAL_RUNS(LAYOUT)                                                                         \
  KUVI_RUN(kuviFFTFwd_RToPack_32f_##LAYOUT, float, FFT2DSpec, transformReal<LAYOUT>, realFft, forward) \
  KUVI_RUN(kuviFFTInv_PackToR_32f_##LAYOUT, float, FFT2DSpec, transformReal<LAYOUT>, realFft, inverse) \
  KUVI_RUN(kuviDFTFwd_RToPack_32f_##LAYOUT, float, DFT2DSpec, transformReal<LAYOUT>, realDft, forward) \
  KUVI_RUN(kuviDFTInv_PackToR_32f_##LAYOUT, float, DFT2DSpec, transformReal<LAYOUT>, realDft, inverse)
KUVI_RUN(kuviFFTFwd_CToC_32fc_C1, kuv32fc, FFT2DSpec, transformComplex, complexFft, forward)
KUVI_RUN(kuviFFTInv_CToC_32fc_C1, kuv32fc, FFT2DSpec, transformComplex, complexFft, inverse)
KUVI_RUN(kuviDFTFwd_CToC_32fc_C1, kuv32fc, DFT2DSpec, transformComplex, complexDft, forward)
KUVI_RUN(kuviDFTInv_CToC_32fc_C1, kuv32fc, DFT2DSpec, transformComplex, complexDft, inverse)
KUVI_REAL_RUNS(C1)
KUVI_REAL_RUNS(C3)
KUVI_REAL_RUNS(C4)
KUVI_REAL_RUNS(AC4)
#undef KUVI_REAL_RUNS
#undef KUVI_RUN
