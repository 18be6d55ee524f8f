// Turns a part of Medusa's body after a target, slowly enough that a sprinting target can get out of the way.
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
