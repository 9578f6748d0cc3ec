// Makes a picture with this library, works on it, and shows the results on one sheet.
#include "demo.h"

#include <cstdio>
#include <filesystem>

int main(int argc, char** argv) {
  const std::string file = argc > 1 ? argv[1] : "demo.png";
  Sheet sheet;
  sheet.add(testPicture(), "the test picture");
  copies(sheet);
  borders(sheet);
  arithmetic(sheet);
  math(sheet);
  reorder(sheet);
  comparisons(sheet);
  conversions(sheet);
  alpha(sheet);
  lookupTables(sheet);
  statistics(sheet);
  histogram(sheet);
  similarity(sheet);
  logic(sheet);
  sheet.save(file);
  std::printf("%s\nThe pictures are in %s\n", kuviGetLibVersion()->libName, std::filesystem::absolute(file).c_str());
}
