// The difficulty of a crafting bar: ranges from which the bar picks random values.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/math/curve.hpp"
#include "game/core/ranged_float.hpp"

class WindowCraftingBarDifficulty : public Asset {
 public:
  RangedFloat HitPointsCount, HitPointWidth, AnimationTimer;
  std::vector<Curve> Animations;

  void Describe(Fields& f) override;
};
