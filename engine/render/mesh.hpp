// Triangles, in memory for physics, particles and renderers alike.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/vector.hpp"

// Triangles are seen from the side from which they run clockwise. Whoever changes the lists calls Changed().
class Mesh : public Asset {
 public:
  std::vector<Vec3> Positions;
  std::vector<uint32_t> Indices;
  uint32_t Version() const { return _version; }
  void Changed() { ++_version; }

 private:
  uint32_t _version = 1;
};
