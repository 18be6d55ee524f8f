// What good and bad work at the anvil leave on a piece. There is one, in Facade::CraftingModifiersProvider.
#pragma once
#include "engine/math/curve.hpp"
#include "game/items/modifiers/workmanship_modifiers.hpp"

class CraftingModifiersProvider : public Asset {
 public:
  static constexpr float PlainGrade = 0.25f;  // work that is no further from 0 leaves nothing

  // `grade` goes from -1 to 1. The further it is from 0, the more modifiers it gives, and the stronger ones.
  void ApplyGrade(IInventoryItem& craftedItem, float grade, RandomStream* rnd) const;

  // A random value between what the kind's two curves say at `t`.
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
