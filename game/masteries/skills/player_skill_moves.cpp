// Lists animation states of skills that the hero has learned, so that they are loaded before he first uses one. The
// skills' own components can't do this: they only exist while the skill is in a slot.
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"
#include "game/masteries/skills/defense/skill_mace_ground_slam.hpp"
#include "game/masteries/skills/hunting/skill_arrows_barrage.hpp"
#include "game/masteries/skills/hunting/skill_spear_throw.hpp"
#include "game/masteries/skills/warfare/skill_leap_strike.hpp"
#include "game/masteries/warfare/warfare_mastery_data.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/services/facade.hpp"

// Each branch follows the grip as well as the learned flag, so a learned skill that the held
// weapons rule out adds nothing. States are only appended: what the caller already has in the list
// stays, and nothing here removes duplicates.
class PlayerSkillMoves : public Component, public HeroAnimationPreload::IOptionalMoves {
 public:
  void AddStates(const HeroAnimationPreload::Grip& grip, std::vector<Name>& states) const override {
    const HeroAnimationPreload::Learned& learned = grip.Learned;
    auto add = [&](std::initializer_list<Name> more) { states.insert(states.end(), more); };
    if (learned.LeapStrike) AddLeap(grip.Hands, states);
    if (learned.KnifeThrow) AddKnifeThrows(grip.Hands, states);
    // Both sides' states go in together, because CanSlam tells only whether these hands can slam,
    // not which of the two states will play.
    if (learned.MaceGroundSlam && Skill_MaceGroundSlam::CanSlam(grip.Hands))
      add({Skill_MaceGroundSlam::AnimationNameR, Skill_MaceGroundSlam::AnimationNameL});
    if (learned.ArrowBarrage && grip.Hands.IsBow()) add({Skill_ArrowsBarrage::State});
    if (learned.SpearThrow && Skill_SpearThrow::CanThrow(grip.Hands))
      add({Skill_SpearThrow::StateRight, Skill_SpearThrow::StateLeft});
  }

 private:
  static void AddLeap(const PlayerHands& hands, std::vector<Name>& states) {
    const auto leaping = Skill_LeapStrike::GripOf(hands);
    const auto warfare = Facade::GetMasteryData<WarfareMasteryData>();
    // Without a grip to leap with, or without the mastery's data, there is no leap to look up, so
    // the list stays as it is.
    if (!leaping || !warfare) return;
    // The leap depends on the weapon family, on whether it is a pair and on the right hand's
    // weapon, so one grip adds exactly one state.
    const LeapMove& leap = warfare->LeapStrike->LeapOf(leaping->Family, leaping->IsPair(), hands.Right.Get());
    states.push_back(Skill_LeapStrike::StateOf(leap, *leaping));
  }
  static void AddKnifeThrows(const PlayerHands& hands, std::vector<Name>& states) {
    const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
    if (!rogue) return;
    // The hand of each dagger picks its state: two daggers add both states, while a dagger in the
    // left hand beside another weapon adds only LeftHandState.
    for (const auto& held : hands.Held())
      if (held.Weapon->IsDagger())
        states.push_back(held.Hand == WeaponData::Hand::Left ? rogue->KnifeThrow->LeftHandState
                                                             : rogue->KnifeThrow->RightHandState);
  }
};
REGISTER_TYPE(PlayerSkillMoves);
