// Cold calculation: the strategos has his next order ready, so skills recharge faster.
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/stat_power.hpp"

class UM_Strategos_ColdCalculation : public StatPower {
 public:
  UM_Strategos_ColdCalculation()
      : StatPower({.Field = "cooldownReduction", .Value = 0.2f, .TooltipKey = "strategos-cold-calculation"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<SkillCooldownModification>(Modification::Percent(-Value()));
  }
};
REGISTER_TYPE(UM_Strategos_ColdCalculation);
