// The stages of a transform, by decimation in time: each joins short transforms that lie side by side into longer ones.
// One pass serves three kinds of values: those of one line, those of four lines, and quads, which are four neighbouring
// values of one line in the lanes of a register.
#include "fourier/join.h"
#include "fourier/line.h"

namespace kuvi::fourier {
namespace {

// --- The twiddles of one butterfly, leg by leg.

// The same in every lane.
struct LineTwiddles {
  static constexpr int width = 1;
  const float* table;
  LineTwiddles of(int radix, size_t j) const { return {table + Stage::twiddleIndex(radix, j)}; }
  Complex<float> operator[](int leg) const { return {table[8 * leg - 8], table[8 * leg - 4]}; }
};

// The same, from the table of a stage that hasPairs().
struct PairedTwiddles {
  const float* table;
  PairedTwiddles of(int radix, ptrdiff_t j) const { return {table + j * 2 * (radix - 1)}; }
  Complex<float> operator[](int leg) const { return {table[2 * leg - 2], table[2 * leg - 1]}; }
};

// The butterflies of one pass: in each of `groups` groups the first `count`, whose legs lie `span` values apart. In 32
// bits it travels in registers.
struct Extent {
  int32_t groups, span, count;
};

// One butterfly in place, whose legs lie `span` values apart.
template <class V, class Twiddles, class Butterfly>
[[gnu::always_inline]] inline void joinInPlace(Values<V> legs, ptrdiff_t span, const Twiddles& twiddles,
                                               Butterfly& butterfly) {
  join(butterfly, twiddles, 1, [=](int place) { return legs[place * span]; },
       [=](int k, Complex<V> value) { legs.set(k * span, value); });
}

template <class V, class Twiddles, class Butterfly>
[[gnu::noinline]] void pass(Values<V> values, Extent extent, Twiddles twiddles, Butterfly butterfly) {
  if constexpr (std::is_same_v<Twiddles, NoTwiddles>) extent.span = extent.count = 1;
  for (ptrdiff_t group = 0; group < extent.groups; ++group, values = values + butterfly.radix * extent.span)
    for (ptrdiff_t j = 0; j < extent.count; ++j)
      joinInPlace(values + j, extent.span, twiddles.of(butterfly.radix, j), butterfly);
}

// Many short groups: the same butterfly of all of them, while its twiddles stay at hand.
template <class Butterfly>
[[gnu::noinline]] void passAcrossGroups(const Stage& stage, Values<f32x4> values, Extent extent, Butterfly butterfly) {
  constexpr int radix = Butterfly::radix;
  for (ptrdiff_t j = 0; j < extent.count; ++j) {
    const SameTwiddles twiddles(stage, radix, j);
    for (ptrdiff_t group = 0; group < extent.groups; ++group)
      joinInPlace(values + (radix * group * extent.span + j), extent.span, twiddles, butterfly);
  }
}

// A leaf and a later stage round these radices alike.
template <class V, class Twiddles>
void passOfSmallRadix(const Stage& stage, Values<V> values, Extent extent, Twiddles twiddles) {
  switch (stage.radix) {
    case 3: return pass(values, extent, twiddles, SmallPrime<3, Order::zeroFirst>{});
    case 4: return pass(values, extent, twiddles, Radix4{});
    case 5: return pass(values, extent, twiddles, SmallPrime<5, Order::zeroFirst>{});
    case 7: return pass(values, extent, twiddles, SmallPrime<7, Order::zeroLast>{});
    case 11: return pass(values, extent, twiddles, SmallPrime<11, Order::zeroLast>{});
    default: return pass(values, extent, twiddles, SmallPrime<13, Order::zeroLast>{});
  }
}

// --- The first stage.

// Of the leaves that a butterfly of an odd radix will join, the last has a form of its own.
struct LeafOf8 {
  static constexpr int radix = 8;
  int nextRadix, leg = 0;

