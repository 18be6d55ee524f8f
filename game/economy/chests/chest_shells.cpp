/*
 * Ties a chest's look and its shell to its opened state: one component swaps the models, the other
 * opens the chest when the shell dies.
 */
#include "game/economy/chests/chest_shells.hpp"

#include "game/combat/health/health.hpp"
#include "game/economy/chests/loot_chest.hpp"

REGISTER_TYPE(LootChestOpeningFx);
REGISTER_TYPE(BreakableLootChest);

void LootChestOpeningFx::OnCreated() {
  _lootChest->IsOpened().ValueChanged.Add(this, [this](const auto& change) { Show(change.NewValue); });
  // A chest that is open already raises no change, so its state is shown once here.
  Show(_lootChest->IsOpened());
}

void LootChestOpeningFx::Show(bool isOpened) {
  if (!isOpened) return;
  _toHide->SetActive(false);
  // Goes under the parent, since a child of the hidden model would be hidden too.
  Assets::Spawn(_toSpawn.Key(), Place::Under(*_toHide->Tf().Parent())).Detach();
}

void LootChestOpeningFx::Describe(Fields& f) {
  f("lootChest", _lootChest, Fill::Self);
  f("toHide", _toHide, Fill::Required);
  f("toSpawn", _toSpawn, Fill::Required);
}

void BreakableLootChest::OnFirstFrame() {
  if (_chest->IsOpened())
    _shell->Object().Destroy();
  else
    _shell->Death.Add(this, [this](const auto&) { _chest->Open(); });
}

void BreakableLootChest::Describe(Fields& f) {
  f("chest", _chest, Fill::Self);
  f("shell", _shell, Fill::Required);
}
