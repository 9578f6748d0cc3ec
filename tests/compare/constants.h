// Constants for calls: one value for each channel, in memory that ends behind the last one. Functions for one channel
// take the first by value, others the pointer.
#pragma once

#include "support/guarded.h"

template <class T>
class Constants {
 public:
  template <class Value>
  Constants(int channels, Value value)
      : memory(channels * sizeof(T)), first(reinterpret_cast<T*>(memory.end) - channels) {
    for (int c = 0; c < channels; ++c) first[c] = value(c);
  }
  operator T() const { return *first; }
  operator const T*() const { return first; }

 private:
  GuardedBytes memory;
  T* const first;
};
