// The sheet: pictures in four columns, small letters below them, and a PNG file of it all.
#include <algorithm>
#include <cstdio>

#include "demo.h"

namespace {

// A cell holds a margin of 10, at most 200 x 150 pixels of picture, a gap of 4 and letters 10
// high: 174 of the 180 rows.
constexpr int columns = 4, cellWidth = 220, cellHeight = 180;

// PNG: chunks with a checksum, around rows that are stored without compression.
struct Png {
  std::FILE* file;

  // PNG wants the highest byte first: a width of 880 becomes 00 00 03 70.
  static void append(std::string& to, uint32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) to += static_cast<char>(number >> shift);
  }
  // The argument starts with the four letters of the type. The checksum covers them, but the
  // length does not, hence the minus 4.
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

bool writePng(const std::string& name, const Picture& picture) {
  const Png png{std::fopen(name.c_str(), "wb")};
  if (png.file == nullptr) return false;
  // The count is given because fwrite knows no end of string, and the file is opened as binary so
  // that the line ends in the signature stay as they are.
  std::fwrite("\x89PNG\r\n\x1A\n", 1, 8, png.file);
  std::string header = "IHDR";
  Png::append(header, picture.width);
  Png::append(header, picture.height);
  // The explicit 5 keeps the zero bytes, at the first of which the string would otherwise end.
  // They say 8 bits a channel, colour type RGB, and the standard methods without interlacing.
  png.chunk(header + std::string("\x08\x02\0\0\0", 5));

  // Each row is one stored block: its length, the length's complement, a filter byte, the pixels.
  const unsigned length = picture.width * 3 + 1;
  std::string data = "IDAT\x78\x01";
  // The two sums of Adler-32, which zlib wants over the unpacked bytes, filter bytes included, but
  // not over the block headers.
  uint32_t a = 1, b = 0;
  for (int y = 0; y < picture.height; ++y) {
    // Only the last block carries the final flag.
    data += y + 1 == picture.height ? '\1' : '\0';
    // Here the low byte comes first, unlike in the rest of the file. A width of 880 gives 2641, so
    // 51 0A and then AE F5. A stored block holds at most 65535 bytes, which limits the width to
    // 21844.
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

}  // namespace

void Sheet::add(const Grey& grey, const std::string& label) {
  const Picture picture(grey.size());
  CHECK(kuviDup_8u_C1C3R(grey.pixels, grey.step, picture.pixels, picture.step, grey.size()));
  add(picture, label);
}

void Sheet::add(const Picture& picture, const std::string& label) {
  // Pictures and labels belong together by index, so both lists must grow in step.
  pictures.push_back(picture);
  labels.push_back(label);
}

bool Sheet::save(const std::string& file) const {
  // Rounds up: 5 pictures give (5 + 3) / 4 = 2 rows.
  const int rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
  const Picture sheet(columns * cellWidth, rows * cellHeight);
  fill(sheet, 255, 255, 255);
  for (size_t i = 0; i < pictures.size(); ++i) {
    // Picture 5 goes to column 1 of row 1, at x = 230 and y = 190.
    const int x = static_cast<int>(i) % columns * cellWidth + 10, y = static_cast<int>(i) / columns * cellHeight + 10;
    // Larger pictures are cut, not scaled, to keep them out of the next cell.
    CHECK(kuviCopy_8u_C3R(pictures[i].pixels, pictures[i].step, sheet.at(x, y), sheet.step,
                          {std::min(pictures[i].width, 200), std::min(pictures[i].height, 150)}));
    // Labels are not cut: from the margin of 10, a cell has room for 26 characters.
    write(sheet, x, y + std::min(pictures[i].height, 150) + 4, labels[i]);
  }
  return writePng(file, sheet);
}
