#include "game/dungeons/blocks/dungeon_block.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DungeonBlock);

static std::vector<Ref<DungeonBlock>> liveBlocks;
START_UP(ResetStatics, [] {
  liveBlocks.clear();
  DungeonBlock::HeroEntered.Clear();
});

const std::vector<Ref<DungeonBlock>>& DungeonBlock::Instances() { return liveBlocks; }

void DungeonBlock::OnCreated() {
  liveBlocks.push_back(this);
  for (const auto& box : _colliders)
    if (!Contains(_silentColliders, box)) box->TriggerEnter.Add(this, &DungeonBlock::OnBoxEntered);
}

void DungeonBlock::OnDestroyed() {
  std::erase(liveBlocks, Ref<DungeonBlock>(this));
  if (!_loadInFlight) ReleaseScenes();  // otherwise LoadSceneAsync releases them
}

void DungeonBlock::OnBoxEntered(Collider& other) {
  if (!other.Find<Player>() || IsStray()) return;
  Cache().IsRevealed = true;
  for (const auto& child : ChildBlocks)
    if (child && child->IsCap) child->Cache().IsRevealed = true;
  HeroEntered.RaiseGuarded(*this);
}

Ref<DungeonEnemyGroupSettings> DungeonBlock::EnemyGroup() const {
  if (_enemyGroup || !DungeonLevelStage) return _enemyGroup;
  return DungeonLevelStage->BaseEnemyGroup;
}

bool DungeonBlock::IsBaseFamily() const {
  return !DungeonLevelStage || EnemyGroup() == Ref<DungeonEnemyGroupSettings>(DungeonLevelStage->BaseEnemyGroup);
}

DungeonMapBlockCache& DungeonBlock::Cache() const {
  if (DungeonLevelStage->IsEndless()) return DungeonEndless::MapCache(Guid);
  auto& dungeons = Facade::Storage->CurrentCharacterStorage().Progress.Dungeons;
  return dungeons[DungeonLevelStage->Level->Dungeon->Guid.ToString()].DailyCache.Map[Guid.ToString()];
}

// Whether the generator hasn't placed this block. It gives every block a stage; a block without one was inside the
// scene of another block.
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
  f("colliders", _colliders, Fill::Child);
  f("silentColliders", _silentColliders);
  f("scene", _scene, Fill::Required);
  f("waterScene", _waterScene);
}
