/*
 * Gives the tunic the material of the dye named in the save, or its first one if there is no such
 * dye. Each change of the saved colour starts an update that waits for the item list and loads the
 * material.
 */
#include "game/player/equipment/player_tunic_color_observer.hpp"

#include "engine/render/skinned_renderer.hpp"
#include "game/items/usable/dye_bottle.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/save/schema/hero/character_storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerTunicColorObserver);

void PlayerTunicColorObserver::OnFirstFrame() {
  // Must be kept before the first update replaces it.
  if (!_tunic->Materials().empty()) _defaultMaterial = _tunic->Materials()[0];
  _equipment->CharacterStorage().Inventory.TunicColor.ValueChanged.Add(this, [this](auto&) { return UpdateColor(); });
  UpdateColor().Detach();
}

Task<> PlayerTunicColorObserver::UpdateColor() {
  const int update = ++_updatesBegun;
  while (Facade::Items.Count() == 0) co_await Wait::NextFrame(this);
  Ptr<Material> material = _defaultMaterial;
  if (auto dye = Facade::TryGetItem<DyeBottle>(_equipment->CharacterStorage().Inventory.TunicColor.Value()))
    material = co_await dye->TunicColorMaterial().LoadSafe(&Object());
  // If update 2 begins while 1 is loading, 1 is dropped here, so a slow load can't overwrite a
  // newer colour.
  if (material && update == _updatesBegun) _tunic->SetMaterial(material);
}

void PlayerTunicColorObserver::Describe(Fields& f) {
  f("equipment", _equipment, Fill::Parent);
  f("tunic", _tunic, Fill::Required);
}
