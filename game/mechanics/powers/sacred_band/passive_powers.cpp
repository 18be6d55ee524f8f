// What the complete set of the sacred band gives its bearer at all times.
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/stat_power.hpp"

class UM_SacredBand_BlockStamina : public StatPower {
 public:
  UM_SacredBand_BlockStamina()
      : StatPower({.Field = "blockStaminaReduction", .Value = 0.25f, .TooltipKey = "sacredband-block-stamina"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<StaminaCostModification>(Modification::Percent(-Value())).Action = StaminaAction::Block;
  }
};
REGISTER_TYPE(UM_SacredBand_BlockStamina);

class UM_SacredBand_HealthRegen : public StatPower {
 public:
  UM_SacredBand_HealthRegen()
      : StatPower({.Field = "maxHealthRegenPerSecond",
                   .Value = 0.003f,
                   .TooltipKey = "sacredband-health-regen",
                   .Format = "0.##%"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<HealthRegenerationModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_SacredBand_HealthRegen);

class UM_SacredBand_HoplitesGrit : public StatPower {
 public:
  UM_SacredBand_HoplitesGrit()
      : StatPower({.Field = "equipLoadLimitsBonus",
                   .Value = 0.25f,
                   .TooltipKey = "sacredband-hoplites-grit",
                   .Format = "+0.#%"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<CarryLimitModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_SacredBand_HoplitesGrit);

class UM_SacredBand_MaxHealth : public StatPower {
 public:
  UM_SacredBand_MaxHealth()
      : StatPower(
            {.Field = "maxHealthBonus", .Value = 0.15f, .TooltipKey = "sacredband-max-health", .Format = "+0.#%"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<TotalHealthModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_SacredBand_MaxHealth);
