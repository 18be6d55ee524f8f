// What the attacker tells of blows that have landed.
#pragma once
#include "game/combat/health/health_base.hpp"
#include "game/player/attack/kick_tags.hpp"

class AI;
class Weapon;

struct EnemyKill {
  EnemyKill(Ref<AI> enemy, const DamageTakenEventArgs& hit);

  Ref<AI> Enemy;
  DamageTakenEventArgs Hit;
  Ref<::Weapon> Weapon, OtherWeapon;  // the second of a strike with both
};

struct KickHit {
  DamageTakenEventArgs Hit;
  Ptr<KickAttackTag> Kick;

  Ref<HealthBase> Target() const { return Hit.Sender; }
  Ref<AI> Enemy() const;  // none if the target is no enemy, or has gone
  Vec3 Forward() const { return Kick->Forward; }
  bool BrokeGuard() const { return Hit.CustomData().Has<KickAttackBlockBreakTag>(); }
};
