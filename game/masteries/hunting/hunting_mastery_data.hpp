// The tree of bows and spears.
#pragma once
#include "game/masteries/hunting/hunting_skill_nodes.hpp"

class HuntingMasteryData : public MasteryData {
 public:
  std::vector<Ptr<HuntingMastery>> Mastery;  // the roots
  Ptr<HuntingMastery_MultiShot> BowDoubleShot, BowTripleShot, BowQuadroShot;
  Ptr<HuntingMastery_MultiShot> SpearDoubleShot, SpearTripleShot;
  Ptr<HuntingMastery_ShieldPierce> ShieldPierceBow, ShieldPierceSpear;
  Ptr<HuntingMastery_ArrowBarrage> Barrage;
  Ptr<HuntingMastery_SpearThrow> SpearThrow;
  Ptr<HuntingMastery_SpearThrowCapacity> SpearThrowCapacity;

  MasteryTree Tree() const override { return MasteryTree::Hunting; }
  // Only the first root counts, so learning another one doesn't make the tree active. The check
  // for an empty list must come first, as front() needs an element.
  bool IsActive() const override { return !Mastery.empty() && Mastery.front()->IsActive(); }

  float ReduceHuntingWeaponsRequirements() const {
    return SumOf(Mastery, &HuntingMastery::ReduceHuntingWeaponsRequirements);
  }
  // One throw is there from the start, so a missing or unlearned node gives 1, and a node with +2
  // gives 3.
  int FullSpearThrowCapacity() const { return 1 + (SpearThrowCapacity ? SpearThrowCapacity->AdditionalCapacity() : 0); }

  void Describe(Fields& f) override;
};
