// The Fourier transform of one line, or of four in the lanes of a register, where it lies in the work buffer.
#pragma once

#include "fourier/plan.h"

namespace kuvi::fourier {

enum class Direction { forward, inverse };

// What lines hold when their transform begins: the values, or the results of the first stage.
enum class Start { values, leaves };

// Takes the values at the positions that eachPosition names, and leaves their transform times `scale` in natural order.
// The inverse takes and leaves them exchanged. There must be room for plan.room values. Only four lines that have
// stages may start from their leaves.
template <class V>
void transformLine(const Plan& plan, Values<V> values, Direction direction, float scale, Start start = Start::values);

// Its two methods that need no convolution; both are forward transforms.
void runStages(const Plan& plan, Values<float> values, Start start = Start::values);
void runStages(const Plan& plan, Values<f32x4> values, Start start = Start::values);
// The same but for the last stage.
void runStagesButLast(const Plan& plan, Values<f32x4> values, Start start);
// All stages of one line but the leaves and the last. The line lies in quads, four neighbouring values to a register.
void runInnerStages(const Plan& plan, Values<f32x4> quads);
template <class V>
void transformShort(int length, Values<V> values, float scale);

// Real values of a length that isShortReal to their packed spectrum, or back, in place.
template <class V>
void transformShortReal(int length, V* x, Direction direction, float scale);

template <class V>
void exchange(Values<V> values, ptrdiff_t length) {
  for (ptrdiff_t n = 0; n < length; ++n) values.set(n, exchanged(values[n]));
}

// Moves value(n), for every n, to where `plan` wants value n. In place, `value` reads `to` itself; the length must
// then be a power of two, whose values change places in pairs.
template <class V, class Value>
void permute(const Plan& plan, Values<V> to, bool inPlace, Value value) {
  if (!inPlace) return eachPositionByEights(plan, [=](ptrdiff_t n, ptrdiff_t p) { to.set(p, value(n)); });
  eachPositionByEights(plan, [=](ptrdiff_t n, ptrdiff_t p) {
    if (n > p) return;
    const Complex<V> partner = value(p);
    to.set(p, value(n));
    to.set(n, partner);
  });
}

}  // namespace kuvi::fourier
