/*
 * Tests the repair window from the choice of a hammer to the blow that mends a piece or breaks the
 * hammer. Acquire puts worn-down items in the bag before the window opens, because what is damaged
 * decides what it lists. The window then gets its hammer and piece through an initializing call,
 * or opens by itself when a hammer asks to be used. Results are read from labels, from the focus
 * and from which named objects are active. The last test does without the window and asks the
 * hammer's data directly.
 */
#include "engine/ui/widgets/ui_button.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/items/repair/window_repair_hammer.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
// Without a durability the item keeps the one it came with; 0 is a value like any other and is
// set.
Ptr<IInventoryItem> Acquire(std::string_view address, std::optional<float> durability = {}) {
  const auto item = HeroTest::Give(address);
  if (durability) *item->Durability() = *durability;
  return item;
}

class RepairWindow : public WithItems<KitTest> {
 protected:
  // Walks the whole tree, since a name may occur more than once. An object counts only if its
  // parents are active too.
  static bool Shows(const Component& window, std::string_view name) {
    bool shown = false;
    window.Object().Walk([&](SceneObject& object) { shown |= object.Name == name && object.ActiveInTree(); });
    return shown;
  }
};
}  // namespace

// The weak hammer mends up to 0.5 only. The sword at 0.7 is past that but stays listed because the
// window was opened for it, with a hint in place of the repair button.
TEST_F(RepairWindow, APinnedPieceStaysListedAtTheCapUntilAnotherIsClicked) {
  const auto weak = Define<RepairHammerData>("Weak", R"({"maxRepairDurability": 0.5, "durability": "High"})");
  Acquire("Item-RepairHammer");
  Facade::RewardsReceiver->Receive(Reward(weak));
  const auto sword = Acquire("Item-Xiphos", 0.7f), helmet = Acquire("Item-BronzeHelmet", 0.2f);
  const auto window = Open(WindowOf<Window_RepairHammer>);
  const auto list = window->FindBelow<UIInventoryScroll>();
  window->InitializeWithBestHammer(sword);
  Step();
  ASSERT_EQ(list->Count(), 2);
  EXPECT_TRUE(Shows(*window, "repairLimitReachedTooltip"));
  EXPECT_FALSE(Shows(*window, "repair"));

  // Choosing the helmet ends the sword's special place, so one entry remains. The promise is what
  // is missing to the cap: 0.5 less 0.2 gives +30.
  for (auto cell : list->FindAllBelow<UIInventoryItem>())
    if (cell->Item() == helmet) cell->Find<UiButton>()->Clicked.Raise();
  Step();
  EXPECT_EQ(list->Count(), 1);
  EXPECT_EQ(Ui.Read("addDurabilityLabel"), "+30");
}

// The helmet is whole, so the sword is the only piece to mend and the window picks it without
// being told.
TEST_F(RepairWindow, AHammersButtonOpensItAndABlowMendsWhatItPromised) {
  const auto hammer = Acquire("Item-RepairHammer"), sword = Acquire("Item-Xiphos", 0.46f);
  Acquire("Item-RepairHammer");
  Acquire("Item-BronzeHelmet", 1);
  IRepairHammerData::UseRequested.Raise(hammer);
  Step(Animation);
  ASSERT_EQ(Topmost(), "Window-RepairHammer");
  EXPECT_EQ(Ui.Read("currentDurabilityLabel"), "46/100");
  const int promised = std::stoi(Ui.Read("addDurabilityLabel"));
  EXPECT_GT(promised, 0);

  Ui.Click("strikeHolder/repair");
  Step(0.1);
  // Labels show whole points, so the true value may differ from the promise by up to half a point.
  EXPECT_NEAR(sword->Durability()->Value() * 100, 46 + promised, 0.5);
  EXPECT_TRUE(Shows(*WindowManager::ActiveWindows.Topmost(), "noSelectedItem"));
}

// Opened with a piece but no hammer, so the window asks for one and offers no blow.
TEST_F(RepairWindow, AHammerIsChosenInTheOverlayWhichBackClosesFirst) {
  const auto sword = Acquire("Item-Xiphos", 0.2f);
  Acquire("Item-RepairHammer");
  const auto window = Open(WindowOf<Window_RepairHammer>);
  window->Initialize(nullptr, sword);
  Step();
  EXPECT_TRUE(Shows(*window, "selectHammerTooltip"));
  EXPECT_FALSE(Shows(*window, "repair"));

  Ui.Click("hammerPresenter");
  Step(Animation);
  // The first step back takes only the overlay away; the window itself must still be on top.
  window->Back();
  Step(Animation);
  EXPECT_FALSE(Shows(*window, "selectHammerOverlay"));
  ASSERT_EQ(Topmost(), "Window-RepairHammer");

  Ui.Click("hammerPresenter");
  Step(Animation);
  // No hammer is clicked in the overlay before this, so it must open with one already selected.
  Ui.Click("buttonsHolder/Select");
  Step(Animation);
  EXPECT_FALSE(Shows(*window, "selectHammerOverlay"));
  EXPECT_TRUE(Shows(*window, "repair"));
}

