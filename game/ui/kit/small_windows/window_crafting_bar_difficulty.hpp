// The difficulty of the crafting bar: ranges from which its window picks random values.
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
