// The convolution with a border.
#include <cfenv>
#include <utility>

#include "support/volumes.h"

namespace {

// Reference result for one window, with taps and voxels paired by index. The arithmetic follows
// the type, because near ties the result depends on it.
template <class T, class Tap>
T plainResult(const std::vector<T>& voxels, const std::vector<Tap>& taps, int divisor) {
  if constexpr (std::is_integral_v<Tap>) {
    int64_t sum = 0;
    for (size_t k = 0; k < taps.size(); ++k) sum += int64_t{taps[k]} * voxels[k];
    // Bytes are multiplied by the reciprocal, the others divided. 147 / 98 is exactly 1.5 and
    // rounds to 2, whereas 147 * (1.0 / 98) falls just below 1.5 and gives 1.
    return asResult<T>(sizeof(T) == 1 ? double(sum) * (1.0 / divisor) : double(sum) / divisor);
  } else {
    // 16-bit voxels are summed in double, the others in the type of the taps. Each product is
    // still formed in the type of the taps.
    std::conditional_t<sizeof(T) == 2, double, Tap> sum = 0;
    for (size_t k = 0; k < taps.size(); ++k) sum += taps[k] * static_cast<Tap>(voxels[k]);
    return asResult<T>(sum);
  }
}

// The two forms of the export for T.
template <class T>
auto formsFor() {
  // Only the branch that holds for T is instantiated, and it alone determines the return type.
  if constexpr (typeOf<T> == kuvDataType8u) return std::pair(&kuvrFilterBorder_8u_C1V, &kuvrFilterBorder_8u_C1V_L);
  if constexpr (typeOf<T> == kuvDataType16u) return std::pair(&kuvrFilterBorder_16u_C1V, &kuvrFilterBorder_16u_C1V_L);
  if constexpr (typeOf<T> == kuvDataType16s) return std::pair(&kuvrFilterBorder_16s_C1V, &kuvrFilterBorder_16s_C1V_L);
  if constexpr (typeOf<T> == kuvDataType32f) return std::pair(&kuvrFilterBorder_32f_C1V, &kuvrFilterBorder_32f_C1V_L);
  if constexpr (typeOf<T> == kuvDataType64f) return std::pair(&kuvrFilterBorder_64f_C1V, &kuvrFilterBorder_64f_C1V_L);
}

// Odd widths use the 64-bit form, even ones the other. Init, run and formTested all ask here, so
// they agree for a region.
bool takesLongForm(VolumeSize region) { return region.width % 2; }

template <class T>
Tested formTested(VolumeSize region) {
  const auto [form, longForm] = formsFor<T>();
  return takesLongForm(region) ? Tested(longForm) : Tested(form);
}

// A specification and a buffer of exactly the sizes asked for.
template <class T>
class Filter {
 public:
  // Queries the sizes, initialises a specification in a temporary block and keeps a bytewise copy
  // of it. The specification must therefore not point into itself or to its first block.
  template <class Tap>
  Filter(VolumeSize roi, VolumeSize kernel, const std::vector<Tap>& taps, int divisor = 1)
      : region(roi), sizes(query(kernel, typeOf<Tap>)), memory(sizes.first), buffer(sizes.second) {
    // What runs is a copy, and the original is gone.
    const GuardedBlock original(sizes.first);
    // `more` carries the divisor, which only the form for int16_t taps takes.
    const auto init = [&](auto narrowForm, auto wideForm, auto... more) {
      VolFilterBorderSpec* const spec = original.as<VolFilterBorderSpec>();
      EXPECT_EQ(0, takesLongForm(region) ? wideForm(taps.data(), wide(kernel), more..., typeOf<T>, 1, spec)
                                         : narrowForm(taps.data(), kernel, more..., typeOf<T>, 1, spec));
    };
    if constexpr (sizeof(Tap) == 2) init(kuvrFilterBorderInit_16s, kuvrFilterBorderInit_16s_L, divisor);
    else if constexpr (sizeof(Tap) == 4) init(kuvrFilterBorderInit_32f, kuvrFilterBorderInit_32f_L);
    else init(kuvrFilterBorderInit_64f, kuvrFilterBorderInit_64f_L);
    std::memcpy(memory.data(), original.data(), sizes.first);
  }

  const VolFilterBorderSpec* spec() const { return memory.as<VolFilterBorderSpec>(); }

