// How alike images are.
#include "per_pixel.h"

namespace {

// One row from all rows of an image.
template <class T>
auto columnProduct(kuvStatus (*function)(const T* const*, const T*, int32_t, T*, int32_t), int count) {
  // One row has width * rows / 8 elements and the image has count such rows, so the work grows
  // with both. The byte count is that of all source rows; the single output row is left out.
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> image(width * rows / 8, count), result(width * rows / 8);
    std::vector<const T*> pointers;
    // The offset is in elements and relies on rows lying without gaps. Widening k first keeps the
    // product in 64 bits.
    for (int k = 0; k < count; ++k) pointers.push_back(image.pixels + int64_t(k) * (width * rows / 8));
    const std::vector<T> taps(count, T(0.3));
    compareWithRead(state, int64_t(image.step) * count,
                    [&] { function(pointers.data(), taps.data(), count, result.pixels, width * rows / 8); });
  };
}

template <class T>
auto quality(kuvStatus (*function)(const T*, int32_t, const T*, int32_t, kuviSize, float*, uint8_t*), int channels) {
  // Both images have the same shape, and the baseline reads as many bytes as the two hold
  // together.
  return [=](benchmark::State& state, int rows) {
    const Buffer<T> first(width, rows, channels), second(width, rows, channels);
    const Buffer<uint8_t> work(30 * width + 64);
    // Room for three results, one for each channel of the C3 calls.
    float result[3];
    compareWithRead(state, int64_t(first.step) * rows * 2, [&] {
      function(first.pixels, first.step, second.pixels, second.step, {width, rows}, result, work.pixels);
    });
  };
}

// A square template on `places` places in each of 16 rows, beside the plain loop.
template <class T, class D, class... Scale>
auto sad(kuvStatus (*function)(const T*, int32_t, kuviSize, const T*, int32_t, kuviSize, D*, int32_t, ConvAlgType,
                               Scale...),
         int places) {
  // Scale is deduced from the function: one scale factor for the Sfs calls, nothing for the float
  // call. Scale(0)... then expands to a single zero or to no argument at all, so one body serves
  // both signatures.
  return [=](benchmark::State& state) {
    const int edge = static_cast<int>(state.range(0)), rows = 16;
    // A template of edge e fits in w - e + 1 places across a row of w pixels. For 64 places and
    // edge 8 the image is 71 wide, and for 16 rows it is 23 high.
    const Buffer<T> image(places + edge - 1, rows + edge - 1), tpl(edge, edge);
    const Buffer<D> result(places, rows);
    compare(state, [&] {
      function(image.pixels, image.step, {places + edge - 1, rows + edge - 1}, tpl.pixels, tpl.step, {edge, edge},
               result.pixels, result.step, kuvConvValid, Scale(0)...);
    }, [&] {
      // The index steps by the image width in elements, so this loop too needs rows without gaps.
      // It writes to the same result as the library call.
      for (int y = 0; y < rows; ++y)
        for (int x = 0; x < places; ++x) {
          // Bytes and 16-bit pixels are promoted to int before the subtraction, so a negative
          // difference does not wrap. The largest integer sum, 50 * 50 * 65535 = 163837500, fits
          // in 32 bits.
          D sum = 0;
          for (int j = 0; j < edge; ++j)
            for (int i = 0; i < edge; ++i)
              sum += std::abs(image.pixels[(y + j) * (places + edge - 1) + x + i] - tpl.pixels[j * edge + i]);
          result.pixels[y * places + x] = sum;
        }
    });
  };
}

const bool table = [] {
  // The last argument must match the channel count in the function's name, since the function
  // pointer does not carry it.
  onImages("kuviDotProd_8u64f_C1R", measureTwoImages(kuviDotProd_8u64f_C1R, 1));
  onImages("kuviDotProd_8u64f_C3R", measureTwoImages(kuviDotProd_8u64f_C3R, 3));
  onImages("kuviDotProd_8u64f_C4R", measureTwoImages(kuviDotProd_8u64f_C4R, 4));
  onImages("kuviDotProd_16u64f_C1R", measureTwoImages(kuviDotProd_16u64f_C1R, 1));
  onImages("kuviDotProd_16s64f_C1R", measureTwoImages(kuviDotProd_16s64f_C1R, 1));
  onImages("kuviDotProd_32u64f_C1R", measureTwoImages(kuviDotProd_32u64f_C1R, 1));
  onImages("kuviDotProd_32s64f_C1R", measureTwoImages(kuviDotProd_32s64f_C1R, 1));
  onImages("kuviDotProd_32s64f_C4R", measureTwoImages(kuviDotProd_32s64f_C4R, 4));
  onImages("kuviDotProd_32f64f_C1R", measureTwoImages(kuviDotProd_32f64f_C1R, 1));
  onImages("kuviDotProd_32f64f_C3R", measureTwoImages(kuviDotProd_32f64f_C3R, 3));
  onImages("kuviDotProd_32f64f_C4R", measureTwoImages(kuviDotProd_32f64f_C4R, 4));
  onImages("kuviDotProdCol_32f_L2 5 rows", columnProduct(kuviDotProdCol_32f_L2, 5));
  onImages("kuviDotProdCol_32f_L2 16 rows", columnProduct(kuviDotProdCol_32f_L2, 16));
  onImages("kuviDotProdCol_64f_L2 5 rows", columnProduct(kuviDotProdCol_64f_L2, 5));
  onImages("kuviQualityIndex_8u32f_C1R", quality(kuviQualityIndex_8u32f_C1R, 1));
  onImages("kuviQualityIndex_8u32f_C3R", quality(kuviQualityIndex_8u32f_C3R, 3));
  onImages("kuviQualityIndex_8u32f_AC4R", quality(kuviQualityIndex_8u32f_AC4R, 4));
  onImages("kuviQualityIndex_32f_C1R", quality(kuviQualityIndex_32f_C1R, 1));
  onImages("kuviQualityIndex_32f_C3R", quality(kuviQualityIndex_32f_C3R, 3));
  const auto onTemplates = [](const char* name, auto work) {
    // The plain loop grows with the square of the edge: for 64 places and 16 rows, 65536
    // differences at edge 8 and 2560000 at edge 50.
    benchmark::RegisterBenchmark(name, work)->ArgName("edge")->Arg(8)->Arg(16)->Arg(50);
  };
  onTemplates("kuviSAD_8u32s_C1RSfs 64 places", sad(kuviSAD_8u32s_C1RSfs, 64));
  onTemplates("kuviSAD_8u32s_C1RSfs 9 places", sad(kuviSAD_8u32s_C1RSfs, 9));
  onTemplates("kuviSAD_16u32s_C1RSfs 64 places", sad(kuviSAD_16u32s_C1RSfs, 64));
  onTemplates("kuviSAD_32f_C1R 64 places", sad(kuviSAD_32f_C1R, 64));
  return true;
}();

}  // namespace
