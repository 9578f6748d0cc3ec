// Names the export that a check was given, should one of its assertions fail.
#pragma once

#include <gtest/gtest.h>

#ifndef _WIN32
#include <dlfcn.h>
#endif

// For the first line of a function that checks any export of a kind: const Tested tested(call);
class Tested : ::testing::ScopedTrace {
 public:
  template <class Result, class... Arguments>
  explicit Tested(Result (*function)(Arguments...), const char* file = __builtin_FILE(), int line = __builtin_LINE())
      : ScopedTrace(file, line, nameOf(reinterpret_cast<const void*>(function))) {}

 private:
  static const char* nameOf([[maybe_unused]] const void* function) {
#ifndef _WIN32
    Dl_info info;
    if (dladdr(function, &info) && info.dli_sname) return info.dli_sname;
#endif
    return "an export";
  }
};
