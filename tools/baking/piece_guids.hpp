// Gives the pieces of a block's scene the GUIDs that they need. They are calculated from the ids of pieces, so baking
// again doesn't change them.
#pragma once
#include "engine/assets/tree_reader.hpp"
#include "engine/core/function_ref.hpp"
#include "tools/baking/record.hpp"

class PieceGuids {
 public:
  // `before` is the scene's text from the last baking, or empty.
  PieceGuids(std::string block, std::string before, std::vector<std::string>& problems)
      : _block(std::move(block)), _before(std::move(before)), _problems(problems) {}
  void GiveTo(Record& piece);  // `piece` is a root object with an id

 private:
  void Build(Record& piece, FunctionRef<void(TreeReader& tree, SceneObject& built)> use) const;
  void GiveTo(Record& piece, const TreeReader& tree, SceneObject& built);

  std::string _block, _before;
  std::vector<std::string>& _problems;
};
