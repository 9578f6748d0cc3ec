// Sheets of labelled pictures, and what the pages that fill them share. Each family of functions has a page.
#pragma once

#include <string>
#include <vector>

#include "kuvi.h"

// Stops the program with the call's text and status if that is an error. Warnings, which are positive, pass.
#define CHECK(...) check((__VA_ARGS__), #__VA_ARGS__)
void check(kuvStatus status, const char* call);

// An image of C channels, in memory from the library.
template <class T, int C = 1>
struct Image {
  int width, height, step;
  T* pixels;

  Image(int w, int h) : width(w), height(h), pixels(reinterpret_cast<T*>(kuviMalloc_8u_C1(rowBytes(), h, &step))) {
    CHECK(kuviSet_8u_C1R(0, bytes(), step, {rowBytes(), height}));
  }
  explicit Image(kuviSize s) : Image(s.width, s.height) {}
  Image(const Image& other) : Image(other.size()) {
    CHECK(kuviCopy_8u_C1R(other.bytes(), other.step, bytes(), step, {rowBytes(), height}));
  }
  Image& operator=(const Image&) = delete;
  ~Image() { kuviFree(pixels); }

  kuviSize size() const { return {width, height}; }
  T* at(int x, int y) const { return reinterpret_cast<T*>(bytes() + y * step) + C * x; }

 private:
  int rowBytes() const { return width * C * static_cast<int>(sizeof(T)); }
  uint8_t* bytes() const { return reinterpret_cast<uint8_t*>(pixels); }
};

using Picture = Image<uint8_t, 3>;
using Grey = Image<uint8_t>;

// Memory for a specification or a work buffer, of the size that a query gave.
class Block {
 public:
  explicit Block(int64_t bytes) : memory(bytes + 1) {}  // never null
  uint8_t* data() { return memory.data(); }
  template <class Spec>
  Spec* as() {
    return reinterpret_cast<Spec*>(data());
  }

 private:
  std::vector<uint8_t> memory;
};

// --- The pictures that the pages work on, 160 x 120.

// Ramps and rings, which show aliasing.
Picture testPicture();
// Flat shapes with sharp edges, a soft gradient, thin lines and lettering.
Picture shapesPicture();

void fill(const Picture& picture, uint8_t red, uint8_t green, uint8_t blue);
// Small letters and digits.
void write(const Picture& on, int x, int y, const std::string& text);
Grey greyOf(const Picture& picture);

class Sheet {
 public:
  // Puts a picture on the sheet, at most 200 x 150 pixels, with a line of at most 26 small letters below.
  void add(const Picture& picture, const std::string& label);
  void add(const Grey& grey, const std::string& label);
  // Writes a PNG file; false if that fails.
  bool save(const std::string& file) const;

 private:
  std::vector<Picture> pictures;
  std::vector<std::string> labels;
};

// A file announces its page with `const Page page("filters", draw);`. The sheets are pixels, filters, transforms,
// geometry, vision and volumes.
struct Page {
  Page(const std::string& sheet, void (*draw)(Sheet&));
};
