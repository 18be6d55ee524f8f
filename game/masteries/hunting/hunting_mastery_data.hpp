// The tree of bows and spears.
#pragma once
#include "game/masteries/hunting/hunting_nodes.hpp"

class HuntingMasteryData : public MasteryData {
 public:
  std::vector<Ptr<HuntingMastery>> Mastery;  // the roots
  Ptr<HuntingMastery_MultiShot> BowDoubleShot, BowTripleShot, BowQuadroShot;
  Ptr<HuntingMastery_ShieldPierce> ShieldPierceBow, ShieldPierceSpear;
  Ptr<MasterySkillData> Barrage, SpearThrow;  // may be none: ask IsLearned

  MasteryTree Tree() const override { return MasteryTree::Hunting; }
  bool IsActive() const override { return !Mastery.empty() && Mastery.front()->IsActive(); }

  float ReduceHuntingWeaponsRequirements() const {
    return SumOf(Mastery, &HuntingMastery::ReduceHuntingWeaponsRequirements);
  }

  void Describe(Fields& f) override;
};
