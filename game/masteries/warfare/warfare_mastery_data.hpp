// The tree of strength and of the blade.
#pragma once
#include "game/masteries/warfare/warfare_nodes.hpp"

class WeaponData;

class WarfareMasteryData : public MasteryData {
 public:
  std::vector<Ptr<WarfareMastery>> Mastery;  // the roots
  Ptr<WarfareMastery_Parry> Parry;
  Ptr<WarfareMastery_FightersEye> FightersEye;
  Ptr<WarfareMastery_CloseQuarters> CloseQuarters;
  Ptr<WarfareMastery_TwinRhythm> TwinRhythm;
  Ptr<MasterySkillData> DualStance, BladeDance, ChargedSwing, DeadlyRiposte, LeapStrike;  // may be none: ask IsLearned

  MasteryTree Tree() const override { return MasteryTree::Warfare; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  int AddStrength() const { return SumOf(Mastery, &WarfareMastery::AddStrength); }
  float OneHandedStaminaPrice() const { return SumOf(Mastery, &WarfareMastery::OneHandedStaminaPrice); }
  static bool IsOneHandedMelee(const WeaponData* weapon);
  bool ReducesStaminaPriceOf(const WeaponData* weapon) const { return IsOneHandedMelee(weapon) && IsActive(); }
  float ParryWindow(bool isDual) const;  // seconds; 0 for a hero who can't parry

  void Describe(Fields& f) override;
};
