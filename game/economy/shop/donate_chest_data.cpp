/*
 * Rolls the contents of a chest and lists what else may be in it besides the gear. GenerateRewards
 * draws money and bonuses first, then the gear, then a scroll, all from one random stream. The
 * order of the draws is therefore part of the result: swapping two calls changes what a given seed
 * yields. GatherAvailableItems supplies the pool for the gear, while GatherAdditionalItems rolls
 * nothing and only reports categories with their chances. A new kind of bonus has to be added both
 * to the roll and to that list.
 */
#include "game/economy/shop/donate_chest_data.hpp"

#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/drops/item_drop_set.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/usable/money_bag.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/usable/teleportation_scroll.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"

REGISTER_TYPE(DonateChestData);

// The bounds repeat the least and the greatest base amount of GetGold and have to change with
// them. A scaler of 0.5 gives 5 to 150.
RangedFloat DonateChestData::GoldRange() const { return RangedFloat(10, 300) * _dropGoldScaler; }

// The scaler works twice, on the chances and on the amount. At 0.5 the first draw gives the large
// tier with a chance of 0.15. Otherwise a second, separate draw gives the middle tier with 0.3,
// which is about 0.255 of all rolls, and the rest fall to the small tier.
Reward DonateChestData::GetGold(RandomStream* rnd) const {
  constexpr float ChanceOfMuch = 0.3f, ChanceOfSome = 0.6f;
  auto between = [&](int least, int most) { return RandomExtensions::Range(rnd, least, most + 1); };
  int base = 0;
  if (RandomExtensions::Value(rnd) < _dropGoldScaler * ChanceOfMuch)
    base = between(100, 300);
  else if (RandomExtensions::Value(rnd) < _dropGoldScaler * ChanceOfSome)
    base = between(50, 100);
  else
    base = between(10, 50);
  // A base of 200 becomes 100 at a scaler of 0.5. At 0 nothing is left, and RollMoneyAndBonuses
  // then leaves the gold out.
  return CurrencyAmount{CurrencyType::Gold, base} * _dropGoldScaler;
}

Reward DonateChestData::GetCrystals(RandomStream* rnd) const {
  return CurrencyAmount{CurrencyType::Crystal, _crystalsRange.GetRandomInt(rnd)};
}

DropSetting::Definitions DonateChestData::GatherAvailableItems(std::optional<int> playerLevel) const {
  auto items = BonusDrops::AllAt<ItemData>(playerLevel.value_or(_level));
  // These kinds are rolled on their own in RollMoneyAndBonuses. Left in the list, they could also
  // come in place of a piece of gear.
  std::erase_if(items, [](const Ptr<ItemData>& item) {
    return item.As<CraftingSchemaData>() || item.As<RepairHammerData>() || item.As<SealData>();
  });
  return items;
}

// The category of the first item stands for the whole list, and an empty list gets the general
// word for an item.
static LocString CategoryTitle(const DropSetting::Definitions& items) {
  return items.empty() ? LocString("ItemCategory", "item") : items.front()->ItemCategory().DisplayName();
}

// A vector of pointers to a derived type doesn't convert to a vector of base pointers, so each
// pointer is converted by itself.
template <class T> static DropSetting::Definitions Widened(const std::vector<Ptr<T>>& items) {
  return {items.begin(), items.end()};
}

// Seals, hammers and scrolls are gathered without regard to level, money bags and schemas at the
// chest's own level, which is also the level passed when those two are rolled.
std::vector<DonateChestData::CategoryDropChance> DonateChestData::GatherAdditionalItems() const {
  constexpr auto Chest = AdditionalDropType::Chest;
  const Ref<ItemStyle> normal = Facade::ItemStylesCollection->Normal();
  std::vector<CategoryDropChance> categories;
  auto add = [&](DropSetting::Definitions items, float chance, const LocString& title, Ref<ItemStyle> style) {
    // A category without a style of its own takes the background of the normal style, so the
    // colour is set even when its list is empty.
    categories.push_back({std::move(items), chance, title, (style ? style : normal)->BackgroundColor()});
  };
  auto styleOfFirst = [](const DropSetting::Definitions& items) {
    return items.empty() ? Ref<ItemStyle>() : items.front()->StyleOverride();
  };

  const auto seals = Widened(BonusDrops::All<SealData>());
  const auto sealStyle = styleOfFirst(seals);
  // Seals go by the name of their style if the first one overrides it, and otherwise by their
  // category like the rest.
  add(seals, SealData::GetDropChance(Chest), sealStyle ? sealStyle->StyleName() : CategoryTitle(seals), sealStyle);
  const auto bags = Widened(BonusDrops::AllAt<MoneyBag>(_level));
  add(bags, MoneyBag::GetDropChance(Chest), CategoryTitle(bags), styleOfFirst(bags));
  const auto hammers = Widened(BonusDrops::All<RepairHammerData>());
  add(hammers, RepairHammerData::GetDropChance(Chest), CategoryTitle(hammers), normal);
  const auto schemas = Widened(BonusDrops::AllAt<CraftingSchemaData>(_level));
  add(schemas, CraftingSchemaData::GetDropChance(Chest), CategoryTitle(schemas), normal);

  const auto scrolls = Widened(BonusDrops::All<TeleportationScroll>());
  // Only the first scroll is shown, under its own name. Unlike the other categories, this one is
  // left out when it has no items or no chance.
  if (!scrolls.empty() && _teleportationScrollChance > 0)
    add({scrolls.front()}, _teleportationScrollChance, scrolls.front()->Name(), styleOfFirst(scrolls));
  return categories;
}