// The whole way goes by one button: it opens the overlay, moves from the hammer to Select,
// confirms, and lands on the repair button.
TEST_F(RepairWindow, AGamepadChoosesAHammerAndMendsOnePieceAfterTheOther) {
  const auto sword = Acquire("Item-Xiphos", 0.5f), helmet = Acquire("Item-BronzeHelmet", 0.5f);
  Acquire("Item-RepairHammer");
  Acquire("Item-RepairHammer");
  auto press = [&](PadControl button) {
    Ui.Press(button);
    Step(Animation);
  };
  Open(WindowOf<Window_RepairHammer>)->Initialize(nullptr, nullptr);
  Step();
  ASSERT_EQ(Focused(), "hammerPresenter");
  press(PadControl::ButtonSouth);
  press(PadControl::ButtonSouth);
  ASSERT_EQ(Focused(), "Select");
  press(PadControl::ButtonSouth);
  ASSERT_EQ(Focused(), "repair");

  // After the first blow the next damaged piece is taken and the focus stays on the button, so a
  // second press mends it. With nothing left to mend, the focus goes back to the hammer.
  press(PadControl::ButtonSouth);
  press(PadControl::ButtonSouth);
  EXPECT_EQ(sword->Durability()->Value(), 1);
  EXPECT_EQ(helmet->Durability()->Value(), 1);
  EXPECT_EQ(Focused(), "hammerPresenter");
}

// Both kinds of equipment are damaged, so each tab has something to show. While the overlay is
// open, the same button must leave the tabs beneath it alone.
TEST_F(RepairWindow, TheShouldersChangeTabsButNotUnderTheChoiceOfAHammer) {
  Acquire("Item-Xiphos", 0.5f);
  Acquire("Item-BronzeHelmet", 0.5f);
  Acquire("Item-RepairHammer");
  auto press = [&](PadControl button) {
    Ui.Press(button);
    Step(Animation);
  };
  Open(WindowOf<Window_RepairHammer>)->Initialize(nullptr, nullptr);
  const auto list = Ui.Find("itemsToRepair").Find<UIInventoryScroll>();
  press(PadControl::LeftShoulder);
  EXPECT_EQ(list->ItemCategory, ItemCategory::Armour);
  press(PadControl::ButtonSouth);
  ASSERT_TRUE(Ui.Has("selectHammerOverlay"));
  press(PadControl::LeftShoulder);
  EXPECT_EQ(list->ItemCategory, ItemCategory::Armour);
}

TEST_F(RepairWindow, TheLastHammerBreaksOnABlowThatStillMends) {
  const auto frail = Define<RepairHammerData>("Frail", R"({"addRepairValue": -0.69})");  // each blow mends 1%
  Facade::RewardsReceiver->Receive(Reward(frail));
  Acquire("Item-Xiphos", 0.1f);
  // The sword stays damaged throughout, so the window can't end up without anything to mend.
  const auto helmet = Acquire("Item-BronzeHelmet", 0.1f);
  const auto window = Open(WindowOf<Window_RepairHammer>);
  window->InitializeWithBestHammer(helmet);
  UiDriver finger(UiDriver::By::Touch);
  int blows = 0;
  // The step before the first check lets the repair button appear. Even 40 blows would bring the
  // helmet only to 0.5, so the button vanishes because the hammer is gone and not because the
  // piece is whole.
  for (Step(); Shows(*window, "repair") && blows < 40; ++blows) {
    finger.Click("strikeHolder/repair");
    Step(0.1);
  }

  EXPECT_FALSE(InventoryExtensions::HasItem(Bag(), *frail));
  // The blow that breaks the hammer is counted too: after 25 blows the helmet has to stand at
  // 0.35.
  EXPECT_NEAR(helmet->Durability()->Value(), 0.1 + 0.01 * blows, 1e-4);
  // With no hammer left the window says so, instead of asking to select one.
  EXPECT_TRUE(Shows(*window, "noHammersCount"));
  EXPECT_FALSE(Shows(*window, "selectHammerTooltip"));
}

// Tries each whole point below the cap of 0.8. If a sum ended a rounding error short of it, the
// hammer would still count as usable and offer a blow that mends nothing visible.
TEST_F(RepairWindow, RoundingLeavesNothingBelowTheCapForAnotherBlow) {
  const auto hammer = Define<RepairHammerData>("Capped", R"({"maxRepairDurability": 0.8})");
  Facade::RewardsReceiver->Receive(Reward(hammer, 100));
  const auto sword = Acquire("Item-Xiphos");
  for (int points = 0; points < 80; ++points) {
    *sword->Durability() = float(points) / 100;
    hammer->Repair(*sword);
    EXPECT_FALSE(hammer->CanRepair(*sword)) << points;
  }
}
