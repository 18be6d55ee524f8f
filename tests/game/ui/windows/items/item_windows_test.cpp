#include "engine/ui/ui_driver.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/items/equipment/ui_inventory_slot.hpp"
#include "game/ui/windows/items/equipment/window_equipment.hpp"
#include "game/ui/windows/items/filters/equipment_item_filter.hpp"
#include "game/ui/windows/items/inventory/window_inventory.hpp"
#include "game/ui/windows/items/item_flags.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "tests/allocations.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {

using Texts = std::vector<std::string>;

class ItemWindows : public HeroTest {
 protected:
  static constexpr double Animation = 0.4;

  void SetUp() override {
    HeroTest::SetUp();
    if (!UiEvents::Current()) Create("Events").Add<UiEvents>();
    Ui.Screen(1920, 1080);
  }

  template <class T> static Ref<T> Open(TWindowHandler<T> handler) {
    const Ref<T> window = Finish(WindowManager::OpenWindowAsync(handler));
    Step(Animation);
    return window;
  }
  static Ptr<IInventoryItem> Carry(std::string_view address) {  // without wearing it
    const auto item = Give(address);
    Step(0.1);
    if (ItemFlags::IsEquipped(*item)) Hero().Equipment().Deequip(*item);
    return item;
  }
  void Click(std::string_view path) { Ui.Click(path), Step(Animation); }
  static void Back() { WindowManager::HandleBack(), Step(Animation); }

  UIInventoryScroll& List() const { return *Ui.Find("items").Find<UIInventoryScroll>(); }
  UIInventoryScroll::Adapter AdapterOf(const IInventoryItem& item) const {
    for (auto& adapter : List().CurrentItems())
      if (adapter->Guid() == item.Guid()) return adapter;
    return nullptr;
  }
  void Click(const IInventoryItem& item) {
    Ui.Click(static_cast<UiRect&>(AdapterOf(item)->CurrentPresenter->CellObject().Tf()).ScreenRect().Center());
    Step(Animation);
  }
  Texts Listed() const {
    Texts names;
    for (auto& adapter : List().CurrentItems())
      if (auto data = adapter->Item->Data()) names.push_back(data->AssetName());
    return names;
  }
  static Texts Labels(const std::vector<ContextButton>& buttons) {
    Texts labels;
    for (auto& button : buttons) labels.push_back(button.Label);
    return labels;
  }

  UiDriver Ui;
};

}  // namespace

TEST_F(ItemWindows, TheBagSortsWornLockedEquipmentAndTheRestAndFollowsTheInventory) {
  Give("Item-SeaBlueDye"), Give("Item-Hide"), Give("Item-TempleKey"), Carry("Item-Xiphos");
  *Carry("Item-BronzeHelmet")->IsLockedInTheInventory() = true;
  Wear("Item-BronzeGreaves");
  Open(WindowHandlers::Inventory);
  EXPECT_EQ(Listed(), (Texts{"Item-BronzeGreaves", "Item-BronzeHelmet", "Item-Xiphos", "Item-TempleKey", "Item-Hide",
                             "Item-SeaBlueDye"}));
  EXPECT_EQ(List().CurrentItems().back()->Item->ItemCategory(), ItemCategory::Currency);
  EXPECT_EQ(List().Selected(), List().CurrentItems().front());

  Click("jewellery");
  EXPECT_TRUE(Ui.Has("items/emptyOverlay"));
  Give("Item-CopperRing"), Step(0.1);
  EXPECT_EQ(Listed(), Texts{"Item-CopperRing"});
  EXPECT_FALSE(Ui.Has("items/emptyOverlay"));
}

TEST_F(ItemWindows, ButtonsFollowTheStateOfTheItem) {
  const auto sword = Carry("Item-Xiphos"), ring = Carry("Item-CopperRing");
  const auto bag = Open(WindowHandlers::Inventory);
  *sword->Durability() = 0.8f;
  EXPECT_EQ(Labels(bag->GetButtonsFor(sword)), (Texts{"Details", "Item Lock", "Equip"}));
  *sword->Durability() = 0.79f, *ring->Durability() = 0.1f;
  Click(*sword), Click("Item Lock"), Click("Equip"), Click("rightArm1");
  EXPECT_EQ(Labels(bag->GetButtonsFor(sword)), (Texts{"Details", "Item Unlock", "Repair", "Deequip"}));
  EXPECT_EQ(Labels(bag->GetButtonsFor(ring)), (Texts{"Details", "Item Lock", "Equip"}));

  Click("Inventory/Details"), Click("repairTab");
  EXPECT_TRUE(Ui.Has("repairPage") && !Ui.Has("detailsPage"));
  Back(), Click("Deequip");
  EXPECT_FALSE(Hero().Equipment().RightArm().Item());
}

TEST_F(ItemWindows, TheFilterNarrowsTheListAndATabClearsIt) {
  const std::vector items{Carry("Item-Xiphos"), Carry("Item-BronzeHelmet"), Carry("Item-BronzeHelmet")};
  Open(WindowHandlers::Inventory);
  const Texts all = Listed();
  Click("itemFilter/filter"), Click("typesContainer/option[1]");
  EXPECT_EQ(Ui.Read("typesContainer/option[0]/count"), "1") << "a count ignores what is chosen beside it";
  Back();
  EXPECT_EQ(Listed(), (Texts{"Item-BronzeHelmet", "Item-BronzeHelmet"}));
  EXPECT_TRUE(Ui.Read("itemFilter/shownCount").starts_with("2/"));
  Click("weapons"), Click("all");
  EXPECT_EQ(Listed(), all);
}

