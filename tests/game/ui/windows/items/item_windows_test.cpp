// The bag: its buttons, its filter and its salvage mode.
#include "tests/game/ui/windows/items/item_windows_test.hpp"

// Repair appears below a durability of 0.8: at 0.8 it is absent, at 0.79 it is there. The ring
// never gets it, not even at 0.1.
TEST_F(ItemWindows, ButtonsFollowTheStateOfTheItem) {
  const auto sword = Carry("Item-Xiphos"), ring = Carry("Item-CopperRing");
  const auto bag = Open(WindowOf<Window_Inventory>);
  *sword->Durability() = 0.8f;
  EXPECT_EQ(Labels(bag->GetButtonsFor(sword)), (Texts{"Details", "Item Lock", "Equip"}));
  *sword->Durability() = 0.79f;
  *ring->Durability() = 0.1f;
  Click(*sword);
  Click("Item Lock");
  // Equip doesn't put the sword on by itself; it asks for a place, and the next click chooses the
  // arm.
  Click("Equip");
  Click("rightArm1");
  EXPECT_EQ(Labels(bag->GetButtonsFor(sword)), (Texts{"Details", "Item Unlock", "Repair", "Deequip"}));
  EXPECT_EQ(Labels(bag->GetButtonsFor(ring)), (Texts{"Details", "Item Lock", "Equip"}));

  // The details open above the bag, so going back returns to it with the sword still selected, and
  // Deequip acts on that.
  Click("Inventory/Details");
  Click("repairTab");
  EXPECT_TRUE(Ui.Has("repairPage") && !Ui.Has("detailsPage"));
  Back();
  Click("Deequip");
  EXPECT_FALSE(Hero().Equipment().RightArm().Item());
}

// 0.05 s is well within the closing animation. Cells that were released as soon as Close is called
// would vanish before the player's eyes.
TEST_F(ItemWindows, TheBagDoesNotEmptyBeforeItHasFaded) {
  Carry("Item-Xiphos");
  const Ref<Window_Inventory> bag = Open(WindowOf<Window_Inventory>);
  bag->Close();
  Step(0.05);
  EXPECT_TRUE(bag->State() == WindowBase::WindowState::Closing && Ui.Has("items/cellTemplate[0]"));
}

TEST_F(ItemWindows, TheFilterNarrowsTheListAndATabClearsIt) {
  const std::vector items{Carry("Item-Xiphos"), Carry("Item-BronzeHelmet"), Carry("Item-BronzeHelmet")};
  Open(WindowOf<Window_Inventory>);
  const Texts all = Listed();
  Click("itemFilter/filter");
  Click("typesContainer/option[1]");
  // The helmets' type is chosen, yet the sword's type still counts its one item, so the player
  // sees what choosing it would add.
  EXPECT_EQ(Ui.Read("typesContainer/option[0]/count"), "1") << "a count ignores what is chosen beside it";
  Back();
  EXPECT_EQ(Listed(), (Texts{"Item-BronzeHelmet", "Item-BronzeHelmet"}));
  EXPECT_TRUE(Ui.Read("itemFilter/shownCount").starts_with("2/"));
  // The filter is dropped on leaving the tab, so coming back to it lists everything again.
  Click("weapons");
  Click("all");
  EXPECT_EQ(Listed(), all);
}

// Four pieces of equipment: two that can't be picked, one plain and one marked twice as wanted.
TEST_F(ItemWindows, SalvagingSparesWhatIsWornOrLockedAndAsksBeforeWhatIsValuable) {
  const auto worn = Wear("Item-Xiphos"), locked = Carry("Item-BronzeHelmet"), plain = Carry("Item-BronzeGreaves"),
             wanted = Carry("Item-LinenCuirass");
  *locked->IsLockedInTheInventory() = true;
  for (auto mark : {InventoryItemTags::QuestGuid, InventoryItemTags::MerchantOrderGuid})
    wanted->SetTag(mark, Guid::New().ToString());
  const auto bag = Open(WindowOf<Window_Inventory>);
  // Back first leaves the salvage mode; the bag must stay open, with its ordinary buttons.
  Click("salvageModeEnter");
  Back();
  ASSERT_TRUE(bag && !bag->IsSalvaging());
  EXPECT_TRUE(Ui.Has("Deequip"));

  Click("salvageModeEnter");
  // Clicks on the worn and the locked piece do nothing. The plain one is clicked three times, so
  // it is picked, let go and picked again, which makes two with the wanted one.
  for (auto& item : {worn, locked, plain, wanted, plain, plain}) Click(*item);
  EXPECT_EQ(Ui.Read("selectedToSalvage"), "Selected: 2");
  Click("salvageApply");
  // Cancelling keeps both picks, so the second attempt needs no new clicks. Afterwards only the
  // worn and the locked piece fill the bag.
  Click("SalvageRareItemConfirmation/cancel");
  EXPECT_EQ(List().Selection().size(), 2u);
  Click("salvageApply");
  Click("yes");
  EXPECT_EQ(HeroSave().Inventory.UsedCapacity(), 2);
  EXPECT_FALSE(bag->IsSalvaging());
}

// Three swords of one kind differ only in being worn, plain or wanted, so the filter has to look
// at each item's state and not just at its type.
TEST_F(ItemWindows, TheSalvageFilterPicksWhatIsPlainAndLetsGoOfItAgain) {
  Wear("Item-Xiphos");
  Carry("Item-BronzeHelmet");
  const auto plain = Carry("Item-Xiphos"), wanted = Carry("Item-Xiphos");
  wanted->SetTag(InventoryItemTags::MerchantOrderGuid, Guid::New().ToString());
  Open(WindowOf<Window_Inventory>);
  Click("salvageModeEnter");
  Click("salvageFilter/filter");
  Click("typesContainer/option[0]");
  ASSERT_EQ(List().Selection().size(), 1u);
  EXPECT_EQ(List().Selection()[0]->Guid(), plain->Guid());
  Click("reset");
  Click("done");
  EXPECT_EQ(Ui.Read("selectedToSalvage"), "Selected: 0");
}
