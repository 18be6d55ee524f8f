/*
 * Ties the visibility of a pin to the state of its door. When the indicator validates its
 * visibility, Refresh asks IsShown, which finds the dungeon by the object's name and lets
 * DungeonDoors decide. The answer goes to the indicator's Activator and isn't kept here, so a key
 * or a beaten guard counts from the next validation on.
 */
#include "game/dungeons/meta/dungeon_door_marker.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

REGISTER_TYPE(DungeonDoorMarker);

bool DungeonDoorMarker::IsShown() const {
  return DungeonDoors::IsMarkerShown(DungeonDoors::OfMarker(Object().Name), _doorGuarded);
}

void DungeonDoorMarker::OnCreated() { _indicator->IsVisibleValidation.Add(this, &DungeonDoorMarker::Refresh); }

void DungeonDoorMarker::Refresh() {
  // If IsShown throws, Set isn't reached and the Activator keeps the previous answer.
  Guarded(this, [&] { _indicator->Activator.Set("DungeonDoorMarker", IsShown()); });
}

void DungeonDoorMarker::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Self);
  f("doorGuarded", _doorGuarded);
}

void DungeonDoorMarker::Validate(Checker& check) const {
  auto isCalledSo = [this](auto& entry) {
    const auto dungeon = entry->Object.template As<DungeonSettings>();
    return dungeon && dungeon->DoorMarker == Object().Name;
  };
  // An object outside a scene passes unchecked, since its name there needn't be that of a pin.
  check.Expect(!Object().InScene() || std::ranges::any_of(Assets::All(), isCalledSo),
               "is never shown: no dungeon has its object's name as its doorMarker");
}
