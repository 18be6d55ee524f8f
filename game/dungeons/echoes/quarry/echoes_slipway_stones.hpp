// The stones in a slipway's room. The hero can push them below its rope, or into the way of its blocks.
#pragma once
#include <span>
#include <vector>

#include "engine/scene/scene.hpp"
#include "game/dungeons/logic/rooms/echoes/turned_box.hpp"

class EchoesRollerBlock;

class EchoesSlipwayStones {
 public:
  void FindIn(const Scene& room);

  Ref<EchoesRollerBlock> HighestIn(const TurnedBox& landing) const;
  Ref<EchoesRollerBlock> InTheWayOf(const TurnedBox& block, Vec3 travel) const;

  // Moves a stone to a free spot beside the path, if there is one. `width` is that of the sliding blocks.
  static void ShoveAside(EchoesRollerBlock& stone, std::span<const Vec3> path, float width, double seconds);

 private:
  std::vector<Ref<EchoesRollerBlock>> _all;
};
