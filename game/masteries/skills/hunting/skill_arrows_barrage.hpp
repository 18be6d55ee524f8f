// The hero shoots at the sky, and arrows rain on his target.
#pragma once
#include "game/player/equipment/player_hands.hpp"
#include "game/player/skills/player_skill_base.hpp"

class WeaponBow;

class Skill_ArrowsBarrage : public PlayerSkillBase {
 public:
  static constexpr Name State = "2Hand-Bow-Attack-Up";

  static bool CanShoot(const PlayerHands& hands) { return hands.IsBow(); }

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  Task<> Shoot(Player& hero, Callback<void()> onSuccess);
  static Vec3 AimPoint(const Player& hero);
  static Vec3 StartAbove(Vec3 aim, LayerMask environment);  // where the next arrow starts
  static void DropArrow(WeaponBow& bow, Vec3 from);
};
