// Makes pictures with this library, works on them, and shows the results on a sheet for each group of functions.
#include "demo.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>

namespace {

// Drawing functions are collected by sheet name before main starts: each global Page object in the
// demos registers one through this map. The static inside the function is created on first use, so
// registration works whichever file is initialised first. main then goes through the names in
// sorted order, runs the pages of each on a fresh Sheet and saves it as a PNG.
auto& pagesBySheet() {
  static std::map<std::string, std::vector<void (*)(Sheet&)>> pages;
  return pages;
}

}  // namespace

Page::Page(const std::string& sheet, void (*draw)(Sheet&)) { pagesBySheet()[sheet].push_back(draw); }

void check(kuvStatus status, const char* call) {
  if (status >= kuvStatusOk) return;
  std::fprintf(stderr, "%s\nfailed with status %d\n", call, status);
  std::exit(EXIT_FAILURE);
}

int main(int argc, char** argv) {
  const std::filesystem::path folder = std::filesystem::absolute(argc > 1 ? argv[1] : "sheets");
  std::filesystem::create_directories(folder);
  std::printf("%s\n", kuviGetLibVersion()->libName);
  for (const auto& [name, pages] : pagesBySheet()) {
    Sheet sheet;
    sheet.add(testPicture(), "the rings");
    sheet.add(shapesPicture(), "the shapes");
    // Pages of one sheet run in the order of their registration, which C++ leaves open between
    // source files.
    for (auto draw : pages) draw(sheet);
    const std::string file = (folder / (name + ".png")).string();
    if (!sheet.save(file)) {
      std::fprintf(stderr, "%s can't be written\n", file.c_str());
      return EXIT_FAILURE;
    }
    std::printf("Pictures are in %s\n", file.c_str());
  }
}
