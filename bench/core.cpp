// Copies and fills.
#include "per_pixel.h"

namespace {

// Times copies between image layouts, and a constant fill, beside a plain copy. split and join
// wrap a library function in a callable that allocates one interleaved image and four planes, then
// hands the timed call to compareWithCopy; set does the same for the fill. Initialising table
// registers them under the names of the library functions.
auto split(kuvStatus (*function)(const uint8_t*, int32_t, uint8_t* const*, int32_t, kuviSize), int channels) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<uint8_t> src(width, rows, channels), a(width, rows), b(width, rows), c(width, rows), d(width, rows);
    // There are four planes even when channels is 3. They share one size, so a.step serves them
    // all.
    uint8_t* const planes[] = {a.pixels, b.pixels, c.pixels, d.pixels};
    // The factor of two counts bytes read plus bytes written. The cast comes first so that the
    // product is computed in 64 bits.
    compareWithCopy(state, int64_t(src.step) * rows * 2,
                    [&] { function(src.pixels, src.step, planes, a.step, {width, rows}); });
  };
}

auto join(kuvStatus (*function)(const uint8_t* const*, int32_t, uint8_t*, int32_t, kuviSize), int channels) {
  return [=](benchmark::State& state, int rows) {
    const Buffer<uint8_t> dst(width, rows, channels), a(width, rows), b(width, rows), c(width, rows), d(width, rows);
    const uint8_t* const planes[] = {a.pixels, b.pixels, c.pixels, d.pixels};
    compareWithCopy(state, int64_t(dst.step) * rows * 2,
                    [&] { function(planes, a.step, dst.pixels, dst.step, {width, rows}); });
  };
}

// The copy moves as many bytes as the fill writes.
void set(benchmark::State& state, int rows) {
  const Buffer<uint8_t> dst(width, rows, 3);
  const uint8_t value[] = {1, 2, 3};
  compareWithCopy(state, int64_t(dst.step) * rows * 2,
                  [&] { kuviSet_8u_C3R(value, dst.pixels, dst.step, {width, rows}); });
}

// Initialising this constant runs the registrations; true is there only so that the lambda has a
// value to return.
const bool table = [] {
  onImages("kuviCopy_8u_C1R", fromImage(kuviCopy_8u_C1R, 1, 1));
  onImages("kuviCopy_8u_AC4R", fromImage(kuviCopy_8u_AC4R, 4, 4));
  onImages("kuviCopy_8u_C3C1R", fromImage(kuviCopy_8u_C3C1R, 3, 1));
  onImages("kuviCopy_8u_AC4C3R", fromImage(kuviCopy_8u_AC4C3R, 4, 3));
  onImages("kuviCopy_8u_C3AC4R", fromImage(kuviCopy_8u_C3AC4R, 3, 4));
  onImages("kuviCopy_8u_C3P3R", split(kuviCopy_8u_C3P3R, 3));
  onImages("kuviCopy_8u_C4P4R", split(kuviCopy_8u_C4P4R, 4));
  onImages("kuviCopy_8u_P3C3R", join(kuviCopy_8u_P3C3R, 3));
  onImages("kuviCopy_8u_P4C4R", join(kuviCopy_8u_P4C4R, 4));
  onImages("kuviSet_8u_C3R", set);
  return true;
}();

}  // namespace
