// The place where the hero stands again after leaving a dungeon, in the save of the hero who is played.
#pragma once
#include "engine/core/entity.hpp"
#include "game/dungeons/logic/run/return_point.hpp"

class DungeonReturnPointStore : public Entity, public IDungeonReturnStore {
 public:
  std::optional<DungeonReturnPoint> TryGet() const override;
  void Set(const DungeonReturnPoint& point) override;
  void Clear() override;
};
