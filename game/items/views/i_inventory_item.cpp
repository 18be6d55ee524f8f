/*
 * Answers general questions about any item view from the few things a view supplies itself: its
 * subject, modifiers, tags and corruption. CustomData is a variant, and Definition, Inner and
 * Currency each pick out the kind they understand and otherwise return nothing. Category and style
 * build on those three. The modifier methods all go through ForEachModifier, and the tag methods
 * through StringTags.
 */
#include "game/items/views/i_inventory_item.hpp"

#include "engine/core/enum_names.hpp"
#include "game/items/definitions/currency_as_item_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/modifiers/level_up_modifier_base.hpp"
#include "game/services/facade.hpp"

Task<Ptr<Sprite>> IInventoryItem::NoIcon() { co_return nullptr; }

Ref<ItemData> IInventoryItem::Definition() const {
  // The local keeps the variant alive while get_if points into it.
  const Subject subject = CustomData();
  auto* definition = std::get_if<Ref<ItemData>>(&subject);
  return definition ? *definition : nullptr;
}

Ref<IInventoryItem> IInventoryItem::Inner() const {
  const Subject subject = CustomData();
  auto* inner = std::get_if<Ref<IInventoryItem>>(&subject);
  // A view may name itself as its subject, as the free points do; without this test, following
  // Inner would never end.
  return inner && inner->Get() != this ? *inner : nullptr;
}

std::optional<CurrencyType> IInventoryItem::Currency() const {
  const Subject subject = CustomData();
  if (auto* account = std::get_if<Ref<CurrencyAccount>>(&subject)) return (*account)->CurrencyType;
  if (auto* amount = std::get_if<CurrencyAmount>(&subject)) return amount->Currency;
  // Last comes an item whose definition itself stands for a currency.
  if (auto definition = Data<CurrencyAsItemData>()) return definition->CurrencyType();
  return {};
}

ItemCategory IInventoryItem::ItemCategory() const {
  if (auto definition = Definition()) return definition->ItemCategory();
  const auto inner = Inner();
  return inner ? inner->ItemCategory() : ItemCategory::None;
}

bool IInventoryItem::IsCorrupted() const {
  const auto corruption = Corruption();
  // Only full corruption counts: 0.99 is not enough.
  return corruption && corruption->Value() >= 1;
}

Ref<ItemStyle> IInventoryItem::ItemStyle() const {
  constexpr int PositivesOfRare = 3;
  // The order is the rule: a wrapped item decides first, then the view's override, then the
  // definition's, and modifiers matter only if none of these gave a style.
  if (auto inner = Inner()) return inner->ItemStyle();
  if (auto style = ItemStyleOverride()) return style;
  if (auto definition = Definition(); definition && definition->StyleOverride()) return definition->StyleOverride();

  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  if (!Modifiers()) return Currency() ? styles.Currency() : styles.Normal();
  // Level-up modifiers are left out, so they have no influence on the style.
  const auto [positive, negative] = CountRatedModifiers(true);
  if (positive <= negative) return styles.Normal();
  // 3 positive against 1 negative is Rare and 2 against 1 is Magic, while 3 against 3 has already
  // returned Normal.
  return positive >= PositivesOfRare ? styles.Rare() : styles.Magic();
}

// Judges the definition alone, by style or by 5 stars. An item that ItemStyle shows as Rare for
// its modifiers may therefore return false here, and so does a view without a definition.
bool IInventoryItem::IsRareItem() const {
  constexpr int StarsOfRare = 5;
  const auto definition = Definition();
  if (!definition) return false;
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  for (auto style : {styles.Legendary(), styles.Mythic(), styles.Unique(), styles.Quest(), styles.Relic()})
    if (definition->StyleOverride() == style) return true;
  return definition->Stars() >= StarsOfRare;
}

// Entries whose key is not a guid, or whose modifier is not found, are skipped silently, so fewer
// visits than entries are possible.
void IInventoryItem::ForEachModifier(FunctionRef<void(ItemModifierBase&)> visit) const {
  const auto modifiers = Modifiers();
  if (!modifiers) return;
  for (auto& entry : modifiers->Items())
    if (const auto guid = Guid::Parse(entry.Key()))
      if (const auto modifier = Facade::Modifiers.Find(*guid)) visit(*modifier);
}

IInventoryItem::RatedCounts IInventoryItem::CountRatedModifiers(bool excludeLevelUp) const {
  RatedCounts counts;
  ForEachModifier([&](ItemModifierBase& modifier) {
    if (excludeLevelUp && As<LevelUpModifierBase>(&modifier)) return;
    // Each comparison adds 1 or 0; a modifier with another rating raises neither count.
    counts.Positive += modifier.Rating() == ModifierRating::Positive;
    counts.Negative += modifier.Rating() == ModifierRating::Negative;
  });
  return counts;
}

// Together with LevelUpModifiersData this splits the found modifiers into two lists without
// overlap.
std::vector<Ref<ItemModifierBase>> IInventoryItem::ModifiersData() const {
  std::vector<Ref<ItemModifierBase>> all;
  ForEachModifier([&](ItemModifierBase& modifier) {
    if (!As<LevelUpModifierBase>(&modifier)) all.push_back(&modifier);
  });
  return all;
}

std::vector<Ref<LevelUpModifierBase>> IInventoryItem::LevelUpModifiersData() const {
  std::vector<Ref<LevelUpModifierBase>> all;
  ForEachModifier([&](ItemModifierBase& modifier) {
    if (auto* byLevel = As<LevelUpModifierBase>(&modifier)) all.push_back(byLevel);
  });
  return all;
}

IInventoryItem::Property<std::string> IInventoryItem::TryGetTag(InventoryItemTags tag) const {
  const auto tags = StringTags();
  // Looks the tag up without creating it and returns null if the item has no tags at all.
  return tags ? tags->TryGetItem(EnumName(tag)) : nullptr;
}

IInventoryItem::Property<std::string> IInventoryItem::SetTag(InventoryItemTags tag, std::string value) {
  const auto tags = StringTags();
  if (!tags) return nullptr;
  // Unlike TryGetTag, this creates a missing tag. The enum's name is the key, so all tag methods
  // must build it the same way.
  auto& property = (*tags)[EnumName(tag)];
  property = std::move(value);
  return &property;
}

bool IInventoryItem::RemoveTag(InventoryItemTags tag) {
  const auto tags = StringTags();
  return tags && tags->Remove(EnumName(tag));
}

int IInventoryItem::RemoveTags(std::span<const InventoryItemTags> tags) {
  int removed = 0;
  // Counts only tags that were there: asking for three when two are set returns 2.
  for (auto tag : tags) removed += RemoveTag(tag);
  return removed;
}