TEST_F(ItemWindows, SalvagingSparesWhatIsWornOrLockedAndAsksBeforeWhatIsValuable) {
  const auto worn = Wear("Item-Xiphos"), locked = Carry("Item-BronzeHelmet"), plain = Carry("Item-BronzeGreaves"),
             wanted = Carry("Item-LinenCuirass");
  *locked->IsLockedInTheInventory() = true;
  wanted->SetTag(InventoryItemTags::QuestGuid, Guid::New().ToString());
  const auto bag = Open(WindowHandlers::Inventory);
  Click("salvageModeEnter"), Back();
  ASSERT_TRUE(bag && !bag->IsSalvaging());
  EXPECT_TRUE(Ui.Has("Deequip"));

  Click("salvageModeEnter");
  for (auto& item : {worn, locked, plain, wanted, plain, plain}) Click(*item);
  EXPECT_EQ(Ui.Read("selectedToSalvage"), "Selected: 2");
  Click("salvageApply"), Click("SalvageRareItemConfirmation/cancel");
  EXPECT_EQ(List().Selection().size(), 2u);
  Click("salvageApply"), Click("yes");
  EXPECT_EQ(HeroSave().Inventory.UsedCapacity(), 2);
  EXPECT_FALSE(bag->IsSalvaging());
}

TEST_F(ItemWindows, ACursedItemLeavesItsSlotOnlyByBeingSalvaged) {
  const auto cursed = Wear("Item-BronzeHelmet"), other = Carry("Item-BronzeHelmet");
  *cursed->IsCursed() = true;
  Open(WindowHandlers::Inventory);
  Click(*other), Click("Equip"), Click("singleSlot"), Click("cancel");
  EXPECT_TRUE(ItemFlags::IsEquipped(*cursed));
  Click("singleSlot"), Click("yes");
  EXPECT_TRUE(ItemFlags::IsEquipped(*other));
  EXPECT_EQ(HeroSave().Inventory.UsedCapacity(), 1);
}

TEST_F(ItemWindows, TheEquipmentWindowMovesAWeaponToAnotherSlot) {
  const auto first = Wear("Item-Xiphos"), second = Carry("Item-Xiphos");
  Carry("Item-BronzeHelmet");
  PlayerEquipment& hero = Hero().Equipment();
  hero.RightArm2().Equip(second);
  *first->Durability() = 0.5f;
  const auto window = Open(WindowHandlers::Equipment);
  EXPECT_TRUE(Ui.Has("mainWeapon/repairRewardedButton") && !Ui.Has("mainWeapon2/repairRewardedButton"));
  Click("mainWeapon2");
  EXPECT_EQ(Listed(), (Texts{"Item-Xiphos", "Item-Xiphos"}));
  EXPECT_TRUE(Ui.Find("helmet").Find<UIInventorySlot>()->IsDimmed());
  EXPECT_TRUE(Ui.Has("Deequip"));
  Click(*first), Click("Equip");
  EXPECT_EQ(hero.RightArm2().Item()->Guid(), first->Guid());
  EXPECT_FALSE(hero.RightArm().Item());

  Back();
  ASSERT_TRUE(window && !window->IsSlotSelectionOpen());
  Back();
  EXPECT_FALSE(window);
}

TEST_F(ItemWindows, TapsPickTheUnitsOfAStack) {
  for (int i = 0; i < 2; ++i) Give("Item-Hide");
  Open(WindowHandlers::Inventory);
  List().SupportsSelectCount = List().CanDeselect = true;
  List().SetSelected(nullptr), List().SetMultiSelection(true);
  Finish(List().Initialize(ItemCategory::Component));
  const auto hides = List().CurrentItems().at(0)->Item;
  for (int picked : {1, 2, 2}) {
    Click(*hides);
    EXPECT_EQ(hides->SelectedCount()->Value(), picked);
  }
  Click("items/multiSelectionDeselect");
  EXPECT_EQ(hides->SelectedCount()->Value(), 0);
  EXPECT_TRUE(List().Selection().empty());
}

TEST_F(ItemWindows, AThousandItemsHaveAFewCellsAndScrollWithoutAllocating) {
  const Guid kinds[]{Load<ItemData>("Item-Xiphos")->Guid(), Load<ItemData>("Item-BronzeHelmet")->Guid()};
  for (int i = 0; i < 1000; ++i) HeroSave().Inventory.Equipment[Guid::New().ToString()].DataGuid = kinds[i % 2];
  Step(0.2);
  Open(WindowHandlers::Inventory);
  UiScroll& scroll = *Ui.Find("items/scrollRect").Find<UiScroll>();
  UiRecycler& cells = *scroll.Find<UiRecycler>();
  auto scrollThrough = [&] {
    for (int row = 0; row <= 150; ++row) scroll.SetPosition(Axis::Y, 1 - float(row) / 150), cells.OnLateFrame();
  };
  for (int i = 0; i < 2; ++i) scrollThrough(), Step();  // icons and lists of listeners are made when first needed
  ASSERT_TRUE(cells.CellOf(999));
  EXPECT_LT(scroll.Content()->Children().size(), 50u);
  const long before = Allocations();
  scrollThrough();
  EXPECT_EQ(Allocations() - before, 0);
}
