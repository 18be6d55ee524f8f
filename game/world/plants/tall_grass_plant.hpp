// A plant that hides the hero. All that are enabled stand in a grid, so that asking for them is cheap.
#pragma once
#include <span>

#include "engine/scene/scene_object.hpp"

class TallGrassPlant : public Component {
 public:
  static constexpr float CellSize = 4;

  static int Count();
  static void Add(Vec3 position);
  static void Remove(Vec3 position);  // one of those that stand exactly there
  static Vec2Int CellOf(Vec3 position);

  // Within the reach over the ground, and within 1.5 m up or down.
  static bool IsNear(Vec3 position, float reach);
  static bool IsNearAny(std::span<const Vec3> plants, Vec3 position, float reach);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::optional<Vec3> _registered;
};
