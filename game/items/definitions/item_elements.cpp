/*
 * Gathers element types from the base values of a weapon or armour, then from its unique
 * mechanics, and last from the modifications that its modifiers yield. Anything that isn't
 * equipment leaves the list as it was.
 */
#include "game/items/definitions/item_elements.hpp"

#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"

void ItemElements::CollectElements(Ref<IInventoryItem> item, std::vector<DamageType>& elements) {
  const auto data = item ? item->Data<EquipmentData>() : nullptr;
  if (!data) return;
  auto add = [&](const DamagePair& pair) {
    // A value of 0.5 is left out and 1 is kept; physical pairs are left out at any value.
    if (pair.Value >= 1 && pair.Type.IsNot(DamageType::Physical)) elements.push_back(pair.Type);
  };

  if (auto weapon = data.As<WeaponData>()) {
    std::ranges::for_each(weapon->BaseDamage(), add);
    std::ranges::for_each(weapon->BaseArmour(), add);
  }
  if (auto armour = data.As<ArmourData>()) std::ranges::for_each(armour->BaseArmour(), add);
  for (auto& mechanic : data->UniqueMechanics()) mechanic->CollectElements(elements);
  if (!item->Modifiers()) return;

  const ModificationList modifications = data->CollectModifications(item);
  for (auto& one : modifications.Of()) {
    if (auto* damage = As<const AdditionalDamageModification>(&one)) add(damage->DamagePair);
    if (auto* armour = As<const AdditionalArmourModification>(&one)) add(armour->DamagePair);
    // Resistances bypass `add`: any value above 0 counts, even 0.1, which `add` would drop.
    if (auto* resist = As<const ResistModificationBase>(&one); resist && one.Modification.Value > 0)
      elements.push_back(resist->DamageType());
  }
}
