// A row of more than 2^31 bytes that takes next to no memory: all but its last pages are the same few pages. To walk it
// once takes seconds on some machines, so one such test serves all functions with the same walk.
#pragma once

#ifndef _WIN32

#include <stddef.h>
#include <stdint.h>
#include <sys/mman.h>
#include <unistd.h>

class LongRow {
 public:
  explicit LongRow(size_t bytes) : length((bytes + piece - 1) / piece * piece), used(bytes) {
    const int file = memfd_create("row", 0);
    if (ftruncate(file, 2 * piece) != 0) return;
    data = static_cast<uint8_t*>(mmap(nullptr, length, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0));
    for (size_t at = 0; at < length; at += piece)
      mmap(data + at, piece, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_FIXED, file, at + piece == length ? piece : 0);
    close(file);
  }
  ~LongRow() { munmap(data, length); }
  LongRow(const LongRow&) = delete;
  LongRow& operator=(const LongRow&) = delete;

  uint8_t& last() const { return data[used - 1]; }

  uint8_t* data = nullptr;

 private:
  static constexpr size_t piece = 1 << 21;
  const size_t length, used;
};

#endif
