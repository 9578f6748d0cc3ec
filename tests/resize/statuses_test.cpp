// The queries' numbers, and the order of the checks of queries, Inits and calls.
#include <functional>

#include "resize/resizer.h"

namespace {

// Pins down the numbers and statuses of the resize queries, the Inits, kuviResizeSetMode and the
// calls. Much of it rests on arguments with several faults at once: the status that comes back
// tells which check runs first, so reordering a list of faults changes what is tested. Resizer
// supplies the specifications that must be valid, while bare GuardedBlocks are used where a
// function has to refuse, and are then checked for stray writes. Pixel values are compared only in
// the last test.
constexpr kuviSize vga{640, 480}, half{320, 240};
// The longest side that the _L size query accepts; limit + 1 is used below as a side that is too
// large.
constexpr int64_t limit = 0x1FFFFFF;

TEST(ResizeQueries, SizesOfSpecifications) {
  // A zero side is reported before a negative one, and both before an unknown interpolation. Only
  // then comes the smallest source that the interpolation allows: {1, 1} with 4 is a bad
  // interpolation, but {1, 2} with 2 is a bad size. Interpolation 8 refuses to enlarge, be it only
  // from 239 to 240 rows. With 16 and no antialiasing, sources of 640 by 480 and 4 by 4 need the
  // same 17424 bytes.
  const struct {
    kuviSize src, dst;
    uint32_t interpolation, antialiasing;
    bool doubles;
    kuvStatus status;
    // Refused cases keep the -1, which shows that neither output was written.
    // kuvStatusNoAntialiasing is different: it comes with both sizes filled in.
    int32_t spec = -1, init = -1;
  } cases[] = {
      {vga, half, 2, 0, false, 0, 5008, 64},
      {{100, 100}, {33, 33}, 1, 0, false, 0, 912, 64},
      {vga, half, 6, 0, false, 0, 12432, 2368},
      {vga, half, 16, 0, false, 0, 17424, 2368},
      {{4, 4}, half, 16, 0, false, 0, 17424, 2368},
      {vga, half, 8, 0, false, 0, 680, 64},
      {{8, 7}, {3, 3}, 8, 0, false, 0, 400 + 4 * (32 + 15 + 12 + 32), 64},
      {vga, half, 2, 0, true, 0, 7296, 64},
      {vga, half, 2, 1, false, 0, 20624, 4672},
      {half, vga, 2, 1, false, 0, 16400, 9024},
      {vga, half, 16, 1, true, 0, 400 + 4 * 576 + 24 * 8 * 560, 4672},
      {vga, half, 8, 1, false, kuvStatusNoAntialiasing, 680, 64},
      {{-1, 5}, {5, 0}, 4, 0, false, kuvStatusNothingToDo},
      {{-1, 5}, {5, 5}, 4, 0, false, kuvStatusBadSize},
      {{1, 1}, half, 4, 0, false, kuvStatusBadInterpolation},
      {{1, 1}, half, 0, 0, false, kuvStatusBadMode},
      {{1, 1}, half, 6, 0, true, kuvStatusBadMode},
      {vga, half, 8, 1, true, kuvStatusBadMode},
      {{1, 2}, half, 2, 0, false, kuvStatusBadSize},
      {{4, 3}, half, 6, 1, false, kuvStatusBadSize},
      {{640, 239}, half, 8, 0, false, kuvStatusBadSize},
      {vga, {INT32_MAX, INT32_MAX}, 16, 0, false, kuvStatusSizeTooLarge},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    int32_t spec = -1, init = -1;
    const auto query = c.doubles ? kuviResizeGetSize_64f : kuviResizeGetSize_8u;
    EXPECT_EQ(query(c.src, c.dst, c.interpolation, c.antialiasing, &spec, &init), c.status);
    EXPECT_EQ(std::pair(spec, init), std::pair(c.spec, c.init));
  }
  int32_t bytes;
  // The missing pointer is reported although the source is empty as well.
  EXPECT_EQ(kuviResizeGetSize_8u({0, 0}, half, 2, 0, &bytes, nullptr), kuvStatusNullPointer);
}

TEST(ResizeQueries, SizesOfWideSpecifications) {
  int64_t spec = 0, init = 0;
  const auto query = [&](int64_t side, kuviDataType type, uint32_t interpolation, int antialiasing) {
    // Goes from 8 by 8 to a square, so one number decides whether the size is too large.
    return kuviResizeGetSize_L({8, 8}, {side, side}, type, interpolation, antialiasing, &spec, &init);
  };
  // All four calls with limit + 1 have a side that is too large, but it is reported only in the
  // last, after interpolation, data type and antialiasing have passed.
  EXPECT_EQ(query(limit + 1, 2, 4, 0), kuvStatusBadInterpolation);
  EXPECT_EQ(query(limit + 1, kuvDataType64f, 6, 0), kuvStatusBadDataType);
  EXPECT_EQ(query(limit + 1, kuvDataType64f, 2, 1), kuvStatusBadMode);
  EXPECT_EQ(query(limit + 1, kuvDataType8u, 0, 0), kuvStatusSizeTooLarge);
  EXPECT_EQ(query(limit, kuvDataType64f, 2, 0), 0);
  EXPECT_EQ(spec, 24 * (limit + 1) + 384);
}

// The expected bytes are for three channels and a tile that covers the whole destination of 320 by
// 240.
template <class T>
void checkTileQueries(int32_t bufferBytes) {
  const Tested tested(Exports<T>::getBufferSize);
  const Resizer<T> resizer(linear, vga, half);
  int32_t bytes = 0;
  // The tile is 400 wide and the destination 320. The query still fills in a number, so this
  // status must not be taken for a failure.
  EXPECT_EQ(Exports<T>::getBufferSize(resizer.spec(), {400, 240}, 3, &bytes), kuvStatusTileTrimmed);
  EXPECT_EQ(bytes, bufferBytes);
  kuviBorderSize border{};
  EXPECT_EQ(Exports<T>::getBorderSize(resizer.spec(), &border), 0);
  // The product of the four is 1 when each side is 1, the one pixel by which two linear taps can
  // reach beyond the source.
  EXPECT_EQ(border.borderLeft * border.borderTop * border.borderRight * border.borderBottom, 1u);

  const struct {
    kuviPoint offset;
    kuviSize size;
    kuvStatus status;
    // Position, then size, in the source. Column 100 lies at 100.5 * 2 - 0.5 = 200.5 and column
    // 199 at 398.5, so the first region runs from 200 to 398, which is 199 pixels. The third tile
    // sticks out past column 320 and gets the source up to its end, 40 pixels, yet with status 0.
    // The status for trimming belongs to the tile that is larger than the destination itself.
    std::vector<int> region;
  } cases[] = {
      {{100, 50}, {100, 100}, 0, {200, 100, 199, 199}},
      {{0, 0}, {400, 240}, kuvStatusTileTrimmed, {0, 0, 640, 480}},
      {{300, 0}, {100, 100}, 0, {600, 0, 40, 199}},
      {{-1, 0}, {0, 1}, kuvStatusBadSize, {0, 0, 0, 0}},
      {{320, 0}, {1, 1}, kuvStatusOutOfRange, {0, 0, 0, 0}},
      {{0, -1}, {1, 1}, kuvStatusOutOfRange, {0, 0, 0, 0}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    // Cleared for each case, so that a region from the case before cannot pass for an answer.
    kuviPoint at{};
    kuviSize size{};
    EXPECT_EQ(Exports<T>::getSrcRoi(resizer.spec(), c.offset, c.size, &at, &size), c.status);
    EXPECT_EQ((std::vector{at.x, at.y, size.width, size.height}), c.region);
  }
}

TEST(ResizeQueries, BuffersBordersAndRegions) {
  // The four narrower types share one buffer size; doubles need another.
  checkTileQueries<uint8_t>(9984);
  checkTileQueries<uint16_t>(9984);
  checkTileQueries<int16_t>(9984);
  checkTileQueries<float>(9984);
  checkTileQueries<double>(1280 + 960 + 3 * 7680 + 32 + 64);

  // The quotient comes first: 11 * (15 / 11) is just below 15.
  EXPECT_EQ(Resizer<float>(linear, {30, 30}, {22, 22}).sourceOffset({11, 0}).x, 14);

  const Resizer<float> wide(lanczos3, vga, half, true);
  kuviBorderSize border{};
  EXPECT_EQ(kuviResizeGetBorderSize_L(wide.spec(), &border), 0);
  // Half of the six taps that lanczos3 has in each direction.
  EXPECT_EQ(border.borderTop, 3u);
  kuviPointL at{};
  kuviSizeL size{};
  // The offset plus this width does not fit in 64 bits, so the width has to be cut without forming
  // that sum. What is left is 320 - 300 = 20 columns, or 40 in the source.
  EXPECT_EQ(kuviResizeGetSrcRoi_L(wide.spec(), {300, 1}, {INT64_MAX, 1}, &at, &size), kuvStatusTileTrimmed);
  EXPECT_EQ((std::vector{at.x, at.y, size.width, size.height}), (std::vector<int64_t>{600, 2, 40, 1}));
}

TEST(ResizeQueries, Errors) {
  // Same sizes in both forms, so a mismatch between them below comes from the form and not from
  // the sizes.
  const Resizer<float> floats(linear, vga, half), wide(linear, vga, half, true);
  int32_t bytes;
  int64_t bytesL;
  kuviBorderSize border;
  kuviPoint at;
  // The pointer comes before the empty tile.
  EXPECT_EQ(kuviResizeGetBufferSize_32f(floats.spec(), {0, 1}, 1, nullptr), kuvStatusNullPointer);
  // An empty tile is reported before the wrong form of the specification, and that before the
  // channel count and the negative height in the next call.
  EXPECT_EQ(kuviResizeGetBufferSize_32f(wide.spec(), {0, -1}, 2, &bytes), kuvStatusNothingToDo);
  EXPECT_EQ(kuviResizeGetBufferSize_32f(wide.spec(), {1, -1}, 2, &bytes), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviResizeGetBufferSize_64f(floats.spec(), {1, 1}, 1, &bytes), kuvStatusSpecMismatch);
  // The form is checked in both directions: the _L query refuses a specification made without _L.
  EXPECT_EQ(kuviResizeGetBufferSize_L(floats.spec(), {1, 1}, 1, &bytesL), kuvStatusSpecMismatch);
  // With the right specification, the channel count comes before the size.
  EXPECT_EQ(kuviResizeGetBufferSize_32f(floats.spec(), {1, -1}, 2, &bytes), kuvStatusBadChannelCount);
  EXPECT_EQ(kuviResizeGetBufferSize_32f(floats.spec(), {1, -1}, 1, &bytes), kuvStatusBadSize);
  EXPECT_EQ(kuviResizeGetBorderSize_32f(nullptr, &border), kuvStatusNullPointer);
  EXPECT_EQ(kuviResizeGetBorderSize_64f(floats.spec(), &border), kuvStatusSpecMismatch);
  EXPECT_EQ(kuviResizeGetSrcOffset_32f(wide.spec(), {0, 0}, nullptr), kuvStatusNullPointer);
  // The wrong form is reported before the negative offset.
  EXPECT_EQ(kuviResizeGetSrcOffset_32f(wide.spec(), {-1, 0}, &at), kuvStatusSpecMismatch);
  // Rows run from 0 to 239, so 240 is the first one outside.
  EXPECT_EQ(kuviResizeGetSrcOffset_32f(floats.spec(), {0, 240}, &at), kuvStatusOutOfRange);
  EXPECT_EQ(kuviResizeGetSrcRoi_32f(floats.spec(), {0, 0}, {0, 0}, &at, nullptr), kuvStatusNullPointer);
}

TEST(ResizeInit, ErrorsInTheirOrderWriteNothing) {
  // One block serves all the refused Inits, so a single look at the end covers them all.
  const GuardedBlock block(1000), init(100);
  ResizeSpec* const spec = block.as<ResizeSpec>();
  // Lanczos is offered here with two or three lobes; four must be refused as a mode.
  const Method fourLobes{kuvInterpLanczos, 4};
  for (Method m : {nearest, linear, cubic(), lanczos2, lanczos3}) {
    SCOPED_TRACE(m.interpolation);
    // A source side must hold all the taps of one direction: 2 for linear, 4 for cubic and
    // lanczos2, 6 for lanczos3. For nearest it is 0, so least - 1 is a negative side.
    const int least = 2 * m.halfLen;
    EXPECT_EQ(Exports<float>::init(m, {0, 0}, half, nullptr, init.data()), kuvStatusNullPointer);
    // The empty destination is reported before the negative source.
    EXPECT_EQ(Exports<float>::init(m, {-1, 8}, {8, 0}, spec, init.data()), kuvStatusNothingToDo);
    EXPECT_EQ(Exports<float>::init(m, {8, 8}, {8, -1}, spec, init.data()), kuvStatusBadSize);
    EXPECT_EQ(Exports<float>::init(m, {8, least - 1}, half, spec, init.data()), kuvStatusBadSize);
    // The unknown data type is reported before the side that is too large.
    EXPECT_EQ(initWide(m, 2, {8, 8}, {limit + 1, 8}, spec, init.data()), kuvStatusBadDataType);
    // Here the order depends on the method: Lanczos looks at the data type first, the others at
    // the smallest source.
    EXPECT_EQ(initWide(m, 2, {least - 1, 8}, {8, 8}, spec, init.data()),
              m.interpolation == kuvInterpLanczos ? kuvStatusBadDataType : kuvStatusBadSize);
    // One type takes the Init with a hint and one the general Init, so both are covered.
    for (kuviDataType type : {kuvDataType8u, kuvDataType16s})
      EXPECT_EQ(initWide(m, type, {8, limit + 1}, {8, 8}, spec, init.data()), kuvStatusSizeTooLarge);
    if (m.interpolation != kuvInterpLinear) {
      EXPECT_EQ(initWide(m, kuvDataType64f, {8, 8}, {8, 8}, spec, init.data()), kuvStatusBadDataType);
    }
  }
  // Cubic and Lanczos need the work buffer; the nearest and linear Inits have no such argument.
  EXPECT_EQ(Exports<float>::init(cubic(), vga, half, spec, nullptr), kuvStatusNullPointer);
  EXPECT_EQ(Exports<float>::init(lanczos2, vga, half, spec, nullptr), kuvStatusNullPointer);
  // The number of lobes is checked before the source size, which is too small here, and in the _L
  // form also before the data type.
  EXPECT_EQ(Exports<float>::init(fourLobes, {2, 2}, half, spec, init.data()), kuvStatusBadMode);
  EXPECT_EQ(initWide(fourLobes, kuvDataType64f, {2, 2}, {8, 8}, spec, init.data()), kuvStatusBadMode);
  EXPECT_TRUE(block.untouched());
}

TEST(ResizeSetMode, OnlySpecificationsFor8uChange) {
  // The resizer may be a temporary, as it lives until this call has returned.
  const auto toFast = [](const auto& resizer) { return kuviResizeSetMode(kuvResizeModeFast, resizer.spec()); };
  EXPECT_EQ(toFast(Resizer<float>(linear, vga, half)), kuvStatusBadMode);
  EXPECT_EQ(toFast(Resizer<uint8_t>(linear, vga, half, true)), 0);
  EXPECT_EQ(toFast(Resizer<uint8_t>(nearest, vga, half)), kuvStatusBadMode);
  // For float the answer depends on method and form: cubic with _L and lanczos2 without it accept
  // the fast mode, while lanczos2 with _L refuses it.
  EXPECT_EQ(toFast(Resizer<float>(cubic(), vga, half, true)), 0);
  EXPECT_EQ(toFast(Resizer<float>(lanczos2, vga, half)), 0);
  EXPECT_EQ(toFast(Resizer<float>(lanczos2, vga, half, true)), kuvStatusBadMode);
  // Nearest refuses only the fast mode; asking for the accurate one succeeds.
  EXPECT_EQ(kuviResizeSetMode(kuvResizeModeAccurate, Resizer<uint8_t>(nearest, vga, half).spec()), 0);

  const GuardedBlock rubbish(1000);
  EXPECT_EQ(kuviResizeSetMode(0, nullptr), kuvStatusNullPointer);
  // The mode is judged before the specification, and a null pointer before the mode. Only a valid
  // mode gets as far as the rubbish in the block.
  EXPECT_EQ(kuviResizeSetMode(3, rubbish.as<ResizeSpec>()), kuvStatusBadMode);
  EXPECT_EQ(kuviResizeSetMode(kuvResizeModeAccurate, rubbish.as<ResizeSpec>()), kuvStatusSpecMismatch);
  EXPECT_TRUE(rubbish.untouched());
}

// All is wrong at first; each step mends what the call has just refused.
TEST(ResizeCall, ChecksInTheirOrder) {
  // These sizes fit src and dst below, so that the mended arguments describe real images.
  const kuviSize from{8, 8}, to{12, 10};
  TestImage<float> src(8, 8), dst(12, 10);
  const GuardedBlock buffer(1000);
  for (bool wide : {false, true}) {
    for (Method m : {nearest, linear, cubic(), lanczos3}) {
      SCOPED_TRACE(testing::Message() << "interpolation " << m.interpolation << (wide ? ", _L" : ""));
      // Despite its name, otherWidth differs in form: it is an _L specification for a plain call
      // and the other way round.
      const Resizer<float> right(m, from, to, wide), otherWidth(m, from, to, !wide);
      const Resizer<float> otherMethod(m.interpolation == kuvInterpCubic ? lanczos2 : cubic(), from, to, wide);
      // The steps 34 and 50 are long enough for 8 and 12 floats, 32 and 48 bytes, but are no
      // multiples of 4. The offset starts just past the last column, and the height of 0 hides the
      // width of -1 until it is mended.
      Arguments a{m.interpolation, 1,       wide, src.data(),        34,     dst.data(), 50,
                  {12, 0},         {-1, 0}, 0x10, otherWidth.spec(), nullptr};
      // Each pair holds the status expected now and the change made after it. Nearest has no
      // border argument, so its first two answers are both about the null buffer. The
      // specification is looked at twice: its form comes early, before the negative width, but its
      // method only at the very end, after the offset.
      const std::pair<kuvStatus, std::function<void()>> steps[] = {
          {m.halfLen ? kuvStatusBadBorder : kuvStatusNullPointer, [&] { a.border = 0x31; }},
          {kuvStatusNullPointer, [&] { a.buffer = buffer.data(); }},
          {kuvStatusNothingToDo, [&] { a.size.height = 10; }},
          {kuvStatusSpecMismatch, [&] { a.spec = otherMethod.spec(); }},
          {kuvStatusBadSize, [&] { a.size.width = 12; }},
          {kuvStatusBadStep, [&] { a.srcStep = src.step(); }},
          {kuvStatusBadStep, [&] { a.dstStep = dst.step(); }},
          {kuvStatusOutOfRange, [&] { a.offset = {0, -1}; }},
          {kuvStatusOutOfRange, [&] { a.offset = {0, 0}; }},
          {kuvStatusSpecMismatch, [] {}},
      };
      // The call comes before the mending, so the last step needs no change. No round ends in
      // success, which is why dst and the buffer must be untouched.
      for (const auto& [status, mend] : steps) {
        EXPECT_EQ(Exports<float>::call(a), status);
        mend();
      }
    }
  }
  EXPECT_TRUE(dst.unchanged());
  EXPECT_TRUE(buffer.untouched());
}

TEST(ResizeCall, Borders) {
  const struct {
    kuviBorderType border;
    bool linear, cubic, others;  // accepted without _L; Lanczos and all forms with _L
  } cases[] = {{0xF0, true, true, true},    {0x71, true, true, true},    {0x13, true, true, false},
               {0x04, true, true, false},   {0x1F4, true, false, false}, {0x1F1, false, false, false},
               {-255, false, false, false}, {0x70, false, false, false}, {0xF6, false, false, false}};
  for (const auto& c : cases) {
    // All else in the call is null or empty. Since the border is checked before the pointers, any
    // status other than kuvStatusBadBorder means that the border was accepted.
    const auto accepted = [&](kuviInterpolation interpolation, bool wide) {
      return Exports<uint8_t>::call(
                 {interpolation, 1, wide, nullptr, 0, nullptr, 0, {}, {}, c.border, nullptr, nullptr}) !=
             kuvStatusBadBorder;
    };
    // The last three entries share one column of the table: Lanczos without _L, and linear and
    // cubic with it.
    EXPECT_EQ((std::vector{accepted(2, false), accepted(6, false), accepted(16, false), accepted(2, true),
                           accepted(6, true)}),
              (std::vector{c.linear, c.cubic, c.others, c.others, c.others}))
        << c.border;
  }
}

// Calls the exports for T with a specification built for another type. The images are fixed at 8
// by 8 and 4 by 4, so the resizer must be built for these sizes, or the status could have another
// cause.
template <class T, class BuiltFor>
kuvStatus callWith(const Resizer<BuiltFor>& resizer) {
  TestImage<T> src(8, 8), dst(4, 4);
  return Exports<T>::call({resizer.method.interpolation,
                           1,
                           resizer.wide,
                           src.data(),
                           src.step(),
                           dst.data(),
                           dst.step(),
                           {0, 0},
                           {4, 4},
                           kuvBorderReplicate,
                           resizer.spec(),
                           GuardedBlock(1000).data()});
}

TEST(ResizeCall, WeightsMustSuitThePixels) {
  for (bool wide : {false, true}) {
    SCOPED_TRACE(wide ? "_L" : "without _L");
    // This one has fast weights, while the two below are accurate.
    const Resizer<uint8_t> bytes(fast(linear), {8, 8}, {4, 4}, wide);
    const Resizer<float> floats(linear, {8, 8}, {4, 4}, wide);
    const Resizer<double> doubles(linear, {8, 8}, {4, 4}, wide);
    EXPECT_EQ(callWith<int16_t>(bytes), kuvStatusSpecMismatch);
    // The one pairing here that works: bytes may be resized with a specification built for float.
    // Doubles do not mix with the other types in either direction.
    EXPECT_EQ(callWith<uint8_t>(floats), 0);
    EXPECT_EQ(callWith<double>(floats), kuvStatusSpecMismatch);
    EXPECT_EQ(callWith<uint8_t>(doubles), kuvStatusSpecMismatch);
    EXPECT_EQ(callWith<float>(doubles), kuvStatusSpecMismatch);
    // A fast specification given to the float exports is refused as a mode here, and not as a
    // mismatch as for linear above.
    for (Method m : {cubic(), lanczos3})
      EXPECT_EQ(callWith<float>(Resizer<uint8_t>(fast(m), {8, 8}, {4, 4}, wide)), kuvStatusBadMode);
  }
}

TEST(ResizeCall, CutsTheTile) {
  const Resizer<uint8_t> resizer(fast(linear), {8, 8}, {12, 10}, true);
  TestImage<uint8_t> src(8, 8), whole(12, 10);
  // The full result is the reference for the tiles below.
  ASSERT_EQ(resizer.run(src.data(), src.step(), whole, {0, 0}, kuvBorderReplicate), 0);
  // From offset {6, 5} only 6 by 5 pixels are left of 12 by 10. Side 10 is cut to that without
  // notice, as it is no longer than either side of the destination; side 11 exceeds the height and
  // brings the status. INT64_MAX would overflow if the offset were added to it.
  for (int64_t side : {int64_t{10}, int64_t{11}, INT64_MAX}) {
    TestImage<uint8_t> dst(10, 10);
    // Offset {6, 5} belongs to source pixel (6 * 8 / 12, 5 * 8 / 10) = (4, 4). Column 6 lies at
    // 6.5 * 8 / 12 - 0.5 = 3.83, so it also needs source column 3, to the left of the pointer
    // passed in.
    EXPECT_EQ(kuviResizeLinear_8u_C1R_L(src.at(4, 4), src.step(), dst.data(), dst.step(), {6, 5}, {side, side},
                                        kuvBorderReplicate, nullptr, resizer.spec(), GuardedBlock(1000).data()),
              side > 10 ? kuvStatusTileTrimmed : 0);
    // Inside the cut the tile must equal the full result, and outside it dst must keep its old
    // pixels.
    EXPECT_TRUE(dst.holds([&](int x, int y) { return x < 6 && y < 5 ? whole.get(x + 6, y + 5) : dst.old(x, y); }));
  }
}

}  // namespace
