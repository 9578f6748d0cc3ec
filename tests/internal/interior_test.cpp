// The interpolation of an interior takes tables that descend, as warps have them.
#include "interpolation/interior.h"
#include "support/guarded.h"

namespace {

using namespace kuvi;

// Positions that enlarge at first and then leap, from the first taps that a source of 60 pixels has to its last.
template <int N>
struct Tables {
  static constexpr int count = 24, weightsEach = N == 2 ? 1 : N;
  int32_t indices[count];
  float weights[count][weightsEach];

  explicit Tables(bool descending) {
    for (int i = 0; i < count; ++i) {
      const int at = descending ? count - 1 - i : i;
      indices[at] = N / 2 - 1 + (60 - N) * i * i / ((count - 1) * (count - 1));
      for (int k = 0; k < weightsEach; ++k) weights[at][k] = float((i * 5 + k * 3) % 11) / 23;
    }
  }
  Taps taps() const { return {indices, weights, sizeof weights[0], count}; }
};

template <class T, int C, int N>
void checkTurnedImage(Guard guard) {
  const Tables<N> up(false), down(true);
  constexpr int side = Tables<N>::count;
  TestImage<T> src(60, 60, C, 0, 1, guard), upright(side, side, C), turned(side, side, C);
  const GuardedBlock buffer(15 + N * 4 * C * side);
  resizeInterior<T, C, N>({src.data(), src.step()}, {upright.data(), upright.step()}, up.taps(), up.taps(),
                          buffer.data());
  resizeInterior<T, C, N>({src.data(), src.step()}, {turned.data(), turned.step()}, down.taps(), down.taps(),
                          buffer.data());
  EXPECT_TRUE(turned.holds([&](int k, int y) { return upright.get((side - 1 - k / C) * C + k % C, side - 1 - y); }));
}

TEST(ResizeInterior, DescendingTablesTurnTheImage) {
  for (Guard guard : {Guard::first, Guard::last}) {
    checkTurnedImage<uint8_t, 3, 6>(guard);
    checkTurnedImage<int16_t, 1, 4>(guard);
    checkTurnedImage<float, 3, 2>(guard);
  }
}

}  // namespace
