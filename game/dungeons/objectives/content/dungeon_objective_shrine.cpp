/*
 * Lights a shrine once and reports it to whoever bound it. Bind restores the look of one that was
 * lit earlier without calling onLit, whereas Interact lights it and does call it.
 */
#include "game/dungeons/objectives/content/dungeon_objective_shrine.hpp"

#include "engine/assets/asset_ref.hpp"
#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "game/world/mechanisms/env_torch.hpp"

REGISTER_TYPE(DungeonObjectiveShrine);

void DungeonObjectiveShrine::Bind(Guid guid, bool lit, Callback<void()> onLit) {
  _onLit = std::move(onLit);
  _bound = true;
  _lit = lit;
  if (_torch) {
    _torch->UseScopedGuid(guid);
    _torch->Flag() = lit;
  }
  if (_litFx) _litFx->SetActive(lit);
}

Task<Ptr<Sprite>> DungeonObjectiveShrine::IconProvider() { return AssetRef<Sprite>(_iconAddress).LoadSafe(); }

void DungeonObjectiveShrine::Interact(IInteraction&, PlayerInteractor&) {
  if (!CanInteract()) return;
  // Set before the callback, so CanInteract already refuses a second interaction while that runs.
  _lit = true;
  if (_torch) _torch->Activate();
  if (_litFx) _litFx->SetActive(true);
  Guarded(this, [&] { _onLit(); });
}

void DungeonObjectiveShrine::Describe(Fields& f) {
  f("torch", _torch);
  f("litFx", _litFx);
  f("actionKey", _actionKey);
  f("iconAddress", _iconAddress);
}
