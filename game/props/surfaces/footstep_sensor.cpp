/*
 * Casts a short ray down from each foot every frame, and stamps dust and sound when a foot goes
 * from air to ground. _isGrounded keeps the last answer under the same index as _feet.
 */
#include "game/props/surfaces/footstep_sensor.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(FootstepSensor);

void FootstepSensor::Describe(Fields& f) {
  f("feet", _feet);
  f("dustBurstParticles", _dustBurstParticles, Fill::Required);
  f("groundLayer", _groundLayer);
  f("checkDistance", _checkDistance);
  f("stepSound", _stepSound);
}

void FootstepSensor::OnFrame() {
  for (size_t i = 0; i < _feet.size(); ++i) {
    if (!_feet[i]) continue;
    const Vec3 foot = _feet[i]->Position();
    const bool isGrounded = Physics::Ray(foot, -Vec3::Up, _checkDistance, _groundLayer).has_value();
    // Feet begin as not grounded, so a creature that starts out standing stamps once.
    if (isGrounded && !_isGrounded[i]) Stamp(foot);
    _isGrounded[i] = isGrounded;
  }
}

void FootstepSensor::Stamp(Vec3 foot) const {
  // The feet share one particle system, so it moves before it plays.
  _dustBurstParticles->Tf().SetPosition(foot);
  _dustBurstParticles->Play();
  SoundManager::PlaySfx(foot, _stepSound);
}
