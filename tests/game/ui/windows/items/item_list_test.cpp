// The cell and the list of the item windows.
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/crafting/resource_item.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "tests/allocations.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

// One cell is handed three items in turn: a sword, a recipe and a stack of hides. After each
// change it must show the new item's marks and drop those of the one before, so a cell can be
// reused without traces.
TEST_F(ItemWindows, ACellFollowsTheItemThatItShowsAndNoEarlierOne) {
  const auto sword = Carry("Item-Xiphos"), received = Give("Item-Hide");
  Open(WindowOf<Window_Inventory>);
  const auto hides = AdapterOf(*received)->Item;
  UIInventoryItem& cell = *Ui.Find("head/item").Find<UIInventoryItem>();
  // Wraps the item in a fresh adapter each time, then runs a step so that the cell can catch up
  // before the test looks.
  auto show = [&](Ptr<IInventoryItem> item) {
    cell.Present(Make<UIInventoryItemAdapter>(item));
    Step();
  };
  // An image that is switched off reads as "", so an empty string means that no picture is drawn
  // there.
  auto picture = [&](std::string_view path) {
    const auto image = Ui.Find(path).FindBelow<UiImage>();
    return image->Enabled() ? image->Shown()->AssetName() : "";
  };

  // The flags are changed after the sword is already on show and no step follows, so the cell has
  // to react to the change itself and not only when an item is presented.
  show(sword);
  *sword->IsLockedInTheInventory() = true;
  *sword->IsCursed() = true;
  EXPECT_TRUE(Ui.Has("head/locked") && Ui.Has("head/corruptedOverlay"));

  // A recipe draws the picture of its result, here the helmet, among the additional icons, while
  // the ordinary icon has to go dark.
  show(Make<ItemDataAsInventoryItem>(
      Define<CraftingSchemaData>("Recipe", R"({"icon": "icon-scroll", "result": "Item-BronzeHelmet"})")));
  EXPECT_TRUE(Ui.Has("head/craftingSchemaTemplate"));
  EXPECT_EQ(picture("head/additionalIcons"), "item-bronze-helmet");
  EXPECT_EQ(picture("head/item/icon"), "");

  // The sword is no longer shown when its durability drops to a half. A cell that still listened
  // to it would bring up the durability bar on the hides.
  show(hides);
  *hides->Count() = 1200;
  *sword->Durability() = 0.5f;
  EXPECT_EQ(Ui.Read("head/item/countLabel"), "1,200");
  EXPECT_EQ(picture("head/item/icon"), "item-hide");
  EXPECT_FALSE(Ui.Has("head/craftingSchemaTemplate") || Ui.Has("head/locked") || Ui.Has("head/durabilityHolder"));

  const UiRect& content = *Ui.Find("head/item/content").Find<UiRect>();
  // The second shake starts 0.1 s into the first, while the content is out of place. If it took
  // that displaced position as the one to return to, the content would end beside zero instead of
  // exactly on it.
  cell.Shake();
  Step(0.1);
  cell.Shake();
  Step(0.1);
  EXPECT_NE(content.AnchoredPosition(), Vec2());
  Step(1);
  EXPECT_EQ(content.AnchoredPosition(), Vec2());
}

// The expected order is worn, locked, other equipment, then the rest, although the items are
// handed out in nearly the reverse order.
TEST_F(ItemWindows, TheBagSortsWornLockedEquipmentAndTheRestAndFollowsTheInventory) {
  // Ore is a component like the hide, so its place before the hide must be decided within the
  // category and can't come from the category itself.
  Facade::RewardsReceiver->Receive(
      Reward(Define<ResourceItem>("Ore", R"({"itemCategory": "Component", "rarity": "Rarity-Plain-2"})")));
  Give("Item-SeaBlueDye");
  Give("Item-Hide");
  Give("Item-TempleKey");
  // Carry takes off whatever the hero put on when he received it. Otherwise the sword and the
  // helmet might count as worn beside the greaves.
  Carry("Item-Xiphos");
  *Carry("Item-BronzeHelmet")->IsLockedInTheInventory() = true;
  Wear("Item-BronzeGreaves");
  Open(WindowOf<Window_Inventory>);
  EXPECT_EQ(Listed(), (Texts{"Item-BronzeGreaves", "Item-BronzeHelmet", "Item-Xiphos", "Item-TempleKey", "Ore",
                             "Item-Hide", "Item-SeaBlueDye"}));
  EXPECT_EQ(List().CurrentItems().back()->Item->ItemCategory(), ItemCategory::Currency);
  EXPECT_EQ(List().Selected(), List().CurrentItems().front());

  // The ring arrives while its empty tab is open, so the list has to refresh by itself and take
  // the overlay away.
  Click("jewellery");
  EXPECT_TRUE(Ui.Has("items/emptyOverlay"));
  Give("Item-CopperRing");
  Step(0.1);
  EXPECT_EQ(Listed(), Texts{"Item-CopperRing"});
  EXPECT_FALSE(Ui.Has("items/emptyOverlay"));
}

