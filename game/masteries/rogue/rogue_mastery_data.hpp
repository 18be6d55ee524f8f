// The tree of dexterity and stealth.
#pragma once
#include "game/masteries/rogue/rogue_nodes.hpp"
#include "game/player/stats/stamina_action.hpp"

class RogueMasteryData : public MasteryData {
 public:
  std::vector<Ptr<RogueMastery>> Mastery;  // the roots
  Ptr<MasterySkillData> Backstab, KnifeThrow, CoupDeGrace, AnswerFromTheShadow, Crouch,
      SilentKill;  // may be none: ask IsLearned

  MasteryTree Tree() const override { return MasteryTree::Rogue; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  int AddDexterity() const { return SumOf(Mastery, &RogueMastery::AddDexterity); }
  float EvasionStaminaPrice() const { return SumOf(Mastery, &RogueMastery::EvasionStaminaPrice); }
  bool ReducesStaminaPriceOf(StaminaAction action) const {
    return (action == StaminaAction::Roll || action == StaminaAction::StepBack) && IsActive();
  }

  void Describe(Fields& f) override;
};
