// Turns Medusa's head or torso gradually towards a target.
#pragma once
#include "engine/animation/aim_rig.hpp"

struct MedusaAim {
  Ref<AimRig> Rig;
  Ref<Transform> Point;  // that the rig aims at

  void Begin(Ref<SceneObject> target);
  void Follow(const SceneObject& target);  // to be called in every frame
  void End();

 private:
  float _weightVelocity = 0;
};
