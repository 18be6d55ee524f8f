/*
 * Copies the return point between its logic form and the single slot in the played hero's save.
 * The slot is looked up on each call, and IsValid decides whether its fields count.
 */
#include "game/dungeons/meta/dungeon_return_point_store.hpp"

#include "game/dungeons/meta/dungeon_progress_store.hpp"

static DungeonReturnPointCache& ReturnPointCache() { return DungeonProgressStore::CurrentProgress().DungeonReturn; }

std::optional<DungeonReturnPoint> DungeonReturnPointStore::TryGet() const {
  const DungeonReturnPointCache& stored = ReturnPointCache();
  if (!stored.IsValid) return std::nullopt;
  const Vec3 position = stored.Position;
  return DungeonReturnPoint{stored.Dungeon, position.X, position.Y, position.Z, stored.Yaw};
}

void DungeonReturnPointStore::Set(const DungeonReturnPoint& point) {
  DungeonReturnPointCache& stored = ReturnPointCache();
  stored.Dungeon = point.DungeonGuid;
  stored.Position = Vec3{point.X, point.Y, point.Z};
  stored.Yaw = point.YawDegrees;
  // Set last, so a cleared slot counts again once its fields are new.
  stored.IsValid = true;
}

// The old fields stay; TryGet ignores them.
void DungeonReturnPointStore::Clear() { ReturnPointCache().IsValid = false; }
