// The code by which queries and Inits know an element type.
#pragma once

#include <type_traits>

#include "kuvi/types.h"

template <class T>
constexpr kuviDataType typeOf = std::is_same_v<T, uint8_t>    ? kuvDataType8u
                                : std::is_same_v<T, uint16_t> ? kuvDataType16u
                                : std::is_same_v<T, int16_t>  ? kuvDataType16s
                                : std::is_same_v<T, float>    ? kuvDataType32f
                                                              : kuvDataType64f;
