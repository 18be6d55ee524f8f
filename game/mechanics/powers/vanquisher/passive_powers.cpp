// What the vanquisher's complete armour gives its bearer at all times.
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/stat_power.hpp"

class UM_Vanquisher_ClearHead : public StatPower {
 public:
  UM_Vanquisher_ClearHead()
      : StatPower({.Field = "stunResist", .Value = 0.5f, .TooltipKey = "vanquisher-clear-head", .Format = "+0.#%"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<StunResistModification>(Modification::Plain(Value()));
  }
};
REGISTER_TYPE(UM_Vanquisher_ClearHead);

class UM_Vanquisher_March : public StatPower {
 public:
  UM_Vanquisher_March()
      : StatPower({.Field = "massSpeedPenaltyReduction", .Value = 0.5f, .TooltipKey = "vanquisher-march"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<MassSpeedPenaltyReductionModification>(Modification::Percent(Value()));
  }
};
REGISTER_TYPE(UM_Vanquisher_March);