// Two hides form one stack. Each tap picks one more unit until the stack is used up, so three taps
// count 1, 2 and 2.
TEST_F(ItemWindows, TapsPickTheUnitsOfAStack) {
  for (int i = 0; i < 2; ++i) Give("Item-Hide");
  Open(WindowOf<Window_Inventory>);
  // The options are set before Initialize builds the list anew, and the item selected on opening
  // is dropped so that counting begins at nothing.
  List().SupportsSelectCount = List().CanDeselect = true;
  List().SetSelected(nullptr);
  List().SetMultiSelection(true);
  Finish(List().Initialize(ItemCategory::Component));
  const auto hides = List().CurrentItems().at(0)->Item;
  for (int picked : {1, 2, 2}) {
    Click(*hides);
    EXPECT_EQ(hides->SelectedCount()->Value(), picked);
  }
  // Clearing the selection must also clear the count: the next tap has to give 1 again, not go on
  // from 2.
  List().SetSelection({});
  for (int picked : {1, 2}) {
    Click(*hides);
    EXPECT_EQ(hides->SelectedCount()->Value(), picked) << "after all of it was let go";
  }
  // A sword is no component, so the list still has its single entry, but the change in the bag
  // renews it. The item is therefore read again instead of using the earlier pointer.
  Give("Item-Xiphos");
  Step(0.1);
  const auto renewed = List().CurrentItems().at(0)->Item;
  EXPECT_EQ(renewed->SelectedCount()->Value(), 2) << "what is picked is what is shown, also after a refresh";
  EXPECT_EQ(List().Selection(), List().CurrentItems());
  Click("items/multiSelectionDeselect");
  EXPECT_EQ(renewed->SelectedCount()->Value(), 0);
  EXPECT_TRUE(List().Selection().empty());
}

// Position 1 is the top of the list. The test goes from an addition below the chosen item to its
// removal, then to a change of tab in salvage mode.
TEST_F(ItemWindows, AListKeepsItsPlaceWhileTheInventoryChangesAndBeginsAtTheTopOfAnotherTab) {
  Hoard(200);
  Open(WindowOf<Window_Inventory>);
  EXPECT_EQ(View().Position().Y, 1);
  Click("all");  // a click hides the focus, so it can't move the list
  // Item 150 of 200 lies far below the first screen and has no cell until the list scrolls to it,
  // hence the assertion that there is one.
  const auto chosen = List().CurrentItems().at(150)->Item;
  Finish(List().UpdateUI(chosen));
  ASSERT_TRUE(List().SelectedCell());
  const Vec2 place = View().Content()->AnchoredPosition();
  const std::string counted = Ui.Read("shownCount");

  // A hide is sorted behind all equipment, so nothing above the chosen item moves. The content's
  // offset is compared and not the relative position, which shifts as soon as the content grows.
  Give("Item-Hide");
  Step(0.1);
  EXPECT_EQ(List().SelectedItem(), chosen);
  EXPECT_NEAR(View().Content()->AnchoredPosition().Y, place.Y, 0.1);
  // The changed count proves that the list did refresh; without it, an unmoved list would prove
  // nothing.
  EXPECT_NE(Ui.Read("shownCount"), counted);

  // With the chosen item gone, the selection falls back to the first one.
  Bag().Equipment.Remove(chosen->Guid());
  Step(0.1);
  EXPECT_EQ(List().Selection(), std::vector{List().CurrentItems().front()});

  Click("salvageModeEnter");
  Click("armour");
  EXPECT_NEAR(View().Position().Y, 1, 1e-4);
  const auto first = List().CurrentItems().at(2)->Item, second = List().CurrentItems().at(3)->Item;
  Click(*first);
  Click(*second);
  // The piece picked first is removed, so one of two picks remains and the details of the later
  // pick stay open.
  Bag().Equipment.Remove(first->Guid());
  Step(0.1);
  EXPECT_EQ(Ui.Read("selectedToSalvage"), "Selected: 1");
  EXPECT_FALSE(Ui.Has("salvageHint")) << "the last one picked is still to be read";
}

// The validator accepts only items without durability, so the sword is refused and goes behind the
// key and the hide, though equipment otherwise comes first.
TEST_F(ItemWindows, WhatIsRefusedComesLastAndAListThatShowsSomethingCanBeKept) {
  const auto sword = Carry("Item-Xiphos"), hide = Give("Item-Hide"), key = Give("Item-TempleKey");
  Open(WindowOf<Window_Inventory>);
  List().NonInteractableLast = true;
  List().ItemInteractionValidator = [](UIInventoryItemAdapter& adapter) { return !adapter.Item->Durability(); };
  Finish(List().Initialize(ItemCategory::Any));
  EXPECT_EQ(Listed(), (Texts{"Item-TempleKey", "Item-Hide", "Item-Xiphos"}));
  // A click on a refused item leaves the selection where it was.
  Click(*sword);
  EXPECT_EQ(List().SelectedItem()->Guid(), key->Guid());

  // The list already shows something, so the weapon category is ignored and three entries stay.
  // The item asked for is selected all the same.
  Finish(List().InitializeIfNot(ItemCategory::Weapon, {}, hide));
  EXPECT_EQ(Listed().size(), 3u);
  EXPECT_EQ(List().SelectedItem()->Guid(), hide->Guid());
}

