// A mesh as text, put together from parts.
#pragma once
#include "engine/render/mesh_part.hpp"
#include "tools/baking/block_grid.hpp"
#include "tools/baking/record.hpp"

class MeshText {
 public:
  explicit MeshText(std::string name);
  void Add(const MeshPart& part);
  void AddAll(const std::vector<MeshPart>& parts, Vec3 at, BlockTurn turn);  // parts around the origin, moved to `at`
  Record Take() { return std::move(_mesh); }

 private:
  Record _mesh;
};
