// Means and window sums of floats with a border: the region is cut into sections, and each goes to an engine.
#include "box/float_sums.h"

#include <span>

#include "box/column_sums.h"
#include "box/row_sums.h"

namespace kuvi::box {
namespace {

// Calls engine(section) for each. `scratch` is the part of the buffer that the engine leaves.
template <class Engine>
void eachSection(const Call& call, uint8_t* scratch, Engine engine) {
  const BorderedSource& source = call.source;
  const auto compute = [&](Rect part, Source<uint8_t> windows, uint8_t* ring = nullptr) {
    const Target<uint8_t> results(call.results.row(part.y) + part.x * source.pixelBytes, call.results.step);
    engine(Section{windows, results, part.size(), call.mask(), ring});
  };
  const Parts parts = call.parts();
  const Rect* const interior = parts.begin();
  if (!call.inPlace || !source.inMemory(*interior)) {
    // In place, this is a region that is not cut, and is copied whole.
    for (const Rect& part : parts) compute(part, source.blockFor(part, scratch));
    return;
  }

  // The edges need pixels that the interior's results replace.
  const std::span edges(interior + 1, parts.end());
  Carver saving(scratch), saved(scratch);
  for (const Rect& edge : edges) source.copyBlockFor(edge, saving.bytes(source.blockBytes(edge)));
  compute(*interior, source.blockFor(*interior, nullptr), saving.bytes(0, 16));
  for (const Rect& edge : edges) compute(edge, {saved.bytes(source.blockBytes(edge)), source.rowBytes(edge.width)});
}

void runningSums(const RowSums<float>& sums, ptrdiff_t maskWidth, float (*lead)(Elements<float>, ptrdiff_t)) {
  if (maskWidth == 1) sums.runInLanes<Width1>();
  else sums.run(RunningSum<float>{maskWidth, lead});
}

void sumsOfOneChannel(const Section& section) { runningSums({section, 1.0f}, section.mask.width, leadByAddress); }

void meansOfOneChannel(const Section& section) {
  const Size size = section.size, mask = section.mask;
  const RowSums<float> means(section, 1.0f / (static_cast<float>(mask.width) * static_cast<float>(mask.height)));
  if (size.width <= 4 || size.height == 1 || mask.width == 1 || mask.height == 1)
    return runningSums(means, mask.width, leadFromLeft);

  switch (mask.width) {
    case 3: return means.runInLanes<Width3>();
    case 5: return means.runInLanes<Width5>();
    case 7: return means.runInLanes<Width7>();
  }
  const ptrdiff_t inQuads = mask.width / 4 * 4;
  switch (mask.width % 4) {
    case 0: return means.runInLanes<Quads>(inQuads);
    case 1: return means.runInLanes<QuadsAndOne>(inQuads);
    case 2: return means.runInLanes<QuadsAndTwo>(inQuads);
    case 3: return means.runInLanes<QuadsAndThree>(inQuads);
  }
}

}  // namespace

template <class L>
void sumFloats(const Call& call, Outcome outcome) {
  const BorderedSource& source = call.source;
  Carver buffer(call.buffer);
  if (call.area() == 1) {
    // A running sum would lose a small pixel behind a large one.
    for (ptrdiff_t y = 0; y < source.size.height && !call.inPlace; ++y)
      copyPixels<sizeof(float), L>(source.size.width, source.from(0, y).data, call.results.row(y));
  } else if constexpr (L::channels == 1) {
    // Aligned, so that no sum depends on where the buffer lies.
    eachSection(call, buffer.bytes(0, 16), outcome == Outcome::mean ? meansOfOneChannel : sumsOfOneChannel);
  } else {
    const float scale = outcome == Outcome::mean ? 1.0f / static_cast<float>(call.area()) : 1.0f;
    float* const columns = buffer.array<float>(L::elements(source.reach.grow(source.region()).width) + 1, 16);
    eachSection(call, buffer.bytes(0, 16), [=](const Section& section) { sumByColumns<L>(section, scale, columns); });
  }
}

template void sumFloats<C1>(const Call&, Outcome);
template void sumFloats<C3>(const Call&, Outcome);
template void sumFloats<C4>(const Call&, Outcome);
template void sumFloats<AC4>(const Call&, Outcome);

}  // namespace kuvi::box
