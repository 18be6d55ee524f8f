// The tree of strength and of one-handed weapons.
#pragma once
#include "game/masteries/warfare/leap_strike_node.hpp"
#include "game/masteries/warfare/war_wind_node.hpp"
#include "game/masteries/warfare/warfare_nodes.hpp"

class WeaponData;

class WarfareMasteryData : public MasteryData {
 public:
  std::vector<Ptr<WarfareMastery>> Mastery;  // the roots
  Ptr<WarfareMastery_DualStance> DualStance;
  Ptr<WarfareMastery_ScissorStrike> ScissorStrike;
  Ptr<WarfareMastery_BladeDance> BladeDance;
  Ptr<WarfareMastery_LeapStrike> LeapStrike;
  Ptr<WarfareMastery_Parry> Parry;
  Ptr<WarfareMastery_DeadlyRiposte> DeadlyRiposte;
  Ptr<WarfareMastery_FightersEye> FightersEye;
  Ptr<WarfareMastery_CloseQuarters> CloseQuarters;
  Ptr<WarfareMastery_ChargedSwing> ChargedSwing;
  Ptr<WarfareMastery_TwinRhythm> TwinRhythm;
  Ptr<WarfareMastery_WarWind> WarWind;

  struct Learned {  // the nodes that decide whether an attack uses both weapons, and whether it can be charged
    bool DualStance = false, BladeDance = false, ChargedSwing = false;
    static Learned Now();  // by the selected hero
  };

  MasteryTree Tree() const override { return MasteryTree::Warfare; }
  bool IsActive() const override { return AnyLearned(Mastery); }

  int AddStrength() const { return SumOf(Mastery, &WarfareMastery::AddStrength); }
  float OneHandedStaminaPrice() const { return SumOf(Mastery, &WarfareMastery::OneHandedStaminaPrice); }
  static bool IsOneHandedMelee(const WeaponData* weapon);
  bool ReducesStaminaPriceOf(const WeaponData* weapon) const { return IsOneHandedMelee(weapon) && IsActive(); }
  float ParryWindow(bool isDual) const;  // seconds; 0 for a hero who can't parry

  void Describe(Fields& f) override;
};
