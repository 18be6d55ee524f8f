// What seals check on a piece and do to its modifiers, except those that levels have added.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/random.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

class ItemRarity;
class ItemStyle;

namespace SealOperations {
using ModifierList = std::vector<Ref<ItemModifierBase>>;

Ref<ItemRarity> RarityOf(const IInventoryItem& item);  // null unless it is equipment with a rarity
bool IsApplicableToStyle(const IInventoryItem& item, Ref<ItemStyle> style);
bool HasFixedStyle(const IInventoryItem& item);  // a style such as "unique", which doesn't depend on the modifiers
bool HasModifiers(const IInventoryItem& item);   // good or bad ones
bool IsRerollableFixedStyle(const IInventoryItem& item);

ModifierList Unlocked(const IInventoryItem& item);  // empty unless it is equipment
ModifierList Rated(ModifierList modifiers, ModifierRating rating);
std::vector<Guid> GetOccupiedModifierGuids(const IInventoryItem& item);

// Adds fewer if the pool of the item's rarity can't give as many.
void AddModifiersCount(IInventoryItem& item, int count, std::optional<ModifierRating> forced,
                       std::optional<ModifierRating> excluded, RandomStream& rnd);
void AddModifiersToMakeItemOfStyle(IInventoryItem& item, Ref<ItemStyle> style, RandomStream& rnd);  // magic or rare
void RerollModifiersAndKeepCount(IInventoryItem& item, RandomStream& rnd);  // replaces each unlocked one by a good one
void RerollValues(IInventoryItem& item, RandomStream& rnd, const Curve* remap = nullptr);  // of the unlocked ones
void Remove(IInventoryItem& item, const ModifierList& modifiers);
void RemoveOneOf(IInventoryItem& item, const ModifierList& candidates, RandomStream& rnd);
}  // namespace SealOperations
