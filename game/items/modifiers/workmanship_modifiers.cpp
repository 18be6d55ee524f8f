#include "game/items/modifiers/workmanship_modifiers.hpp"

#include "engine/data/types.hpp"
#include "game/items/modifiers/damage_modifications.hpp"
#include "game/items/modifiers/stat_modifications.hpp"

REGISTER_TYPE(Mod_Sharpness);
REGISTER_TYPE(Mod_Weight);
REGISTER_TYPE(Mod_Durability);

namespace {
constexpr float DamagePerWeight = 0.2f;

template <const DamageType& Type> void AddDamage(ModificationList& list, Modification change) {
  list.Add<DamageModification>(change).DamageType = Type;
}

void AddWeight(ModificationList& list, Modification change) {
  list.Add<MassModification>(change);
  list.Add<StaminaPriceModification>(change);
  AddDamage<DamageType::Physical>(list, Modification::Percent(change.Value * DamagePerWeight));
}
}  // namespace

Mod_Sharpness::Mod_Sharpness()
    : Workmanship(
          {{"_sliceDamagePercentage", AddDamage<DamageType::Slash>, "damage-type-Slash", Formatting::Percent, 1},
           {"_pierceDamagePercentage", AddDamage<DamageType::Pierce>, "damage-type-Pierce", Formatting::Percent, 1}}) {}

Mod_Weight::Mod_Weight() : Workmanship({{"_weightPercentage", AddWeight, "", Formatting::Percent, 1}}) {}

Mod_Durability::Mod_Durability()
    : Workmanship({{"_durabilityPercentage", Add<DurabilityModification>, "Durability", Formatting::Percent, 1}}) {}
