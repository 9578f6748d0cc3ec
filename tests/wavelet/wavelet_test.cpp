// Wavelet transforms against plain sums in floats, in their promised order. Sources have exactly the borders that the
// filters reach, against an unreadable page.
#include "support/planes.h"

namespace {

// A filter written as the plain sums that the library's results are held to. Down filtering moves
// the filter two samples for each output, while up filtering treats its input as if zeros stood
// between the samples and skips those products. The anchor says how far past the output's own
// position the filter reaches, and tap 0 meets the furthest sample.
struct Filter {
  std::vector<float> taps;
  int anchor;

  Filter(std::vector<float> t, int a) : taps(t), anchor(a) {}
  Filter(int length, int a, int seed) : anchor(a) {
    // Seeds 1 and 2 start at 100 and 200, so two filters draw on different test values as long as
    // neither is longer than 100 taps.
    for (int k = 0; k < length; ++k) taps.push_back(testValue<float>(100 * seed + k) / 999);
  }
  int length() const { return taps.size(); }

  // `chains` sums take the products in turn, from the first sample on.
  template <class Sample>
  float down(int n, int chains, Sample sample) const {
    // Room for two sums, so chains must be 1 or 2. With one chain the second stays 0 and adds
    // nothing.
    float sums[2] = {};
    // The tap index falls while the position rises, so products are added from the lowest sample
    // up. With 4 taps and anchor 1, output 0 takes samples -2 to 1: one chain adds them in a row,
    // two chains add -2 and 0 apart from -1 and 1. Float addition depends on order, so this split
    // decides the last bits.
    for (int k = length() - 1, i = 0; k >= 0; --k, ++i) sums[i % chains] += taps[k] * sample(2 * n + anchor - k);
    return sums[0] + sums[1];
  }
  // The caller gives the starting sum, so a second filter can carry on from the first one's result
  // without an extra rounding.
  template <class Sample>
  float up(int m, float sum, Sample sample) const {
    // Just the taps that land on an even position count, as the samples lie there. With 4 taps and
    // anchor 1, output 0 takes tap 3 at sample -1 and tap 1 at sample 0. Testing for evenness
    // first also keeps the division exact for negative positions.
    for (int k = length() - 1; k >= 0; --k)
      if ((m + anchor - k) % 2 == 0) sum += taps[k] * sample((m + anchor - k) / 2);
    return sum;
  }
};

struct Border {
  int before, after;
};

// An image with a border. Elements are counted from the region's first.
struct Bordered {
  // These must stay declared before the memory, whose initializer reads them; members are
  // initialized in the order of declaration.
  Border x, y;
  TestImage<float> memory;

  Bordered(kuviSize size, int channels, Border across, Border down, int seed, Guard guard)
      : x(across),
        y(down),
        memory(x.before + size.width + x.after, y.before + size.height + y.after, channels, 2, seed, guard) {}
  float* data() const { return memory.at(x.before, y.before); }
  // Columns and rows may be negative down to the border's width. Channels are interleaved, so a
  // column is scaled by their count before the channel is added.
  float operator()(int column, int row, int c) const {
    return memory.get((column + x.before) * memory.channels + c, row + y.before);
  }
};

struct Wavelet {
  Filter filters[2];
  int channels;

  Blocks blocks(Way way) const {
    const Filter &low = filters[0], &high = filters[1];
    const auto init = way == forward ? (channels == 1 ? kuviWTFwdInit_32f_C1R : kuviWTFwdInit_32f_C3R)
                                     : (channels == 1 ? kuviWTInvInit_32f_C1R : kuviWTInvInit_32f_C3R);
    BlockSizes s{0, 0, 0};
    EXPECT_EQ((way == forward ? kuviWTFwdGetSize_32f : kuviWTInvGetSize_32f)(
                  channels, low.length(), low.anchor, high.length(), high.anchor, &s.spec, &s.buffer),
              kuvStatusOk);
    // The lambda holds references, one of them to the local init, so it may be called only while
    // this function runs.
    return {s, [&](const GuardedBlock& spec, uint8_t*) {
      return init(spec.as<WTSpec>(), low.taps.data(), low.length(), low.anchor, high.taps.data(), high.length(),
                  high.anchor);
    }};
  }

