/*
 * Looks for a door or mark above a component, one type after another, and stops at the first it
 * finds. A mark therefore protects what lies below it, not just its own object.
 */
#include "game/dungeons/blocks/hiding/dungeon_never_hide.hpp"

#include "game/dungeons/blocks/pieces/dungeon_map_door.hpp"
#include "game/dungeons/echoes/dungeon_boss_gates.hpp"
#include "game/dungeons/keys/dungeon_key_lock.hpp"
#include "game/dungeons/launcher/dungeon_entrance_door.hpp"
#include "game/dungeons/launcher/dungeon_exit_door.hpp"
#include "game/world/gates/auto_controlled_gates.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(DungeonNeverHide);

// The fold joins the searches with ||, so a new kind of door needs only another name in IsDoor's
// list.
template <class... Doors> static bool IsUnderAny(const Component& component) {
  return (component.FindAbove<Doors>(true) || ...);
}

bool DungeonNeverHide::IsDoor(const Component& component) {
  return IsUnderAny<DungeonNeverHide, Gates, AutoControlledGates, DungeonBossGates, DungeonExitDoor,
                    DungeonEntranceDoor, DungeonKeyLock, DungeonMapDoor>(component);
}
