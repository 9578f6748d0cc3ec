// One line by the method of its plan; and the method for lengths with large prime factors. Since
// nk = (n² + k² - (k - n)²) / 2, a transform of any length is a convolution between two products with a chirp, and the
// convolution may be padded to a length that has stages.
#include "fourier/line.h"

namespace kuvi::fourier {
namespace {

template <class V>
void transformByChirp(const Plan& plan, Values<V> values) {
  const Plan& convolution = *plan.convolution;
  const Complex<float>*chirp = plan.chirp.get(), *filter = plan.filter.get();
  const ptrdiff_t length = plan.length;
  const bool inPlace = plan.room == convolution.length;
  const Values<V> spectrum = inPlace ? values : values + convolution.length;

  permute(convolution, spectrum, inPlace,
          [=](ptrdiff_t n) { return n < length ? values[n] * chirp[n] : Complex<V>{}; });
  runStages(convolution, spectrum);
  permute(convolution, values, inPlace, [=](ptrdiff_t k) { return exchanged(spectrum[k] * filter[k]); });
  runStages(convolution, values);
  for (ptrdiff_t k = 0; k < length; ++k) values.set(k, exchanged(values[k]) * chirp[k]);
}

// Value n changes places with value length - n.
template <class V>
void reverse(Values<V> values, ptrdiff_t length) {
  for (ptrdiff_t n = 1; n < length - n; ++n) {
    const Complex<V> first = values[n];
    values.set(n, values[length - n]);
    values.set(length - n, first);
  }
}

// Unlike the stages, the chirp would round differently on exchanged values: the inverse is the reversed transform.
template <class V>
void invertByChirp(const Plan& plan, Values<V> values) {
  exchange(values, plan.length);
  if (plan.method == Method::chirpOfDct) reverse(values, plan.length);
  transformByChirp(plan, values);
  if (plan.method == Method::chirp) reverse(values, plan.length);
  exchange(values, plan.length);
}

}  // namespace

template <class V>
void transformLine(const Plan& plan, Values<V> values, Direction direction, float scale, Start start) {
  if (plan.method == Method::shortFlow) return transformShort(plan.length, values, scale);
  if (plan.method == Method::stages) runStages(plan, values, start);
  else if (direction == Direction::forward) transformByChirp(plan, values);
  else invertByChirp(plan, values);
  if (scale == 1) return;
  for (ptrdiff_t k = 0, length = plan.length; k < length; ++k) values.set(k, values[k] * scale);
}

template void transformLine(const Plan&, Values<float>, Direction, float, Start);
template void transformLine(const Plan&, Values<f32x4>, Direction, float, Start);

}  // namespace kuvi::fourier