  // `spoil` may change the source first.
  template <class Spoil>
  void checkForward(kuviSize size, Guard guard, Spoil spoil) const {
    const auto run = channels == 1 ? kuviWTFwd_32f_C1R : kuviWTFwd_32f_C3R;
    const Tested tested(run);
    // Both filters run in both directions over the same source, so the wider reach counts on each
    // side. Output 0 starts at anchor - (length - 1), and the last output ends at 2 * width - 2 +
    // anchor, which is anchor - 1 past the end. Filters of 4 taps at 1 and 3 taps at 2 need 2
    // before and 1 after. If both anchors are 0, the end is -1: the last column and row are never
    // read, and so left out of the memory.
    const Border border{std::max(filters[0].length() - 1 - filters[0].anchor,
                                 filters[1].length() - 1 - filters[1].anchor),
                        std::max(filters[0].anchor, filters[1].anchor) - 1};
    Bordered src({2 * size.width, 2 * size.height}, channels, border, border, 1, guard);
    spoil(src.memory);
    const auto image = [&](int padding) { return TestImage<float>(size.width, size.height, channels, padding); };
    const TestImage<float> d[] = {image(0), image(1), image(6), image(4)};
    const Blocks b = blocks(forward);
    ASSERT_EQ(run(src.data(), src.memory.step(), d[0].data(), d[0].step(), d[1].data(), d[1].step(), d[2].data(),
                  d[2].step(), d[3].data(), d[3].step(), size, b.spec.as<WTSpec>(), b.buffer.data()),
              kuvStatusOk);
    for (int i = 0; i < 4; ++i) {
      ASSERT_TRUE(d[i].holds([&](int k, int y) {
        // Columns are filtered first, in one chain, and the row of their results then in two. Half
        // the image index picks the filter along the row, and its parity the one along the column,
        // so image 1 is low across and high down.
        return filters[i / 2].down(k / channels, 2, [&](int column) {
          return filters[i % 2].down(y, 1, [&](int row) { return src(column, row, k % channels); });
        });
      })) << "image "
          << i;
    }
  }

