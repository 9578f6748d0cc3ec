// A volume for the pages of the sheet "volumes".
#pragma once

#include "demo.h"

// Voxels of 8 bits: the planes of a volume one below the other in an image.
struct Volume {
  VolumeSize size;
  Grey planes;
  int step = planes.step, planeStep = step * size.height;

  explicit Volume(VolumeSize s) : size(s), planes(s.width, s.height * s.depth) {}

  uint8_t* voxels() const { return planes.pixels; }
  uint8_t* at(int x, int y, int z) const { return planes.at(x, z * size.height + y); }

  // The middle plane, and the middle rows of all planes.
  Grey fromTheFront() const { return slice(at(0, 0, size.depth / 2), step, size.height); }
  Grey fromAbove() const { return slice(at(0, size.height / 2, 0), planeStep, size.depth); }

 private:
  Grey slice(const uint8_t* first, int rowStep, int rows) const {
    Grey grey(size.width, rows);
    CHECK(kuviCopy_8u_C1R(first, rowStep, grey.pixels, grey.step, grey.size()));
    return grey;
  }
};

// A bright ball with a dark shaft from its front to its back, on a grey ground.
inline Volume ballVolume(VolumeSize size = {120, 100, 80}) {
  Volume volume(size);
  const int radius = size.depth * 2 / 5;
  for (int z = 0; z < size.depth; ++z)
    for (int y = 0; y < size.height; ++y)
      for (int x = 0; x < size.width; ++x) {
        const int dx = x - size.width / 2, dy = y - size.height / 2, dz = z - size.depth / 2;
        const bool inBall = dx * dx + dy * dy + dz * dz < radius * radius;
        const bool inShaft = 25 * (dx * dx + dy * dy) < radius * radius;
        *volume.at(x, y, z) = !inBall ? 70 : inShaft ? 20 : 200;
      }
  return volume;
}
