// Volume filters: convolutions beside as many bare multiply-adds of floats, medians beside a selection in each window,
// border copies beside a copy.
#include <algorithm>
#include <random>
#include <string>

#include "multiply_adds.h"
#include "support/data_type.h"
#include "yardstick.h"

namespace {

// Registers benchmarks that time volume filters against a yardstick. The initialiser of `table`
// runs before main and only registers; volumes, specifications and buffers are made later, when a
// benchmark runs. Each filter follows one order: ask for the sizes, allocate, initialise the
// specification where there is one, then hand the call and its yardstick to `compare` or
// `compareWithCopy`. Sources get a margin wherever a call or yardstick reads past the volume's
// sides.
constexpr int side = 256;

// Noise, with a margin around it.
template <class T>
struct Volume {
  VolumeSize size;
  Buffer<T> memory;
  // Steps are in bytes. Members are initialised in the order of declaration, so `memory` must stay
  // above `step`, and `step` above `planeStep` and `first`, which are computed from it.
  int step = memory.step, planeStep;
  T* first;

  // `first` skips `margin` voxels, rows and planes. With width and height 256 and margin 1, a row
  // has 258 elements and a plane 66564, so it lies 1 + 258 + 66564 = 66823 elements in.
  explicit Volume(VolumeSize s, int margin = 0)
      : size(s),
        memory(s.width + 2 * margin, (s.height + 2 * margin) * (s.depth + 2 * margin)),
        planeStep(step * (s.height + 2 * margin)),
        first(memory.pixels + margin * (1 + (step + planeStep) / sizeof(T))) {
    // The default seed repeats the same noise in every run. The fill covers the margin too; 16
    // random bits are kept, which the cast narrows to a byte for uint8_t and which reach up to
    // 65535 in floats.
    std::minstd_rand random;
    std::generate_n(memory.pixels, planeStep / sizeof(T) * (s.depth + 2 * margin),
                    [&] { return static_cast<T>(static_cast<int>(random() >> 8 & 0xFFFF)); });
  }
  int64_t voxels() const { return int64_t{size.width} * size.height * size.depth; }
};

// The plane step comes before the row step here, unlike in kuvrFilter_16s_C1V below.
template <class T, class Spec>
using Run = kuvStatus(const T*, int32_t, int32_t, T*, int32_t, int32_t, VolumeSize, kuviBorderType, const T*,
                      const Spec*, uint8_t*);

// `work(state, k)` is called for cubes of these sides.
template <class Work>
void onCubes(const std::string& name, std::initializer_list<int> sides, Work work) {
  // `work` is captured by value because the benchmark runs long after this function has returned.
  auto* const entry = benchmark::RegisterBenchmark(name.c_str(), [work](benchmark::State& state) {
    work(state, static_cast<int>(state.range(0)));
  });
  for (int k : sides) entry->ArgName("cube")->Arg(k);
}

enum class Beside { multiplyAdds, sidesInMemory };

template <class T, class Tap>
void convolution(const std::string& name, Run<T, VolFilterBorderSpec>* run, Tap tap,
                 Beside beside = Beside::multiplyAdds) {
  onCubes("kuvrFilterBorder_" + name, {3, 5}, [=](benchmark::State& state, int k) {
    // The margin of k / 2 voxels, 1 for k = 3 and 2 for k = 5, is what a centred cube reaches past
    // the volume. kuvBorderInMem3D needs it to be there.
    const Volume<T> src({side, side, 64}, k / 2), dst(src.size);
    int32_t specBytes, bufferBytes;
    kuvrFilterBorderGetSize({k, k, k}, src.size, typeOf<T>, typeOf<Tap>, 1, &specBytes, &bufferBytes);
    std::vector<uint8_t> memory(specBytes), buffer(bufferBytes);
    VolFilterBorderSpec* const spec = reinterpret_cast<VolFilterBorderSpec*>(memory.data());
    const std::vector<Tap> taps(k * k * k, tap);
    // The type of the taps picks the initialiser. Only the 16-bit one also takes k * k * k, which
    // is the sum of the taps when they are ones: 27 for k = 3.
    if constexpr (sizeof(Tap) == 2) kuvrFilterBorderInit_16s(taps.data(), {k, k, k}, k * k * k, typeOf<T>, 1, spec);
    else if constexpr (sizeof(Tap) == 4) kuvrFilterBorderInit_32f(taps.data(), {k, k, k}, typeOf<T>, 1, spec);
    else kuvrFilterBorderInit_64f(taps.data(), {k, k, k}, typeOf<T>, 1, spec);
    // `border` is copied since it is a parameter that is gone when the returned callable runs; the
    // rest are locals that outlive `compare`.
    const auto with = [&](kuviBorderType border) {
      return [&, border] {
        run(src.first, src.planeStep, src.step, dst.first, dst.planeStep, dst.step, src.size, border, nullptr, spec,
            buffer.data());
      };
    };
    if (beside == Beside::sidesInMemory) compare(state, with(kuvBorderReplicate), with(kuvBorderInMem3D));
    else compare(state, with(kuvBorderReplicate), [&] { multiplyAdds(src.voxels() * k * k * k); });
    state.SetItemsProcessed(state.iterations() * src.voxels());
  });
}

void withoutBorder(benchmark::State& state, int k) {
  const Volume<int16_t> src({side, side, 64}, k / 2), dst(src.size);
  int32_t bytes;
  kuvrFilterGetBufSize(src.size, {k, k, k}, 1, &bytes);
  std::vector<uint8_t> buffer(bytes);
  const std::vector<int32_t> taps(k * k * k, 1);
  compare(state, [&] {
    kuvrFilter_16s_C1V(src.first, src.step, src.planeStep, dst.first, dst.step, dst.planeStep, src.size, taps.data(),
                       {k, k, k}, {k / 2, k / 2, k / 2}, k * k * k, buffer.data());
  }, [&] { multiplyAdds(src.voxels() * k * k * k); });
  state.SetItemsProcessed(state.iterations() * src.voxels());
}

// Expects a source of width `side` with a margin of exactly k / 2, and a destination without
// margin, which it fills in sequence.
template <class T>
void plainMedian(const Volume<T>& src, T* dst, int k) {
  const ptrdiff_t row = src.step / sizeof(T), plane = src.planeStep / sizeof(T);
  std::vector<T> window(k * k * k);
  for (int i = 0; i < src.voxels(); ++i) {
    // With 16 rows a plane, i = 4101 gives x = 5, y = 0, z = 1.
    const int x = i % side, y = i / side % src.size.height, z = i / side / src.size.height;
    // Starting from the memory rather than from `first` gives the window's lowest corner, since
    // the margin equals the reach of the cube.
    const T* const corner = src.memory.pixels + z * plane + y * row + x;
    T* end = window.data();
    for (int l = 0; l < k; ++l)
      for (int j = 0; j < k; ++j)
        for (const T *p = corner + l * plane + j * row, *last = p + k; p < last; ++p) *end++ = *p;
    // A full sort isn't needed: this puts the middle one of k * k * k values, index 13 of 27, in
    // its place. It reorders the window, which is refilled for the next voxel.
    std::nth_element(window.begin(), window.begin() + window.size() / 2, window.end());
    dst[i] = window[window.size() / 2];
  }
}

// On a small volume, since the yardstick is slow.
template <class T>
void median(const std::string& name, Run<T, VolFilterMedianSpec>* run) {
  onCubes("kuvrFilterMedian_" + name, {3, 5}, [=](benchmark::State& state, int k) {
    const Volume<T> src({side, 16, 8}, k / 2), dst(src.size);
    int32_t specBytes, bufferBytes;
    kuvrFilterMedianGetSize({k, k, k}, src.size, typeOf<T>, 1, &specBytes, &bufferBytes);
    std::vector<uint8_t> memory(specBytes), buffer(bufferBytes);
    VolFilterMedianSpec* const spec = reinterpret_cast<VolFilterMedianSpec*>(memory.data());
    kuvrFilterMedianInit({k, k, k}, typeOf<T>, 1, spec);
    compare(state, [&] {
      run(src.first, src.planeStep, src.step, dst.first, dst.planeStep, dst.step, src.size, kuvBorderReplicate, nullptr,
          spec, buffer.data());
    }, [&] { plainMedian(src, dst.first, k); });
    state.SetItemsProcessed(state.iterations() * src.voxels());
  });
}

// A border of two voxels; `rows` counts those of all planes.
template <class T, class Copy, class... Value>
void copy(const char* name, Copy* run, Value... value) {
  // `value` may be empty: the constant border passes a pointer to its one value as the last
  // argument, the replicated border passes nothing more.
  benchmark::RegisterBenchmark(name,
                               [=](benchmark::State& state) {
    // 32768 rows make 128 planes of 256 rows.
    const Volume<T> src({width, side, static_cast<int>(state.range(0)) / side});
    const Volume<T> dst({width + 4, side + 4, src.size.depth + 4});
    compareWithCopy(state, (src.voxels() + dst.voxels()) * sizeof(T), [&] {
      run(src.first, src.planeStep, src.step, src.size, dst.first, dst.planeStep, dst.step, dst.size, 2, 2, 2,
          &value...);
    });
  })
      ->ArgName("rows")
      ->Arg(32768);
}

const bool table = [] {
  // The type matters: a plain 1 would deduce int and miss the 16-bit initialiser.
  const int16_t one = 1;
  convolution("8u_C1V integer taps", kuvrFilterBorder_8u_C1V, one);
  convolution("16u_C1V integer taps", kuvrFilterBorder_16u_C1V, one);
  convolution("16s_C1V integer taps", kuvrFilterBorder_16s_C1V, one);
  convolution("16s_C1V float taps", kuvrFilterBorder_16s_C1V, 0.01f);
  convolution("32f_C1V", kuvrFilterBorder_32f_C1V, 0.01f);
  convolution("16s_C1V beside no border", kuvrFilterBorder_16s_C1V, one, Beside::sidesInMemory);
  convolution("32f_C1V beside no border", kuvrFilterBorder_32f_C1V, 0.01f, Beside::sidesInMemory);
  onCubes("kuvrFilter_16s_C1V", {3, 5, 7}, withoutBorder);
  median("8u_C1V", kuvrFilterMedian_8u_C1V);
  median("16s_C1V", kuvrFilterMedian_16s_C1V);
  median("32f_C1V", kuvrFilterMedian_32f_C1V);
  median("64f_C1V", kuvrFilterMedian_64f_C1V);
  copy<uint8_t>("kuvrCopyConstBorder_8u_C1V", kuvrCopyConstBorder_8u_C1V, uint8_t{7});
  copy<int16_t>("kuvrCopyReplicateBorder_16s_C1V", kuvrCopyReplicateBorder_16s_C1V);
  copy<float>("kuvrCopyReplicateBorder_32f_C1V", kuvrCopyReplicateBorder_32f_C1V);
  return true;
}();

}  // namespace
