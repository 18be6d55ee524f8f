// Where the hero left the world for a dungeon, and comes back to.
#pragma once
#include <optional>

#include "engine/core/ref.hpp"
#include "game/dungeons/logic/run/return_point.hpp"
#include "game/dungeons/logic/run/run_events.hpp"

class DungeonSettings;
class Transform;

// The entrance of a dungeon in the world. It registers itself while it is enabled.
class IDungeonDoor {
 public:
  virtual ~IDungeonDoor() = default;
  virtual Ref<DungeonSettings> Dungeon() const = 0;
  virtual const Transform& ReturnAnchor() const = 0;  // where the hero stands when he comes out, and where he looks
};

// The return point is that of the hero who is being played.
namespace DungeonReturn {
void RegisterDoor(Ref<IDungeonDoor> door);  // replaces another door of that dungeon
void UnregisterDoor(Ref<IDungeonDoor> door);
Ref<IDungeonDoor> TryGetDoor(Ref<DungeonSettings> dungeon);

DungeonReturnPoint Capture(Ref<DungeonSettings> dungeon);  // at its door; without one, where the hero stands
void Set(const DungeonReturnPoint& point);

std::optional<DungeonReturnPoint> TryGet();
std::optional<DungeonReturnPoint> TryGetThisLaunch();  // nullopt for a point from an earlier launch, which it clears
void Clear();

void SetPendingResult(RunEndReason reason);  // how the run ended; shown to the player once the hero is back
std::optional<RunEndReason> TakePendingResult();
}  // namespace DungeonReturn
