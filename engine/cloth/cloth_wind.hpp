// Blows along the forward axis of its object through all cloth within reach. Winds add up.
#pragma once
#include "engine/scene/scene_object.hpp"

class ClothWind : public Component {
 public:
  float Radius = 10;
  float Strength = 5;       // in metres a second squared
  float Turbulence = 0.3f;  // the share of Strength that comes and goes

  static Vec3 At(Vec3 point, double time);

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
};
