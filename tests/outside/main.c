/* A user's first program, in C. */
#include <kuvi.h>
#include <stdio.h>

int main(void) {
  uint8_t image[4] = {0};
  kuviSize size = {2, 2};
  kuvStatus status = kuviSet_8u_C1R(7, image, 2, size);
  printf("%s: status %d, pixel %d\n", kuviGetLibVersion()->versionText, (int)status, image[3]);
  return image[3] == 7 ? 0 : 1;
}
