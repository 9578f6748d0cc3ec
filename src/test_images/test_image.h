// What the test images share.
#pragma once

#include "frame/map.h"
#include "frame/rearrange.h"

namespace kuvi {

// Gives n pixels of a row one value each, in every channel that L writes.
template <class L, class T>
void writeGrey(const T* values, uint8_t* row, ptrdiff_t n) {
  constexpr int E = sizeof(T), C = L::channels;
  constexpr auto from = [](int k) { return k / E % C < L::written ? k / (C * E) * E + k % E : -1; };
  const auto spread = [from](u8x16 value, const auto& old) {
    if constexpr (L::written == C) return rearrange<C>(value, from);
    else return select(filled<C>(from), rearrange<C>(value, from), old);
  };
  mapRow<16 / E>(n, spread, RowWriter<Pixel<C * E>, C1>{row},
                 RowReader<Pixel<E>>{reinterpret_cast<const uint8_t*>(values)}, RowReader<Pixel<C * E>>{row});
}

}  // namespace kuvi
