// HOG descriptors from the pixels' votes: the histograms of a block, their normalisation, and the blocks of a window.
#include <cmath>

#include "hog/hog.h"

namespace kuvi {
namespace {

// The four lanes of a register are the cells of a block: top left, bottom left, top right, bottom right.
using Cells = f32x4;

// Scales a block to a length of 1.
void normalise(std::span<Cells> bins) {
  Cells squares{};
  for (const Cells bin : bins) squares += bin * bin;
  const float factor = 1 / std::sqrt((squares[0] + squares[1]) + (squares[2] + squares[3]) + 0x1p-23f);
  for (Cells& bin : bins) bin *= factor;
}

class Blocks {
 public:
  Blocks(const HOGSpec* pSpec, const Votes& pixelVotes) : config(HOGHeader::of(pSpec).config), votes(pixelVotes) {
    const int side = config.blockSize, last = side - 1;
    const uint8_t* const table = specAtPointer(pSpec) + HOGHeader::weightsPlace;
    const auto at = [=](int row, int column) { return load<float>(table + (row * side + column) * sizeof(float)); };
    for (int r = 0; r < side; ++r)
      for (int c = 0; c < side; ++c)
        weights[r * side + c] = Cells{at(r, c), at(last - r, c), at(r, last - c), at(last - r, last - c)};
  }

  // Writes the block whose top left pixel is (x, y).
  void compute(ptrdiff_t x, ptrdiff_t y, uint8_t* dst) const {
    Cells histograms[hogMostBins];
    const std::span<Cells> bins(histograms, config.nbins);
    addVotes(x, y, bins);
    normalise(bins);
    for (Cells& bin : bins) bin = min(splat<Cells>(config.l2Threshold), bin);
    normalise(bins);
    for (int cell = 0; cell < 4; ++cell)
      for (size_t b = 0; b < bins.size(); ++b)
        store<float>(dst + (cell * bins.size() + b) * sizeof(float), bins[b][cell]);
  }

 private:
  // Pixel by pixel, row by row: the order of these additions is part of the result.
  void addVotes(ptrdiff_t x, ptrdiff_t y, std::span<Cells> bins) const {
    std::fill(bins.begin(), bins.end(), Cells{});
    const ptrdiff_t side = config.blockSize;
    const Cells* weight = weights;
    for (ptrdiff_t row = y; row < y + side; ++row) {
      const ptrdiff_t begin = row * votes.size.width + x;
      for (ptrdiff_t pixel = begin; pixel < begin + side; ++pixel, ++weight) {
        const size_t first = votes.firstBins[pixel], next = first + 1 == bins.size() ? 0 : first + 1;
        const Cells toFirst = *weight * votes.firstShares[pixel], toNext = *weight * votes.nextShares[pixel];
        bins[first] += toFirst;
        bins[next] += toNext;
      }
    }
  }

  const HOGConfig config;
  const Votes votes;
  Cells weights[4 * hogLargestCell * hogLargestCell];
};

// A dense scan meets each block in a hundred windows. So blocks at multiples of the stride are kept once they have been
// computed: as many rows of them as there is room for, if that is enough for a window.
class KeptBlocks {
 public:
  KeptBlocks(const Blocks& source, const HOGHeader& header, Size region, std::span<uint8_t> room)
      : blocks(source), stride(header.config.blockStride), bytes(header.blockBytes()), grid(header.blocksIn(region)) {
    // A row begins with its number.
    rowBytes = sizeof(int32_t) + grid.width * (bytes + 1);
    rows = std::min<ptrdiff_t>(grid.height, std::ssize(room) / rowBytes);
    if (rows < header.windowBlocks().height) return;
    memory = room.data();
    for (ptrdiff_t r = 0; r < rows; ++r) store<int32_t>(memory + r * rowBytes, -1);
  }

  bool serves(kuviPoint window) const { return memory && window.x % stride == 0 && window.y % stride == 0; }

  // The block that lies so many strides right of and below the first pixel.
  void copy(ptrdiff_t column, ptrdiff_t row, uint8_t* dst) {
    uint8_t* const slot = memory + row % rows * rowBytes;
    uint8_t* const known = slot + sizeof(int32_t);
    if (load<int32_t>(slot) != row) {
      store(slot, static_cast<int32_t>(row));
      std::fill_n(known, grid.width, false);
    }
    uint8_t* const block = known + grid.width + column * bytes;
    if (!known[column]) {
      blocks.compute(column * stride, row * stride, block);
      known[column] = true;
    }
    std::memcpy(dst, block, bytes);
  }

 private:
  const Blocks& blocks;
  const ptrdiff_t stride, bytes;
  const Size grid;
  ptrdiff_t rowBytes, rows;
  uint8_t* memory = nullptr;
};

}  // namespace

void describeWindows(const HOGSpec* pSpec, const Votes& votes, std::span<const kuviPoint> locations,
                     std::span<uint8_t> spare, uint8_t* dst) {
  const HOGHeader header = HOGHeader::of(pSpec);
  const Blocks blocks(pSpec, votes);
  KeptBlocks kept(blocks, header, votes.size, spare);
  const ptrdiff_t stride = header.config.blockStride;
  const Size count = header.windowBlocks();
  const bool byColumns = header.config.columnMajor != 0;
  const ptrdiff_t lines = byColumns ? count.width : count.height, lineLength = byColumns ? count.height : count.width;

  for (const kuviPoint window : locations) {
    if (window.x < 0 || window.y < 0) continue;
    if (header.windowFits({votes.size.width - window.x, votes.size.height - window.y}) != kuvStatusOk) continue;
    const bool shared = kept.serves(window);
    const ptrdiff_t firstColumn = window.x / stride, firstRow = window.y / stride;
    for (ptrdiff_t line = 0; line < lines; ++line) {
      for (ptrdiff_t i = 0; i < lineLength; ++i, dst += header.blockBytes()) {
        const ptrdiff_t column = byColumns ? line : i, row = byColumns ? i : line;
        if (shared) kept.copy(firstColumn + column, firstRow + row, dst);
        else blocks.compute(window.x + column * stride, window.y + row * stride, dst);
      }
    }
  }
}

}  // namespace kuvi
