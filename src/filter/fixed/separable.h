// Masks whose coefficients the compiler knows, as operations for mapWindows. Offered to the gradients.
//
// They are correlations: the first coefficient lies over the top left pixel. A pixel under a 0 takes no part. Integer
// sums are exact, in lanes twice as wide as the source's; the caller saturates them.
#pragma once

#include <array>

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

// The taps that aren't 0; an odd one out gets a partner without weight.
template <auto mask>
constexpr auto pairedTaps = [] {
  constexpr int all = mask.width * mask.height, count = all - std::count(mask.weight, mask.weight + all, 0);
  std::array<Tap, count + count % 2> taps{};
  for (int i = 0, n = 0; i < all; ++i)
    if (mask.weight[i] != 0)
      taps[n++] = {i % mask.width - mask.width / 2, i / mask.width - mask.height / 2, mask.weight[i]};
  return taps;
}();
}  // namespace detail

// Of 8u or 16s sources, two taps with each multiplication.
template <auto mask, class At>
auto exactSum(const At& at) {
  constexpr auto& taps = detail::pairedTaps<mask>;
  const auto two = [&](detail::Tap a, detail::Tap b) {
    return weightedSum(at(a.dx, a.dy), a.weight, at(b.dx, b.dy), b.weight);
  };
  return [&]<size_t... i>(std::index_sequence<i...>) {
    return (... + two(taps[2 * i], taps[2 * i + 1]));
  }(std::make_index_sequence<taps.size() / 2>());
}

// The taps along one axis, which are symmetric or antisymmetric about their middle.
template <int... Weight>
struct Taps {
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

}  // namespace kuvi
