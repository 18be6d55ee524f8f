/*
 * Opens a dungeon's door when the watched guards are cleared; the door must have called Initialize
 * before, since Unlock does nothing without it.
 */
#include "game/dungeons/door/dungeon_door_locker.hpp"

#include "engine/data/types.hpp"
#include "game/dungeons/door/dungeon_interactable.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

REGISTER_TYPE(DungeonDoorLocker);
REGISTER_TYPE(DungeonDoorLocker_Enemies);

void DungeonDoorLocker::Initialize(DungeonInteractable& door) {
  _dungeonInteractable = &door;
  if (door.IsUnlocked()) Object().SetActive(false);
}

void DungeonDoorLocker::Unlock() {
  if (_dungeonInteractable) _dungeonInteractable->Unlock();
}

void DungeonDoorLocker_Enemies::OnCreated() {
  // Subscribed before OnFirstFrame begins the watch, so that Cleared can't be missed.
  _guards.Cleared.Add(this, [this] { Unlock(); });
}

void DungeonDoorLocker_Enemies::OnFirstFrame() { _guards.Begin(_spawners).Detach(); }
