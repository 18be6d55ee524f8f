/*
 * Decides whether a door opens, from the hero's save and the dungeon's settings, and links doors
 * to their pins by name. LockOf gathers the conditions and ranks them, and IsMarkerShown shows a
 * pin only if no lock is left. Nothing is cached, so each answer reflects the save at the time of
 * the call.
 */
#include "game/dungeons/meta/dungeon_doors.hpp"

#include "game/dungeons/meta/dungeon_door_marker.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

bool DungeonDoors::HasKey(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !dungeon->Key) return true;
  // Without a save, a key that is needed counts as missing.
  return Facade::Storage &&
         InventoryExtensions::HasItem(Facade::Storage->CurrentCharacterStorage().Inventory, *dungeon->Key);
}

bool DungeonDoors::IsGuardBeaten(Ref<DungeonSettings> dungeon) {
  if (!dungeon || !Facade::Storage) return false;
  const auto& dungeons = Facade::Storage->CurrentCharacterStorage().Progress.Dungeons;
  const Dungeon* known = dungeons.TryGetItem(dungeon->Guid.ToString());
  // A dungeon without an entry in the save counts as one whose guard still stands.
  return known && known->DoorUnlocked;
}

DungeonDoorLock DungeonDoors::LockOf(Ref<DungeonSettings> dungeon, bool guarded) {
  return LockOf(guarded, IsGuardBeaten(dungeon), HasKey(dungeon), DungeonEntry::Enabled);
}

// The first lock that applies hides the later ones: a hero without a key sees Guarded until the
// guard is beaten, then NoKey, and DungeonsOff only once he has the key.
DungeonDoorLock DungeonDoors::LockOf(bool guarded, bool guardBeaten, bool hasKey, bool dungeonsOn) {
  if (guarded && !guardBeaten) return DungeonDoorLock::Guarded;
  if (!hasKey) return DungeonDoorLock::NoKey;
  return dungeonsOn ? DungeonDoorLock::None : DungeonDoorLock::DungeonsOff;
}

Ref<DungeonSettings> DungeonDoors::OfMarker(const std::string& markerName) {
  // An empty name would otherwise match the first dungeon that has no DoorMarker.
  if (markerName.empty()) return nullptr;
  for (const auto& dungeon : Facade::Dungeons)
    if (dungeon && dungeon->DoorMarker == markerName) return dungeon;
  return nullptr;
}

bool DungeonDoors::IsMarkerShown(Ref<DungeonSettings> dungeon, bool doorGuarded) {
  // Both checks are needed before LockOf: for no dungeon and an unguarded door, HasKey returns
  // true and the lock would be None.
  return dungeon && Facade::Storage && LockOf(dungeon, doorGuarded) == DungeonDoorLock::None;
}

Ref<GenericMapIndicatorPoint> DungeonDoors::TryGetMarker(Ref<DungeonSettings> dungeon) {
  return dungeon && !dungeon->DoorMarker.empty() ? GenericMapIndicatorPoint::Get(dungeon->DoorMarker) : nullptr;
}

Ref<GenericMapIndicatorPoint> DungeonDoors::TryGetShownMarker(Ref<DungeonSettings> dungeon) {
  const auto pin = TryGetMarker(dungeon);
  const auto marker = pin ? pin->Find<DungeonDoorMarker>() : nullptr;
  // The pin's own DungeonDoorMarker is asked, because only it knows whether the door is guarded. A
  // pin without one counts as not shown.
  return marker && marker->IsShown() ? pin : nullptr;
}
