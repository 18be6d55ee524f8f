/*
 * Checks the rules for spending what a hero has earned: stat points, ascensions of the hero and
 * the bag, and the badges that call attention to a full bag. The tests set the save directly, open
 * the window and then press buttons, often twice within one frame, before the window has had a
 * chance to refresh itself. Others call the rules without a window, such as the choice of the next
 * ascension step.
 */
#include "game/save/schema/storage.hpp"
#include "game/ui/windows/items/alerts/full_bag_alerts.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/progression/ascension/capacity_ascension.hpp"
#include "game/ui/windows/progression/ascension/ui_ascension_cost.hpp"
#include "game/ui/windows/progression/ascension/window_ascending.hpp"
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"
#include "game/ui/windows/progression/stats/hero_stats_sheet_layout.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

using Progression = ItemWindows;

// With one free point, the second plus must find nothing left, and the second minus must not take
// the stat below zero.
TEST_F(Progression, TwoPressesInOneFrameMoveOnlyThePointsThatThereAre) {
  Stats& points = HeroSave().Progress.Player.Stats;
  points.FreePoints = 1;
  Open(WindowOf<Window_Equipment>);
  auto pressTwice = [&](std::string_view button) {
    // Raises the event directly, because clicks through the pointer would let frames pass between
    // the two presses.
    for (int press = 0; press < 2; ++press) Ui.Find(button).Find<UiButton>()->Clicked.Raise();
  };
  pressTwice("vitality/plus");
  EXPECT_EQ(points.Vitality.TempPointsToAdd.Value(), 1);
  pressTwice("vitality/minus");
  EXPECT_EQ(points.Vitality.TempPointsToAdd.Value(), 0);
}

TEST_F(Progression, EveryStatOfTheSheetCanBeExplained) {
  Give("Item-Xiphos");
  Give("Item-LinenCuirass");
  Open(WindowOf<Window_Equipment>);
  Click("allStatsButton");
  for (auto row : Ui.Find("sheetPanel").FindAllBelow<HeroStatRow>()) {
    row->Clicked.Raise(*row);
    Step();
    EXPECT_EQ(Ui.Read("sheetCard/headerName"), row->Name().Resolve());
  }
}

TEST_F(Progression, GoldThatIsBothPriceAndResourceIsAskedForTogether) {
  UIAscensionCost& cost = *Open(WindowOf<Window_Ascending>)->FindBelow<UIAscensionCost>();
  // Price and resource add up to 160 gold. Checked one by one, 159 would cover either of them, so
  // the refusal proves that they are summed, and a refused payment takes nothing.
  cost.Present({CurrencyType::Gold, 100}, {CurrencyAmount{CurrencyType::Gold, 60}});
  auto& gold = HeroSave().Wallet[CurrencyType::Gold].Amount;
  gold = 159;
  EXPECT_FALSE(cost.TryPay());
  EXPECT_EQ(gold.Value(), 159);
  gold = 160;
  EXPECT_TRUE(cost.TryPay());
  EXPECT_EQ(gold.Value(), 0);
}

TEST_F(Progression, TwoPressesInOneFrameBuyOneAscension) {
  auto pressTwice = [&](auto window, auto& level) {
    Open(window)->template FindBelow<UIAscensionCost>()->Present({CurrencyType::Gold, 1}, {});
    const Ref<UiButton> ascend = Ui.Find("ascend").Find<UiButton>();
    // The first press may already destroy the button. The reference then turns false and ends the
    // loop.
    for (int press = 0; press < 2 && ascend; ++press) ascend->OnSubmit();
    EXPECT_EQ(level.Value(), 1);
    Step(2);
    Click("ok");
  };
  ExperienceLevel& hero = HeroSave().Progress.Player.Level;
  hero.Experience = hero.CalculateExperience(10);
  // Far more than the price of 1, so an empty wallet can't be what stops the second press.
  HeroSave().Wallet[CurrencyType::Gold].Amount = 10;
  pressTwice(WindowOf<Window_Ascending>, hero.AscendingLevel);
  pressTwice(WindowOf<Window_InventoryAscension>, HeroSave().Inventory.AscensionLevel);
}

TEST_F(Progression, ASheetWithoutRoomKeepsItsLastFit) {
  Open(WindowOf<Window_Equipment>);
  Click("allStatsButton");
  UiRect& sheet = static_cast<UiRect&>(Ui.Find("Equipment").FindBelow<HeroStatsSheetLayout>()->Tf());
  const Transform& columns = sheet.FindBelow<UiScroll>()->Tf();
  const Vec3 scale = columns.LocalScale();
  // Too narrow for the columns. Fitting them to this width would give a useless scale, so the
  // previous one has to stay.
  sheet.SetLength(Axis::X, 10);
  Step(0.1);
  EXPECT_EQ(columns.LocalScale(), scale);
}

TEST_F(Progression, StepsAreTakenInTheirOrderAndTheLastOneRepeats) {
  const auto first = Load<PlayerAscensionSettings>("Ascension-1"), last = Load<PlayerAscensionSettings>("Ascension-3");
  // Out of order and with a gap, so the result can't come from the position in the array. A count
  // beyond the last step gives the last step again, and an empty list gives null.
  const Ptr<PlayerAscensionSettings> steps[]{last, nullptr, first};
  EXPECT_EQ(PlayerAscensionSettings::ForNextAscension(steps, 0), first);
  EXPECT_EQ(PlayerAscensionSettings::ForNextAscension(steps, 5), last);
  EXPECT_FALSE(PlayerAscensionSettings::ForNextAscension({}, 0));
}

TEST_F(Progression, AFullBagFirstOffersMoreRoomAndThenSalvage) {
  // First the offer to enlarge the bag, then the advice to salvage. The second one waits until the
  // first has been seen.
  auto badges = [] {
    return std::pair(UIInventoryAscensionAlert::IsAscensionShown(), UIInventoryFullAlert::IsShown());
  };
  UIInventoryAscensionAlert::MarkSeen();  // has no effect while there is room
  HeroSave().Inventory.Capacity = 1;
  Give("Item-Xiphos");
  EXPECT_EQ(badges(), std::pair(true, false));
  // Opening the window counts as having seen the offer, so the other badge takes its place.
  Open(WindowOf<Window_InventoryAscension>);
  EXPECT_EQ(badges(), std::pair(false, true));
  UIInventoryFullAlert::MarkSeen();
  EXPECT_EQ(badges(), std::pair(false, false));
  // A new ascension level makes the offer new again, although the previous one was seen. At level
  // 5 it no longer returns.
  HeroSave().Inventory.AscensionLevel = 1;
  EXPECT_EQ(badges(), std::pair(true, false));
  HeroSave().Inventory.AscensionLevel = 5;
  EXPECT_EQ(badges(), std::pair(false, false));
}
