/*
 * Tests the shop's panel and the window that shows a chest's contents, mostly at moments when
 * something interrupts them: a page changes again before its transition ends, a day passes during
 * an ad, or fingers tap without waiting. The tests of the panel open it at a page and then look at
 * its canvases, cells and tabs. Ads are played by raising the events of their button, in the order
 * of start, reward and end. The chest is opened without the panel, with rewards that the test
 * makes up.
 */
#include "engine/ui/ui_canvas.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/windows/shop/chest/window_chest.hpp"
#include "game/ui/windows/shop/panel/ui_donate_panel_toggle.hpp"
#include "game/ui/windows/shop/panel/window_donate.hpp"
#include "game/ui/windows/shop/ui_multiple_ad_watch.hpp"
#include "game/ui/windows/shop/ui_shop_item.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

namespace {
class ShopPanel : public ItemWindows {
 protected:
  void OpenAt(DonatePageId page) {
    Panel = Finish(Window_Donate::OpenAt(page));
    Step(1);
  }
  // Pages that aren't shown can still be found in the tree, so the test asks whether their canvas
  // is enabled, not whether they exist.
  bool IsSeen(std::string_view page) const { return Ui.Find(page).Find<UiCanvas>()->Enabled(); }
  static void PassDay() { As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalDays += 1; }
  // Looked up anew at each call, because a restock replaces the cells.
  std::vector<Ref<UIShopItem>> Cells() const { return Ui.Find("Resources/goods").FindAllBelow<UIShopItem>(); }

  Ref<Window_Donate> Panel;
};
}  // namespace

TEST_F(ShopPanel, APageThatIsLeftAndOpenedAgainAtOnceStays) {
  OpenAt(DonatePageId::Chests);
  EXPECT_TRUE(IsSeen("Chests"));
  EXPECT_FALSE(IsSeen("Recommended"));
  Panel->OpenPage(DonatePageId::Resources);
  // A single step leaves the change to Resources unfinished when Chests is asked for again.
  Step();
  Panel->OpenPage(DonatePageId::Chests);
  Step(1);
  EXPECT_TRUE(IsSeen("Chests"));
  EXPECT_FALSE(IsSeen("Resources"));

  Click("tabs/resources");
  // The panel is closed while on Resources. When it opens at Offers, neither that page nor the
  // earlier Chests may come back.
  Back();
  OpenAt(DonatePageId::Offers);
  EXPECT_TRUE(IsSeen("Offers"));
  EXPECT_FALSE(IsSeen("Resources") || IsSeen("Chests"));
}

TEST_F(ShopPanel, GoodsForAdsAreGivenOnceAndReplacedByARestock) {
  OpenAt(DonatePageId::Resources);
  const auto cell = Cells().front();
  const auto good = cell->MerchantItem();
  ASSERT_TRUE(good->AdWatchesPrice);
  EXPECT_EQ(cell->Count(), 1);
  const auto tab = Ui.Find("tabs/resources").Find<UIDonatePanelToggle>();
  EXPECT_EQ(tab->Count(), 2);
  auto& adButton = cell->FindBelow<UIMultipleAdWatch>()->RewardedAdButton();
  // Stops one ad short of the price: for a price of 3, the count goes to 1 and 2. The last reward
  // is held back until the day has passed.
  for (int ads = 1; ads < *good->AdWatchesPrice; ++ads) {
    adButton.RewardReceived.Raise();
    EXPECT_EQ(good->AdWatchesCount()->Value(), ads);
  }
  Press(PadControl::DpadDown);
  // The selection is put on the button so that the test can see where it goes when the button
  // disappears.
  UiEvents::Current()->Select(&adButton.Object());
  adButton.AdStart.Raise();
  PassDay();  // the product stays in the shop while an ad for it is shown
  Step(2);
  ASSERT_TRUE(cell);
  adButton.RewardReceived.Raise();
  Step(1);
  EXPECT_TRUE(Ui.Has("ReceivedItem"));
  EXPECT_EQ(cell->Count(), 0);
  // The purchase has used up the watched ads, so the count starts from 0 again.
  EXPECT_EQ(good->AdWatchesCount()->Value(), 0);
  Back();
  EXPECT_EQ(Focus()->Path(), Ui.Find("tabs/resources").Path()) << "the button has gone with the last of the goods";

  // The end of the ad lets the delayed restock happen. The tab counts the goods themselves and is
  // right at once, while the new cells need the steps below.
  adButton.AdEnd.Raise();
  EXPECT_EQ(tab->Count(), 2) << "of the new goods, before their cells are there";
  Step(3);
  EXPECT_FALSE(good->CanBuy(1));
  for (auto fresh : Cells()) EXPECT_TRUE(fresh->MerchantItem()->CanBuy(1));
}

TEST_F(ShopPanel, AChestGivesEverythingToImpatientFingers) {
  std::vector<Reward> rewards{CurrencyAmount{CurrencyType::Gold, 90}, Reward(Item("Item-Hide"), 3),
                              Reward(Item("Item-Xiphos")), Reward(Item("Item-TempleKey"))};
  // Fills the list up from 4 rewards to 16, with twelve single hides, so that the row gets
  // crowded.
  rewards.resize(16, Reward(Item("Item-Hide"), 1));
  const auto window = Finish(WindowManager::CreateWindowAsync(WindowOf<Window_Chest>));
  window->Initialize({"Master", "shop-chest-sailor"}, AssetRef<Template>("ShopChest-Sailor"), rewards);
  window->Open();
  ASSERT_TRUE(StepUntil([&] { return Ui.Find("openChest").Find<UiSelectable>()->Interactable(); }));
  // At 0.13 seconds a tap, 120 taps last 15.6 seconds at most. Taps are left out while the window
  // blocks interactions.
  for (int taps = 0; taps < 120 && !Ui.Has("Chest/close"); ++taps) {
    if (!window->InteractionsBlocker().IsActive()) Ui.Click("openChest");
    Step(0.13);
  }
  ASSERT_TRUE(StepUntil([&] { return Ui.Has("Chest/close"); }));
  Step(1);
  const auto cells = Ui.Find("presentersHolder").Tf().Children();
  ASSERT_EQ(cells.size(), rewards.size());
  auto& row = static_cast<UiRect&>(Ui.Find("positionsHolder").Tf());
  for (size_t i = 0; i < cells.size(); ++i) {
    auto& place = static_cast<UiRect&>(*row.Children()[i]);
    EXPECT_NEAR(cells[i]->Position().X, place.Position().X, 0.1) << i;
    // The centre's distance from the middle plus half the width mustn't pass the row's edge. In a
    // row 1000 wide, a place 100 wide may be up to 450 from the middle.
    EXPECT_LE(std::abs(place.LocalPosition().X) + place.Size().X / 2, row.Size().X / 2 + 0.1) << i;
  }
  Back();
  Step(1);
  EXPECT_FALSE(Scenes::Find("ChestStage"));
  EXPECT_EQ(Bag().Stackables.Count(), 0) << "what is shown has been given before";
}
