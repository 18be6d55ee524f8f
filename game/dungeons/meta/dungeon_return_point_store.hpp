// Where the hero who is played comes back to from a dungeon, in his save.
#pragma once
#include "engine/core/entity.hpp"
#include "game/dungeons/logic/run/return_point.hpp"

class DungeonReturnPointStore : public Entity, public IDungeonReturnStore {
 public:
  std::optional<DungeonReturnPoint> TryGet() const override;
  void Set(const DungeonReturnPoint& point) override;
  void Clear() override;
};
