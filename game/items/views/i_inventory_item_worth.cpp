// What an item is worth: to a merchant, and as a material for enhancing another item.
#include <algorithm>

#include "game/items/definitions/item_style.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr int PerStar = 100, PerPositive = 200, PerNegative = 300, Least = 50;

int PlainWorth(const IInventoryItem& item, const ItemData& definition) {
  const auto [positive, negative] = item.CountRatedModifiers(false);
  return definition.Stars() * PerStar + positive * PerPositive - negative * PerNegative;
}

int WithStyle(int worth, const ItemData& definition) {
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  const auto style = definition.StyleOverride();
  if (style == styles.Unique()) return worth * 5 + 5000;
  if (style == styles.Mythic()) return worth * 8 + 10000;
  if (style == styles.Legendary()) return worth * 10 + 15000;
  return worth;
}

int HalfOfExperience(const IInventoryItem& item) {
  const auto level = item.ExperienceLevel();
  return level ? level->Experience / 2 : 0;
}
}  // namespace

int IInventoryItem::ExperienceAsEnhanceResource() const {
  const auto definition = Definition();
  if (!definition) return 0;
  if (const auto each = definition->FixedEnhanceExperience()) {
    const auto selected = SelectedCount();
    return selected && selected->HasValue() ? *each * selected->Value() : *each;
  }
  return WithStyle(std::max(PlainWorth(*this, *definition), Least), *definition) + HalfOfExperience(*this);
}

int IInventoryItem::BasePriceToSell() const {
  const auto definition = Definition();
  if (!definition) return 0;
  if (const auto price = definition->BaseSellPrice()) return *price;
  if (definition->StyleOverride() == Facade::ItemStylesCollection->Quest()) return 0;
  if (const auto price = definition->FixedSellPrice()) return *price;
  const int worth = WithStyle(PlainWorth(*this, *definition), *definition) + HalfOfExperience(*this);
  return std::max(worth / 2, Least) + definition->SellPriceBonus();
}
