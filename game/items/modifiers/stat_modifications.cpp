#include "game/items/modifiers/stat_modifications.hpp"

#include "game/items/definitions/item_data.hpp"

bool StaminaCostModification::AppliesTo(StaminaAction action, const ItemData* weapon) const {
  const bool isStepBackAsRoll = action == StaminaAction::StepBack && Action == StaminaAction::Roll;
  if (action != Action && !isStepBackAsRoll) return false;
  auto weaponIs = [&](ItemCategory category) { return weapon && weapon->ItemCategory().Is(category); };
  if (WeaponCategory && !weaponIs(*WeaponCategory)) return false;
  return !(ExcludedWeaponCategory && weaponIs(*ExcludedWeaponCategory));
}
