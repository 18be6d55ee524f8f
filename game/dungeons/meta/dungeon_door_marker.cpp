#include "game/dungeons/meta/dungeon_door_marker.hpp"

#include "engine/data/types.hpp"
#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

REGISTER_TYPE(DungeonDoorMarker);

bool DungeonDoorMarker::IsShown() const {
  return DungeonDoors::IsMarkerShown(DungeonDoors::OfMarker(Object().Name), _doorGuarded);
}

void DungeonDoorMarker::OnCreated() { _indicator->IsVisibleValidation.Add(this, &DungeonDoorMarker::Refresh); }

void DungeonDoorMarker::Refresh() {
  Guarded(this, [&] { _indicator->Activator.Set("DungeonDoorMarker", IsShown()); });
}

void DungeonDoorMarker::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Self);
  f("doorGuarded", _doorGuarded);
}
