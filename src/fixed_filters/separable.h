// Masks whose coefficients the compiler knows, and the row kernel that applies them.
//
// They are correlations: the first coefficient lies over the top left pixel. A pixel under a 0 takes no part. Integer
// sums are exact, in lanes twice as wide as the source's, and saturated once.
#pragma once

#include <array>

#include "frame/block.h"
#include "frame/elements.h"
#include "frame/window.h"

namespace kuvi {

// A mask of integers, row by row.
template <int Width, int Height = Width>
struct Coefficients {
  static constexpr int width = Width, height = Height;
  int weight[Width * Height];
};

// A factor that the compiler knows suits lanes of any type, and may become a shift or an addition.
template <int factor, class Block>
Block times(const Block& block) {
  return eachRegister([](auto r) { return r * factor; }, block);
}

namespace detail {
struct Tap {
  int dx, dy, weight;
};

// The taps that aren't 0.
template <auto mask>
constexpr auto tapsOf = [] {
  constexpr int all = mask.width * mask.height;
  std::array<Tap, all - std::count(mask.weight, mask.weight + all, 0)> taps{};
  for (int i = 0, n = 0; i < all; ++i)
    if (mask.weight[i] != 0)
      taps[n++] = {i % mask.width - mask.width / 2, i / mask.width - mask.height / 2, mask.weight[i]};
  return taps;
}();
}  // namespace detail

// A block times a factor; integers in lanes twice as wide.
template <int factor, class V>
auto exactProduct(V v) {
  if constexpr (std::is_same_v<V, f32x4>) return times<factor>(v);
  else if constexpr (factor == 1) return widen(v);
  else return weightedSum(v, factor, V{}, 0);
}

// Of integers, two taps with each multiplication. 16u pixels count from 32768, which doesn't show in a derivative.
template <auto mask, class At>
auto exactSum(const At& at) {
  constexpr auto& taps = detail::tapsOf<mask>;
  const auto under = [&](detail::Tap tap) {
    if constexpr (std::is_same_v<typename At::Element, uint16_t>) return as<i16x8>(at(tap.dx, tap.dy) ^ 0x8000);
    else return at(tap.dx, tap.dy);
  };
  const auto two = [&](detail::Tap a, detail::Tap b) { return weightedSum(under(a), a.weight, under(b), b.weight); };
  const auto pairs = [&]<size_t... i>(std::index_sequence<i...>) {
    return (... + two(taps[2 * i], taps[2 * i + 1]));
  }(std::make_index_sequence<taps.size() / 2>());
  if constexpr (taps.size() % 2 == 0) return pairs;
  else return pairs + exactProduct<taps.back().weight>(under(taps.back()));
}

// The taps along one axis, which are symmetric or antisymmetric about their middle.
template <int... Weight>
struct FixedTaps {
  static constexpr int count = sizeof...(Weight), radius = count / 2;
  static constexpr int weight[count] = {Weight...};
  static constexpr Coefficients<1, count> column = {{Weight...}};
  static constexpr bool differences = (Weight + ...) == 0;

  // The weighted sum of the blocks value(-radius) to value(radius), from the outside in. Opposite taps meet before they
  // are multiplied, so equal values cancel exactly.
  template <int distance = radius, class Value>
  static auto sum(const Value& value) {
    constexpr int before = weight[radius - distance], behind = weight[radius + distance];
    static_assert(before == behind || before == -behind);
    constexpr bool innermost = std::count(weight + radius - distance + 1, weight + radius + 1, 0) == distance;
    const auto term = [&] {
      if constexpr (distance == 0) return times<behind>(value(0));
      else if constexpr (before == behind) return times<behind>(value(-distance) + value(distance));
      else if constexpr (behind > 0) return times<behind>(value(distance) - value(-distance));
      else return times<before>(value(-distance) - value(distance));
    };
    if constexpr (behind == 0) return sum<distance - 1>(value);
    else if constexpr (innermost) return term();
    else return term() + sum<distance - 1>(value);
  }
};

// --- A mask has a `side`, and works in one of two ways:
//   mask(at)                 gives a block of results at once;
//   down<k>(at), across(sums, centre)
//                            are quicker where it has many taps. The first weighs each column of the window, in as many
//                            ways k as `columnSums` says; the second makes results of sums(dx, k) and the own pixel.

// The mask whose coefficients are the products of two lists of taps. Floats take their differences first.
template <class Across, class Down>
struct Separable {
  static constexpr int side = Across::count;
  static constexpr auto mask = [] {
    Coefficients<side> products{};
    for (int i = 0; i < side * side; ++i) products.weight[i] = Down::weight[i / side] * Across::weight[i % side];
    return products;
  }();

