#include "engine/platform/files.hpp"
#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/orders/merchant_order.hpp"
#include "game/economy/orders/order_deals.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/definitions/stackable_item.hpp"
#include "game/items/inventory/errand_mark.hpp"
#include "game/items/inventory/item_source.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class MerchantOrders : public ItemTest {
 public:
  using Orders = MerchantDataOrders::Orders;
  Ptr<MerchantDataOrders> Board;

  void SetUp() override {
    ItemTest::SetUp();
    Board = Load<MerchantDataOrders>("MerchantOrders-Akmon");
  }

  Orders Gather() { return Finish(Board->GatherOrders()); }
  static Texts Wants(const Orders& orders) {
    Texts wants;
    for (auto& order : orders)
      wants.push_back(fmt::format("{} {} {} {}", order->ItemData ? order->ItemData->AssetName() : "",
                                  order->ItemCategory.value_or(ItemCategory::None).Guid(), order->GetScore(),
                                  order->GetPrice(nullptr)));
    return wants;
  }
  static auto Hidden(const Orders& orders) { return std::ranges::count_if(orders, &MerchantOrder::CanAccept, ByRef); }
  static constexpr auto ByRef = [](auto& order) -> auto& { return *order; };
};

TEST_F(MerchantOrders, AreTheSameAllDayButForWhatIsRerolled) {
  const Orders first = Gather();
  EXPECT_EQ(first.size(), 9u);
  EXPECT_EQ(Hidden(first), 2);
  const Task<Orders> one = Board->GatherOrders(), other = Board->GatherOrders();
  EXPECT_EQ(Finish(one), Finish(other)) << "who asks meanwhile gets the same list";

  first[4]->Cache->IsAccepted = true;
  EXPECT_FALSE(Board->CanReroll(*first[4]));
  Board->RerollSlot(*first[3]);
  EXPECT_FALSE(Board->CanReroll(*first[3]));
  Texts before = Wants(first), after = Wants(Gather());
  EXPECT_NE(after[3], before[3]);
  after[3] = before[3];
  EXPECT_EQ(after, before);

  Board->ForceRefresh();
  const Texts refreshed = Wants(Gather());
  EXPECT_EQ(refreshed[4], before[4]) << "an accepted one stays";
  EXPECT_NE(refreshed, before);

  As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += 24;
  EXPECT_LT(Board->TimeUntilUpdate(), TimeSpan());
  const Orders next = Gather();
  EXPECT_NE(Wants(next), refreshed);
  EXPECT_FALSE(next[4]->IsAccepted());
  EXPECT_TRUE(first[4]->IsCompleted()) << "a window may still show yesterday's";
}

TEST_F(MerchantOrders, TakeWhatMeetsAllConditions) {
  struct Case {
    const char* Name;
    void (*Ask)(MerchantOrder&);
    bool Fits;
  };
  const auto sword = Own(Item("Item-Xiphos"));
  AddModifier(*sword, "Mod-Keen");
  for (const Case& c :
       {Case{"anything", [](MerchantOrder&) {}, true},
        {"its kind", [](MerchantOrder& o) { o.ItemCategory = ItemCategory::Sword; }, true},
        {"another kind", [](MerchantOrder& o) { o.ItemCategory = ItemCategory::Axe; }, false},
        {"that very sword", [](MerchantOrder& o) { o.ItemData = Item("Item-Xiphos"); }, true},
        {"another sword", [](MerchantOrder& o) { o.ItemData = Item("Item-SatyrBlade"); }, false},
        {"its level", [](MerchantOrder& o) { o.MinimumLevel = 1; }, true},
        {"a higher level", [](MerchantOrder& o) { o.MinimumLevel = 2; }, false},
        {"more stars", [](MerchantOrder& o) { o.RarityStars = Item("Item-Xiphos")->Stars() + 1; }, false},
        {"fewer stars", [](MerchantOrder& o) { o.RarityStars = Item("Item-Xiphos")->Stars() - 1; }, false},
        {"fewer or more",
         [](MerchantOrder& o) {
           o.RarityStars = 0;
           o.RarityStarsPlus = true;
         },
         true},
        {"its tier", [](MerchantOrder& o) { o.Style = Facade::ItemStylesCollection->Magic(); }, true},
        {"another tier", [](MerchantOrder& o) { o.Style = Facade::ItemStylesCollection->Unique(); }, false},
        {"physical damage", [](MerchantOrder& o) { o.Damages = {DamageType::Physical}; }, true},
        {"fire",
         [](MerchantOrder& o) {
           o.Damages = {DamageType::Physical, DamageType::Fire};
         },
         false},
        {"its modifier", [](MerchantOrder& o) { o.Modifiers = {Load<ItemModifierBase>("Mod-Keen")->NamePart()}; },
         true},
        {"another one", [](MerchantOrder& o) { o.Modifiers = {LocString("Master", "nothing")}; }, false}}) {
    const auto order = Make<MerchantOrder>(*Board, 0);
    c.Ask(*order);
    EXPECT_EQ(order->IsMatches(*sword), c.Fits) << c.Name;
  }
}

