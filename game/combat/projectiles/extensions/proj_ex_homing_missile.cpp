#include "game/combat/projectiles/extensions/proj_ex_homing_missile.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/combat/weapons/ranged/line_of_fire.hpp"

REGISTER_TYPE(ProjEx_Boss_MedusaHomingMissile);

void ProjEx_Boss_MedusaHomingMissile::Describe(Fields& f) {
  ProjectileExtension::Describe(f);
  f("upwardPhaseDuration", _upwardPhaseDuration);
  f("homingDuration", _homingDuration);
  f("homingSpeed", _homingSpeed);
  f("upwardForce", _upwardForce);
  f("postHomingSpeed", _postHomingSpeed);
  f("missDotThreshold", _missDotThreshold);
  f("upwardDurationRandomness", _upwardDurationRandomness);
  f("upwardSpreadMultiplier", _upwardSpreadMultiplier);
  f("flyingSfx", _flyingSfx);
}

void ProjEx_Boss_MedusaHomingMissile::OnCreated() {
  ProjectileExtension::OnCreated();
  _projectile->Launched.Add(this, &ProjEx_Boss_MedusaHomingMissile::OnLaunched);
}

void ProjEx_Boss_MedusaHomingMissile::OnLaunched() {
  constexpr float ShortestClimb = 0.1f;
  _chosenPostHomingSpeed = _postHomingSpeed.GetRandom();
  _chosenHomingSpeed = _homingSpeed.GetRandom();
  const float offset = Random::Float(-_upwardDurationRandomness, _upwardDurationRandomness);
  _chosenUpwardPhaseDuration = std::max(_upwardPhaseDuration + offset, ShortestClimb);
  const Vec2 aside = Random::InCircle() * _upwardSpreadMultiplier;
  _chosenUpwardDirection = Normalized(Vec3{aside.X, 1, aside.Y});
  _timeSinceHomingStarted = 0;
  _stage = Stage::OnCourse;
}

void ProjEx_Boss_MedusaHomingMissile::OnFrame() {
  if (_stage == Stage::Unlaunched || _stage == Stage::Straight) return;
  if (!_projectile || !_projectile->Enabled() || (!Target && !TargetPosition)) return;
  Vec3& velocity = _projectile->Velocity;
  // Not the target's feet: a good shot doesn't fly towards them, and would seem to miss.
  const Vec3 goal = Target ? LineOfFire::AimPoint(*Target) : *TargetPosition;
  const Vec3 toTarget = Normalized(goal - _projectile->Tf().Position());
  if (_stage == Stage::OnCourse) {
    if (Dot(toTarget, Normalized(velocity)) >= _missDotThreshold) return;
    Enter(Stage::Climbing);
  }

  const float seconds = float(Time::Delta());
  _timeSinceHomingStarted += seconds;
  if (_timeSinceHomingStarted < _chosenUpwardPhaseDuration) {
    SteerTowards(_chosenUpwardDirection, seconds);
    velocity += _chosenUpwardDirection * (_upwardForce * seconds);
  } else if (_timeSinceHomingStarted < _chosenUpwardPhaseDuration + _homingDuration) {
    Enter(Stage::Homing);
    SteerTowards(toTarget, seconds);
  } else {
    Enter(Stage::Straight);
    velocity = Normalized(velocity) * _chosenPostHomingSpeed;
    _projectile->GravityScale = 0;
  }
}

void ProjEx_Boss_MedusaHomingMissile::Enter(Stage stage) {
  if (std::exchange(_stage, stage) != stage) SoundManager::PlaySfx(Tf().Position(), _flyingSfx);
}

void ProjEx_Boss_MedusaHomingMissile::SteerTowards(Vec3 direction, float seconds) {
  Vec3& velocity = _projectile->Velocity;
  velocity = Slerp(Quat::Identity, Quat::FromTo(velocity, direction), seconds * _chosenHomingSpeed) * velocity;
}
