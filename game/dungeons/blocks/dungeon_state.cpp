#include "game/dungeons/blocks/dungeon_state.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/save/schema/dungeons/dungeons.hpp"
#include "game/world/saved_flag.hpp"

REGISTER_TYPE(DungeonState);

void DungeonState::Initialize(const PlacedDungeonBlock& placed) {
  if (!SceneGuid) SceneGuid = _objectState->SceneGuid();
  _objectState->SetGuid(BlockGuids::Scoped(placed.BlockGuid, placed.InstanceGuid ? placed.InstanceGuid : SceneGuid));
  if (!placed.Block) return;
  DungeonMapBlockCache& cache = placed.Block->Cache();
  _objectState->SetCache(&cache.ObjectStates);
  _objectState->SetRuntimeCache(&cache.RuntimeObjectStates);
}

void DungeonState::Describe(Fields& f) { f("objectState", _objectState, Fill::Self); }