TEST_F(MerchantOrders, PayByHowHardTheyAre) {
  const auto order = Make<MerchantOrder>(*Board, 0);
  EXPECT_EQ(order->GetPrice(nullptr), 500) << "the root of 2 x 1200 / 4 = 424.3, and whole hundreds";
  order->MinimumLevel = 3;
  EXPECT_EQ(order->GetScore(), 10);
  EXPECT_EQ(order->GetPrice(nullptr), 1400);
  order->RarityStars = 3;
  order->RarityStarsPlus = true;
  EXPECT_EQ(order->GetScore(), (27 + 10) / 2);

  const auto herbs = Make<MerchantOrder>(*Board, 1);
  herbs->RequiredCount = 20;
  herbs->OverridePrice = 160;
  EXPECT_EQ(herbs->GetPrice(nullptr), 40);
  herbs->Cache->SoldCount = 15;
  EXPECT_EQ(herbs->GetPrice(nullptr), 10);
}

// Where there is room for one chest only, the second would never be found.
TEST_F(MerchantOrders, OfOneMerchantLeadToDifferentPlaces) {
  Board = Load<MerchantDataOrders>("MerchantOrders-Deimachos");
  Gather();
  for (int slot = 0; slot < 5; ++slot) {
    const auto order = Make<MerchantOrder>(*Board, slot);
    order->GeneratedItem = Make<ItemDataAsInventoryItem>(Item("Item-Xiphos"));
    OrderDeals::Accept(*order);
  }
  std::set<std::string> places;
  for (auto& quest : HeroSave().Progress.MerchantOrdersQuests().Items())
    places.insert(quest.MerchantOrderCache.OrderLocationOnMap());
  EXPECT_EQ(places.size(), Board->OrderLocationsOnMap().size());
}

// A window that is open at midnight shows the old orders for a moment longer.
TEST_F(MerchantOrders, EndWithTheirDay) {
  Gather();
  const auto sword = Own(Item("Item-Xiphos"));
  const auto accepted = Make<MerchantOrder>(*Board, 0), late = Make<MerchantOrder>(*Board, 1);
  for (auto& order : {accepted, late}) order->GeneratedItem = Make<ItemDataAsInventoryItem>(Item("Item-Xiphos"));
  OrderDeals::Accept(*accepted);

  As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += 24;
  OrderDeals::Accept(*late);
  EXPECT_FALSE(late->IsAccepted());
  EXPECT_FALSE(OrderDeals::Deliver(*accepted, *sword));
  EXPECT_EQ(HeroSave().Progress.MerchantOrdersQuests().Count(), 0);
}

// The player may pick one sword for two orders, but only one order is paid.
TEST_F(MerchantOrders, PayOnceForEachThing) {
  Gather();
  const auto sword = Own(Item("Item-Xiphos"));
  Own(Item("Item-Xiphos"));
  const auto first = Make<MerchantOrder>(*Board, 0), second = Make<MerchantOrder>(*Board, 1);
  EXPECT_TRUE(OrderDeals::Deliver(*first, *sword));
  EXPECT_TRUE(first->IsCompleted());
  EXPECT_FALSE(OrderDeals::Deliver(*second, *sword));
  EXPECT_FALSE(second->IsCompleted());
  EXPECT_EQ(Bag().Equipment.Count(), 1);
}

// Otherwise the boards would turn gold into more gold.
TEST_F(MerchantOrders, TakeNothingThatWasBoughtAnywhere) {
  Gather();
  const auto order = Make<MerchantOrder>(*Board, 0);
  const auto bought = Own(Item("Item-Xiphos"));
  bought->SetTag(InventoryItemTags::MerchantGuid, Load<MerchantData>("Merchant-Phlion")->Guid().ToString());
  const auto ofChest = Own(Item("Item-Xiphos"));
  ofChest->SetTag(InventoryItemTags::Source, std::string(ItemSource::ShopChest));
  for (auto& piece : {bought, ofChest}) EXPECT_FALSE(OrderDeals::Deliver(*order, *piece));
  EXPECT_TRUE(OrderDeals::Deliver(*order, *Own(Item("Item-Xiphos"))));
}

