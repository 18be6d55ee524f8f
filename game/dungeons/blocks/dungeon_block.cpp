#include "game/dungeons/blocks/dungeon_block.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonBlock);

static std::vector<Ref<DungeonBlock>> liveBlocks;
START_UP(ResetStatics, [] { liveBlocks.clear(); });

const std::vector<Ref<DungeonBlock>>& DungeonBlock::Instances() { return liveBlocks; }

void DungeonBlock::OnCreated() { liveBlocks.push_back(this); }

void DungeonBlock::OnDestroyed() { std::erase(liveBlocks, Ref<DungeonBlock>(this)); }

Ref<DungeonEnemyGroupSettings> DungeonBlock::EnemyGroup() const {
  if (_enemyGroup || !DungeonLevelStage) return _enemyGroup;
  return DungeonLevelStage->BaseEnemyGroup;
}

bool DungeonBlock::IsBaseFamily() const {
  return !DungeonLevelStage || EnemyGroup() == Ref<DungeonEnemyGroupSettings>(DungeonLevelStage->BaseEnemyGroup);
}

DungeonMapBlockCache& DungeonBlock::Cache() const {
  auto& dungeons = Facade::Storage->CurrentCharacterStorage().Progress.Dungeons;
  return dungeons[DungeonLevelStage->Level->Dungeon->Guid.ToString()].DailyCache.Map[Guid.ToString()];
}

// The generator gives every block a stage. One without came along inside the scene of another block.
bool DungeonBlock::IsStray() {
  if (DungeonLevelStage) return false;
  if (!std::exchange(_strayReported, true))
    Log::Error(
        this,
        "[DungeonBlock] {} in scene '{}' was not placed by the generator (no stage); it is a stray copy inside a "
        "block scene and is ignored",
        Object().Name, Object().InScene()->Name());
  return true;
}

void DungeonBlock::Describe(Fields& f) {
  f("connectors", _connectors, Fill::Child);
  f("scene", _scene, Fill::Required);
  f("waterScene", _waterScene);
}
