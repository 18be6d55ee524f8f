// A part of a body that comes to follow a target: slowly enough that who runs can get out of its way.
#pragma once
#include "engine/animation/aim_rig.hpp"

struct MedusaAim {
  Ref<AimRig> Rig;
  Ref<Transform> Point;  // that the rig aims at

  void Begin(Ref<SceneObject> target);
  void Follow(const SceneObject& target);  // in every frame
  void End();

 private:
  float _weightVelocity = 0;
};
