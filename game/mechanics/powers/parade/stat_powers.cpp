// What the complete parade armour gives at all times: more resistance, more gold and longer rolls.
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/modifiers/stat_modifications.hpp"
#include "game/mechanics/stat_power.hpp"

class UM_Parade_LionGate : public StatPower {
 public:
  UM_Parade_LionGate() : StatPower({.Field = "resist", .Value = 0.15f, .TooltipKey = "parade-lion-gate"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    for (const DamageType type : {DamageType::Slash, DamageType::Pierce})
      modifications.Add<DamageTypeResistModification>(Modification::Plain(Value())).Type = type;
  }
};

class UM_Parade_VictorsLaurels : public StatPower {
 public:
  UM_Parade_VictorsLaurels()
      : StatPower({.Field = "goldFind", .Value = 0.25f, .TooltipKey = "parade-victors-laurels"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<GoldFindModification>(Modification::Percent(Value()));
  }
};

class UM_Parade_WingedSandals : public StatPower {
 public:
  UM_Parade_WingedSandals()
      : StatPower({.Field = "rollDistance", .Value = 0.3f, .TooltipKey = "parade-winged-sandals"}) {}
  void CollectModifications(Ref<IInventoryItem>, ModificationList& modifications) const override {
    modifications.Add<RollDistanceModification>(Modification::Percent(Value()));
  }
};

REGISTER_TYPE(UM_Parade_LionGate);
REGISTER_TYPE(UM_Parade_VictorsLaurels);
REGISTER_TYPE(UM_Parade_WingedSandals);
