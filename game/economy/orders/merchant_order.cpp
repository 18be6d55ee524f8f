/*
 * Decides whether an item fulfils an order and what it earns. The constructor ties the order to
 * its slot in the save and fixes its quest key, so the board must have begun its day by then.
 * IsMatches goes through the conditions that are set, and an item made for this very order gets
 * past the one on level more easily. GetPrice turns the score of those same conditions into gold,
 * and for stackable items it depends on how many were already sold.
 */
#include "game/economy/orders/merchant_order.hpp"

#include <algorithm>
#include <cmath>

#include "game/combat/weapons/weapon_data.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

// Returns the key of the order's quest, which also marks the item that is hidden for the order. The day is part of it,
// so that an item kept from yesterday doesn't count as the one hidden for today's order in the same slot.
static std::string QuestKeyOf(const MerchantDataOrders& board, const std::string& slot) {
  // For slot 2 of a board on 4 March 2026, the new form is the board's guid followed by
  // "-2-20260304".
  const std::string key = board.Guid().ToString() + '-' + slot;
  const auto& accepted = Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests();
  const bool isOfOlderSave = accepted.TryGetItem(key);  // keys had no day there; the order keeps its key until it ends
  return isOfOlderSave ? key : fmt::format("{}-{}", key, board.Day());
}

// Cache and _questKey are made from OrderGuid, which works because the class declares it before
// them. Members are initialised in the order of their declaration.
MerchantOrder::MerchantOrder(MerchantDataOrders& board, int slot)
    : Board(&board),
      OrderGuid(std::to_string(slot)),
      Cache(&board.MerchantCache()[OrderGuid]),
      _questKey(QuestKeyOf(board, OrderGuid)) {}

std::string MerchantOrder::MerchantGuid() const { return Board->Guid().ToString(); }

std::optional<int> MerchantOrder::RemainingRequiredCount() const {
  if (!RequiredCount) return {};
  // Without a Cache, nothing counts as sold.
  return *RequiredCount - (Cache ? Cache->SoldCount.Value() : 0);
}

// Whether an item will do

bool MerchantOrder::IsMatches(IInventoryItem& item) const {
  const auto data = item.Data();
  // The order within each pair matters: the helpers dereference ItemData, MinimumLevel and
  // RarityStars without a check of their own.
  return data && (!ItemCategory || data->ItemCategory().Is(*ItemCategory)) && (!ItemData || IsWantedItem(*data)) &&
         (!MinimumLevel || HasWantedLevel(item)) && (!Style || item.ItemStyle() == Style) &&
         (!RarityStars || HasWantedStars(*data)) && (Damages.empty() || HasWantedDamages(item)) &&
         HasWantedModifiers(item);
}

bool MerchantOrder::IsWantedItem(const ::ItemData& item) const {
  if (item.Guid() == ItemData->Guid()) return true;
  // An order for a ring that stands for a random one accepts the rings of its list, too.
  const auto ring = ItemData.As<RingData>();
  return ring && ring->CanDropFromChest() && As<const RingData>(&item) &&
         std::ranges::any_of(ring->RandomDrop(), [&](auto& one) { return one->Guid() == item.Guid(); });
}

bool MerchantOrder::HasWantedLevel(const IInventoryItem& item) const {
  const auto experience = item.ExperienceLevel();
  if (experience && experience->Level() >= *MinimumLevel) return true;
  // The item hidden for this order passes by the level that it was generated with, even if its own
  // experience is lower or missing.
  return IsOwnGeneratedItem(item) && GeneratedItem->Level() && *GeneratedItem->Level() >= *MinimumLevel;
}

bool MerchantOrder::IsOwnGeneratedItem(const IInventoryItem& item) const {
  const auto data = item.Data();
  // The kind alone isn't enough: another copy of the same item lacks the tag with this order's
  // key.
  const auto quest = item.TryGetTag(InventoryItemTags::QuestGuid);
  return GeneratedItem && data && GeneratedItem->Item()->Guid() == data->Guid() && quest &&
         quest->Value() == QuestCombinedGuid();
}

bool MerchantOrder::HasWantedStars(const ::ItemData& item) const {
  return RarityStarsPlus ? item.Stars() >= *RarityStars : item.Stars() == *RarityStars;
}

bool MerchantOrder::HasWantedDamages(IInventoryItem& item) const {
  const auto weapon = item.Data<WeaponData>();
  if (!weapon) return false;
  // Uses the damage of this very item with its modifiers, not just that of its kind. Each wanted
  // type must be among it; other types do no harm.
  const auto dealt = weapon->CalculateModifiedDamage(&item);
  return std::ranges::all_of(Damages, [&](DamageType wanted) {
    return std::ranges::any_of(dealt, [&](const DamagePair& pair) { return pair.Type.Is(wanted); });
  });
}

bool MerchantOrder::HasWantedModifiers(const IInventoryItem& item) const {
  if (Modifiers.empty()) return true;
  const auto present = item.ModifiersData();
  return std::ranges::all_of(Modifiers, [&](const LocString& wanted) {
    // Compares the entries of the texts, so the language of the game plays no part.
    return std::ranges::any_of(present, [&](auto& modifier) { return modifier->NamePart().Entry == wanted.Entry; });
  });
}

// What the merchant pays

static int WorthOfStyle(Ref<ItemStyle> style) {
  if (!style) return 0;
  const ItemStylesCollection& styles = *Facade::ItemStylesCollection;
  if (style == styles.Unique()) return 1 + 5;
  if (style == styles.Mythic()) return 1 + 8;
  // Any other style is worth 1, simply for being asked for.
  return style == styles.Legendary() ? 1 + 15 : 1;
}

int MerchantOrder::GetScore() const {
  // Two stars or more (8), any item (1), a category (1) and level 2 (6) make 16, halved to 8
  // because more stars will do as well. Stars count by their cube, damages and modifiers by their
  // square, so each further one adds more than the last.
  const int stars = RarityStars.value_or(0), damages = int(Damages.size()), modifiers = int(Modifiers.size());
  const int score = stars * stars * stars + (ItemData ? 2 : 1) + (ItemCategory ? 1 : 0) + 3 * MinimumLevel.value_or(0) +
                    WorthOfStyle(Style) + 5 * damages * damages + 5 * modifiers * modifiers;
  return RarityStars && RarityStarsPlus ? score / 2 : score;
}

static int RoundedUp(int total) {
  if (total < 10) return total;
  // 7 stays 7, 42 becomes 50, 400 stays 400 and 430 becomes 500.
  const int step = total < 100 ? 10 : 100;
  return (total + step - 1) / step * step;
}

int MerchantOrder::GetPrice(Ref<IInventoryItem> item) const {
  // A score of 8 gives sqrt(16) * 1200 = 4800. With an AdditionalPrice of 400 the reward is 5200 /
  // 4 = 1300; an item that sells for 130 makes it 1430, rounded up to 1500.
  int value = OverridePrice.value_or(int(std::ceil(std::sqrt(2 * float(GetScore())) * 1200)));
  if (RequiredCount && *RequiredCount >= 1) {
    const auto selected = item ? item->SelectedCount() : nullptr;
    const int delivered = selected && *selected >= 1 ? selected->Value() : *RemainingRequiredCount();
    // Divides first, so that each piece has a whole price: 1000 for 3 pieces is 333 each, and 666
    // for two.
    value = value / *RequiredCount * delivered;
  }
  const int reward = RoundToInt(float(value + AdditionalPrice) / 4);
  return RoundedUp(reward + (item && !RequiredCount ? item->BasePriceToSell() : 0));
}
