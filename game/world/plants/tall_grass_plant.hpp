// A plant that can hide the hero (PlayerHidingSpot). The positions of all enabled plants are stored in a grid, so that
// finding near ones is cheap.
#pragma once
#include <span>

#include "engine/scene/scene_object.hpp"

class TallGrassPlant : public Component {
 public:
  static constexpr float CellSize = 4;

  static int Count();
  static void Add(Vec3 position);
  static void Remove(Vec3 position);  // removes one plant that is exactly there
  static Vec2Int CellOf(Vec3 position);

  // Whether a plant is within `reach` horizontally, and within 1.5 m up or down.
  static bool IsNear(Vec3 position, float reach);
  static bool IsNearAny(std::span<const Vec3> plants, Vec3 position, float reach);

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::optional<Vec3> _registered;
};
