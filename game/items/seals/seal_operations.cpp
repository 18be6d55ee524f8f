/*
 * Checks and edits the modifiers of a piece. Adding and replacing start from RarityOf and do
 * nothing without a rarity, since its pool supplies the new modifiers. They are drawn one at a
 * time, and the guids in use are read again before each draw, so that it takes the previous one
 * into account. Unlocked and Rated return lists of their own, so callers can chain them and change
 * the item while they go through the result.
 */
#include "game/items/seals/seal_operations.hpp"

#include "game/core/random_picks.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/services/facade.hpp"

namespace SealOperations {
Ref<ItemRarity> RarityOf(const IInventoryItem& item) {
  const auto equipment = item.Data<EquipmentData>();
  return equipment ? equipment->Rarity() : nullptr;
}

bool IsApplicableToStyle(const IInventoryItem& item, Ref<ItemStyle> style) {
  // A null style has to fail first, or it would match an item that has no style either.
  return style && item.ItemStyle() == style && RarityOf(item) && item.Modifiers();
}

bool HasFixedStyle(const IInventoryItem& item) {
  return item.ItemStyleOverride() || (item.Data() && item.Data()->StyleOverride());
}

bool HasModifiers(const IInventoryItem& item) {
  return item.PositiveModifiersCount() > 0 || item.NegativeModifiersCount() > 0;
}

bool IsRerollableFixedStyle(const IInventoryItem& item) {
  return HasFixedStyle(item) && RarityOf(item) && HasModifiers(item);
}

ModifierList Unlocked(const IInventoryItem& item) {
  if (!item.Data<EquipmentData>()) return {};
  ModifierList unlocked = item.ModifiersData();
  // The lock belongs to the item's own entry, not to the shared definition of the modifier, so it
  // is looked up by guid.
  std::erase_if(unlocked, [&](auto modifier) { return (*item.Modifiers())[modifier->Guid()].IsLocked.Value(); });
  return unlocked;
}

ModifierList Rated(ModifierList modifiers, ModifierRating rating) {
  std::erase_if(modifiers, [&](auto modifier) { return modifier->Rating() != rating; });
  return modifiers;
}

std::vector<Guid> GetOccupiedModifierGuids(const IInventoryItem& item) {
  std::vector<Guid> occupied;
  if (const auto modifiers = item.Modifiers())
    for (auto& entry : modifiers->Items())
      if (const auto guid = Guid::Parse(entry.Key())) occupied.push_back(*guid);
  return occupied;
}

void AddModifiersCount(IInventoryItem& item, int count, std::optional<ModifierRating> forced,
                       std::optional<ModifierRating> excluded, RandomStream& rnd) {
  const auto rarity = RarityOf(item);
  // A null rarity, or a count of zero or less, ends the loop before the first draw.
  for (int added = 0; rarity && added < count; ++added) {
    const auto slot = rarity->GetModifier(&rnd, forced, excluded, true, GetOccupiedModifierGuids(item));
    if (slot.Modifier) slot.Modifier->InitializeNewModifier(item, &rnd, slot.RandomRemap);
  }
}

void AddModifiersToMakeItemOfStyle(IInventoryItem& item, Ref<ItemStyle> style, RandomStream& rnd) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  if (style != styles.Magic() && style != styles.Rare()) return;
  const int lead = style == styles.Magic() ? 1 : 3;  // how many more good than bad modifiers it is to have
  // For a rare piece with 2 good and 1 bad modifier this is 1 + 3 - 2 = 2, which leads to 4 good
  // and 1 bad. If the lead is already large enough, the result is zero or negative and nothing is
  // added.
  const int lacking = item.NegativeModifiersCount() + lead - item.PositiveModifiersCount();
  AddModifiersCount(item, lacking, ModifierRating::Positive, {}, rnd);
}

void RerollModifiersAndKeepCount(IInventoryItem& item, RandomStream& rnd) {
  const auto rarity = RarityOf(item);
  if (!rarity) return;
  for (auto old : Unlocked(item)) {
    // Drawn while the old modifier is still on the piece, so its guid is among the occupied ones.
    const auto slot = rarity->GetModifier(&rnd, ModifierRating::Positive, {}, true, GetOccupiedModifierGuids(item));
    // The old modifier is removed only once a replacement is found; otherwise the piece would end
    // up with fewer.
    if (!slot.Modifier) continue;
    Remove(item, {old});
    slot.Modifier->InitializeNewModifier(item, &rnd, slot.RandomRemap);
  }
}

void RerollValues(IInventoryItem& item, RandomStream& rnd, const Curve* remap) {
  for (auto modifier : Unlocked(item)) modifier->InitializeNewModifier(item, &rnd, remap);
}

void Remove(IInventoryItem& item, const ModifierList& modifiers) {
  // The item must have modifiers unless the list is empty, because the pointer is used without a
  // test.
  for (auto modifier : modifiers) item.Modifiers()->Remove(modifier->Guid().ToString());
}

void RemoveOneOf(IInventoryItem& item, const ModifierList& candidates, RandomStream& rnd) {
  if (!candidates.empty()) Remove(item, {RandomItem(candidates, &rnd)});
}
}  // namespace SealOperations
