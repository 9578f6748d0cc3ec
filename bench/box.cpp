// Box filters, window sums and row sums beside a plain loop: column sums in floats, and one running sum along each row.
// Column sums beside a copy; large masks beside a small one; calls in place beside those with a separate destination.
#include <functional>
#include <numeric>
#include <string>

#include "yardstick.h"

namespace {

// Height of most images here. The plain loop has it built in, so a call compared with it must use
// the same height.
constexpr int rows = 64;

// Means of bytes on as many elements as a call has, without a border.
class PlainLoop {
 public:
  // Counts in elements, not pixels: three channels simply make a row three times as long. The
  // source is larger by the mask in both directions, so windows at the right and bottom ends stay
  // inside.
  PlainLoop(int channels, kuviSize maskSize)
      : n(width * channels),
        mask(maskSize),
        src(n + mask.width, rows + mask.height),
        dst(n, rows),
        sums(n + mask.width) {}

  // Keeps one sum per column over mask.height rows and slides a second sum along them, so the cost
  // of a result does not grow with the mask. Neighbouring elements are averaged regardless of
  // channel, which makes the work equal but not the results.
  void operator()() {
    // Local copies tell the compiler that the byte stores below, which may alias anything, leave
    // these values alone.
    const int covered = n + mask.width, count = n, maskWidth = mask.width;
    const float reciprocal = 1.0f / static_cast<float>(mask.width * mask.height);
    float* __restrict const columns = sums.data();
    // The sums still belong to the end of the previous call, so they are built afresh.
    std::fill_n(columns, covered, 0.0f);
    for (int j = 0; j < mask.height; ++j)
      for (int i = 0; i < covered; ++i) columns[i] += src.pixels[j * covered + i];
    for (int y = 0; y < rows; ++y) {
      uint8_t* const results = dst.pixels + y * count;
      float sum = std::accumulate(columns, columns + maskWidth, 0.0f);
      for (int x = 0; x < count; ++x) {
        // Adding 0.5 before truncation rounds to nearest: a 3 x 3 sum of 1000 gives 111.6, stored
        // as 111. The float sums stay exact, as even 255 * 201 * 201 = 10302255 is below 2^24, so
        // adding and subtracting causes no drift.
        results[x] = static_cast<uint8_t>(static_cast<int>(reciprocal * sum + 0.5f));
        sum += columns[x + maskWidth] - columns[x];
      }
      // Moves the window down a row. After the last result row the entering row is rows - 1 +
      // mask.height, the last one that src has.
      const uint8_t *const leaving = src.pixels + y * covered, *const entering = leaving + mask.height * covered;
      for (int i = 0; i < covered; ++i) columns[i] += static_cast<float>(entering[i] - leaving[i]);
    }
  }

 private:
  // Members are initialised in this order, and the sizes of src, dst and sums depend on n and
  // mask, so those two must stay first.
  int n;
  kuviSize mask;
  Buffer<uint8_t> src, dst;
  std::vector<float> sums;
};

// A library function with its name and the facts that the buffer query needs. T is the source
// element and R the result, which differ for window sums.
template <class T, class R>
struct Form {
  const char* name;
  kuvStatus (*function)(const T*, int32_t, R*, int32_t, kuviSize, kuviSize, kuviBorderType, const T*, uint8_t*);
  kuviDataType type;
  int channels;
};
// Lets the table write Form{...} without template arguments by reading T and R off the function
// pointer.
template <class T, class R>
Form(const char*, kuvStatus (*)(const T*, int32_t, R*, int32_t, kuviSize, kuviSize, kuviBorderType, const T*, uint8_t*),
     int, int) -> Form<T, R>;

// One call with its images and its buffer.
template <class T, class R>
class Call {
 public:
  // margin() already reads mask and border while src is being built, so both have to be declared
  // before src.
  Call(Form<T, R> f, int height, int side, kuviBorderType borderType = kuvBorderReplicate)
      : form(f),
        roi{width, height},
        mask{side, side},
        border(borderType),
        src(width + margin(), height + margin(), f.channels),
        dst(width, height, f.channels) {
    int32_t bytes;
    kuviFilterBoxBorderGetBufferSize(roi, mask, form.type, form.channels, &bytes);
    buffer.resize(bytes);
  }
  void operator()() { to(dst.pixels, dst.step); }
  // Writes over the source region. It compiles only where T and R are the same type, which is no
  // obstacle for other forms as long as they do not call it.
  void inPlace() { to(region(), src.step); }