// The list is put together by hand with a holder and a cell template but no recycler. One cell is
// made at once and three more in the next step, which spreads the cost of sixteen over several
// frames.
TEST_F(ItemWindows, WithoutARecyclerCellsAreMadeAFewInAFrameAndOnlyByTheLatestRefresh) {
  Hoard(16);
  Open(WindowOf<Window_Inventory>);
  SceneObject& holder = Scenes::Active().Create<UiRect>("holder", &Ui.Find("Inventory/page").Tf());
  auto& list =
      Configure(Create("list").Add<UIInventoryScroll>(), R"({"content": "holder", "cellTemplate": "cell"})",
                {{"holder", &holder.Tf()}, {"cell", &Ui.Find("items").Tf().FindChild("cellTemplate")->Object().Tf()}});
  const Task<> older = list.Initialize(ItemCategory::Any);
  EXPECT_EQ(holder.Tf().Children().size(), 1u);
  Step();
  EXPECT_EQ(holder.Tf().Children().size(), 4u);

  // Eight of the sixteen are swords. The second call overtakes the first, which must finish
  // without adding cells: any straggler would make more than eight.
  Finish(list.Initialize(ItemCategory::Weapon));
  Step();
  EXPECT_TRUE(older.Done());
  EXPECT_EQ(holder.Tf().Children().size(), 8u);
  EXPECT_EQ(list.SelectedCell(), &holder.Tf().Children().front()->Object());
}

TEST_F(ItemWindows, AGamepadWalksALongListWithTheSelectionAndComesBackToIt) {
  Hoard(200);
  Open(WindowOf<Window_Inventory>);
  auto selectedIndex = [&] {
    return std::ranges::find(List().CurrentItems(), List().Selected()) - List().CurrentItems().begin();
  };
  // Right leads to index 1 and down to one row below it, which gives the number of columns. With
  // six columns that is 7, and eleven more rows end at 73.
  Press(PadControl::DpadRight);
  Press(PadControl::DpadDown);
  const auto columns = selectedIndex() - 1;
  for (int row = 1; row < 12; ++row) Press(PadControl::DpadDown);
  EXPECT_EQ(selectedIndex(), 12 * columns + 1);
  const auto chosen = List().SelectedItem();

  Wear("Item-CopperRing");
  Step(0.1);  // the ring comes first, so all other items move
  EXPECT_EQ(List().SelectedItem(), chosen);
  EXPECT_EQ(Focus(), List().SelectedCell());

  Press(PadControl::ButtonSouth);
  EXPECT_EQ(Focus(), &Ui.Find("Equip"));
  Press(PadControl::ButtonEast);
  EXPECT_EQ(Focus(), List().SelectedCell());
  EXPECT_EQ(List().SelectedItem(), chosen);

  // Two tabs forward and one back end at the weapons, where the selection begins at the first item
  // again.
  Press(PadControl::RightShoulder);
  Press(PadControl::RightShoulder);
  Press(PadControl::LeftShoulder);
  EXPECT_EQ(List().ItemCategory, ItemCategory::Weapon);
  EXPECT_EQ(selectedIndex(), 0);
  EXPECT_EQ(Focus(), List().SelectedCell());

  // North enters the salvage mode, where South picks the focused item; East leaves the mode, not
  // the bag, and the focus stays on a cell.
  Press(PadControl::ButtonNorth);
  Press(PadControl::DpadRight);
  Press(PadControl::ButtonSouth);
  EXPECT_EQ(Ui.Read("selectedToSalvage"), "Selected: 1");
  Press(PadControl::ButtonEast);
  EXPECT_TRUE(Ui.Has("normalMode"));
  EXPECT_EQ(Focus(), List().SelectedCell());
}

// Half of the 2000 are swords, so the weapons tab holds 1000 and the last index is 999. Each gets
// a modifier first, so that the cells have more to show while they scroll.
TEST_F(ItemWindows, AThousandItemsHaveAFewCellsAndScrollWithoutAllocating) {
  Hoard(2000);
  for (auto& record : Bag().Equipment.Items()) AddModifier(*StoreItemAsInventoryItem::GetOrCreate(&record), "Mod-Keen");
  Open(WindowOf<Window_Inventory>);
  Click("weapons");
  Step(2);
  UiScroll& scroll = View();
  constexpr int Frames = 200, WarmUp = 20;  // frames; the list still makes cells during the warm-up
  long before = 0;
  // The loop includes the last frame so that the position reaches exactly 0, the bottom, where the
  // cell of item 999 must exist.
  for (int frame = 0; frame <= Frames; ++frame) {
    if (frame == WarmUp) before = Allocations();
    scroll.SetPosition(Axis::Y, 1 - float(frame) / Frames);
    Step();
  }
  EXPECT_EQ(Allocations() - before, 0);
  EXPECT_TRUE(scroll.Find<UiRecycler>()->CellOf(999));
  EXPECT_LT(scroll.Content()->Children().size(), 50u);
}
