// Rows more than 2^31 bytes from the first give the results of rows that lie close together.
#include <cstring>
#include <vector>

#include "box/forms.h"

#ifndef _WIN32  // where untouched pages count as memory, too

namespace {

constexpr int rows = 12, rowBytes = 512, farStep = 1 << 28;

// call(src, dst, step) calls the export in one image, which has the destination to the right of the source.
template <class Export, class Call>
void checkFarRows(Export function, Call call) {
  const Tested tested(function);
  constexpr size_t bytes = size_t{rows} * farStep;
  void* const apart = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
  ASSERT_NE(apart, MAP_FAILED);
  const auto farRow = [&](ptrdiff_t y) { return static_cast<uint8_t*>(apart) + y * farStep; };
  std::vector<uint8_t> together(rows * rowBytes);
  // Bytes below 64 make finite floats and doubles.
  for (size_t i = 0; i < together.size(); ++i) together[i] = testValue<uint8_t>(i) % 64;
  for (int y = 0; y < rows; ++y) std::memcpy(farRow(y), &together[y * rowBytes], rowBytes);

  EXPECT_EQ(call(together.data(), together.data() + rowBytes / 2, rowBytes), kuvStatusOk);
  EXPECT_EQ(call(farRow(0), farRow(0) + rowBytes / 2, farStep), kuvStatusOk);
  for (int y = 0; y < rows; ++y) EXPECT_EQ(std::memcmp(farRow(y), &together[y * rowBytes], rowBytes), 0) << "row " << y;
  munmap(apart, bytes);
}

template <class T>
void checkMeans(const Form<T, T>& form) {
  constexpr kuviSize roi = {14, rows}, mask = {5, 4};
  int32_t bytes = 0;
  ASSERT_EQ(kuviFilterBoxBorderGetBufferSize(roi, mask, form.type, form.channels, &bytes), kuvStatusOk);
  const GuardedBlock buffer(bytes);
  for (bool inPlace : {false, true}) {
    checkFarRows(form.function, [&](void* src, void* dst, int step) {
      return form.function(static_cast<T*>(src), step, static_cast<T*>(inPlace ? src : dst), step, roi, mask,
                           kuvBorderMirror, nullptr, buffer.data());
    });
  }
}

TEST(BoxOfFarRows, EveryEngine) {
  checkMeans(means16s[0]);
  checkMeans(means32f[0]);
  checkMeans(means32f[1]);
  // These two get their source from the last row of the first mask on.
  constexpr int above = 9;
  checkFarRows(kuviFilterBox_64f_C1R, [](uint8_t* src, void* dst, int step) {
    return kuviFilterBox_64f_C1R(reinterpret_cast<double*>(src + ptrdiff_t{above} * step), step,
                                 static_cast<double*>(dst), step, {9, rows - above}, {4, above + 1}, {0, above});
  });
  checkFarRows(kuviSumWindowColumn_8u32f_C1R, [](uint8_t* src, void* dst, int step) {
    return kuviSumWindowColumn_8u32f_C1R(src + ptrdiff_t{above} * step, step, static_cast<float*>(dst), step,
                                         {40, rows - above}, above + 1, above);
  });
}

}  // namespace

#endif
