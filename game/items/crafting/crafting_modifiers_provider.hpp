// Gives a forged piece the modifiers that good or bad work earns. Use Facade::CraftingModifiersProvider.
#pragma once
#include "engine/math/curve.hpp"
#include "game/items/modifiers/workmanship_modifiers.hpp"

class CraftingModifiersProvider : public Asset {
 public:
  static constexpr float PlainGrade = 0.25f;  // grades no further from 0 than this give no modifier

  // `grade` goes from -1 to 1. The further it is from 0, the more modifiers the item gets, and the stronger they are.
  void ApplyGrade(IInventoryItem& craftedItem, float grade, RandomStream* rnd) const;

  // Return a random value between the two curves for perfect or for imperfect work, at `t`.
  float EvaluatePerfectCraftingGrade(float t, RandomStream* rnd) const;
  float EvaluateImperfectCraftingGrade(float t, RandomStream* rnd) const;

  void Describe(Fields& f) override;

 private:
  std::vector<const ICraftingBaseModifier*> Candidates(const IInventoryItem& item, bool isGood,
                                                       RandomStream* rnd) const;

  Curve _perfectCraftingGradeCurve, _perfectCraftingGradeCurve2;
  Curve _imperfectCraftingGradeCurve, _imperfectCraftingGradeCurve2;
  Ptr<Mod_Weight> _lightWeight, _heavyWeight;
  Ptr<Mod_Durability> _durabilityFragile, _durabilitySturdy;
  Ptr<Mod_Sharpness> _sharpnessDull, _sharpnessSharp;
};