  void checkInverse(kuviSize size, Guard guard) const {
    const auto run = channels == 1 ? kuviWTInv_32f_C1R : kuviWTInv_32f_C3R;
    const Tested tested(run);
    // Halved, as the samples lie two outputs apart. Output 0 reaches back (length - 1 - anchor) /
    // 2 samples, and the last output, 2 * width - 1, reaches (anchor + 1) / 2 past the end. With 9
    // taps and anchor 4 that is 2 on both sides.
    const auto border = [](const Filter& f) { return Border{(f.length() - 1 - f.anchor) / 2, (f.anchor + 1) / 2}; };
    const auto image = [&](int i) {
      // Each source meets one filter in each direction, so its border follows from these two alone
      // and may differ from the other sources' borders.
      return Bordered(size, channels, border(filters[i / 2]), border(filters[i % 2]), i, guard);
    };
    const Bordered s[] = {image(0), image(1), image(2), image(3)};
    const TestImage<float> dst(2 * size.width, 2 * size.height, channels, 3);
    const Blocks b = blocks(inverse);
    ASSERT_EQ(run(s[0].data(), s[0].memory.step(), s[1].data(), s[1].memory.step(), s[2].data(), s[2].memory.step(),
                  s[3].data(), s[3].memory.step(), size, dst.data(), dst.step(), b.spec.as<WTSpec>(), b.buffer.data()),
              kuvStatusOk);
    ASSERT_TRUE(dst.holds([&](int k, int y) {
      const auto half = [&](int along) {
        return filters[along].up(k / channels, 0, [&](int column) {
          const float low = filters[0].up(y, 0, [&](int row) { return s[2 * along](column, row, k % channels); });
          // The high filter goes on adding to the low one's sum instead of starting its own.
          return filters[1].up(y, low, [&](int row) { return s[2 * along + 1](column, row, k % channels); });
        });
      };
      // Along the rows it is different: each filter has a sum of its own, and the two are added at
      // the end.
      return half(0) + half(1);
    }));
  }
};

TEST(Wavelet, FiltersAnchorsAndWidths) {
  // Length and anchor of the low filter, then of the high one. Anchors at both ends of a filter,
  // odd and even lengths and very unequal pairs change which border is the wider.
  const int shapes[][4] = {{2, 1, 2, 1}, {2, 0, 2, 0}, {4, 1, 3, 2}, {3, 0, 5, 0},
                           {9, 4, 7, 3}, {2, 0, 8, 7}, {6, 5, 2, 1}};
  for (const auto& shape : shapes) {
    for (int channels : {1, 3}) {
      const Wavelet wavelet{{{shape[0], shape[1], 1}, {shape[2], shape[3], 2}}, channels};
      for (int width : {1, 4, 5, 16, 23, 257, 276}) {
        SCOPED_TRACE(::testing::Message() << shape[0] << " and " << shape[2] << " taps, width " << width);
        for (Guard guard : {Guard::first, Guard::last}) {
          wavelet.checkForward({width, 2}, guard, [](TestImage<float>&) {});
          wavelet.checkInverse({width, 2}, guard);
        }
      }
    }
  }
}

// No tap of 0 makes a NaN of it in a result that it has nothing to do with.
TEST(Wavelet, InfinityStaysWithinTheTaps) {
  const Filter three({0.5f, 0.25f, 0.125f}, 0);
  for (int channels : {1, 3})
    Wavelet{{three, three}, channels}.checkForward({24, 1}, Guard::last, [](TestImage<float>& src) {
      // This counts from the memory's corner, and the border is 2 before, so infinity lies at
      // column 5 of row -1. With taps at 2n, 2n - 1 and 2n - 2, just output 3 reads that column. A
      // filter padded with a zero tap would also touch it from a neighbour and give a NaN there.
      src.set(7 * src.channels, 1, INFINITY);
    });
}

TEST(Wavelet, SizesAndTheirErrors) {
  const auto sizes = [](auto query, int channels) {
    std::pair<int32_t, int32_t> bytes;
    EXPECT_EQ(query(channels, 4, 1, 3, 2, &bytes.first, &bytes.second), kuvStatusOk);
    return bytes;
  };
  EXPECT_EQ(sizes(kuviWTFwdGetSize_32f, 1), std::pair(432, 4156));
  EXPECT_EQ(sizes(kuviWTInvGetSize_32f, 1), std::pair(624, 2100));
  // Three channels are no multiple of one: the spec falls from 432 to 400 bytes, while the buffer
  // grows from 4156 to 12404.
  EXPECT_EQ(sizes(kuviWTFwdGetSize_32f, 3), std::pair(64 + 80 + 64 + 64 + 128, 6180 + 6208 + 16));
  EXPECT_EQ(sizes(kuviWTInvGetSize_32f, 3), std::pair(96 + 48 + 48 + 96 + 48 + 32 + 240, 3084 + 3104 + 16));

  const GuardedBlock block(1024);
  const float taps[4] = {};
  int32_t out = -1;
  // The rows also fix the order of checks. The first two have a bad anchor as well as a length of
  // 1, and the length wins, even when it belongs to the second filter. An anchor equal to the
  // length is already out of range.
  const int cases[][5] = {{1, -1, 2, 0, kuvStatusBadSize},      {2, 2, 1, 0, kuvStatusBadSize},
                          {2, 2, 2, 0, kuvStatusBadAnchor},     {2, 0, 3, -1, kuvStatusBadAnchor},
                          {1 << 27, 0, 2, 0, kuvStatusBadSize}, {2, 0, INT32_MAX, INT32_MAX - 1, kuvStatusBadSize}};
  for (const auto& c : cases) {
    SCOPED_TRACE("case " + std::to_string(&c - cases));
    for (auto query : {kuviWTFwdGetSize_32f, kuviWTInvGetSize_32f}) {
      const Tested tested(query);
      // A null pointer is reported before the channel count, and that before lengths and anchors.
      EXPECT_EQ(query(2, c[0], c[1], c[2], c[3], &out, nullptr), kuvStatusNullPointer);
      EXPECT_EQ(query(4, c[0], c[1], c[2], c[3], &out, &out), kuvStatusBadChannelCount);
      EXPECT_EQ(query(1, c[0], c[1], c[2], c[3], &out, &out), c[4]);
    }
    for (auto init : {kuviWTFwdInit_32f_C1R, kuviWTInvInit_32f_C3R}) {
      const Tested tested(init);
      EXPECT_EQ(init(block.as<WTSpec>(), taps, c[0], c[1], nullptr, c[2], c[3]), kuvStatusNullPointer);
      // The array holds 4 taps, so the huge lengths must be refused before a tap is read.
      EXPECT_EQ(init(block.as<WTSpec>(), taps, c[0], c[1], taps, c[2], c[3]), c[4]);
    }
  }
  EXPECT_EQ(out, -1);
  EXPECT_TRUE(block.untouched());
}

TEST(Wavelet, ErrorsOfRuns) {
  const TestImage<float> image(4, 4, 3);
  float* const p = image.data();
  const Filter two({1, 1}, 1);
  for (int channels : {1, 3}) {
    for (Way way : {forward, inverse}) {
      SCOPED_TRACE(::testing::Message() << (way == forward ? "forward, " : "inverse, ") << channels << " channels");
      const Wavelet wavelet{{two, two}, channels};
      const Blocks own = wavelet.blocks(way), otherWay = wavelet.blocks(way == forward ? inverse : forward);
      // Taking the count from 4 swaps 1 and 3.
      const Blocks otherChannels = Wavelet{{two, two}, 4 - channels}.blocks(way);
      // The null pointer and the bad step go to different images, neither of them the first, so
      // the checks must look beyond the leading arguments.
      const auto run = [&](const Blocks& blocks, bool buffer, float* detail, int width, int step) {
        auto* const spec = blocks.spec.as<WTSpec>();
        uint8_t* const work = buffer ? own.buffer.data() : nullptr;
        return way == forward
                   ? (channels == 1 ? kuviWTFwd_32f_C1R : kuviWTFwd_32f_C3R)(p, 48, p, 48, p, 48, p, step, detail, 48,
                                                                             {width, 1}, spec, work)
                   : (channels == 1 ? kuviWTInv_32f_C1R : kuviWTInv_32f_C3R)(p, 48, p, step, detail, 48, p, 48,
                                                                             {width, 1}, p, 48, spec, work);
      };
      // Each call mends one more argument, so the results give the order of the checks. A missing
      // buffer comes before a wrong spec.
      EXPECT_EQ(run(otherWay, false, p, 0, 0), kuvStatusNullPointer);
      // Only the forward run of one channel looks at all image pointers before the spec; the
      // others report the spec first.
      EXPECT_EQ(run(otherWay, true, nullptr, 0, 0),
                way == forward && channels == 1 ? kuvStatusNullPointer : kuvStatusSpecMismatch);
      EXPECT_EQ(run(otherChannels, true, p, 0, 0), kuvStatusSpecMismatch);
      EXPECT_EQ(run(own, true, nullptr, 0, 0), kuvStatusNullPointer);
      // With the spec and pointers right, size 0 comes before step 0.
      EXPECT_EQ(run(own, true, p, 0, 0), kuvStatusBadSize);
      EXPECT_EQ(run(own, true, p, 1, 0), kuvStatusBadStep);
    }
  }
  EXPECT_TRUE(image.unchanged());
}

}  // namespace
