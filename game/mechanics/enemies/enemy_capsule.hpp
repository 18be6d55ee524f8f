// The upright capsule that an enemy's body fills, in the world.
#pragma once
#include <optional>

#include "game/enemies/framework/ai.hpp"

struct EnemyCapsule {
  Vec3 Center;
  float Radius = 0, Height = 0;  // with both round ends

  static std::optional<EnemyCapsule> Of(const AI& enemy) {  // nullopt without a controller
    const Ref<CharacterController> body = enemy.Controller();
    if (!body) return {};
    return EnemyCapsule{body->Tf().ToWorld(body->Center()), enemy.ControllerRadius(),
                        body->Height() * std::abs(body->Tf().Scale().Y)};
  }
  static Vec3 MiddleOf(const AI& enemy) {
    const auto capsule = Of(enemy);
    return capsule ? capsule->Center : enemy.Tf().Position() + Vec3::Up;
  }
};
