/*
 * Keeps the place where a hero left the world in three stores: the hero's save, the ReturnPoint
 * service if there is one, and a static record that doesn't outlive the program. Set writes to all
 * three. TryGet prefers the service and falls back to the save, while TryGetThisLaunch first uses
 * the static record to check that the selected hero set the point in this launch. Doors register
 * here so that Capture can take its position from a door's anchor. The pending result is kept
 * apart from the point, so Clear leaves it alone.
 */
#include "game/dungeons/launcher/dungeon_return.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/table.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
struct Returning {
  Table<Ref<DungeonSettings>, Ref<IDungeonDoor>> Doors;
  std::optional<DungeonReturnPoint> Point;  // set since the game was started, or nullopt
  Ref<CharacterStorage> Owner;              // the hero who left from there
  std::optional<RunEndReason> PendingResult;
} returning;

CharacterStorage& SelectedHero() { return Facade::Storage->CurrentCharacterStorage(); }

// Returns null when there is neither a door nor a player; Capture then stores the point with its
// default coordinates.
const Transform* AnchorOf(Ref<DungeonSettings> dungeon) {
  if (const auto door = DungeonReturn::TryGetDoor(dungeon)) return &door->ReturnAnchor();
  return Facade::Player ? &Facade::Player->Tf() : nullptr;
}
}  // namespace

// Assigning a whole new value resets the doors too, and any field that is added to the struct
// later.
START_UP(ResetStatics, [] { returning = {}; });

void DungeonReturn::RegisterDoor(Ref<IDungeonDoor> door) {
  if (door && door->Dungeon()) returning.Doors[door->Dungeon()] = door;
}

void DungeonReturn::UnregisterDoor(Ref<IDungeonDoor> door) {
  // Another door of the same dungeon may have replaced this one, so removing by dungeon alone
  // could drop the newer door.
  if (door && door->Dungeon() && TryGetDoor(door->Dungeon()) == door) returning.Doors.Remove(door->Dungeon());
}

Ref<IDungeonDoor> DungeonReturn::TryGetDoor(Ref<DungeonSettings> dungeon) {
  const auto* door = dungeon ? returning.Doors.Find(dungeon) : nullptr;
  return door ? *door : nullptr;
}

DungeonReturnPoint DungeonReturn::Capture(Ref<DungeonSettings> dungeon) {
  DungeonReturnPoint point{.DungeonGuid = dungeon ? dungeon->Guid.ToString() : std::string()};
  if (const Transform* anchor = AnchorOf(dungeon)) {
    const Vec3 position = anchor->Position();
    point.X = position.X;
    point.Y = position.Y;
    point.Z = position.Z;
    point.YawDegrees = anchor->Rotation().ToEuler().Y;
  }
  Set(point);
  return point;
}

void DungeonReturn::Set(const DungeonReturnPoint& point) {
  returning.Point = point;
  returning.Owner = &SelectedHero();
  LastDungeonEntrance& entrance = SelectedHero().Progress.LastDungeonEntrance;
  entrance.Position = Vec3{point.X, point.Y, point.Z};
  entrance.IsValid = true;
  if (DungeonServices::ReturnPoint) DungeonServices::ReturnPoint->Set(point);
}

std::optional<DungeonReturnPoint> DungeonReturn::TryGet() {
  if (DungeonServices::ReturnPoint)
    if (auto saved = DungeonServices::ReturnPoint->TryGet()) return saved;

  const LastDungeonEntrance& entrance = SelectedHero().Progress.LastDungeonEntrance;
  if (!entrance.IsValid) return std::nullopt;
  // The entrance in the save supplies only a position. The dungeon's Guid and the yaw come from
  // the static point, or keep their defaults if there is none.
  DungeonReturnPoint point = returning.Point.value_or(DungeonReturnPoint());
  const Vec3 position = entrance.Position;
  point.X = position.X;
  point.Y = position.Y;
  point.Z = position.Z;
  return point;
}

// A deleted hero's `CharacterStorage` is reused for the next one. The entrance in it is reset then, but `Owner` isn't.
std::optional<DungeonReturnPoint> DungeonReturn::TryGetThisLaunch() {
  CharacterStorage& hero = SelectedHero();
  if (returning.Point && returning.Owner == &hero && hero.Progress.LastDungeonEntrance.IsValid) return TryGet();
  // Clears the save and the service as well, so that a later TryGet doesn't bring the rejected
  // point back.
  Clear();
  return std::nullopt;
}

void DungeonReturn::Clear() {
  returning.Point.reset();
  returning.Owner = nullptr;
  SelectedHero().Progress.LastDungeonEntrance.IsValid = false;
  if (DungeonServices::ReturnPoint) DungeonServices::ReturnPoint->Clear();
}

void DungeonReturn::SetPendingResult(RunEndReason reason) { returning.PendingResult = reason; }

std::optional<RunEndReason> DungeonReturn::TakePendingResult() {
  // Reading empties it, so one result can't be shown twice.
  return std::exchange(returning.PendingResult, std::nullopt);
}
