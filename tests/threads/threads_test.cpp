// Threads that share a specification, each with a buffer of its own, get what one thread gets.
#include <deque>
#include <thread>

#include "kuvi.h"
#include "support/guarded.h"

namespace {

// All images have this size. Only the resize reads less of its source, 100 x 70.
constexpr kuviSize size = {150, 90};
using Image = TestImage<float>;

// call(src, dst, buffer) runs the operation on `spec`.
template <class Call>
void expectSameFromThreads(const GuardedBlock& spec, int32_t bufferBytes, Call call) {
  // One thread's share: its source, the result of a lone run, the result of the threaded runs, and
  // a buffer that no other thread uses.
  struct Work {
    Work(int bytes, int seed)
        : src(size.width, size.height, 1, 0, seed),
          alone(size.width, size.height),
          dst(size.width, size.height),
          buffer(bytes) {}
    const Image src, alone, dst;
    const GuardedBlock buffer;
    // Written by the one thread that owns this Work and read after join(), so it needs no lock.
    bool alwaysSame = true;
  };
  // Taken before the first run, so that the comparison at the end covers the lone runs too.
  const GuardedBlock specBefore(spec);
  // A deque builds each Work in place and does not move it when more are added, so references to
  // earlier ones stay valid.
  std::deque<Work> works;
  // Each Work has a seed and so a source of its own. Threads that mixed up their intermediate
  // results would then differ from their lone runs.
  for (int seed = 0; seed < 4; ++seed) {
    const Work& work = works.emplace_back(bufferBytes, seed);
    // The expected result is made here, before any thread starts.
    ASSERT_EQ(call(work.src, work.alone, work.buffer.data()), kuvStatusOk);
  }

  std::vector<std::thread> threads;
  for (Work& work : works)
    threads.emplace_back([&call, &work] {
      for (int round = 0; round < 50; ++round)
        work.alwaysSame &= call(work.src, work.dst, work.buffer.data()) == kuvStatusOk &&
                           std::memcmp(work.dst.data(), work.alone.data(), size.height * work.dst.step()) == 0;
    });
  for (std::thread& thread : threads) thread.join();

  for (const Work& work : works) EXPECT_TRUE(work.alwaysSame);
  EXPECT_EQ(std::memcmp(spec.data(), specBefore.data(), spec.size), 0) << "a run wrote to its specification";
}

TEST(Threads, Filter) {
  const float kernel[] = {0.1f, 0.2f, -0.3f, 0.4f, 1, 0.6f, 0.7f, -0.8f, 0.9f};
  int32_t specBytes, bufferBytes;
  ASSERT_EQ(kuviFilterBorderGetSize({3, 3}, size, kuvDataType32f, kuvDataType32f, 1, &specBytes, &bufferBytes), 0);
  const GuardedBlock block(specBytes);
  const auto spec = block.as<FilterBorderSpec>();
  ASSERT_EQ(kuviFilterBorderInit_32f(kernel, {3, 3}, kuvDataType32f, 1, kuvRoundNearestEven, spec), 0);
  expectSameFromThreads(block, bufferBytes, [&](const Image& src, const Image& dst, uint8_t* buffer) {
    return kuviFilterBorder_32f_C1R(src.data(), src.step(), dst.data(), dst.step(), size, kuvBorderMirror, nullptr,
                                    spec, buffer);
  });
}

TEST(Threads, Resize) {
  constexpr kuviSize part = {100, 70};
  int32_t specBytes, initBytes, bufferBytes;
  ASSERT_EQ(kuviResizeGetSize_32f(part, size, kuvInterpCubic, 0, &specBytes, &initBytes), 0);
  const GuardedBlock block(specBytes);
  const auto spec = block.as<ResizeSpec>();
  // The initialization memory is a temporary that is gone after this statement, so the runs below
  // succeed only if the specification doesn't depend on it.
  ASSERT_EQ(kuviResizeCubicInit_32f(part, size, 0, 0.5f, spec, GuardedBlock(initBytes).data()), 0);
  // The buffer's size is asked of the specification, so this must follow its initialization.
  ASSERT_EQ(kuviResizeGetBufferSize_32f(spec, size, 1, &bufferBytes), 0);
  expectSameFromThreads(block, bufferBytes, [&](const Image& src, const Image& dst, uint8_t* buffer) {
    return kuviResizeCubic_32f_C1R(src.data(), src.step(), dst.data(), dst.step(), {0, 0}, size, kuvBorderReplicate,
                                   nullptr, spec, buffer);
  });
}

TEST(Threads, Warp) {
  // A slight turn that keeps most of the image in view: the point (75, 45) goes to 67.5 + 13.5 - 5
  // = 76 and -22.5 + 40.5 + 20 = 38.
  const double coeffs[2][3] = {{0.9, 0.3, -5}, {-0.3, 0.9, 20}};
  int32_t specBytes, initBytes, bufferBytes;
  ASSERT_EQ(kuviWarpAffineGetSize(size, size, kuvDataType32f, coeffs, kuvInterpLinear, kuvWarpForward,
                                  kuvBorderReplicate, &specBytes, &initBytes),
            0);
  const GuardedBlock block(specBytes);
  const auto spec = block.as<WarpSpec>();
  ASSERT_EQ(kuviWarpAffineLinearInit(size, size, kuvDataType32f, coeffs, kuvWarpForward, 1, kuvBorderReplicate, nullptr,
                                     0, spec),
            0);
  ASSERT_EQ(kuviWarpGetBufferSize(spec, size, &bufferBytes), 0);
  expectSameFromThreads(block, bufferBytes, [&](const Image& src, const Image& dst, uint8_t* buffer) {
    return kuviWarpAffineLinear_32f_C1R(src.data(), src.step(), dst.data(), dst.step(), {0, 0}, size, spec, buffer);
  });
}

TEST(Threads, Transform) {
  int32_t specBytes, initBytes, bufferBytes;
  ASSERT_EQ(kuviDFTGetSize_R_32f(size, kuvFFTScaleForward, kuvHintNone, &specBytes, &initBytes, &bufferBytes), 0);
  const GuardedBlock block(specBytes);
  const auto spec = block.as<DFT2DSpec>();
  ASSERT_EQ(kuviDFTInit_R_32f(size, kuvFFTScaleForward, kuvHintNone, spec, GuardedBlock(initBytes).data()), 0);
  // The packed spectrum of a real image takes as many floats as the image, so dst needs no other
  // size.
  expectSameFromThreads(block, bufferBytes, [&](const Image& src, const Image& dst, uint8_t* buffer) {
    return kuviDFTFwd_RToPack_32f_C1R(src.data(), src.step(), dst.data(), dst.step(), spec, buffer);
  });
}

}  // namespace
