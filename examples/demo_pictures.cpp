// The pictures that the pages work on, drawn with the library.
#include <cmath>

#include "demo.h"

namespace {

// Letters of 3 x 5 dots, a to z and 0 to 9: one octal digit a row.
constexpr uint16_t letters[] = {
    025755, 065656, 034443, 065556, 074647, 074644, 034553, 055755, 072227, 011152, 055655, 044447,
    057755, 065555, 025552, 065644, 025521, 065655, 034216, 072222, 055557, 055552, 055775, 055255,
    055222, 071247, 075557, 026227, 061247, 061216, 055711, 074616, 034757, 071222, 075757, 075716,
};

}  // namespace

// Each letter is 3 x 5 dots of 2 x 2 pixels, so it covers 6 x 10 pixels, and the advance of 8
// leaves two blank columns. Nothing is clipped here: the caller must leave room for the whole text
// to the right of x and for ten rows below y.
void write(const Picture& on, int x, int y, const std::string& text) {
  const uint8_t ink[] = {40, 40, 40};
  for (char c : text) {
    // Letters take 0 to 25 and digits 26 to 35. Everything else, spaces and capitals included,
    // gets -1, which skips the dots but still moves x on, so it leaves a gap.
    const int index = c >= 'a' && c <= 'z' ? c - 'a' : c >= '0' && c <= '9' ? c - '0' + 26 : -1;
    // Bit 14 is the top left dot and bit 0 the bottom right one. For 'a', octal 25755, the rows
    // are 010, 101, 111, 101, 101.
    for (int dot = 0; index >= 0 && dot < 15; ++dot)
      if (letters[index] >> (14 - dot) & 1)
        CHECK(kuviSet_8u_C3R(ink, on.at(x + dot % 3 * 2, y + dot / 3 * 2), on.step, {2, 2}));
    x += 8;
  }
}

void fill(const Picture& picture, uint8_t red, uint8_t green, uint8_t blue) {
  const uint8_t colour[] = {red, green, blue};
  CHECK(kuviSet_8u_C3R(colour, picture.pixels, picture.step, picture.size()));
}

// Green is the channel that comes nearest to brightness.
Grey greyOf(const Picture& picture) {
  const Grey grey(picture.size());
  // Starting one byte in makes the copy, which takes the first of every three bytes, pick green
  // instead of red.
  CHECK(kuviCopy_8u_C3C1R(picture.pixels + 1, picture.step, grey.pixels, grey.step, grey.size()));
  return grey;
}

// The library's own test images, one in each channel: red to the right, green rings, blue downwards.
Picture testPicture() {
  const Picture picture(160, 120);
  int step;
  uint8_t* planes[3];
  // All planes have one size, and the copy below takes a single step for the three, so it is
  // enough to keep the one from the last call.
  for (uint8_t*& plane : planes) plane = kuviMalloc_8u_C1(picture.width, picture.height, &step);
  // The slopes are chosen to use nearly the whole range without passing 255: 159 * 1.6 = 254.4 in
  // the last column, and below 119 * 2.1 = 249.9 in the last row.
  CHECK(kuviImageRamp_8u_C1R(planes[0], step, picture.size(), 0, 1.6f, kuvAxisHorizontal));
  CHECK(kuviImageJaehne_8u_C1R(planes[1], step, picture.size()));
  CHECK(kuviImageRamp_8u_C1R(planes[2], step, picture.size(), 0, 2.1f, kuvAxisVertical));
  CHECK(kuviCopy_8u_P3C3R(planes, step, picture.pixels, picture.step, picture.size()));
  for (uint8_t* plane : planes) kuviFree(plane);
  return picture;
}

Picture shapesPicture() {
  const Picture picture(160, 120);
  const auto rectangle = [&](const uint8_t* colour, int x, int y, int width, int height) {
    CHECK(kuviSet_8u_C3R(colour, picture.at(x, y), picture.step, {width, height}));
  };
  const float sky[] = {150, 190, 240}, towardsSand[] = {0.7f, 0.3f, -0.6f};
  for (int y = 0; y < picture.height; ++y) {
    uint8_t colour[3];
    // The last row, y = 119, gets 233, 225, 168, so the cast stays within a byte for this height.
    for (int c = 0; c < 3; ++c) colour[c] = static_cast<uint8_t>(sky[c] + towardsSand[c] * y);
    rectangle(colour, 0, y, picture.width, 1);
  }

  const uint8_t red[] = {200, 50, 40}, blue[] = {30, 80, 170}, green[] = {40, 130, 60}, white[] = {255, 255, 255},
                black[] = {0, 0, 0};
  rectangle(red, 12, 14, 44, 36);
  rectangle(white, 26, 26, 14, 12);
  constexpr int radius = 24;
  // The rows run from -23 to 23. At 0 the disc is 48 pixels wide, at 23 it is 2 * 6 = 12; at 24
  // the width would be 0.
  for (int dy = 1 - radius; dy < radius; ++dy) {
    const int half = static_cast<int>(std::sqrt(radius * radius - dy * dy));
    rectangle(blue, 118 - half, 34 + dy, 2 * half, 1);
  }
  // A triangle with its tip at (74, 52). Its last row, i = 35, starts at 51 and is 47 wide.
  for (int i = 0; i < 36; ++i) rectangle(green, 74 - i * 2 / 3, 52 + i, 1 + i * 4 / 3, 1);
  // Integer division makes the bars 1, 1, 1, 2 and 2 pixels wide.
  for (int i = 0; i < 5; ++i) rectangle(black, 112 + 8 * i, 68, 1 + i / 3, 26);
  for (int i = 0; i < 30; ++i) rectangle(black, 10 + i, 90 - i, 1, 1);
  write(picture, 16, 102, "shapes and lines");
  return picture;
}
