/* The steps that all larger operations share, on a resize: ask for sizes, allocate, Init, run, free. */
#include <kuvi.h>
#include <stdio.h>
#include <stdlib.h>

/* Errors are negative. Warnings are positive: the work is done, unless a side is 0. */
static void check(kuvStatus status, const char* what) {
  if (status >= kuvStatusOk) return;
  fprintf(stderr, "%s failed with status %d\n", what, (int)status);
  exit(EXIT_FAILURE);
}

int main(void) {
  const kuviSize srcSize = {640, 480}, dstSize = {400, 300};
  const kuviPoint corner = {0, 0};
  int32_t srcStep, dstStep, specBytes, initBytes, bufferBytes;
  uint8_t* src = kuviMalloc_8u_C1(srcSize.width, srcSize.height, &srcStep);
  uint8_t* dst = kuviMalloc_8u_C1(dstSize.width, dstSize.height, &dstStep);
  check(kuviImageJaehne_8u_C1R(src, srcStep, srcSize), "drawing");

  /* Once for these sizes. An Init or a call answers kuvStatusNullPointer where memory was not to be had. */
  check(kuviResizeGetSize_8u(srcSize, dstSize, kuvInterpLanczos, 0, &specBytes, &initBytes), "the first query");
  ResizeSpec* spec = malloc(specBytes);
  uint8_t* initBuffer = malloc(initBytes);
  check(kuviResizeLanczosInit_8u(srcSize, dstSize, 3, spec, initBuffer), "Init");
  free(initBuffer);
  check(kuviResizeGetBufferSize_8u(spec, dstSize, 1, &bufferBytes), "the second query");
  uint8_t* buffer = malloc(bufferBytes);

  /* For any number of images. */
  check(kuviResizeLanczos_8u_C1R(src, srcStep, dst, dstStep, corner, dstSize, kuvBorderReplicate, NULL, spec, buffer),
        "resizing");
  printf("640 x 480 pixels are now 400 x 300; the middle one is %d\n", dst[150 * dstStep + 200]);

  free(buffer);
  free(spec);
  kuviFree(dst);
  kuviFree(src);
  return EXIT_SUCCESS;
}
