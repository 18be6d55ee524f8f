/*
 * Has the hero hand over equipment through two windows, one built from a list of wishes and one
 * with fixed slots. A test fills slots from the offered list, presses confirm and looks at the
 * pending result, which stays open until the set is whole or the window is left. Owned pieces are
 * compared with the number counted beforehand.
 */
#include "game/ui/windows/items/giving/window_give_item.hpp"
#include "game/ui/windows/items/giving/window_give_item_selection.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

namespace {
class Giving : public ItemWindows {
 protected:
  // This handler opens the window under a name of its own, whose slots are called weapon and jewel
  // instead of being numbered.
  static constexpr TWindowHandler<Window_GiveItem> FixedSet{"Window-GiveItem"};

  static bool IsSword(IInventoryItem& item) { return item.Data()->ItemCategory().Is(ItemCategory::Sword); }
  static bool IsHelmet(IInventoryItem& item) { return item.Data()->ItemCategory().Is(ItemCategory::Helmet); }
  static int Owned() { return int(std::ranges::distance(Bag().Equipment.Items())); }

  void Choose(std::string_view slot) {  // chooses the first item that is offered for the slot
    Click(slot);
    Click("selectionOverlay/Select");
  }
};
}  // namespace

TEST_F(Giving, WhoAsksGetsOneThingForEachWishAndTheHeroLosesThem) {
  Carry("Item-BronzeHelmet");
  Carry("Item-Xiphos");
  const int owned = Owned();
  const auto given = AskForItems({{.Filter = &IsSword}, {.Filter = &IsHelmet}}, "give-forged");
  Step(Animation);
  // The second slot is filled first on purpose: the result must follow the order of the wishes,
  // not the order of choosing.
  Choose("slots/slotTemplate[1]");
  Click("GiveItemSelection/confirm");
  EXPECT_FALSE(given.Done()) << "a slot is empty";
  Choose("slots/slotTemplate[0]");
  Click("GiveItemSelection/confirm");
  ASSERT_TRUE(given.Done());
  ASSERT_EQ(given.Result().size(), 2u);
  EXPECT_EQ(given.Result()[0]->Data()->AssetName(), "Item-Xiphos");
  EXPECT_EQ(given.Result()[1]->Data()->AssetName(), "Item-BronzeHelmet");
  EXPECT_EQ(Owned(), owned - 2);
}

TEST_F(Giving, BackClosesTheListAndThenTheWindowAndTakesNothing) {
  Carry("Item-Xiphos");
  const int owned = Owned();
  const auto given = AskForItems({{.Filter = &IsSword}}, "give-forged");
  Step(Animation);
  Choose("slots/slotTemplate[0]");
  Click("slots/slotTemplate[0]");
  Click("selectionOverlay/Deselect");
  Choose("slots/slotTemplate[0]");
  // Opening the list over a filled slot makes the first Back close just the list. The second
  // leaves the window, which answers with an empty result although a sword was chosen.
  Click("slots/slotTemplate[0]");
  Back();
  EXPECT_FALSE(given.Done());
  Back();
  ASSERT_TRUE(given.Done());
  EXPECT_TRUE(given.Result().empty());
  EXPECT_EQ(Owned(), owned);
}

TEST_F(Giving, AFixedSetIsTakenWhenItIsWhole) {
  Carry("Item-Xiphos");
  Carry("Item-CharmRing");
  const int owned = Owned();
  const auto window = Open(FixedSet);
  const auto answer = window->WaitForResult();
  Choose("slots/weapon");
  Click("GiveItem/confirm");
  EXPECT_FALSE(answer.Done());
  Choose("slots/jewel");
  Click("GiveItem/confirm");
  ASSERT_TRUE(answer.Done());
  EXPECT_EQ(answer.Result(), Window_GiveItem::Results::Success);
  EXPECT_EQ(Owned(), owned - 2);
}
