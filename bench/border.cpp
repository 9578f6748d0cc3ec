// Copies with a border, beside a bare copy.
#include "yardstick.h"

namespace {

// What every filter asks for: two pixels around a strip of three rows.
template <class... Constant>
auto border(kuvStatus (*function)(const uint8_t*, int32_t, kuviSize, uint8_t*, int32_t, kuviSize, int32_t, int32_t,
                                  Constant...),
            Constant... constant) {
  return [=](benchmark::State& state) {
    const Buffer<uint8_t> src(640, 3), dst(644, 7);
    compareWithCopy(state, 644 * 7 * 2, [&] {
      function(src.pixels, src.step, {640, 3}, dst.pixels, dst.step, {644, 7}, 2, 2, constant...);
    });
  };
}

const bool table = [] {
  benchmark::RegisterBenchmark("kuviCopyReplicateBorder_8u_C1R", border(kuviCopyReplicateBorder_8u_C1R));
  benchmark::RegisterBenchmark("kuviCopyMirrorBorder_8u_C1R", border(kuviCopyMirrorBorder_8u_C1R));
  benchmark::RegisterBenchmark("kuviCopyConstBorder_8u_C1R", border(kuviCopyConstBorder_8u_C1R, uint8_t{9}));
  return true;
}();

}  // namespace
