/*
 * Rolls modifiers onto new items, runs the steps that a definition sets for a fresh drop, and
 * binds and checks the definition's fields. The rarity supplies the modifiers, so without one an
 * item gets neither rolled nor base modifiers here. The drop steps leave their mark as a tag on
 * the item itself, since a definition is shared by the items of its kind.
 */
#include "game/items/definitions/item_data.hpp"

#include "engine/data/checker.hpp"
#include "engine/render/sprite.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/drops/drop_initializer.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(ItemData);

int ItemData::Stars() const { return _rarity ? _rarity->StarsCount() : 1; }
Task<Ptr<Sprite>> ItemData::LoadIcon() const { return _icon.LoadSafe(); }

bool ItemData::TryApplyModifiersTo(IInventoryItem& item, RandomStream* rnd,
                                   std::optional<ModifierRating> forceModifiersRating,
                                   std::optional<ModifierRating> forceExcludeModifiersRating, int minimumModsCount) {
  if (!_rarity) return false;
  // GetModifiers leaves out empty draws, so no slot here has a null Modifier.
  for (auto& slot : _rarity->GetModifiers(rnd, forceModifiersRating, forceExcludeModifiersRating, minimumModsCount))
    slot.Modifier->InitializeNewModifier(item, rnd, slot.RandomRemap);
  // May draw from the same stream as the rolled modifiers, so swapping the two steps could change
  // what a seed gives.
  InitializeBaseModifiers(item, rnd);
  return true;
}

void ItemData::InitializeDrop(IInventoryItem& randomizedItem) {
  // An item whose definition has no steps isn't tagged, so steps added to the definition later can
  // still run on it.
  if (!HasDropInitializers() || randomizedItem.HasTag(InventoryItemTags::DropInitialized)) return;
  randomizedItem.SetTag(InventoryItemTags::DropInitialized, "true");  // first, so that a failing step isn't run again
  // Entries are called without a test for null; Validate reports empty ones.
  for (auto& initializer : _dropInitializers) initializer->InitializeDrop(randomizedItem);
}

void ItemData::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("name", _name);
  f("preserveName", _preserveName);
  f("description", _description);
  f("usageHint", _usageHint);
  f("icon", _icon);
  f("sortingOrder", _sortingOrder);
  f("itemCategory", _itemCategory);
  f("rarity", _rarity);
  f("styleOverride", _styleOverride);
  f("baseSellPrice", _baseSellPrice);
  f("canDrop", _canDrop);
  f("minPlayerLevelToDrop", _minPlayerLevelToDrop);
  f("dropProbability", _dropProbability);
  f("dropPrefab", _dropPrefab);
  f("dropSfx", _dropSfx);
  f("dropInitializers", _dropInitializers);
}

void ItemData::Validate(Checker& check) const {
  check.Expect(_dropProbability >= 0, "has a dropProbability below 0");
  check.Expect(!_canDrop || _dropPrefab.IsSet(), "has canDrop but no dropPrefab");
  for (auto& initializer : _dropInitializers) check.Expect(bool(initializer), "has an empty one of dropInitializers");
}