  template <class V>
  [[gnu::always_inline]] void operator()(Complex<V>* x) {
    leg = leg + 1 < nextRadix ? leg + 1 : 0;
    if (leg == 0 && nextRadix % 2 == 1) Radix8<Turn::productsFirst>{}(x);
    else Radix8ByDifferences{}(x);
  }
};

template <class V>
void leaves(const Stage* stages, Values<V> values, int32_t length) {
  const Extent extent{length / stages[0].radix, 1, 1};
  if (stages[0].radix >= firstLargePrime)
    return pass(values, extent, NoTwiddles{}, LargePrime<Order::twoChains>{stages[0].radix, stages[0].roots.get()});
  switch (stages[0].radix) {
    case 2: return pass(values, extent, NoTwiddles{}, Radix2{});
    case 6: return pass(values, extent, NoTwiddles{}, Coprime<SmallPrime<3, Order::zeroFirst>, Radix2>{});
    case 8: return pass(values, extent, NoTwiddles{}, LeafOf8{stages[1].radix});
    default: return passOfSmallRadix(stages[0], values, extent, NoTwiddles{});
  }
}

// A leaf of 4 within two registers, which hold its legs 0, 2 and 1, 3 as pairs.
Complex<f32x4> quadOfLeaf(f32x4 even, f32x4 odd) {
  const f32x4 first = __builtin_shufflevector(even, odd, 0, 1, 4, 5);
  const f32x4 second = __builtin_shufflevector(even, odd, 2, 3, 6, 7);
  const f32x4 sums = first + second, differences = first - second;
  const f32x4 ofEven = __builtin_shufflevector(sums, differences, 0, 4, 1, 5);
  const f32x4 ofOdd = __builtin_shufflevector(sums, differences, 2, 7, 3, 6) * f32x4{1, 1, 1, -1};
  const f32x4 low = ofEven + ofOdd, high = ofEven - ofOdd;
  return {__builtin_shufflevector(low, high, 0, 1, 4, 5), __builtin_shufflevector(low, high, 2, 3, 6, 7)};
}

// Takes the pairs of one line and leaves quads.
void leavesToQuads(const Stage* stages, Values<f32x4> quads, int32_t length) {
  if (stages[0].radix == 4) {
    for (ptrdiff_t i = 0; i < length / 4; ++i) quads.set(i, quadOfLeaf(quads[i].re, quads[i].im));
  } else {
    leaves(stages, Values<float>{quads.data}, length);
    for (ptrdiff_t i = 0; i < length / 4; ++i) quads.set(i, fromPairs(quads[i].re, quads[i].im));
  }
}

// --- The later stages.

// A stage of radix 8 that makes its twiddles stretch by stretch.
template <class Twiddles, class V>
void passWithTurns(const Stage& stage, Values<V> values) {
  alignas(f32x4) float table[Stage::stretch * 7 * 2];
  const Values<f32x4> twiddles{reinterpret_cast<uint8_t*>(table)};
  const QuadTwiddles first{stage.twiddles.get()};
  const Extent extent{1, stage.span / Twiddles::width, Stage::stretch / Twiddles::width};
  const Complex<float>* turns = stage.turns.get();
  for (ptrdiff_t j = 0; j < extent.span; j += extent.count, turns += 7) {
    for (int quad = 0; quad < Stage::stretch / 4; ++quad)
      for (int leg = 1; leg < 8; ++leg) twiddles.set(7 * quad + leg - 1, first.of(8, quad)[leg] * turns[leg - 1]);
    pass(values + j, extent, Twiddles{table}, Radix8<Turn::largerProductsFirst>{});
  }
}

template <class Twiddles, class V>
void laterStage(const Stage& stage, Values<V> values, int32_t length) {
  const Twiddles twiddles{stage.twiddles.get()};
  const int32_t span = stage.span / Twiddles::width;
  const Extent extent{length / (stage.radix * stage.span), span, span};
  const Complex<float>* const roots = stage.roots.get();
  if constexpr (std::is_same_v<V, f32x4> && std::is_same_v<Twiddles, LineTwiddles>)
    if (extent.groups >= 4 && isUsual(stage))
      return withButterfly(stage, [&](auto butterfly) { passAcrossGroups(stage, values, extent, butterfly); });
  if (stage.turns) passWithTurns<Twiddles>(stage, values);
  else if (stage.radix == 8) pass(values, extent, twiddles, Radix8<Turn::largerProductsFirst>{});
  else if (stage.radix < firstLargePrime) passOfSmallRadix(stage, values, extent, twiddles);
  else if (!stage.hasPairs()) pass(values, extent, twiddles, LargePrime<Order::zeroFirst>{stage.radix, roots});
  else pass(values, extent, PairedTwiddles{twiddles.table}, LargePrime<Order::twoChains>{stage.radix, roots});
}

template <class Twiddles, class V>
void stagesUpTo(int last, const Stage* stages, Values<V> values, Start start);

// The stages before `last`, on the values of one transform of that stage. Where these exceed the first cache, each of
// the transforms that it joins is finished before the next is touched.
template <class Twiddles, class V>
void stagesBefore(int last, const Stage* stages, Values<V> values, Start start) {
  constexpr ptrdiff_t cacheBytes = 16384;
  const Stage& stage = stages[last];
  const int32_t length = stage.radix * stage.span, span = stage.span / Twiddles::width;
  if (last > 1 && stage.radix * span * values.valueBytes > cacheBytes) {
    for (int leg = 0; leg < stage.radix; ++leg) stagesUpTo<Twiddles>(last - 1, stages, values + leg * span, start);
    return;
  }
  if constexpr (Twiddles::width == 4) leavesToQuads(stages, values, length);
  else if (start == Start::values) leaves(stages, values, length);
  for (int i = 1; i < last; ++i) laterStage<Twiddles>(stages[i], values, length);
}

template <class Twiddles, class V>
void stagesUpTo(int last, const Stage* stages, Values<V> values, Start start) {
  stagesBefore<Twiddles>(last, stages, values, start);
  if (last > 0) laterStage<Twiddles>(stages[last], values, stages[last].radix * stages[last].span);
}

}  // namespace

void runStages(const Plan& plan, Values<f32x4> values, Start start) {
  stagesUpTo<LineTwiddles>(plan.stageCount - 1, plan.stages.get(), values, start);
}

void runStagesButLast(const Plan& plan, Values<f32x4> values, Start start) {
  stagesBefore<LineTwiddles>(plan.stageCount - 1, plan.stages.get(), values, start);
}

void runInnerStages(const Plan& plan, Values<f32x4> quads) {
  for (int i = 1; i < plan.stageCount - 1; ++i) laterStage<QuadTwiddles>(plan.stages[i], quads, plan.length);
}

// One line goes as quads if 4 divides its length: its leaves then see to it that 4 divides every span.
void runStages(const Plan& plan, Values<float> values, Start start) {
  if (plan.length % 4 != 0) return stagesUpTo<LineTwiddles>(plan.stageCount - 1, plan.stages.get(), values, start);
  const Values<f32x4> quads{values.data};
  stagesUpTo<QuadTwiddles>(plan.stageCount - 1, plan.stages.get(), quads, start);
  for (ptrdiff_t i = 0, count = plan.length / 4; i < count; ++i)
    store(quads.data + i * quads.valueBytes, toPairs(quads[i]));
}

}  // namespace kuvi::fourier
