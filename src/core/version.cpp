// The version record, and the entry routine that Windows calls.
#include "kuvi/core.h"

#ifdef _WIN32
#include <windows.h>
#endif

#define KUVI_TEXT(x) #x
#define KUVI_TEXT_OF(x) KUVI_TEXT(x)

// KUVI_REVISION and KUVI_BUILD_DATE are constants of the sources, so that two builds of them are alike.
const LibVersion* kuviGetLibVersion() {
  static const LibVersion version = {KUVI_MAJOR,
                                     KUVI_MINOR,
                                     KUVI_PATCH,
                                     static_cast<int32_t>(KUVI_REVISION),
                                     {'q', '5', 0, 0},
                                     "kuvIP Lark (q5)",
                                     KUVI_TEXT_OF(KUVI_MAJOR) "." KUVI_TEXT_OF(KUVI_MINOR) "." KUVI_TEXT_OF(
                                         KUVI_PATCH) " (r" KUVI_TEXT_OF(KUVI_REVISION) ")",
                                     KUVI_BUILD_DATE};
  return &version;
}

#ifdef _WIN32
// Nothing to set up, nothing to tear down.
extern "C" BOOL WINAPI DllMain(HINSTANCE, DWORD, LPVOID);
BOOL WINAPI DllMain(HINSTANCE, DWORD, LPVOID) { return TRUE; }
#endif
