// A light attack with the shield, whatever the other hand holds.
#pragma once
#include "game/combat/weapons/weapon_data.hpp"
#include "game/player/skills/player_skill_base.hpp"

class Skill_ShieldStrike : public PlayerSkillBase {
 public:
  static bool CanStrike(Ref<WeaponData> right, Ref<WeaponData> left);

  // The hand that PlayerAttacker has to use for the shield. Nullopt if the other hand is empty or holds a shield, too.
  static std::optional<WeaponData::Hand> ForcedHand(Ref<WeaponData> right, Ref<WeaponData> left);

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  bool TracksPlaying() const override { return false; }  // it plays an ordinary attack, not a state of its own
  Task<> Strike(Player& hero, Callback<void()> onSuccess);
};
