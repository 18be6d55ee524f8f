// Where the blocks of a stage stand while it is played, for code that only knows a position in the world.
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
  static constexpr float FloorSlackMetres = 1;  // a block reaches this far below its boxes

  StageKey Key;
  Ref<DungeonLevelStageSettings> Stage;
  float LowestY = -std::numeric_limits<float>::infinity();  // of the lowest block; minus infinity without blocks

  void Capture(Ref<DungeonLevelStageSettings> stage);  // records all blocks that exist now
  void Clear() { *this = {}; }
  int Count() const { return int(_entries.size()); }

  Ref<DungeonBlock> FindBlockAt(Vec3 position) const;
  BlockRole RoleOf(Ref<DungeonBlock> block) const;  // BlockRole::WalkThrough if the block isn't known
  bool IsInEndBlock(Vec3 position) const;

  // Fills in which rooms count for the objectives of the run, unless the context has them already.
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