DonateChestData::Rewards DonateChestData::RollMoneyAndBonuses(RandomStream* rnd) const {
  constexpr auto Chest = AdditionalDropType::Chest;
  Rewards rewards;
  auto addMoney = [&](const Reward& money) {
    // Amounts below one are dropped, so that the player isn't shown a reward of nothing.
    if (money.Currency->Amount >= 1) rewards.push_back(Make<RewardAsInventoryItem>(money));
  };
  auto addItem = [&](Ptr<ItemData> item) {
    // The TryDrop calls give null when nothing falls, and that adds no entry.
    if (item) rewards.push_back(Make<ItemDataAsInventoryItem>(item));
  };

  addMoney(GetGold(rnd));
  addMoney(GetCrystals(rnd));
  // Each attempt is a roll of its own, so three attempts can bring anything from no seal to three.
  for (int attempt = 0; attempt < _sealsDropAttempts; ++attempt) addItem(SealData::TryDrop(Chest, rnd));
  addItem(RepairHammerData::TryDrop(Chest, rnd));
  addItem(CraftingSchemaData::TryDrop(Chest, _level, rnd));
  for (auto& drop : _dropSets)
    if (drop) addItem(drop->TryDropFromChest(rnd));
  addItem(MoneyBag::TryDrop(Chest, _level, rnd));
  return rewards;
}

Task<DonateChestData::Rewards> DonateChestData::GenerateRewards(std::optional<int> playerLevel, Ptr<SharedRandom> rnd,
                                                                DropSetting::Styles alreadyDropped,
                                                                Ref<ItemStyle> guaranteedGear) const {
  // The level of the player isn't handed on here: money and bonuses follow the chest's own level,
  // and only the gear below looks at the player's.
  Rewards rewards = RollMoneyAndBonuses(rnd.Get());
  DropSetting::Request gear{.AvailableItems = GatherAvailableItems(playerLevel),
                            .Count = _itemsCountToDrop.GetRandomInt(rnd.Get()),
                            .UsePitySystem = true,
                            .AlreadyDropped = std::move(alreadyDropped),
                            .GuaranteedGear = guaranteedGear};
  const auto pieces = co_await _equipmentDropSetting->GenerateDrop(std::move(gear), rnd);
  rewards.insert(rewards.end(), pieces.begin(), pieces.end());
  // Rolled after the gear on purpose of the shared stream: an earlier draw here would shift every
  // draw that the gear makes.
  if (const auto scroll = TeleportationScroll::TryDrop(_teleportationScrollChance, rnd.Get()))
    rewards.push_back(Make<ItemDataAsInventoryItem>(scroll));
  co_return rewards;
}

void DonateChestData::Describe(Fields& f) {
  f("level", _level);
  f("equipmentDropSetting", _equipmentDropSetting, Fill::Required);
  f("itemsCountToDrop", _itemsCountToDrop);
  f("dropGoldScaler", _dropGoldScaler);
  f("crystalsRange", _crystalsRange);
  f("sealsDropAttempts", _sealsDropAttempts);
  f("dropSets", _dropSets);
  f("teleportationScrollChance", _teleportationScrollChance);
  f("price", _price);
  f("title", _title);
  f("uiChestPrefab", _uiChestPrefab);
  f("firstPurchaseGuarantee", _firstPurchaseGuarantee);
  f("onlyPurchasesOpenThisChest", _onlyPurchasesOpenThisChest);
}
