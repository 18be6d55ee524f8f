// The hero throws his shield. A copy of it flies, while the shield itself is away for a few seconds. When the copy hits
// a character for the first time, the hero gets mana and, if he has learned ShieldBashRestoreHp, health. That hit also
// ends the cooldowns of his other skills.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/player/skills/player_skill_base.hpp"
#include "game/player/skills/weapons_away.hpp"

class Projectile;
struct HitInfo;
struct WeaponInTurn;

class Skill_ShieldThrow : public PlayerSkillBase {
 public:
  static constexpr Name RightHandState = "shield_main_light_attack_01", LeftHandState = "shield_off_light_attack_01";
  static constexpr Name ThrownHiderId = "shield-throw";  // key in the slot's Deactivator and Hider for a thrown shield

  // The shield's damage of each type times `factor`, plus `flat`.
  static std::vector<DamagePair> DamageOf(std::span<const DamagePair> shield, float factor, DamagePair flat);

  void OnCreated() override;

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  Task<> ThrowShield(Player& hero, Callback<void()> onSuccess);
  void Throw(Player& hero, const WeaponInTurn& shield, const Projectile& projectile);
  static Vec3 CenterOf(const Weapon& shield);
  void OnHit(Player& hero, const HitInfo& hit, bool& rewarded);
  void Reward(Player& hero) const;

  int _throws = 0;
  WeaponsAway _away{this, ThrownHiderId};
};
