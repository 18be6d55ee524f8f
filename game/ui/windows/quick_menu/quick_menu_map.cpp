/*
 * Finds where a dungeon's door is and opens the map centred there. A marker that is shown wins
 * over the door's return anchor, and with neither the map opens without being recentred.
 */
#include "game/ui/windows/quick_menu/quick_menu_map.hpp"

#include "game/dungeons/launcher/dungeon_return.hpp"
#include "game/dungeons/meta/dungeon_doors.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/world/markers/generic_map_indicator_point.hpp"

std::optional<Vec3> QuickMenuMap::TryGetDoorPosition(Ref<DungeonSettings> dungeon) {
  if (const auto marker = DungeonDoors::TryGetShownMarker(dungeon)) return marker->WorldPosition();
  if (const auto door = DungeonReturn::TryGetDoor(dungeon)) return door->ReturnAnchor().Position();
  return std::nullopt;
}

Task<> QuickMenuMap::OpenAtDungeonAsync(Ref<DungeonSettings> dungeon) {
  const auto map = co_await WindowManager::CreateWindowAsync(WindowOf<Window_Map>);
  map->Open();
  // The door is looked up only after the window exists and is open. Recentring is detached, so
  // this task ends without waiting for it.
  if (const auto door = TryGetDoorPosition(dungeon)) map->Recenter(*door).Detach();
}
