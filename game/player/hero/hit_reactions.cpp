#include "game/player/hero/hit_reactions.hpp"

#include "engine/camera/impulse.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/hero/attacker_marks.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
constexpr float LeastInterval = 0.2f;
constexpr float StillShake = 0.1f, FlinchShake = 0.2f;

bool IsLeeched(const Tags& hit) { return hit.Get<DamageType>()->Is(DamageType::LifeSteel); }
bool IsBlow(const Tags& hit) { return !IsLeeched(hit) && !hit.Has(TickDamageType::Dot); }
}  // namespace

Player::HitReactions::HitReactions(Player& player) : Entity(&player), _player(player) {
  player.EnergyShield().DamageTaken.Add(this, &HitReactions::React);
  player.Health()->DamageTaken.Add(this, &HitReactions::React);
}

void Player::HitReactions::React(const DamageTakenEventArgs& hit) {
  if (!IsFelt(hit) || Time::Now() - _lastDamageAt < LeastInterval) return;
  _lastDamageAt = Time::Now();
  const Tags& tags = hit.CustomData();
  if (IsLeeched(tags)) SoundManager::PlaySfx(_player._lifeLeechHitRef, _player.Tf().Position()).Detach();
  if (!IsBlow(tags)) return;
  SoundManager::PlaySfx(_player._getHitSfxRef, _player.Tf().Position()).Detach();

  const bool isHeavy = tags.Has<IHeavyStrike>();
  if (KeepsStill(isHeavy) || (_player.OrdinaryHitImmunity.IsActive() && !isHeavy)) {
    _player.CameraImpulse().Fire(Random::Float(-1, 1) * StillShake);
    return;
  }
  if (isHeavy && !_player.Stats().IsHeavyMass() && !IsHeavyStrikeKnockdownGuarded(hit)) {
    _player.Mover().KnockDown(AttackDirection(hit));
    return;
  }
  _player.CameraImpulse().Fire(Random::Float(-1, 1) * FlinchShake);
  if (ReactsToOrdinary(hit)) Flinch(AttackDirection(hit));
}

bool Player::HitReactions::WouldFlinch(const DamageTakenEventArgs& hit) const {
  const Tags& tags = hit.CustomData();
  return IsFelt(hit) && IsBlow(tags) && !tags.Has<IHeavyStrike>() && !KeepsStill(false) && ReactsToOrdinary(hit);
}

bool Player::HitReactions::IsFelt(const DamageTakenEventArgs& hit) const {
  return hit.Damage > 0 && hit.CustomData().Has<DamageType>() && _player.Animator()->IsNot("fatal-hit");
}

bool Player::HitReactions::KeepsStill(bool isHeavyStrike) const {
  const bool isSteady = _player.Stats().IsHeavyMass() || _player.HitReactionImmunity.IsActive();
  return (isSteady && !isHeavyStrike) || _player.Animator()->Is("unbreakable");
}

bool Player::HitReactions::IsHeavyStrikeKnockdownGuarded(const DamageTakenEventArgs& hit) const {
  return _player.Health()->IsAlive() && _player.HeavyStrikeKnockdownGuards.Any(hit);
}

bool Player::HitReactions::ReactsToOrdinary(const DamageTakenEventArgs& hit) const {
  const Tags& tags = hit.CustomData();
  if (hit.Damager && hit.Damager->Find<Projectile>() && !_player.Stats().IsLightMass()) return false;
  if (tags.Has<AttackBlockedEventTag>() || tags.Has<ProjectileBlockedEventTag>()) return false;
  return _player.Animator()->IsNot("interacting") && !(hit.Owner && hit.Owner->Find<IHurtsWithoutBlow>());
}

Vec3 Player::HitReactions::AttackDirection(const DamageTakenEventArgs& hit) const {
  return hit.Owner ? Normalized(hit.Owner->Tf().Position() - _player.Tf().Position()) : _player.Tf().Forward();
}

void Player::HitReactions::Flinch(Vec3 attackDirection) const {
  const float ahead = Dot(attackDirection, _player.Tf().Forward()), right = Dot(attackDirection, _player.Tf().Right());
  const Name state = std::abs(ahead) > std::abs(right)
                         ? (ahead > 0 ? Name("Armed-GetHit-F1") : Name("Armed-GetHit-B1"))
                         : (right > 0 ? Name("Armed-GetHit-R1") : Name("Armed-GetHit-L1"));
  _player.Animator()->Play({.Animation = state,
                            .LockLayer = true,
                            .CrossFade = 0.1f,
                            .ExitFixedTimeOffset = _player.Health()->IsAlive() ? 0.1f : 0.5f,
                            .IgnoreLocked = true,
                            .TransitionToSelf = true});
}
