#include "game/mechanics/statuses/enemy_facing_lock.hpp"

#include "game/enemies/framework/root_motion.hpp"

namespace {
constexpr float NearestSquared = 1e-4f;
}

bool EnemyFacingLock::Lock(Ref<AI> enemy, Name key, Quat facing, float turnSeconds) {
  if (!key || !enemy || !enemy->Health()->IsAlive()) return false;
  Of<EnemyFacingLock>(*enemy).Add(key, facing, turnSeconds);
  return true;
}

void EnemyFacingLock::Unlock(Ref<AI> enemy, Name key) {
  if (const Ref<EnemyFacingLock> lock = On<EnemyFacingLock>(enemy)) lock->Remove(key);
}

bool EnemyFacingLock::IsLocked(Ref<AI> enemy) { return TryGetFacing(enemy).has_value(); }

std::optional<Quat> EnemyFacingLock::TryGetFacing(Ref<AI> enemy) {
  const Ref<EnemyFacingLock> lock = On<EnemyFacingLock>(enemy);
  const Quat* facing = lock ? lock->_held.Find(lock->_current) : nullptr;
  return facing ? std::optional(*facing) : std::nullopt;
}

Quat EnemyFacingLock::AwayFrom(const AI& enemy, Vec3 position) {
  const Vec3 away = Flat(enemy.Tf().Position() - position);
  return LengthSquared(away) > NearestSquared ? Quat::Look(away) : enemy.Tf().Rotation();
}

bool EnemyFacingLock::LeadsBack(const AI& enemy, Vec3 direction) {
  return enemy.TurnsBlocked() && Dot(Flat(enemy.Tf().Forward()), direction) < 0;
}

Vec3 EnemyFacingLock::InFront(Ref<AI> shooter, Vec3 direction) {
  if (!shooter || !LeadsBack(*shooter, direction)) return direction;
  return Normalized(Flat(shooter->Tf().Forward())) * Length(direction);
}

void EnemyFacingLock::Add(Name key, Quat facing, float turnSeconds) {
  if (!EnemyStatus::Add(key, facing)) _held[key] = facing;
  TurnTo(key, std::max(0.f, turnSeconds));
}

void EnemyFacingLock::Remove(Name key) {
  if (!EnemyStatus::Remove(key) || key != _current) return;
  for (const auto& [next, facing] : _held) {
    TurnTo(next, FallbackTurnSeconds);
    break;
  }
}

void EnemyFacingLock::Hold(AI& enemy, bool isHeld) {
  if (_rootMotions.empty()) _rootMotions = enemy.FindAllBelow<RootMotion>(true);
  enemy.TurnBlocker.Set(this, isHeld);
  for (Ref<RootMotion> motion : _rootMotions)
    if (motion) motion->RotationDeactivator.Set(this, isHeld);
}

void EnemyFacingLock::TurnTo(Name key, float seconds) {
  _current = key;
  _turnFrom = Tf().Rotation();
  _turnStart = Time::Now();
  _turnSeconds = seconds;
}

void EnemyFacingLock::OnLateFrame() {
  if (!GoesOn() || _ai->IsFrozenOrPetrified()) return;
  Quat& facing = *_held.Find(_current);
  if (_ai->FinisherHold.IsActive()) {  // a finisher turns the enemy, which then keeps that facing
    facing = Tf().Rotation();
    _turnSeconds = 0;
    return;
  }
  const float share = _turnSeconds > 0 ? float((Time::Now() - _turnStart) / _turnSeconds) : 1;
  Tf().SetRotation(share < 1 ? Slerp(_turnFrom, facing, share) : facing);
}