// Once the hero has fulfilled an errand, spare items that were marked for it lose their marks.
TEST_F(MerchantOrders, EndWithTheirMarksWhenFulfilledAsAllErrandsDo) {
  using enum InventoryItemTags;
  auto marked = [](std::string errand, bool isOrder) {
    const auto piece = Own(Item("Item-Xiphos"));
    piece->SetTag(QuestGuid, std::move(errand));
    if (isOrder) piece->SetTag(MerchantOrderGuid, "0");
    return piece;
  };
  Gather();
  const auto order = Make<MerchantOrder>(*Board, 0), lapsing = Make<MerchantOrder>(*Board, 1);
  for (auto& each : {order, lapsing}) {
    each->GeneratedItem = Make<ItemDataAsInventoryItem>(Item("Item-Xiphos"));
    OrderDeals::Accept(*each);
  }
  const auto spare = marked(order->QuestCombinedGuid(), true), late = marked(lapsing->QuestCombinedGuid(), true),
             forged = marked("ForgeBasicSchemas", false);
  const auto marks = [&] { return std::array{IsForErrand(*spare), IsForErrand(*late), IsForErrand(*forged)}; };

  EXPECT_EQ(marks(), (std::array{true, true, true}));
  EXPECT_TRUE(OrderDeals::Deliver(*order, *Own(Item("Item-Xiphos"))));
  EXPECT_EQ(marks(), (std::array{false, true, true}));
  MarkCompleted(HeroQuests().GorgonTail.ForgeBasicSchemas);
  EXPECT_EQ(marks(), (std::array{false, true, false}));
  As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += 24;
  Facade::QuestsManager->ClearCache();
  EXPECT_EQ(marks(), (std::array{false, true, false})) << "nobody got the one that he was late with";
  Gather();
  const auto next = Make<MerchantOrder>(*Board, 1);
  next->GeneratedItem = lapsing->GeneratedItem;
  OrderDeals::Accept(*next);
  EXPECT_FALSE(next->IsOwnGeneratedItem(*late));
  EXPECT_TRUE(OrderDeals::Deliver(*next, *Own(Item("Item-Xiphos"))));
  EXPECT_EQ(marks(), (std::array{false, true, false})) << "the next day's order in its place is another one";
}

// Older versions named an order's quest without its day.
TEST_F(MerchantOrders, OfAnOlderSaveGoOnUntilMidnight) {
  Gather();
  const std::string oldKey = Board->Guid().ToString() + "-0";
  MerchantOrderQuest& quest = HeroSave().Progress.MerchantOrdersQuests()[oldKey];
  quest.LastUpdatedAd = Board->MerchantCache().LastUpdatedAd.Value();
  MarkActive(quest.FindItem);
  const auto order = Make<MerchantOrder>(*Board, 0);
  order->Cache->IsAccepted = true;
  EXPECT_EQ(order->QuestCombinedGuid(), oldKey);
  EXPECT_TRUE(OrderDeals::Deliver(*order, *Own(Item("Item-Xiphos"))));
  EXPECT_TRUE(quest.IsCompletedSuccessfully());

  As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += 24;
  Gather();
  EXPECT_NE(Make<MerchantOrder>(*Board, 0)->QuestCombinedGuid(), oldKey);
}

// Otherwise the hero would look for the place in vain. Several merchants may send him to the same place on one day.
TEST_F(MerchantOrders, LeadOnlyToPlacesThatHaveAPinAndASpotForEachMerchant) {
  std::string files;
  for (auto& file : std::filesystem::recursive_directory_iterator("content"))
    if (file.path().extension() == ".json") files += Files::Read(file.path()).value();
  const auto count = [&](std::string_view field, const std::string& name) {
    const std::string text = fmt::format("\"{}\": \"{}\"", field, name);
    int found = 0;
    for (size_t at = files.find(text); at != std::string::npos; at = files.find(text, at + 1)) ++found;
    return found;
  };
  std::map<std::string, int> merchants;
  for (auto& board : Facade::MerchantDataOrders) {
    EXPECT_EQ(count("name", board->MerchantLocationOnMap()), 1) << board->AssetName();
    for (auto& place : board->OrderLocationsOnMap()) ++merchants[place];
  }
  EXPECT_GE(merchants.size(), 10u);
  for (auto& [place, senders] : merchants) {
    EXPECT_EQ(count("name", place), 1) << place;
    EXPECT_GE(count("locationName", place), senders) << place;
  }
}
}  // namespace
