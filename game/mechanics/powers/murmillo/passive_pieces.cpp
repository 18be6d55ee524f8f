// Powers of the murmillo's kit that only lower stamina prices, or give the hero more stamina.
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/stat_power.hpp"

class UM_Murmillo_ArenaBreath : public StatPower {
 public:
  UM_Murmillo_ArenaBreath()
      : StatPower({.Field = "staminaRegen", .Value = 0.15f, .TooltipKey = "murmillo-arena-breath"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<StaminaRegenerationModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_Murmillo_ArenaBreath);

class UM_Murmillo_FightersLegs : public UniqueMechanic {
 public:
  float SprintCostReduction = 0.25f, RollCostReduction = 0.25f;

  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<StaminaCostModification>(Modification::Percent(-SprintCostReduction)).Action =
        StaminaAction::Sprint;
    modifications.Add<StaminaCostModification>(Modification::Percent(-RollCostReduction)).Action = StaminaAction::Roll;
  }
  std::vector<Name> LocalizationKeys() const override { return {"murmillo-fighters-legs"}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("murmillo-fighters-legs", Percent(SprintCostReduction), Percent(RollCostReduction))};
  }
  void Describe(Fields& f) override {
    f("sprintCostReduction", SprintCostReduction);
    f("rollCostReduction", RollCostReduction);
  }
};
REGISTER_TYPE(UM_Murmillo_FightersLegs);

class UM_Murmillo_SwordArm : public StatPower {
 public:
  UM_Murmillo_SwordArm()
      : StatPower({.Field = "attackCostReduction", .Value = 0.2f, .TooltipKey = "murmillo-sword-arm"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    auto& cost = modifications.Add<StaminaCostModification>(Modification::Percent(-Value()));
    cost.Action = StaminaAction::Attack;
    cost.WeaponCategory = ItemCategory::Sword;
    cost.ExcludedWeaponCategory = ItemCategory::Dagger;
  }
};
REGISTER_TYPE(UM_Murmillo_SwordArm);

class UM_Murmillo_WideBelt : public StatPower {
 public:
  UM_Murmillo_WideBelt() : StatPower({.Field = "maxStamina", .Value = 0.2f, .TooltipKey = "murmillo-wide-belt"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<TotalStaminaModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_Murmillo_WideBelt);
