#include "game/mechanics/indicators/mechanic_icon.hpp"

#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"

MechanicIcon MechanicIcon::Of(const EquipmentSetData& set, FunctionRef<bool(const EquipmentData&)> isEquipped) {
  std::vector<Ptr<EquipmentData>> pieces;
  for (const auto& piece : set.Pieces())
    if (piece) AddUnique(pieces, piece);
  std::ranges::stable_partition(pieces, [&](const Ptr<EquipmentData>& piece) { return isEquipped(*piece); });

  Ref<const ItemData> helmet, shield;
  std::vector<Ref<const ItemData>> weapons;
  for (const auto& piece : pieces) {
    const ItemCategory category = piece->ItemCategory();
    if (category.Is(ItemCategory::Helmet) && !helmet) helmet = piece;
    if (category.Is(ItemCategory::Shield) && !shield) shield = piece;
    if (category.Is(ItemCategory::Weapon) && category.IsNot(ItemCategory::Shield)) weapons.push_back(piece);
  }
  if (helmet) return {helmet};
  if (weapons.size() >= 2) return {weapons[0], weapons[1], true};
  if (weapons.size() == 1 && shield) return {shield, weapons[0]};
  return {pieces.empty() ? Ref<const ItemData>() : Ref<const ItemData>(pieces.front())};
}
