// The sheet: pictures in four columns, small letters below them, and a PNG file of it all.
#include <algorithm>
#include <cstdio>

#include "demo.h"

namespace {

constexpr int columns = 4, cellWidth = 220, cellHeight = 180;

// Letters of 3 x 5 dots, a to z and 0 to 9: one octal digit a row.
constexpr uint16_t letters[] = {
    025755, 065656, 034443, 065556, 074647, 074644, 034553, 055755, 072227, 011152, 055655, 044447,
    057755, 065555, 025552, 065644, 025521, 065655, 034216, 072222, 055557, 055552, 055775, 055255,
    055222, 071247, 075557, 026227, 061247, 061216, 055711, 074616, 034757, 071222, 075757, 075716,
};

void write(const Picture& on, int x, int y, const std::string& text) {
  const uint8_t ink[] = {40, 40, 40};
  for (char c : text) {
    const int index = c >= 'a' && c <= 'z' ? c - 'a' : c >= '0' && c <= '9' ? c - '0' + 26 : -1;
    for (int dot = 0; index >= 0 && dot < 15; ++dot)
      if (letters[index] >> (14 - dot) & 1)
        kuviSet_8u_C3R(ink, on.at(x + dot % 3 * 2, y + dot / 3 * 2), on.step, {2, 2});
    x += 8;
  }
}

// PNG: chunks with a checksum, around rows that are stored without compression.
struct Png {
  std::FILE* file;

  static void append(std::string& to, uint32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) to += static_cast<char>(number >> shift);
  }
  void chunk(const std::string& typeAndData) const {
    uint32_t crc = ~0u;
    for (unsigned char c : typeAndData) {
      crc ^= c;
      for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1 ? 0xEDB88320u : 0);
    }
    std::string out;
    append(out, static_cast<uint32_t>(typeAndData.size() - 4));
    out += typeAndData;
    append(out, ~crc);
    std::fwrite(out.data(), 1, out.size(), file);
  }
};

}  // namespace

bool writePng(const std::string& name, const Picture& picture) {
  const Png png{std::fopen(name.c_str(), "wb")};
  if (png.file == nullptr) return false;
  std::fwrite("\x89PNG\r\n\x1A\n", 1, 8, png.file);
  std::string header = "IHDR";
  Png::append(header, picture.width);
  Png::append(header, picture.height);
  png.chunk(header + std::string("\x08\x02\0\0\0", 5));

  // Each row is one stored block: its length, the length's complement, a filter byte, the pixels.
  const unsigned length = picture.width * 3 + 1;
  std::string data = "IDAT\x78\x01";
  uint32_t a = 1, b = 0;
  for (int y = 0; y < picture.height; ++y) {
    data += y + 1 == picture.height ? '\1' : '\0';
    for (unsigned n : {length, ~length}) data += {static_cast<char>(n), static_cast<char>(n >> 8)};
    const std::string row = '\0' + std::string(reinterpret_cast<char*>(picture.at(0, y)), length - 1);
    for (unsigned char c : row) a = (a + c) % 65521, b = (b + a) % 65521;
    data += row;
  }
  Png::append(data, b << 16 | a);
  png.chunk(data);
  png.chunk("IEND");
  return std::fclose(png.file) == 0;
}

void Sheet::add(const Picture& picture, const std::string& label) {
  pictures.push_back(picture);
  labels.push_back(label);
}

void Sheet::save(const std::string& file) const {
  const int rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
  const Picture sheet(columns * cellWidth, rows * cellHeight);
  for (size_t i = 0; i < pictures.size(); ++i) {
    const int x = static_cast<int>(i) % columns * cellWidth + 10, y = static_cast<int>(i) / columns * cellHeight + 10;
    kuviCopy_8u_C3R(pictures[i].pixels, pictures[i].step, sheet.at(x, y), sheet.step,
                    {std::min(pictures[i].width, 200), std::min(pictures[i].height, 150)});
    write(sheet, x, y + std::min(pictures[i].height, 150) + 4, labels[i]);
  }
  if (!writePng(file, sheet)) std::fprintf(stderr, "%s can't be written\n", file.c_str());
}
