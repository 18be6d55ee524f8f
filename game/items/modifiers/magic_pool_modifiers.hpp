// Modifiers of mana and of the energy shield. Their percentages are shares that are added: 0 changes nothing.
#pragma once
#include "game/items/modifiers/rolled_stats.hpp"

struct Mod_Mana : RolledStats<4> {
  Mod_Mana();
};

// One roll may give values to only some of its three stats.
class Mod_EnergyShield : public RolledStats<3, UMod> {
 public:
  Mod_EnergyShield();
  void Describe(Fields& f) override;

 protected:
  void InitializeNewModifierInternal(IInventoryItem&, Modifier&, RandomStream*, const Curve*) const override;

 private:
  int _maxModsCount = 3;  // one to this many stats get a value
};
