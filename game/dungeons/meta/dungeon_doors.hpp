// Whether the hero may enter a dungeon from the world, and where its door stands on the map.
#pragma once
#include <string>

#include "engine/core/ref.hpp"

class DungeonSettings;
class GenericMapIndicatorPoint;

enum class DungeonDoorLock { None, Guarded, NoKey, DungeonsOff };  // why a door doesn't open

struct DungeonEntry {
  static inline bool Enabled = true;  // false: no dungeon can be entered, and no door is on the map
};

namespace DungeonDoors {
bool HasKey(Ref<DungeonSettings> dungeon);         // also returns true if the dungeon needs no key
bool IsGuardBeaten(Ref<DungeonSettings> dungeon);  // by the hero who is played

DungeonDoorLock LockOf(Ref<DungeonSettings> dungeon, bool guarded);
DungeonDoorLock LockOf(bool guarded, bool guardBeaten, bool hasKey, bool dungeonsOn);

// The pin of a door is identified by its name, the `DoorMarker` of its dungeon.
Ref<DungeonSettings> OfMarker(const std::string& markerName);
bool IsMarkerShown(Ref<DungeonSettings> dungeon, bool doorGuarded);
Ref<GenericMapIndicatorPoint> TryGetMarker(Ref<DungeonSettings> dungeon);
Ref<GenericMapIndicatorPoint> TryGetShownMarker(Ref<DungeonSettings> dungeon);
}  // namespace DungeonDoors
