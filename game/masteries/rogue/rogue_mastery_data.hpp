// The tree of dexterity and stealth.
#pragma once
#include "game/combat/damage/damage_type.hpp"
#include "game/masteries/rogue/backstab_nodes.hpp"
#include "game/masteries/rogue/bleed_node.hpp"
#include "game/masteries/rogue/rogue_skill_nodes.hpp"
#include "game/masteries/rogue/stealth_nodes.hpp"
#include "game/player/stats/stamina_action.hpp"

class WeaponData;

class RogueMasteryData : public MasteryData {
 public:
  std::vector<Ptr<RogueMastery>> Mastery;  // the roots
  // The file may leave any of these out, so they may be null: use IsLearned().
  Ptr<RogueMastery_Backstab> Backstab;
  Ptr<RogueMastery_ShadowStep> ShadowStep;
  Ptr<RogueMastery_BetweenThePlates> BetweenThePlates;
  Ptr<RogueMastery_KnifeThrow> KnifeThrow;
  Ptr<RogueMastery_FistfulOfSand> FistfulOfSand;
  Ptr<RogueMastery_Bleed> Bleed;
  Ptr<RogueMastery_Hamstring> Hamstring;
  Ptr<RogueMastery_CoupDeGrace> CoupDeGrace;
  Ptr<RogueMastery_PerfectDodge> PerfectDodge;
  Ptr<RogueMastery_AnswerFromTheShadow> AnswerFromTheShadow;
  Ptr<RogueMastery_Crouch> Crouch;
  Ptr<RogueMastery_HidingSpot> HidingSpot;
  Ptr<RogueMastery_SilentKill> SilentKill;

  MasteryTree Tree() const override { return MasteryTree::Rogue; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  int AddDexterity() const { return SumOf(Mastery, &RogueMastery::AddDexterity); }
  float EvasionStaminaPrice() const { return SumOf(Mastery, &RogueMastery::EvasionStaminaPrice); }
  bool ReducesStaminaPriceOf(StaminaAction action) const {
    return (action == StaminaAction::Roll || action == StaminaAction::StepBack) && IsActive();
  }

  static bool IsShortBlade(const WeaponData* weapon);                      // a short sword or a dagger
  static bool IsShortBladeHit(const WeaponData* weapon, DamageType type);  // a cut or stab with a short blade

  void Describe(Fields& f) override;
};
