// What PlayerAttacker reports of kills, and of kicks that have landed.
#pragma once
#include "game/combat/health/health_base.hpp"
#include "game/player/attack/kick_tags.hpp"

class AI;
class Weapon;

struct EnemyKill {
  EnemyKill(Ref<AI> enemy, const DamageTakenEventArgs& hit);

  Ref<AI> Enemy;
  DamageTakenEventArgs Hit;
  Ref<::Weapon> Weapon, OtherWeapon;  // OtherWeapon: in the other hand; only set by an execution
};

struct KickHit {
  DamageTakenEventArgs Hit;
  Ptr<KickAttackTag> Kick;

  Ref<HealthBase> Target() const { return Hit.Sender; }
  Ref<AI> Enemy() const;  // null if the target is no enemy, or was destroyed
  Vec3 Forward() const { return Kick->Forward; }
  bool BrokeGuard() const { return Hit.CustomData().Has<KickAttackBlockBreakTag>(); }
};
