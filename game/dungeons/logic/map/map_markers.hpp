// What the map of a stage marks: doors, and the places where something is to be found.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/plan/day_plan.hpp"

enum class MapMarkerKind {
  ExitDoor,
  Key,
  Fragment,
  Relic,
  Shrine,
  Inscription,
  SecretRoom,
  PreExitDoor,
  BossDoor,
};

enum class MapMarkerLook { Hidden, Remembered, Current };  // Remembered: seen in an earlier attempt only

struct MapMarker {
  MapMarkerKind Kind = MapMarkerKind::ExitDoor;
  KeySpot Spot;
  Int3 LocalPosition;  // in the block

  const Guid& Block() const { return Spot.BlockGuid; }
  const std::string& Key() const { return Spot.SpotKey; }
};

namespace MapMarkers {
std::vector<MapMarker> Collect(const StagePlan& plan, bool endTrialDone);

constexpr MapMarkerKind KindOf(MapDoorKind door) {
  return door == MapDoorKind::Boss ? MapMarkerKind::BossDoor : MapMarkerKind::PreExitDoor;
}
std::string DoorKey(MapDoorKind door, int index);  // `index` counts the doors of one kind in a block

// A secret room shows once it is found, and as long as it has chests to open.
constexpr MapMarkerLook SecretRoom(bool found, bool enteredThisAttempt, bool runActive, int chests, int opened) {
  if (!found || chests <= 0 || opened >= chests) return MapMarkerLook::Hidden;
  return runActive && !enteredThisAttempt ? MapMarkerLook::Remembered : MapMarkerLook::Current;
}

const BlockMetadata* MetadataOf(const Layout& layout, const KeySpot& spot);
}  // namespace MapMarkers
