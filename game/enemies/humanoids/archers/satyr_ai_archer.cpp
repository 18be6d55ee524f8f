/*
 * Makes an archer into a satyr by overriding the hooks that the states of ArcherAI call. It
 * supplies his settings, decides at random between kicking and backing away, swaps his horns with
 * his weapon, and can replace the damage of his arrows. The spawn override "tutorial" turns him
 * into a weak opponent in both kick and shot.
 */
#include "game/enemies/humanoids/archers/satyr_ai_archer.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/ranged/weapon_bow.hpp"
#include "game/enemies/framework/equipment/npc_equipment.hpp"
#include "game/enemies/framework/melee_attacker.hpp"
#include "game/player/attack/kick_tags.hpp"

REGISTER_TYPE(SatyrAI_Archer);

namespace {
constexpr float BackAwayChance = 0.5f, KickTurnSeconds = 0.25f;
}

const ArcherAI::Manner& SatyrAI_Archer::KindsManner() const {
  // Repeated names take a larger share of an even draw: "Neutral Idle" fills 5 of the 11 places.
  static constexpr Name Idles[]{"Turn-Right",   "Turn-Left",    "StartWalk",    "Idle Examine",
                                "Idle Looking", "Idle Looking", "Neutral Idle", "Neutral Idle",
                                "Neutral Idle", "Neutral Idle", "Neutral Idle"};
  // Static because the caller gets a reference, which must outlive this call.
  static constexpr Manner Satyr{
      .Idles = Idles, .StaffEnlargement = 0.05f, .AttackCryChance = 1, .TurnsWhileWaiting = true};
  return Satyr;
}

void SatyrAI_Archer::Describe(Fields& f) {
  ArcherAI::Describe(f);
  f("attacker", _attacker, Fill::Self);
  f("overrideRangedDamage", _overrideRangedDamage);
  f("defaultHorns", _defaultHorns);
  f("staffHorns", _staffHorns);
}

void SatyrAI_Archer::Initialize(const SpawnOverrides& overrides) {
  ArcherAI::Initialize(overrides);
  if (!overrides.Has("tutorial")) return;
  MakeHarmless(*_attacker);
  _overrideRangedDamage = {DamageType::Pierce, TutorialDamage};
}

void SatyrAI_Archer::OnRightArmChanged() {
  ArcherAI::OnRightArmChanged();
  if (_defaultHorns) _defaultHorns->SetActive(!_equipment->IsStaff());
  if (_staffHorns) _staffHorns->SetActive(_equipment->IsStaff());
}

// About half of the approaches end in a kick; otherwise State_Battle sends him to State_Chase to
// back away.
bool SatyrAI_Archer::Kicks() { return Random::Value() >= BackAwayChance; }

void SatyrAI_Archer::Kick() {
  _ai->RotateToTarget(KickTurnSeconds);
  const auto kick = _animator->Play({.Animation = "kick", .LockLayer = true, .IgnoreLocked = true});
  if (kick->EntranceSuccess()) Cry(_attack);
  // The blow falls at the animation's event, not at its start, and the tag carries the direction
  // he faces at that moment.
  kick->SubscribeForEvent("unarmed-hit", this,
                          [this] { _attacker->HitColliders({.CustomData = Make<KickAttackTag>(Tf().Forward())}); });
}

void SatyrAI_Archer::Loose(WeaponBow& bow) {
  // The subscription lasts as long as this local variable, so it covers what ArcherAI::Loose fires
  // below and doesn't pile up from shot to shot. The handler replaces the whole damage list with a
  // single pair.
  const Subscription thisShot = bow.Shooting.Subscribe(this, [this](ShootingProjectileEventArgs shot) {
    if (_overrideRangedDamage) shot.Projectile->Damage = {*_overrideRangedDamage};
  });
  ArcherAI::Loose(bow);
}