 private:
  // Only a border in memory needs real pixels around the region; for the other modes region() is
  // the start of src.
  int margin() const { return border == kuvBorderInMem ? mask.width : 0; }
  // Skips margin / 2 rows and as many pixels. With a mask of 15 that is 7 * (width + 15) + 7 = 7 *
  // (width + 16) pixels.
  T* region() const { return src.pixels + margin() / 2 * (width + margin() + 1) * form.channels; }
  void to(R* pDst, int step) {
    // The null pointer stands where a border value would go; the modes used here are replicate,
    // mirror and in memory, none of which takes one.
    form.function(region(), src.step, pDst, step, roi, mask, border, nullptr, buffer.data());
  }

  Form<T, R> form;
  kuviSize roi, mask;
  kuviBorderType border;
  Buffer<T> src;
  Buffer<R> dst;
  std::vector<uint8_t> buffer;
};

template <class Work>
void add(const std::string& name, const char* argument, std::initializer_list<int> values, Work work) {
  // The body runs long after add has returned, so it holds its own copy of work.
  auto* const entry = benchmark::RegisterBenchmark(name.c_str(), [work](benchmark::State& state) {
    work(state, static_cast<int>(state.range(0)));
  });
  entry->ArgName(argument);
  for (int value : values) entry->Arg(value);
}

template <class T, class R>
void besidePlainLoop(Form<T, R> form, std::initializer_list<int> sides, kuviBorderType border = kuvBorderReplicate) {
  const std::string name = form.name + std::string(border == kuvBorderInMem ? " in memory" : "");
  add(name, "mask", sides, [=](benchmark::State& state, int side) {
    Call call(form, rows, side, border);
    PlainLoop plain(form.channels, {side, side});
    // References keep the images from being duplicated if the callables are passed by value.
    compare(state, std::ref(call), std::ref(plain));
    // Counts pixels, so a pixel of four channels is one item.
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

template <class T>
void largeBesideSmall(Form<T, T> form, kuviBorderType border, const char* borderName) {
  // The one argument is the image height, and it equals width, so the images are square.
  add(form.name + std::string(" 101 beside 15, ") + borderName, "side", {width},
      [=](benchmark::State& state, int side) {
    Call wide(form, side, 101, border), narrow(form, side, 15, border);
    compare(state, std::ref(wide), std::ref(narrow));
  });
}

template <class T>
void inPlaceBesideSeparate(Form<T, T> form) {
  add(form.name + std::string(" in place"), "mask", {3, 15}, [form](benchmark::State& state, int side) {
    // Both sides share one Call: the run in place rewrites the source that the separate run then
    // reads.
    Call call(form, 4 * rows, side);
    compare(state, [&] { call.inPlace(); }, std::ref(call));
  });
}

template <class T>
using LineSums = kuvStatus (*)(const T*, int32_t, float*, int32_t, kuviSize, int32_t, int32_t);

template <class T>
void rowSums(const char* name, LineSums<T> function, int channels) {
  add(name, "mask", {15}, [=](benchmark::State& state, int mask) {
    const Buffer<T> src(width + mask, rows, channels);
    const Buffer<float> dst(width, rows, channels);
    // A mask of height 1 reduces the column sums to the row itself.
    PlainLoop plain(channels, {mask, 1});
    compare(state, [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, mask, 0); },
            std::ref(plain));
    state.SetItemsProcessed(state.iterations() * width * rows);
  });
}

template <class T>
void columnSums(const char* name, LineSums<T> function) {
  onImages(name, [=](benchmark::State& state, int height) {
    constexpr int mask = 5;
    const Buffer<T> src(width, height + mask);
    const Buffer<float> dst(width, height);
    // Source and destination differ in element size, so both steps count: bytes to floats is 1 + 4
    // bytes for each pixel.
    compareWithCopy(state, int64_t{src.step + dst.step} * height,
                    [&] { function(src.pixels, src.step, dst.pixels, dst.step, {width, height}, mask, 0); });
  });
}

// Stands apart from Form because this function takes neither a border mode nor a buffer. The empty
// braces are a zero anchor.
void doubles(benchmark::State& state, int side) {
  const Buffer<double> src(width + side, rows + side), dst(width, rows);
  PlainLoop plain(1, {side, side});
  const auto call = [&] {
    kuviFilterBox_64f_C1R(src.pixels, src.step, dst.pixels, dst.step, {width, rows}, {side, side}, {});
  };
  compare(state, call, std::ref(plain));
  state.SetItemsProcessed(state.iterations() * width * rows);
}

// Yields the name and the function as two arguments, so a label cannot drift from what it
// measures.
#define NAMED(FUNCTION) #FUNCTION, FUNCTION
const bool table = [] {
  const Form bytes{NAMED(kuviFilterBoxBorder_8u_C1R), kuvDataType8u, 1};
  const Form words{NAMED(kuviFilterBoxBorder_16s_C1R), kuvDataType16s, 1};
  const Form floats{NAMED(kuviFilterBoxBorder_32f_C1R), kuvDataType32f, 1};
  const Form floatPixels{NAMED(kuviFilterBoxBorder_32f_C4R), kuvDataType32f, 4};
  besidePlainLoop(bytes, {3, 4, 5, 7, 15});
  besidePlainLoop(Form{NAMED(kuviFilterBoxBorder_8u_C3R), kuvDataType8u, 3}, {3, 15});
  besidePlainLoop(Form{NAMED(kuviFilterBoxBorder_8u_AC4R), kuvDataType8u, 4}, {3, 15});
  besidePlainLoop(Form{NAMED(kuviFilterBoxBorder_16u_C1R), kuvDataType16u, 1}, {3, 15, 201});
  besidePlainLoop(words, {15});
  besidePlainLoop(floats, {3, 9});
  besidePlainLoop(floats, {3, 5, 7, 8, 9, 10, 11}, kuvBorderInMem);
  besidePlainLoop(Form{NAMED(kuviFilterBoxBorder_32f_C3R), kuvDataType32f, 3}, {5});
  besidePlainLoop(floatPixels, {5});
  besidePlainLoop(floatPixels, {5}, kuvBorderInMem);
  // Window sums have the signature of the box filters, so Form fits them too; the plain loop
  // beside them still computes rounded means.
  besidePlainLoop(Form{NAMED(kuviSumWindow_8u32s_C1R), kuvDataType8u, 1}, {3, 15});
  besidePlainLoop(Form{NAMED(kuviSumWindow_16u32f_C1R), kuvDataType16u, 1}, {15});
  besidePlainLoop(Form{NAMED(kuviSumWindow_32f_C1R), kuvDataType32f, 1}, {5});
  add("kuviFilterBox_64f_C1R", "mask", {3, 9}, doubles);

  largeBesideSmall(bytes, kuvBorderReplicate, "replicate");
  largeBesideSmall(bytes, kuvBorderMirror, "mirror");
  largeBesideSmall(words, kuvBorderReplicate, "replicate");
  largeBesideSmall(floats, kuvBorderReplicate, "replicate");
  largeBesideSmall(floatPixels, kuvBorderReplicate, "replicate");
  inPlaceBesideSeparate(bytes);
  inPlaceBesideSeparate(words);
  inPlaceBesideSeparate(floats);
  inPlaceBesideSeparate(floatPixels);

  rowSums(NAMED(kuviSumWindowRow_8u32f_C1R), 1);
  rowSums(NAMED(kuviSumWindowRow_16s32f_C3R), 3);
  columnSums(NAMED(kuviSumWindowColumn_8u32f_C1R));
  columnSums(NAMED(kuviSumWindowColumn_16u32f_C1R));
  return true;
}();
#undef NAMED

}  // namespace
