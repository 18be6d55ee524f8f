// Where the blocks of a stage stand while it is played, for those who only know a place in the world.
#pragma once
#include <limits>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/math/bounds.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/stage_key.hpp"

class DungeonBlock;
class DungeonLevelStageSettings;
struct ObjectiveRunContext;

class DungeonRunLayout {
 public:
  static constexpr float FloorSlackMetres = 1;  // so far below its boxes a block still reaches

  StageKey Key;
  Ref<DungeonLevelStageSettings> Stage;
  float LowestY = -std::numeric_limits<float>::infinity();  // the lowest floor; without blocks there is none

  void Capture(Ref<DungeonLevelStageSettings> stage);  // of all blocks that live now
  void Clear() { *this = {}; }
  int Count() const { return int(_entries.size()); }

  Ref<DungeonBlock> FindBlockAt(Vec3 position) const;
  BlockRole RoleOf(Ref<DungeonBlock> block) const;  // a walk-through if it isn't known
  bool IsInEndBlock(Vec3 position) const;

  // Which rooms the objectives of the run count, unless that is set.
  void FillContext(ObjectiveRunContext& context) const;

  static StageKey KeyOf(Ref<DungeonLevelStageSettings> stage);
  static BlockRole ResolveRole(DungeonBlock& block);
  static bool MatchesAny(const DungeonBlock& block, const std::vector<Ref<DungeonBlock>>& templates);

 private:
  struct Entry {
    Ref<DungeonBlock> Block;
    ::Bounds Bounds;
    BlockRole Role;
  };
  std::vector<Entry> _entries;
};
