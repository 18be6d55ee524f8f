// What seals ask of a piece and do to its modifiers. Those that levels have given are never meant.
#pragma once
#include <optional>
#include <vector>

#include "engine/core/random.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"

class ItemRarity;
class ItemStyle;

namespace SealOperations {
using ModifierList = std::vector<Ref<ItemModifierBase>>;

Ref<ItemRarity> RarityOf(const IInventoryItem& item);  // none unless it is equipment
bool IsApplicableToStyle(const IInventoryItem& item, Ref<ItemStyle> style);
bool HasFixedStyle(const IInventoryItem& item);  // unique, say, whatever its modifiers are
bool HasModifiers(const IInventoryItem& item);   // good or bad ones
bool IsRerollableFixedStyle(const IInventoryItem& item);

ModifierList Unlocked(const IInventoryItem& item);  // none unless it is equipment
ModifierList Rated(ModifierList modifiers, ModifierRating rating);
std::vector<Guid> GetOccupiedModifierGuids(const IInventoryItem& item);

// What the pool of the item's rarity can't give is left undone.
void AddModifiersCount(IInventoryItem& item, int count, std::optional<ModifierRating> forced,
                       std::optional<ModifierRating> excluded, RandomStream& rnd);
void AddModifiersToMakeItemOfStyle(IInventoryItem& item, Ref<ItemStyle> style, RandomStream& rnd);  // magic or rare
void RerollModifiersAndKeepCount(IInventoryItem& item, RandomStream& rnd);  // each unlocked one, for a good one
void RerollValues(IInventoryItem& item, RandomStream& rnd, const Curve* remap = nullptr);  // of the unlocked ones
void Remove(IInventoryItem& item, const ModifierList& modifiers);
void RemoveOneOf(IInventoryItem& item, const ModifierList& candidates, RandomStream& rnd);
}  // namespace SealOperations
