// A sheet of labelled pictures, and the pages that fill it: one for each family of functions.
#pragma once

#include <string>
#include <vector>

#include "kuvi.h"

// An image of 8-bit colours, in memory from the library.
struct Picture {
  int width, height, step;
  uint8_t* pixels;

  Picture(int w, int h) : width(w), height(h), pixels(kuviMalloc_8u_C3(w, h, &step)) { fill(255, 255, 255); }
  Picture(const Picture& other) : Picture(other.width, other.height) {
    kuviCopy_8u_C3R(other.pixels, other.step, pixels, step, size());
  }
  Picture& operator=(const Picture&) = delete;
  ~Picture() { kuviFree(pixels); }

  kuviSize size() const { return {width, height}; }
  uint8_t* at(int x, int y) const { return pixels + y * step + 3 * x; }
  void fill(uint8_t red, uint8_t green, uint8_t blue) {
    const uint8_t colour[] = {red, green, blue};
    kuviSet_8u_C3R(colour, pixels, step, size());
  }
};

class Sheet {
 public:
  // Puts a picture on the sheet, at most 200 x 150 pixels, with a line of text below.
  void add(const Picture& picture, const std::string& label);
  void save(const std::string& file) const;

 private:
  std::vector<Picture> pictures;
  std::vector<std::string> labels;
};

// Writes a PNG file; false if that fails.
bool writePng(const std::string& file, const Picture& picture);

// The picture that the pages work on.
Picture testPicture();

void copies(Sheet& sheet);
void borders(Sheet& sheet);
void arithmetic(Sheet& sheet);
void math(Sheet& sheet);
void reorder(Sheet& sheet);
void comparisons(Sheet& sheet);
void conversions(Sheet& sheet);
void alpha(Sheet& sheet);
void lookupTables(Sheet& sheet);
void statistics(Sheet& sheet);
void histogram(Sheet& sheet);
void similarity(Sheet& sheet);
void logic(Sheet& sheet);