  // Calls the export for T with the border type and value that belong to src.
  void run(const BorderedVolume<T>& src, const TestVolume<T>& dst) const {
    const auto call = [&](auto form, auto size) {
      return form(src.data(), src.memory.planeStep(), src.memory.step(), dst.data(), dst.planeStep(), dst.step(), size,
                  src.type, &src.value, spec(), buffer.data());
    };
    EXPECT_EQ(0, takesLongForm(region) ? call(formsFor<T>().second, wide(region)) : call(formsFor<T>().first, region));
  }

  // The order of these members matters: query reads region, and both blocks are allocated from
  // sizes.
  const VolumeSize region;
  const std::pair<int32_t, int32_t> sizes;
  const GuardedBlock memory, buffer;

 private:
  // Runs while the object is still being constructed and may use no member but region.
  std::pair<int32_t, int32_t> query(VolumeSize kernel, kuviDataType tapType) const {
    int32_t specBytes = 0, bufferBytes = 0;
    EXPECT_EQ(0, kuvrFilterBorderGetSize(kernel, region, typeOf<T>, tapType, 1, &specBytes, &bufferBytes));
    return {specBytes, bufferBytes};
  }
};

// Taps from -largest / 2 to largest, times `unit`.
template <class Tap>
std::vector<Tap> someTaps(VolumeSize kernel, int largest, Tap unit = 1) {
  std::vector<Tap> taps;
  // For largest = 50 the remainder is taken by 76, so taps run from 50 down to -25; the first two
  // are 50 and 34. With 32767 the lowest possible is -16383, still an int16_t.
  for (int k = 0; k < voxelsOf(kernel); ++k)
    taps.push_back(static_cast<Tap>((largest - (k * k * 7919 + k) % (largest * 3 / 2 + 1)) * unit));
  return taps;
}

// Filters one random volume and compares each voxel with plainResult. windowOf has to list the
// voxels in the order of the taps.
template <class T, class Tap>
void check(VolumeSize region, VolumeSize kernel, kuviBorderType border, const std::vector<Tap>& taps, int divisor = 1) {
  const Tested tested = formTested<T>(region);
  const BorderedVolume<T> src(region, kernel, border);
  const TestVolume<T> dst(region, 1, 5);
  Filter<T>(region, kernel, taps, divisor).run(src, dst);
  ASSERT_TRUE(dst.holds([&](int x, int y, int z) { return plainResult(src.windowOf(x, y, z), taps, divisor); }))
      << "region " << region << ", kernel " << kernel << ", border " << std::hex << border << std::dec << ", divisor "
      << divisor;
}

// Odd and even sides, single voxels and windows extended along one or two axes only.
constexpr VolumeSize kernels[] = {{1, 1, 1}, {3, 3, 3}, {5, 5, 5}, {2, 4, 2}, {1, 2, 5}, {8, 1, 1}, {7, 3, 2}};

TEST(VolumeConvolution, FloatTaps) {
  for (VolumeSize kernel : kernels)
    for (int width : testWidths)
      for (kuviBorderType border : {kuvBorderMirror, kuvBorderInMem3D}) {
        const VolumeSize region{width, 3, 2};
        // Dividing by the number of taps keeps the sum of their magnitudes at 4.15 or less,
        // whatever the kernel.
        const auto taps = someTaps(kernel, 50, 0.083f / static_cast<float>(voxelsOf(kernel)));
        check<uint8_t>(region, kernel, border, taps);
        check<uint16_t>(region, kernel, border, taps);
        check<int16_t>(region, kernel, border, taps);
        check<float>(region, kernel, border, taps);
        check<double>(region, kernel, border, someTaps(kernel, 50, 0.083));
      }
}

// Small sums, those that fill 32 bits and larger ones, with divisors that give many ties and few.
TEST(VolumeConvolution, IntegerTaps) {
  // Pairs of largest tap and divisor. Negative divisors are included, down to INT32_MIN, whose
  // negation does not fit an int.
  const std::pair<int, int> tapsAndDivisors[] = {{1, 1},    {2, 6},        {2, -2},         {3, 27},           {9, 98},
                                                 {70, 512}, {2600, 20001}, {32767, 300000}, {32767, INT32_MIN}};
  for (VolumeSize kernel : kernels)
    for (int width : {1, 15, 16, 33, 94})
      for (const auto& [largest, divisor] : tapsAndDivisors) {
        const VolumeSize region{width, 2, 2};
        // The parity of the largest tap selects the border, so both occur without another loop.
        const kuviBorderType border = largest % 2 ? kuvBorderInMem3D : kuvBorderReplicate;
        const auto taps = someTaps<int16_t>(kernel, largest);
        check<uint8_t>(region, kernel, border, taps, divisor);
        check<uint16_t>(region, kernel, border, taps, divisor);
        check<int16_t>(region, kernel, border, taps, divisor);
      }
}

// Odd and even windows, and regions so thin that a mirror goes back and forth.
TEST(VolumeConvolution, EveryBorder) {
  for (kuviBorderType border : volumeBorderTypes()) {
    check<float>({6, 4, 5}, {3, 3, 3}, border, someTaps<float>({3, 3, 3}, 40));
    check<uint8_t>({17, 3, 3}, {2, 2, 2}, border, someTaps<int16_t>({2, 2, 2}, 9), 25);
    // The window is larger than the region along each axis, so the border supplies most of its
    // voxels.
    check<int16_t>({2, 1, 2}, {6, 5, 8}, border, someTaps<int16_t>({6, 5, 8}, 9), 800);
  }
}

TEST(VolumeConvolution, RegionOfSeveralBands) {
  check<double>({700, 60, 2}, {1, 3, 2}, kuvBorderMirror, someTaps<double>({1, 3, 2}, 40));
}

// The one result that a flat volume gives, in a wide row and in a narrow one.
template <class T, class Tap>
void expectFlat(T voxel, const std::vector<Tap>& taps, int divisor, T result) {
  // Width 3 goes through the long form, 50 through the other. Replicating a flat volume keeps the
  // windows flat, so the result is voxel * sum of taps / divisor.
  for (int width : {3, 50}) {
    const VolumeSize region{width, 1, 1}, kernel{static_cast<int>(taps.size()), 1, 1};
    const Tested tested = formTested<T>(region);
    BorderedVolume<T> src(region, kernel, kuvBorderReplicate);
    src.memory.fill([&](int, int, int) { return voxel; });
    const TestVolume<T> dst(region);
    Filter<T>(region, kernel, taps, divisor).run(src, dst);
    EXPECT_TRUE(dst.holds([&](int, int, int) { return result; })) << +voxel << " with " << taps[0];
  }
}

TEST(VolumeConvolution, RoundingAndLimits) {
  using Words = std::vector<int16_t>;
  using Floats = std::vector<float>;
  expectFlat<uint8_t>(147, Words{1}, 98, 1);
  expectFlat<uint16_t>(147, Words{1}, 98, 2);
  expectFlat<int16_t>(-5, Words{3}, 2, -8);
  // The sum is 32768 * 65535 = 2147450880, which still fits 32 bits. The next line gives 2^31, one
  // too many, and a wrapped sum would turn negative.
  expectFlat<int16_t>(-32768, Words{-32768, -32767}, 100000, 21475);
  expectFlat<int16_t>(-32768, Words{-32768, -32768}, 100000, 21475);
  expectFlat<uint16_t>(65535, Words{32767, 1}, 32768, 65535);
  // 65535 * 32769 / 65538 is exactly 32767.5, from a sum beyond the range of int32_t.
  expectFlat<uint16_t>(65535, Words{32767, 2}, 65538, 32768);
  // In double the 3 survives between the large terms. In float, 1e8 + 3 rounds back to 1e8, and
  // the byte result on the next line is 0.
  expectFlat<int16_t>(1, Floats{1e8f, 3, -1e8f}, 1, 3);
  expectFlat<uint8_t>(1, Floats{1e8f, 3, -1e8f}, 1, 0);
  // Zero times infinity is a NaN, which becomes 0 in an integer result. True infinities go to the
  // limits of the type.
  expectFlat<int16_t>(0, Floats{INFINITY}, 1, 0);
  expectFlat<uint8_t>(9, Floats{NAN}, 1, 0);
  expectFlat<int16_t>(-1, Floats{INFINITY}, 1, -32768);
  expectFlat<uint16_t>(1, Floats{INFINITY}, 1, 65535);
  // The product is -0, but a sum that starts from +0 gives +0.
  expectFlat<float>(0, Floats{-1}, 1, +0.0f);
  // 15 / 6 = 2.5 must give 2 and 3.5 must give 4 in either mode: ties go to even, whatever
  // rounding mode the caller has set.
  for (int mode : {FE_UPWARD, FE_TOWARDZERO}) {
    std::fesetround(mode);
    expectFlat<int16_t>(5, Words{3}, 6, 2);
    expectFlat<uint16_t>(7, Floats{0.5f}, 1, 4);
    // The mode belongs to the thread and would otherwise affect the tests that follow.
    std::fesetround(FE_TONEAREST);
  }
}

TEST(VolumeConvolution, PlanesCloserThanRows) {
  const TestImage<float> src(20, 6), dst(20, 6);  // row y of plane z is row 3 * y + z
  // Only the first tap counts, and it lies on the plane before.
  const Filter<float> filter({20, 2, 3}, {1, 1, 3}, std::vector<float>{1, 0, 0});
  ASSERT_EQ(0, kuvrFilterBorder_32f_C1V(src.data(), 80, 240, dst.data(), 80, 240, filter.region, kuvBorderReplicate,
                                        nullptr, filter.spec(), filter.buffer.data()));
  // row % 3 is the plane. Plane 0 has none before it and replicates itself; the others show the
  // row above, which is the plane before.
  EXPECT_TRUE(dst.holds([&](int x, int row) { return src.get(x, row % 3 ? row - 1 : row); }));
}

// The expected specification takes 80 bytes plus the taps: 80 + 27 * 2 = 134. In the first three
// cases the buffer is 32 bytes plus a volume widened by kernel - 1 on each axis: 12 * 12 * 12 + 32
// = 1760.
TEST(VolumeConvolution, Sizes) {
  constexpr int64_t huge = int64_t{1} << 40;
  const struct {
    VolumeSizeL kernel, region;
    kuviDataType data, taps;
    int channels;
    kuvStatus status;
    // Failing cases keep -1, so the comparison also proves that the outputs were left alone.
    int64_t spec = -1, buffer = -1;
  } cases[] = {{{3, 3, 3}, {10, 10, 10}, 1, 7, 1, 0, 134, 1760},
               {{3, 3, 3}, {10, 10, 10}, 7, 13, 1, 0, 188, 3488},
               {{3, 3, 3}, {10, 10, 10}, 19, 19, 1, 0, 296, 13856},
               {{1, 9, 1}, {4, 1, 1}, 13, 7, 1, 0, 98, 224},
               {{2, 1, 1}, {1, 64, 1}, 1, 7, 1, 0, 84, 224},
               {{1, 1, 1}, {huge, 1, 1}, 1, 7, 1, 0, 82, huge + 32},
               {{3, 3, 0}, {1, 1, 1}, 0, 7, 3, kuvStatusBadSize},
               {{3, 3, 3}, {1, 1, 0}, 1, 7, 1, kuvStatusBadSize},
               {{3, 3, 3}, {1, 1, 1}, 13, 19, 3, kuvStatusBadDataType},
               {{3, 3, 3}, {1, 1, 1}, 19, 7, 1, kuvStatusBadDataType},
               {{huge, huge, 3}, {1, 1, 1}, 1, 7, 3, kuvStatusBadChannel},
               {{huge, huge, 3}, {1, 1, 1}, 1, 7, 1, kuvStatusSizeTooLarge},
               {{3, 1, 1}, {INT64_MAX, 1, 1}, 1, 7, 1, kuvStatusSizeTooLarge}};
  for (const auto& c : cases) {
    int64_t spec = -1, buffer = -1;
    EXPECT_EQ(c.status, kuvrFilterBorderGetSize_L(c.kernel, c.region, c.data, c.taps, c.channels, &spec, &buffer));
    EXPECT_EQ(std::pair(c.spec, c.buffer), std::pair(spec, buffer)) << "case " << &c - cases;
  }
  int32_t bytes = -1;
  EXPECT_EQ(kuvStatusNullPointer, kuvrFilterBorderGetSize({0, 3, 3}, {1, 1, 1}, 1, 7, 1, &bytes, nullptr));
  // The region has 2^31 voxels, more than an int32_t size can express.
  EXPECT_EQ(kuvStatusSizeTooLarge, kuvrFilterBorderGetSize({1, 1, 1}, {2048, 1024, 1024}, 1, 7, 1, &bytes, &bytes));
  EXPECT_EQ(-1, bytes);
}

// Each call that has several faults shows which is reported first: pointer, size, data type,
// channels, divisor. The block must stay untouched.
TEST(VolumeConvolution, ErrorsOfInit) {
  const GuardedBlock block(88);
  VolFilterBorderSpec* const spec = block.as<VolFilterBorderSpec>();
  const int16_t word = 1;
  const float single = 1;
  const double real = 1;
  EXPECT_EQ(kuvStatusNullPointer, kuvrFilterBorderInit_16s(nullptr, {0, 1, 1}, 0, kuvDataType8u, 1, spec));
  EXPECT_EQ(kuvStatusBadSize, kuvrFilterBorderInit_16s(&word, {1, 1, 0}, 0, kuvDataType32f, 1, spec));
  EXPECT_EQ(kuvStatusBadDataType, kuvrFilterBorderInit_16s(&word, {1, 1, 1}, 0, kuvDataType32f, 3, spec));
  EXPECT_EQ(kuvStatusBadChannel, kuvrFilterBorderInit_16s(&word, {1, 1, 1}, 0, kuvDataType8u, 3, spec));
  EXPECT_EQ(kuvStatusZeroDivisor, kuvrFilterBorderInit_16s(&word, {1, 1, 1}, 0, kuvDataType8u, 1, spec));
  EXPECT_EQ(kuvStatusBadDataType, kuvrFilterBorderInit_32f(&single, {1, 1, 1}, kuvDataType64f, 1, spec));
  EXPECT_EQ(kuvStatusBadDataType, kuvrFilterBorderInit_64f(&real, {1, 1, 1}, kuvDataType32f, 1, spec));
  EXPECT_EQ(kuvStatusSizeTooLarge, kuvrFilterBorderInit_64f_L(&real, {INT64_MAX, 2, 1}, kuvDataType64f, 1, spec));
  EXPECT_TRUE(block.untouched());
}

// Passes several faults together to fix the order: pointers, steps, size, border, then
// specification.
TEST(VolumeConvolution, ErrorsOfARun) {
  const VolumeSize region{4, 4, 4};
  const TestVolume<uint16_t> src(region), dst(region);
  const Filter<uint16_t> right(region, {3, 1, 1}, std::vector<float>(3));
  const Filter<int16_t> wrong(region, {3, 1, 1}, std::vector<float>(3));
  const GuardedBlock median(80);
  ASSERT_EQ(0, kuvrFilterMedianInit({3, 1, 1}, kuvDataType16u, 1, median.as<VolFilterMedianSpec>()));
  // The specification comes as const void* so that one made for the median filter can be passed as
  // well.
  const auto run = [&](uint8_t* buffer, int planeStep, VolumeSize size, kuviBorderType border, const void* spec) {
    return kuvrFilterBorder_16u_C1V(src.data(), src.planeStep(), src.step(), dst.data(), planeStep, dst.step(), size,
                                    border, nullptr, static_cast<const VolFilterBorderSpec*>(spec), buffer);
  };
  uint8_t* const buffer = right.buffer.data();
  EXPECT_EQ(kuvStatusNullPointer, run(nullptr, 0, region, 1, right.spec()));
  EXPECT_EQ(kuvStatusBadStep, run(buffer, 0, {0, 4, 4}, 1, right.spec()));
  EXPECT_EQ(kuvStatusBadSize, run(buffer, 55, {4, 0, 4}, 2, right.spec()));
  // The specification is wrong here too, but the border is judged before it.
  for (kuviBorderType border : {0, 0xF0, 0x30F2, 4, 7, 0x130F0})
    EXPECT_EQ(kuvStatusBadBorder, run(buffer, 55, region, border, wrong.spec()));
  // This border needs a value, and run passes a null one. The missing value is reported ahead of
  // the unsuitable specification.
  EXPECT_EQ(kuvStatusNullPointer, run(buffer, 55, region, 0x30F6, wrong.spec()));
  EXPECT_EQ(kuvStatusSpecMismatch, run(buffer, 55, region, 1, wrong.spec()));
  EXPECT_EQ(kuvStatusSpecMismatch, run(buffer, 55, region, 1, median.data()));
  // With these borders a depth of zero or less counts as success with nothing written, whereas a
  // height of 0 above is a bad size.
  for (kuviBorderType border : {0x30F0, 0x7FF0CF03})
    for (int depth : {0, -5}) EXPECT_EQ(0, run(buffer, 55, {4, 4, depth}, border, right.spec()));
  EXPECT_TRUE(dst.unchanged());
}

}  // namespace
