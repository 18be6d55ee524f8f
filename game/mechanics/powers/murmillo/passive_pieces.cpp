// Pieces of the murmillo's kit that only make his efforts cheaper, or his breath longer.
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/unique_mechanic.hpp"

class UM_Murmillo_ArenaBreath : public UniqueMechanic {
 public:
  float StaminaRegen = 0.15f;

  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<StaminaRegenerationModification>(Modification::Percent(StaminaRegen));
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("murmillo-arena-breath", Percent(StaminaRegen))};
  }
  void Describe(Fields& f) override { f("staminaRegen", StaminaRegen); }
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
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("murmillo-fighters-legs", Percent(SprintCostReduction), Percent(RollCostReduction))};
  }
  void Describe(Fields& f) override {
    f("sprintCostReduction", SprintCostReduction);
    f("rollCostReduction", RollCostReduction);
  }
};
REGISTER_TYPE(UM_Murmillo_FightersLegs);

class UM_Murmillo_SwordArm : public UniqueMechanic {
 public:
  float AttackCostReduction = 0.2f;

  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    auto& cost = modifications.Add<StaminaCostModification>(Modification::Percent(-AttackCostReduction));
    cost.Action = StaminaAction::Attack;
    cost.WeaponCategory = ItemCategory::Sword;
    cost.ExcludedWeaponCategory = ItemCategory::Dagger;
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("murmillo-sword-arm", Percent(AttackCostReduction))};
  }
  void Describe(Fields& f) override { f("attackCostReduction", AttackCostReduction); }
};
REGISTER_TYPE(UM_Murmillo_SwordArm);

class UM_Murmillo_WideBelt : public UniqueMechanic {
 public:
  float MaxStamina = 0.2f;

  bool CanStackThisEffects() const override { return true; }
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<TotalStaminaModification>(Modification::Percent(MaxStamina));
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("murmillo-wide-belt", Percent(MaxStamina))};
  }
  void Describe(Fields& f) override { f("maxStamina", MaxStamina); }
};
REGISTER_TYPE(UM_Murmillo_WideBelt);
