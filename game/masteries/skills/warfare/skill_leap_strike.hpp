// The hero leaps at the locked enemy, at the mouse or straight ahead, and strikes as he lands. Other enemies near by
// flinch.
#pragma once
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/masteries/warfare/dual_stance_family.hpp"
#include "game/masteries/warfare/leap_move.hpp"
#include "game/player/equipment/player_hands.hpp"
#include "game/player/skills/player_skill_base.hpp"

class AI;
class ITransitionResult;
class LeapStrikeSwing;
class WarfareMastery_LeapStrike;
struct LeapPath;

class Skill_LeapStrike : public PlayerSkillBase {
 public:
  struct Grip {  // the weapons that take part in the leap
    DualStanceFamily Family = DualStanceFamily::None;
    bool HasRight = false, HasLeft = false;
    bool IsPair() const { return HasRight && HasLeft; }
  };
  static std::optional<Grip> GripOf(const PlayerHands& hands);  // nullopt if he holds no weapon for a leap
  static Name StateOf(const LeapMove& leap, const Grip& grip);

 protected:
  bool QueuesPress() const override { return true; }
  bool RefusesAtOnce(Player& player) override;
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;

 private:
  struct Strikers : Grip {
    Ref<MeleeWeapon> Right, Left;
  };
  static std::optional<Strikers> TryCollectStrikers(Player& player);

  Task<> Leap(Ref<Player> player, Callback<void()> onSuccess);
  static Task<bool> Fly(Ref<Player> player, Ref<AI> target, Ref<const WarfareMastery_LeapStrike> node, LeapMove leap,
                        Vec3 landing, Ptr<ITransitionResult> leaping);
  static void Land(Player& player, Ref<AI> target, const WarfareMastery_LeapStrike& node, LeapStrikeSwing& swing);
};
