/*
 * Prepares a loaded scene for its placed block in a fixed order: the block's cast is reset, state
 * GUIDs are scoped, marked objects are hidden, and only then are the pieces initialised. Broken
 * destructibles and objective content are tracked last, when the pieces have been set up.
 */
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"

#include "engine/navigation/nav_piece.hpp"
#include "game/dungeons/blocks/block_scoped_guid.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/pieces/dungeon_hidden_at_start.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/spawns/dungeon_broken_destructibles.hpp"
#include "game/dungeons/traps/dungeon_trap_spot.hpp"

REGISTER_TYPE(DungeonBlockScene);
REGISTER_TYPE(IDungeonBlockInitializable);

void DungeonBlockScene::Describe(Fields& f) {
  f("initializables", _initializables, Fill::Scene);
  f("hiddenAtStart", _hiddenAtStart, Fill::Scene);
  f("navmesh", _navmesh, Fill::Scene);
  f("scopeStateGuids", _scopeStateGuids);
}

void DungeonBlockScene::Initialize(DungeonBlock& block, Ref<Scene> waterScene) {
  _waterScene = waterScene;
  block.Cast.Reset();
  // Comes before the pieces' Initialize, so that they start with their scoped GUIDs.
  if (_scopeStateGuids) ScopeStateGuidsTo(block);
  // Hidden before the pieces are initialised, so a piece that shows such an object in its
  // Initialize isn't overruled.
  for (const auto& hidden : _hiddenAtStart)
    if (hidden) hidden->Hide();
  DungeonEndTrial::Apply(*Object().InScene(), &block);
  for (Ref<IDungeonBlockInitializable> piece : _initializables) {
    auto component = piece.As<Component>();
    // A piece that DungeonTrapSpot doesn't allow for this block's GUID is never initialised.
    if (component && DungeonTrapSpot::Allows(*component, block.Guid))
      piece->Initialize({this, &block, block.Guid, Guid()});
  }
  DungeonBrokenDestructibles::Track(*Object().InScene(), block.Guid);
  DungeonObjectiveContent::Track(*this, block);
}

// Two placed copies of a template share their scene GUIDs; combined with the block's GUID, these
// give each copy its own state.
void DungeonBlockScene::ScopeStateGuidsTo(const DungeonBlock& block) {
  for (auto root : Object().InScene()->Roots())
    for (auto piece : root->FindAllBelow<IBlockScopedGuid>(true))
      piece->UseScopedGuid(BlockGuids::Scoped(block.Guid, piece->SceneGuid()));
}
