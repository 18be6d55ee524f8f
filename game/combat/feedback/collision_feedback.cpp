/*
 * Passes the speed of a hard enough collision outside water to OnImpact, where one subclass fires
 * a camera impulse with that speed and the other plays its sound, however fast the impact.
 */
#include "game/combat/feedback/collision_feedback.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/physics/contacts.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(CollisionCameraShake);
REGISTER_TYPE(CollisionFx);

void CollisionFeedback::OnCollisionEnter(const Collision& collision) {
  constexpr float QuietSpeed = 1;
  const float speed = Length(collision.RelativeVelocity);
  if (speed > QuietSpeed && !IsInWater()) OnImpact(speed);
}

void CollisionCameraShake::OnImpact(float speed) { _source->Fire(speed); }
void CollisionFx::OnImpact(float) { SoundManager::PlaySfx(Tf().Position(), _sfx); }
