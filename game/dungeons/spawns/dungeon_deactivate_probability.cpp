#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"

#include "game/dungeons/blocks/dungeon_state.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/world/saved_flag.hpp"

REGISTER_TYPE(DungeonDeactivateProbability);

// Returns the GUID that the object has in the block's scene, as plans use it. By the time of the roll the block may
// have given it another one.
Guid DungeonDeactivateProbability::KeyGuid() const {
  if (!_guidable) return _guid;
  if (const auto state = Find<DungeonState>(); state && state->SceneGuid) return state->SceneGuid;
  const auto scoped = _guidable.As<IBlockScopedGuid>();
  return scoped ? scoped->SceneGuid() : _guidable->Guid();
}

bool DungeonDeactivateProbability::KeptInBlock(const Transform& transform, const Guid& blockGuid) {
  for (const Transform* at = &transform; at; at = at->Parent())
    if (const auto roll = at->Object().Find<DungeonDeactivateProbability>())
      if (!DungeonRolls::Keep(blockGuid, roll->Link())) return false;
  return true;
}

// Of a scene's root only the children are switched off: the root itself may have the DungeonBlockScene.
void DungeonDeactivateProbability::Initialize(const PlacedDungeonBlock& block) {
  const bool kept = KeptInBlock(Tf(), block.BlockGuid);
  if (kept || Tf().Parent()) {
    Object().SetActive(kept);
    return;
  }
  for (Transform* child : Tf().Children()) child->Object().SetActive(false);
}

void DungeonDeactivateProbability::Describe(Fields& f) {
  f("guidable", _guidable);
  f("guid", _guid, Fill::Required);
  f("probability", _probability);
}
