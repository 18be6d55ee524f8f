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
  virtual const Transform& ReturnAnchor() const = 0;  // there the hero stands when he comes out, and looks that way
};

// Of the hero who is played.
namespace DungeonReturn {
void RegisterDoor(Ref<IDungeonDoor> door);  // in place of another one of that dungeon
void UnregisterDoor(Ref<IDungeonDoor> door);
Ref<IDungeonDoor> TryGetDoor(Ref<DungeonSettings> dungeon);

DungeonReturnPoint Capture(Ref<DungeonSettings> dungeon);  // at its door; without one, where the hero stands
void Set(const DungeonReturnPoint& point);

std::optional<DungeonReturnPoint> TryGet();
std::optional<DungeonReturnPoint> TryGetThisLaunch();  // one of an earlier run of the program is forgotten
void Clear();

void SetPendingResult(RunEndReason reason);  // of the run that he comes from, to be told once he is back
std::optional<RunEndReason> TakePendingResult();
}  // namespace DungeonReturn
