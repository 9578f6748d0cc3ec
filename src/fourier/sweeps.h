// The columns of large images. A strip of whole columns that fits into the caches is hardly wider than a cache line,
// and each of its rows lies in another page. So these columns take their stages in sweeps over the image: a sweep runs
// two or three of them, on a few rows at a time but on many columns. The rows must lie at the positions of the plan.
#pragma once

#include "fourier/join.h"
#include "fourier/strips.h"

namespace kuvi::fourier {

// Some neighbouring stages. They join `rows` rows at a time, which lie first->span apart.
class Sweep {
 public:
  // Lengths whose radices all have a butterfly here, and that take two sweeps or more.
  static bool takes(const Plan& plan) {
    if (plan.method != Method::stages || plan.length % 4 != 0 || plan.stageCount < 4) return false;
    return std::all_of(plan.stages.get(), plan.stages.get() + plan.stageCount, isUsual);
  }

  // The last ones before `stagesEnd`. The first two stay together, as the form of a leaf depends on what joins it.
  Sweep(const Plan& plan, const Stage* stagesEnd) : end(stagesEnd) {
    const auto rowsOf = [&](int count) { return end[-1].radix * end[-1].span / end[-count].span; };
    const ptrdiff_t left = end - plan.stages.get();
    const int count = left == 3 || (left > 4 && rowsOf(3) <= 64) ? 3 : 2;
    first = end - count;
    rows = rowsOf(count);
  }

  template <bool isFirst, class From, class To>
  void run(const Plan& plan, Groups<From> from, Groups<To> to, ptrdiff_t count, float scale, uint8_t* buffer) const {
    // The work buffer has room for two values a row, and the first cache for about a thousand.
    constexpr ptrdiff_t valueBytes = Values<f32x4>::valueBytes;
    const ptrdiff_t widest = std::min<ptrdiff_t>(2 * plan.length, 1024) / rows;
    const Groups<ComplexSideBySide<4>> block{{{buffer, buffer}, Steps::both(widest * valueBytes), 16}, valueBytes};
    const ptrdiff_t span = first->span;
    for (ptrdiff_t y = 0; y < plan.length; y += span * rows)
      for (ptrdiff_t j = 0; j < span; ++j)
        for (ptrdiff_t i = 0; i < count; i += widest) {
          const ptrdiff_t some = std::min(widest, count - i);
          const auto source = from.values(y + j, span).after(i);
          if constexpr (isFirst) runLeaves(source, block, some);
          else runStage(*first, j, source, block, some, 1);
          if (end - first == 3) runStage(first[1], j, block, block, some, 1);
          runStage(end[-1], j, block, to.values(y + j, span).after(i), some, scale);
        }
  }

  const Stage *first, *end;

 private:
  template <class From, class To>
  void runLeaves(Groups<From> from, Groups<To> to, ptrdiff_t count) const {
    const int radix = first->radix, nextRadix = first[1].radix;
    if (radix == 4) return joinGroups(Radix4{}, from, to, count, rows / 4, NoTwiddles{}, 1);
    for (ptrdiff_t leaf = 0; leaf < rows / 8; ++leaf) {
      const auto x = from.values(8 * leaf, 1);
      const auto y = to.values(8 * leaf, 1);
      const bool hasOwnForm = nextRadix % 2 == 1 && leaf % nextRadix == nextRadix - 1;
      if (hasOwnForm) joinGroups(Radix8<Turn::productsFirst>{}, x, y, count, 1, NoTwiddles{}, 1);
      else joinGroups(Radix8ByDifferences{}, x, y, count, 1, NoTwiddles{}, 1);
    }
  }

  // Of its butterflies, numbers j, j + first->span and so on.
  template <class From, class To>
  void runStage(const Stage& stage, ptrdiff_t j, Groups<From> from, Groups<To> to, ptrdiff_t count, float scale) const {
    const ptrdiff_t span = stage.span / first->span;
    for (ptrdiff_t k = 0; k < span; ++k) {
      const SameTwiddles twiddles(stage, stage.radix, j + k * first->span);
      withButterfly(stage, [&](auto butterfly) {
        joinGroups(butterfly, from.values(k, span), to.values(k, span), count, rows / (stage.radix * span), twiddles,
                   scale);
      });
    }
  }

  ptrdiff_t rows;
};

// The sweeps before `stagesEnd`, after which the values lie as `to` says.
template <class From, class To>
void sweepUpTo(const Plan& plan, const Stage* stagesEnd, Groups<From> from, Groups<To> to, ptrdiff_t count,
               uint8_t* buffer) {
  const Sweep sweep(plan, stagesEnd);
  if (sweep.first->span == 1) return sweep.run<true>(plan, from, to, count, 1, buffer);
  sweepUpTo(plan, sweep.first, from, to, count, buffer);
  sweep.run<false>(plan, to, to, count, 1, buffer);
}

// Transforms `count` groups of columns in place. `between` says how their values lie after all sweeps but the last.
template <class Lines, class Between>
void transformInSweeps(const Plan& plan, Groups<Lines> columns, Groups<Between> between, ptrdiff_t count, float scale,
                       uint8_t* buffer) {
  const Sweep last(plan, plan.stages.get() + plan.stageCount);
  sweepUpTo(plan, last.first, columns, between, count, buffer);
  last.run<false>(plan, between, columns, count, scale, buffer);
}

}  // namespace kuvi::fourier
