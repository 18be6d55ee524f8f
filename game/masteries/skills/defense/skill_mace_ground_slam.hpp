// The hero leaps and smashes his axe or mace into the ground, which hurts the enemies near by. An echo may follow: a
// second blow at the same place, which may throw stones.
#pragma once
#include "game/combat/damage/damage_pair.hpp"
#include "game/player/equipment/player_hands.hpp"
#include "game/player/skills/player_skill_base.hpp"

class Weapon;
struct WeaponInTurn;

class Skill_MaceGroundSlam : public PlayerSkillBase {
 public:
  static constexpr Name AnimationNameR = "MaceGroundSlam-R", AnimationNameL = "MaceGroundSlam-L";

  static bool CanSlam(const PlayerHands& hands) { return hands.IsAxe() || hands.IsMace(); }

 private:
  struct Blow {  // all that the echo needs: the skill and the weapon may be gone by then
    Ref<Player> Hero;
    Ref<::Weapon> Weapon;
    Vec3 Point;
    std::vector<DamagePair> Damages;
  };

  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;
  Task<> Slam(Player& hero, Callback<void()> onSuccess);
  Blow BlowOf(Player& hero, ::Weapon& weapon) const;
  static void Strike(const Blow& blow, float shake, bool isEcho);
  static Task<> Echo(Blow blow);
  static void ThrowDebris(const Blow& blow);

  int _slams = 0;
};
