#include "game/economy/merchants/donate_panel_shop_data.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/merchants/merchant_data_sell.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/kit/text/countdown_text.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class MerchantStocks : public ItemTest {
 public:
  static Texts Wares(const MerchantData& merchant) {
    Texts wares;
    for (auto& offer : merchant.ItemsToSell())
      wares.push_back(fmt::format("{} {} x{}", offer->ModifiedName().Resolve(), offer->Price()->Amount,
                                  offer->AvailableCount().Value()));
    return wares;
  }
  static void PassHours(int hours) {
    As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += hours;
  }
};

TEST_F(MerchantStocks, AStockLastsForItsPeriod) {
  const auto smith = Load<MerchantData>("Merchant-Pyrrhos");
  const Texts first = Wares(*smith);
  const auto held = smith->ItemsToSell().front();
  HeroSave().Progress.Player.Level.Experience += 100'000;
  PassHours(1);
  EXPECT_EQ(Wares(*smith), first);

  held->Purchased(1);
  EXPECT_NE(Wares(*smith), first);
  PassHours(2);
  const Texts second = Wares(*smith);
  EXPECT_NE(second, first);
  EXPECT_FALSE(held->CanBuy(1)) << "a window may still show it";
  smith->ForceRefresh();
  EXPECT_NE(Wares(*smith), second);
}

TEST_F(MerchantStocks, WhatIsSoldOncePerHeroGoesWithTheNextStock) {
  const auto merchant = Define<MerchantData>("Peddler", R"({"guid": "7c3f4f0e-6e57-4b52-9a52-1d1ef3a9b6aa",
      "randomItemsCount": false, "itemsPerLevel": [{"itemsToSell": [
      {"guid": "b6f9d2b4-3f0a-4f5e-9c62-6d1b5f0a7e11", "item": "Item-Hide", "price": [9, "Gold"], "maxCount": 2}]}]})");
  EXPECT_EQ(Wares(*merchant), Texts{"Raw Hide 9 x2"});
  const MerchantItemToSell entry = merchant->ItemsToSell().front()->MerchantItemToSell();
  MerchantItemToSellAsInventoryItem once(entry, merchant->Guid(), true);
  once.Purchased(2);
  EXPECT_FALSE(once.CanBuy(1));
  EXPECT_FALSE(once.SoldOutBeforeLastRestock());
  merchant->ForceRefresh();
  EXPECT_TRUE(MerchantItemToSellAsInventoryItem(entry, merchant->Guid(), true).SoldOutBeforeLastRestock());
  EXPECT_EQ(Wares(*merchant), Texts{"Raw Hide 9 x2"});
}

TEST_F(MerchantStocks, EachTradePaysInFullForWhatItKnows) {
  struct Case {
    const char *Trade, *Item;
    int Quarters;  // of the full price; 0 if the merchant doesn't buy the item
  };
  for (const Case& c : {Case{"Blacksmith", "Item-Xiphos", 4},
                        {"Blacksmith", "Item-BoneStaff", 1},
                        {"Blacksmith", "Item-HuntingBow", 4},
                        {"WarriorEquipment", "Item-HuntingBow", 1},
                        {"HuntingEquipment", "Item-HuntingBow", 4},
                        {"HuntingEquipment", "Item-Xiphos", 1},
                        {"Mage", "Item-BoneStaff", 4},
                        {"Naukrat", "Item-CopperRing", 4},
                        {"Mage", "Item-Xiphos", 1},
                        {"TreasureSeeker", "Item-CopperRing", 4},
                        {"TreasureSeeker", "Item-LinenCuirass", 1},
                        {"Herbalist", "Item-HealPotion", 4},
                        {"Herbalist", "Item-SaffronDye", 4},
                        {"Herbalist", "Item-Xiphos", 0},
                        {"Phlion", "Item-RespecPotion", 4},
                        {"Phlion", "Item-CopperRing", 1},
                        {"Blacksmith", "Item-SaffronDye", 0}}) {
    const auto trade =
        TypeInfo::Find(fmt::format("MerchantDataSell_{}", c.Trade))->Asset->Make().As<MerchantDataSell>();
    const auto item = Make<ItemDataAsInventoryItem>(Item(c.Item));
    EXPECT_EQ(trade->FilterItems(*item), c.Quarters > 0) << c.Trade << ' ' << c.Item;
    if (c.Quarters > 0) EXPECT_EQ(trade->GetSellPriceFor(item), RoundToInt(item->BasePriceToSell() * c.Quarters / 4.));
  }
}

TEST_F(MerchantStocks, SomeOfTheShopPanelIsPaidWithAds) {
  const auto panel = Define<DonatePanelShopData>("Panel", R"({"guid": "0d9f7b51-2f6a-4c1a-8a27-6b1f0f3d8c11",
      "adItemsCount": 9, "items": [
      {"guid": "11111111-2f6a-4c1a-8a27-6b1f0f3d8c11", "item": "Item-SmallRelicChest", "price": [500, "Crystal"]},
      {"guid": "22222222-2f6a-4c1a-8a27-6b1f0f3d8c11", "item": "Item-LargeRelicChest", "price": [900, "Crystal"]},
      {"guid": "33333333-2f6a-4c1a-8a27-6b1f0f3d8c11", "item": "Item-Hide", "price": [60, "Crystal"], "maxCount": 4},
      {"guid": "44444444-2f6a-4c1a-8a27-6b1f0f3d8c11", "item": "Item-ScorpionSting", "price": [60, "Crystal"]},
      {"guid": "55555555-2f6a-4c1a-8a27-6b1f0f3d8c11", "item": "Item-Feather", "price": [60, "Gold"]}]})");
  const auto stock = panel->ItemsToSell();
  std::map<std::string, int> forAds;
  for (auto& offer : stock)
    if (offer->AdWatchesPrice) forAds[offer->Data()->AssetName()] = *offer->AdWatchesPrice;
  EXPECT_EQ(forAds, (std::map<std::string, int>{{"Item-SmallRelicChest", 5}, {"Item-Hide", 3}}));
  EXPECT_EQ(stock.size(), 7u);

  EXPECT_EQ(panel->AvailableAdCardsCount(), 2);
  stock.front()->Purchased(1);
  EXPECT_EQ(panel->AvailableAdCardsCount(), 1);
  for (auto& offer : panel->ItemsToSell()) EXPECT_EQ(offer->CanBuy(1), offer->Guid() != stock.front()->Guid());
}

TEST(ShortCountdown, ShowsItsTwoLargestUnits) {
  for (auto [left, text] : {std::pair{TimeSpan(2, 5, 59, 0), "2d:5h"},
                            {TimeSpan(1, 0, 0, 0), "1d:0h"},
                            {TimeSpan(1, 0, 0), "1h:0m"},
                            {TimeSpan(0, 59, 59), "59m:59s"},
                            {-TimeSpan(5, 0, 0), "0m:0s"}})
    EXPECT_EQ(ShortCountdownText(left), text);
}
}  // namespace
