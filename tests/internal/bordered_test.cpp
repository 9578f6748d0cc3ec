// The frames for operations with neighbours, against the plain rule of the fixture; and the caller's blocks.
#include "frame/block.h"
#include "frame/narrow.h"
#include "frame/parts.h"
#include "frame/window.h"
#include "support/bordered.h"

namespace kuvi {
namespace {

// Calls test(image, source) for all border types, with masks smaller and larger than the regions.
template <class T, class L, class Test>
void forAllSources(std::initializer_list<kuviSize> masks, Test test) {
  for (kuviBorderType type : borderTypes({kuvBorderReplicate, kuvBorderMirror, kuvBorderMirrorEdge, kuvBorderConstant}))
    for (kuviSize size : {kuviSize{1, 1}, {2, 3}, {3, 2}, {7, 9}, {170, 30}})
      for (kuviSize mask : masks) {
        // The trace names the combination in any failure message, since the assertions themselves
        // know only pixels.
        SCOPED_TRACE(testing::Message() << "border " << type << ", " << size.width << " x " << size.height << ", mask "
                                        << mask.width << " x " << mask.height);
        const BorderedImage<T> image(size, L::channels, marginsOf(mask), type, 3);
        test(image,
             BorderedSource(Source<T, L>(image.data(), image.step()), size, Reach::of(mask), type, image.value.data()));
        // An ASSERT inside the callback leaves only the callback, so the loops have to look for a
        // failure themselves and stop at the first bad combination.
        if (testing::Test::HasFailure()) return;
      }
}

// The written channels of `count` pixels are those of the extended source from (x, y) on.
template <class L, class T>
bool shows(const uint8_t* pixels, const BorderedImage<T>& image, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
  // Positions may lie outside the image, where extended() supplies the border. Only L::written
  // channels are compared, while the stride between pixels is L::channels, so a channel that is
  // not written may hold anything.
  for (int i = 0; i < count; ++i)
    for (int c = 0; c < L::written; ++c)
      if (load<T>(pixels + (i * L::channels + c) * sizeof(T)) != image.extended(x + i, y, c)) return false;
  return true;
}

// Walks the whole region through eachWindowRow and checks that every window shows the extended
// source, that each pixel is visited exactly once and, in place, that results written early do not
// leak into later windows.
template <class T, class L>
void windowsShowTheSource(InPlace inPlace) {
  forAllSources<T, L>({{1, 1}, {2, 2}, {3, 3}, {1, 4}, {5, 1}, {8, 11}}, [&](const auto& image, const auto& source) {
    const Size mask = source.reach.mask();
    // The buffer has room for as many full rows, side margins included, as the mask is high.
    const GuardedBlock buffer(source.rowBytes(source.size.width) * mask.height);
    std::vector<int> visits(source.size.width * source.size.height);
    eachWindowRow(source, buffer.data(), inPlace, [&](WindowRows rows, ptrdiff_t x, ptrdiff_t y, ptrdiff_t count) {
      // A run of `count` windows needs mask.width - 1 pixels more than it has results: with a mask
      // 5 wide, 8 results read 12 pixels, beginning reach.left before x.
      for (int i = 0; i < mask.height; ++i)
        ASSERT_TRUE(shows<L>(rows[i], image, x - source.reach.left, y - source.reach.top + i, count + mask.width - 1));
      for (int i = 0; i < count; ++i) ++visits[y * source.size.width + x + i];
      // Stands in for an operation that stores its results over the source. Rows delivered later
      // must still show the old pixels, so whatever they need has to be saved before this callback
      // runs.
      if (inPlace == InPlace::yes)
        std::memset(const_cast<uint8_t*>(source.from(x, y).data), 7, count * source.pixelBytes);
    });
    // Counting ones finds gaps and repetitions alike.
    EXPECT_EQ(std::count(visits.begin(), visits.end(), 1), std::ssize(visits));
    // If all sides are in memory and nothing is overwritten, the windows can point straight into
    // the image, and the buffer must stay as it was.
    EXPECT_TRUE(buffer.untouched() || inPlace == InPlace::yes || sidesInMemory(source.type) != kuvBorderInMem);
  });
}

TEST(Bordered, WindowsShowTheExtendedSource) {
  windowsShowTheSource<uint8_t, C1>(InPlace::no);
  windowsShowTheSource<uint16_t, AC4>(InPlace::no);
  windowsShowTheSource<double, C3>(InPlace::no);
}

TEST(Bordered, WindowsInPlaceShowWhatTheSourceWas) { windowsShowTheSource<uint8_t, C3>(InPlace::yes); }

TEST(Bordered, PartsCoverTheRegionAndTheirBlocksShowTheSource) {
  for (auto cut : {bandsAndInterior, interiorAndSections})
    forAllSources<float, C1>({{1, 1}, {2, 2}, {3, 3}, {4, 1}, {6, 5}}, [&](const auto& image, const auto& source) {
      std::vector<bool> covered(source.size.width * source.size.height);
      // Either way of cutting must reach every pixel of the region; the bitmap notes only that a
      // pixel was covered, not how often.
      for (const Rect& part : cut(source.size, source.reach, source.type)) {
        const GuardedBlock buffer(source.blockBytes(part));
        const Source<uint8_t> block = source.blockFor(part, buffer.data());
        // The block of a part holds the part and its neighbours, so its row 0 is reach.top rows
        // above the part and its first pixel reach.left to the left.
        const Rect under = source.reach.grow(part);
        for (int i = 0; i < under.height; ++i)
          ASSERT_TRUE(shows<C1>(block.row(i), image, under.x, under.y + i, under.width));
        for (int i = 0; i < part.height; ++i)
          std::fill_n(covered.begin() + (part.y + i) * source.size.width + part.x, part.width, true);
      }
      EXPECT_EQ(std::count(covered.begin(), covered.end(), false), 0);
    });
}

TEST(Bordered, RowsMayRunBackwards) {
  const uint8_t pixels[] = {1, 2, 3, 4};
  // With a step of -2 from pixels + 2, row 0 is {3, 4} and row 1 is {1, 2}. This mirror does not
  // repeat the edge: the row above row 0 is row 1, and the pixel left of its 1 is 2, hence 2, 1,
  // 2, 1 at the top of the block.
  const BorderedSource source(Source<uint8_t>(pixels + 2, -2), {2, 2}, Reach::around(1), kuvBorderMirror, nullptr);
  std::array<uint8_t, 16> block;
  source.blockFor(source.region(), block.data());
  EXPECT_EQ(block, (std::array<uint8_t, 16>{2, 1, 2, 1, 4, 3, 4, 3, 2, 1, 2, 1, 4, 3, 4, 3}));
}

TEST(Bordered, OperationsSeeTheirNeighboursAndLeaveAlphaAlone) {
  forAllSources<uint8_t, AC4>({{3, 5}}, [](const auto& image, const auto& source) {
    const TestImage<int16_t> dst(image.size.width, image.size.height, 4, 1);
    const GuardedBlock buffer(source.rowBytes(image.size.width) * 5);
    // The two taps sit in opposite corners of the 3 x 5 mask, so a window shifted in either
    // direction changes the sum. Results run from -255 to 765, which is why the target is int16_t.
    mapWindows<uint8_t, 3, 5>(source, [](auto at) { return weightedSum(at(-1, -2), 3, at(1, 2), -1); },
                              Target<int16_t, AC4>(dst.data(), dst.step()), buffer.data());
    // k counts elements, not pixels: k / 4 is the column and k % 4 the channel. Channel 3 must
    // keep what the target held before.
    EXPECT_TRUE(dst.holds([&](int k, int y) {
      const int x = k / 4, c = k % 4;
      return c == 3 ? dst.old(k, y) : 3 * image.extended(x - 1, y - 2, c) - image.extended(x + 1, y + 2, c);
    }));
  });
}

TEST(Bordered, NarrowRegionsAreFilteredInPlace) {
  for (kuviBorderType type : borderTypes({kuvBorderReplicate, kuvBorderMirror}))
    for (kuviSize size : {kuviSize{1, 9}, {1, 900}, {5, 900}})  // the high ones in several rounds
      for (kuviSize mask : {kuviSize{3, 3}, {4, 41}}) {
        SCOPED_TRACE(testing::Message() << "border " << type << ", " << size.width << " x " << size.height << ", mask "
                                        << mask.width << " x " << mask.height);
        const Margins reach = marginsOf(mask);
        const BorderedImage<uint8_t> image(size, 3, reach, type);
        const BorderedSource source(Source<uint8_t, C3>(image.data(), image.step()), size, Reach::of(mask), type,
                                    nullptr);
        const GuardedBlock buffer(source.rowBytes(size.width) * mask.height);
        // Source and target are the same memory, so rows that later windows need must survive the
        // writing of earlier results.
        filterByRows(source, Target<uint8_t, C3>(image.data(), image.step()), buffer.data(), InPlace::yes,
                     [&](const WindowRows& rows, ptrdiff_t count, uint8_t* dst) {
          // These are the top left and bottom right pixels of the first window, the latter
          // mask.width - 1 pixels of 3 bytes along the last row. XOR needs no rounding or
          // saturation, so a single wrong bit in either corner shows.
          const uint8_t *first = rows[0], *last = rows[mask.height - 1] + 3 * (mask.width - 1);
          for (ptrdiff_t k = 0; k < 3 * count; ++k) dst[k] = first[k] ^ last[k];
        });
        // The expected value is built from the pixels as they were before filtering, which
        // extended() has to give although the image is overwritten.
        EXPECT_TRUE(image.holds([&](int k, int y) {
          return image.extended(k / 3 - reach.left, y - reach.top, k % 3) ^
                 image.extended(k / 3 + reach.right, y + reach.bottom, k % 3);
        }));
      }
}

TEST(Block, SizesThatOverflowFitNoOutput) {
  int32_t narrow = 5;
  int64_t wide = 5;
  // Nearly 2^64, more than an int64_t can hold; the excess must be remembered through the rounding
  // and the addition that follow.
  const ByteCount huge = ByteCount(INT32_MAX) * INT32_MAX * 4;
  EXPECT_EQ(report(huge.roundedUp(64) + 1, &wide), kuvStatusSizeTooLarge);
  // Rounding 2147483647 up to an even number gives 2147483648, just one too many for an int32_t.
  EXPECT_EQ(report(ByteCount(INT32_MAX).roundedUp(2), &narrow), kuvStatusSizeTooLarge);
  // Both outputs still hold their 5: a refused size is not stored.
  EXPECT_EQ(narrow + wide, 10);
  EXPECT_EQ(report(ByteCount(INT32_MAX), &narrow), kuvStatusOk);
  EXPECT_EQ(report(ByteCount(INT32_MAX).roundedUp(64), &wide), kuvStatusOk);
  // 2^31 is a multiple of 64, so rounding up adds exactly one. The sum is formed in 64 bits
  // because narrow is INT32_MAX by now.
  EXPECT_EQ(wide, int64_t{narrow} + 1);
}

}  // namespace
}  // namespace kuvi
