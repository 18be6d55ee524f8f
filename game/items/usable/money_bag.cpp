/*
 * Drops purses of gold and empties them: TryDrop rolls the chance for the drop's source, and only
 * a success goes on to Drop, which picks one of the bags offered for the level.
 */
#include "game/items/usable/money_bag.hpp"

REGISTER_TYPE(MoneyBag);

std::vector<Ptr<MoneyBag>> MoneyBag::GetAvailableItemsToDrop(std::optional<int> playerLevel) {
  return BonusDrops::AllAt<MoneyBag>(playerLevel);
}

Ptr<MoneyBag> MoneyBag::Drop(std::optional<int> playerLevel, RandomStream* rnd) {
  return RandomOrDefault(GetAvailableItemsToDrop(playerLevel), rnd);
}

Ptr<MoneyBag> MoneyBag::TryDrop(AdditionalDropType dropType, std::optional<int> playerLevel, RandomStream* rnd) {
  return ProbabilitiesUtils::DoExperiment(GetDropChance(dropType), rnd) ? Drop(playerLevel, rnd) : nullptr;
}

void MoneyBag::ConsumeInternal(int countToUse) {
  // All used bags are paid as one amount: 3 bags of 50 gold give a single entry of 150.
  Unpack({CurrencyAmount{CurrencyType::Gold, _goldAmount * countToUse}});
}

StatLines MoneyBag::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {MasterText("GoldBag purpose", _goldAmount)});
}

StatLines MoneyBag::GetSources() const { return {MasterText("Chests"), MasterText("Merchants")}; }

void MoneyBag::Describe(Fields& f) {
  ConsumableItem::Describe(f);
  f("goldAmount", _goldAmount);
}
