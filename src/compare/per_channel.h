// Constants of a call: the value itself for images of one channel, a pointer to one value for each written channel of
// others.
#pragma once

#include <type_traits>

#include "frame/image.h"

namespace kuvi {

template <class T, class L>
using PerChannel = std::conditional_t<L::channels == 1, T, const T*>;

template <class T> const T* firstOf(const T& only) { return &only; }
template <class T> const T* firstOf(const T* const& first) { return first; }

}  // namespace kuvi
