// A light attack with the shield, whatever the other hand holds.
#pragma once
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/skills/player_skill_base.hpp"

class Skill_ShieldStrike : public PlayerSkillBase {
 public:
  static bool CanStrike(Ref<WeaponData> right, Ref<WeaponData> left);

  // The hand that has to be named: none if there is no other weapon that the attacker might take.
  static std::optional<WeaponData::Hand> ForcedHand(Ref<WeaponData> right, Ref<WeaponData> left);

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  bool TracksPlaying() const override { return false; }  // what plays is an attack, which others may follow
  Task<> Strike(Player& hero, Callback<void()> onSuccess);
};