  template <class At>
  auto operator()(const At& at) const {
    if constexpr (!std::is_same_v<typename At::Element, float>) return exactSum<mask>(at);
    else if constexpr (Across::differences)
      return Down::sum([&](int dy) { return Across::sum([&](int dx) { return at(dx, dy); }); });
    else return Across::sum([&](int dx) { return Down::sum([&](int dy) { return at(dx, dy); }); });
  }
};

// The same in two passes, in which floats go down first.
template <class Across, class Down>
struct ColumnsFirst {
  static constexpr int side = Across::count, columnSums = 1;

  template <int, class At>
  static auto down(const At& at) {
    if constexpr (std::is_same_v<typename At::Element, float>) return Down::sum([&](int dy) { return at(0, dy); });
    else return exactSum<Down::column>(at);
  }
  static auto across(const auto& sums, auto) {
    return Across::sum([&](int dx) { return sums(dx, 0); });
  }
};

namespace detail {
template <class D, class Sum>
auto resultOf(const Sum& sum) {
  if constexpr (std::is_same_v<D, float>) return floats(sum);
  else return saturated<D>(sum);
}

template <class Mask, class T, class D, class L>
[[gnu::noinline]] void mapColumnsFirst(const WindowRows& rows, ptrdiff_t count, uint8_t* dst) {
  using Sum = std::conditional_t<std::is_same_v<T, float>, float, std::conditional_t<sizeof(T) == 1, int16_t, int32_t>>;
  constexpr int side = Mask::side, K = Mask::columnSums, C = L::channels, N = blockLength<T>;
  constexpr ptrdiff_t piece = 2048 / C, step = roundedUp(((piece + side) * C + N) * sizeof(Sum), 16);
  alignas(16) uint8_t sums[K * step];
  for (ptrdiff_t x = 0; x < count; x += piece) {
    const ptrdiff_t n = std::min(piece, count - x), first = x * C * sizeof(T), columns = n + side - 1;
    const auto down = [&]<int k>() {
      // Lanes behind a short piece hold 0, and are not stored.
      std::memset(sums + k * step + columns * C * sizeof(Sum), 0, N * sizeof(Sum));
      mapWindowRow<T, 1, side>(columns, [](const auto& at) { return Mask::template down<k>(at); },
                               RowWriter<Sum, Layout<C>>{sums + k * step}, rows.from(first));
    };
    down.template operator()<0>();
    if constexpr (K == 2) down.template operator()<1>();
    mapRow<N>(n * C, [](const auto& at, Vec<T> centre) { return resultOf<D>(Mask::across(at, centre)); },
              RowWriter<D, L>{dst + x * C * sizeof(D)}, WindowReader<Sum, C, side, K>({sums, step, K}),
              RowReader<T>{rows[side / 2] + first + side / 2 * C * sizeof(T)});
  }
}
}  // namespace detail

// `count` results of type D from windows of elements of type T.
template <class Mask, class T, class D, class L>
void applyToRow(const WindowRows& rows, ptrdiff_t count, uint8_t* dst) {
  if constexpr (requires { Mask::columnSums; }) {
    detail::mapColumnsFirst<Mask, T, D, L>(rows, count, dst);
  } else {
    const auto result = [](const auto& at) { return detail::resultOf<D>(Mask()(at)); };
    mapWindowRow<T, Mask::side, Mask::side>(count, result, RowWriter<D, L>{dst}, rows);
  }
}

}  // namespace kuvi
