// The hero throws a copy of his spear, and with luck one or two more.
#pragma once
#include "game/player/equipment/player_hands.hpp"
#include "game/player/skills/player_skill_base.hpp"

class Projectile;
struct WeaponInTurn;

class Skill_SpearThrow : public PlayerSkillBase {
 public:
  static constexpr Name StateRight = "Spear-Throw-R", StateLeft = "Spear-Throw-L";

  static bool CanThrow(const PlayerHands& hands) { return hands.IsSpear(); }
  static void StaticInitialize() { _throwsCount = 0; }
  void OnCreated() override;

 private:
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  Task<> Throw(Player& hero, Callback<void()> onSuccess);
  void ShootProjectile(Player& hero, const WeaponInTurn& spear, const Projectile& projectile, Vec3 direction) const;

  static inline int _throwsCount = 0;  // of all heroes; achievements use it as the ID of a throw
};
