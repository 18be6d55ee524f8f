#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/app/rewards/rewards_receiver_interface.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/reward.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/ui/windows/items/cell/ui_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/details/ui_item_elements.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "game/ui/windows/items/repair/window_repair_hammer.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
Ptr<IInventoryItem> Acquire(std::string_view address, std::optional<float> durability = {}) {
  const auto item = HeroTest::Give(address);
  if (durability) *item->Durability() = *durability;
  return item;
}

class ItemDetails : public WithItems<KitTest> {
 protected:
  void SetUp() override {
    WithItems::SetUp();
    Panel = Open(WindowHandlers::ItemDetails)->FindBelow<UIItemDetails>();
  }
  std::string Rows() const {
    std::string all;
    for (auto text : Panel->Tf().FindChild("rows")->FindAllBelow<UiText>())
      all += std::string(text->PlainText()) + "\n";
    return all;
  }
  bool Visible() const { return Panel->Find<UiGroup>()->Alpha() > 0; }
  Ref<UIItemDetails> Panel;
};

class RepairWindow : public WithItems<KitTest> {
 protected:
  static bool Shows(const Component& window, std::string_view name) {
    bool shown = false;
    window.Object().Walk([&](SceneObject& object) { shown |= object.Name == name && object.ActiveInTree(); });
    return shown;
  }
};

struct Lantern : ItemData, IChargeableToolData {
  ::ChargeableTool& ChargeableTool() const override { return *State; }
  const ChargeableToolRechargeSettings& RechargeSettings() const override { return Settings; }
  Ptr<::ChargeableTool> State = Make<::ChargeableTool>("lantern");
  ChargeableToolRechargeSettings Settings{.MaxCharges = 2, .RechargeTime{4, 10, 14}};
};

using SetBonuses = WithItems<HeroTest>;
}  // namespace

TEST_F(ItemDetails, ShowsEveryItemWithoutLeavingLinesOfTheLastOne) {
  EXPECT_FALSE(Visible());
  const auto key = Acquire("Item-TempleKey");
  Panel->Initialize(key);
  const std::string ofKey = Rows();
  EXPECT_TRUE(key.As<StoreItemAsInventoryItem>()->Item().Seen);

  for (auto& data : Facade::Items) {
    Panel->Initialize(Make<ItemDataAsInventoryItem>(data));
    Step();
    EXPECT_EQ(Ui.Read("itemName"), Panel->ItemData()->ModifiedName().Resolve());
    Panel->Initialize(key);
    EXPECT_EQ(Rows(), ofKey) << data->AssetName();
  }
}

TEST_F(ItemDetails, ButtonsFollowTheItemAndKeepTheFocus) {
  const auto sword = Acquire("Item-Xiphos");
  bool used = false;
  Panel->Initialize(sword, UIItemDetails::ButtonSource(Panel.Get(), [&] {
                      return std::vector<ContextButton>{
                          {ContextButtonType::Neutral, "Select", {}},
                          {ContextButtonType::Main, used ? "no" : "yes", {Panel.Get(), [&](Ptr<IInventoryItem> item) {
                                                                            used = item == sword;
                                                                          }}}};
                    }));
  Step();
  Ui.Click("buttonsHolder/yes");
  Step(0.1);
  EXPECT_TRUE(used);
  EXPECT_EQ(Focused(), "no");
}

TEST_F(ItemDetails, AnItemThatAButtonUsedUpDoesNotComeBack) {
  auto useUp = [&](Ptr<IInventoryItem>) { Panel->Initialize(nullptr); };
  Panel->Initialize(Acquire("Item-Hide"),
                    std::vector<ContextButton>{{ContextButtonType::Main, "Use", {Panel.Get(), useUp}}});
  Step();
  Ui.Click("buttonsHolder/Use");
  Step(0.1);
  EXPECT_FALSE(Visible());
}

TEST_F(ItemDetails, LostLinesAreStruckThroughWithoutTheirColours) {
  Panel->Initialize(Acquire("Item-Hide"), std::vector<ContextButton>{}, {MasterText("n-stat-positive", "Luck", 3)});
  EXPECT_EQ(Panel->Tf().FindChild("rows/statsHolder/lostLineTemplate")->Find<UiText>()->Text(),
            "<s color=#FF8A6B>Luck: 3</s>");
}

TEST_F(ItemDetails, AToolCountsDownToItsNextChargeUntilItIsFull) {
  const auto lantern = Make<Lantern>();
  Panel->Initialize(Make<ItemDataAsInventoryItem>(lantern));
  lantern->State->AccumulatedCharge = 0.5f;
  EXPECT_TRUE(Rows().contains("125:07")) << Rows();
  lantern->State->Charges = 2, lantern->State->AccumulatedCharge = 0;
  EXPECT_FALSE(Rows().contains("Next charge"));
}

TEST_F(ItemDetails, BadgesShowTheFirstElementsThatFit) {
  auto badgesOf = [&](Ptr<IInventoryItem> item) {
    Panel->Initialize(item);
    Texts shown;
    for (auto image : Panel->FindBelow<UIItemElements>()->FindAllBelow<UiImage>())
      if (image->Object().Name.starts_with("element")) shown.emplace_back(image->Shown()->AssetName());
    return shown;
  };
  const auto robe =
      Define<ArmourData>("Robe", R"({"baseArmour": [{"type": "Poison", "value": 1}, {"type": "Earth", "value": 1},
      {"type": "Cold", "value": 1}, {"type": "Fire", "value": 1}]})");
  EXPECT_EQ(badgesOf(Make<ItemDataAsInventoryItem>(robe)),
            (Texts{"icon-element-fire", "icon-element-cold", "icon-element-earth"}));
  EXPECT_EQ(badgesOf(Acquire("Item-Xiphos")), Texts());
}

TEST_F(SetBonuses, FollowWhatTheHeroWears) {
  Define<UM_Shadow>("Shadow");
  const auto set = Define<EquipmentSetData>("Set", R"({"name": "Master/Gold", "mechanics": ["Shadow"],
      "requiredEquipment": ["Item-BronzeHelmet"], "requiredChoices": [{"anyOf": ["Item-BronzeGreaves", "Item-LeatherBracers"]}, {"anyOf": []}]})");
  Facade::EquipmentSetsByEquipment = EquipmentSetData::IndexByEquipment(std::vector{set});
  const auto window = Finish(WindowManager::OpenWindowAsync(WindowHandlers::ItemDetails));
  window->Initialize(Wear("Item-BronzeHelmet"));
  const Transform& block =
      *window->FindBelow<UIItemDetails>()->Tf().FindChild("rows/statsHolder/equipmentSetPresenter");
  const auto cells = block.FindAllBelow<UIDetailsDescriptionItemPresenter>();
  const auto name = block.FindChild("setName");
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_TRUE(cells[0]->IsChecked() && !cells[1]->IsChecked());
  EXPECT_TRUE(cells[1]->Tf().FindChild("deck-icon"));
  EXPECT_EQ(name->Find<UiText>()->PlainText(), "Gold 1/2");
  EXPECT_LT(name->Find<UiGroup>()->Alpha(), 1);

  Wear("Item-LeatherBracers");
  EXPECT_TRUE(cells[1]->IsChecked());
  EXPECT_EQ(name->Find<UiText>()->PlainText(), "Gold 2/2");
  EXPECT_EQ(name->Find<UiGroup>()->Alpha(), 1);
}

TEST_F(RepairWindow, APinnedPieceStaysListedAtTheCapUntilAnotherIsClicked) {
  const auto weak = Define<RepairHammerData>("Weak", R"({"maxRepairDurability": 0.5, "durability": "High"})");
  Acquire("Item-RepairHammer");
  Facade::RewardsReceiver->Receive(Reward(weak));
  const auto sword = Acquire("Item-Xiphos", 0.7f), helmet = Acquire("Item-BronzeHelmet", 0.2f);
  const auto window = Open(WindowHandlers::RepairHammer);
  const auto list = window->FindBelow<UIInventoryScroll>();
  window->InitializeWithBestHammer(sword);
  Step();
  ASSERT_EQ(list->Count(), 2);
  EXPECT_TRUE(Shows(*window, "repairLimitReachedTooltip"));
  EXPECT_FALSE(Shows(*window, "repair"));

  for (auto cell : list->FindAllBelow<UIInventoryItem>())
    if (cell->Item() == helmet) cell->Find<UiButton>()->Clicked.Raise();
  Step();
  EXPECT_EQ(list->Count(), 1);
  EXPECT_EQ(Ui.Read("addDurabilityLabel"), "+30");
}

TEST_F(RepairWindow, AHammersButtonOpensItAndABlowMendsWhatItPromised) {
  const auto hammer = Acquire("Item-RepairHammer"), sword = Acquire("Item-Xiphos", 0.46f);
  Acquire("Item-RepairHammer"), Acquire("Item-BronzeHelmet", 1);
  IRepairHammerData::UseRequested.Raise(hammer);
  Step(Animation);
  ASSERT_EQ(Topmost(), "Window-RepairHammer");
  EXPECT_EQ(Ui.Read("currentDurabilityLabel"), "46/100");
  const int promised = std::stoi(Ui.Read("addDurabilityLabel"));
  EXPECT_GT(promised, 0);

  Ui.Click("strikeHolder/repair");
  Step(0.1);
  EXPECT_NEAR(sword->Durability()->Value() * 100, 46 + promised, 0.5);
  EXPECT_TRUE(Shows(*WindowManager::ActiveWindows.Topmost(), "noSelectedItem"));
}

TEST_F(RepairWindow, AHammerIsChosenInTheOverlayWhichBackClosesFirst) {
  const auto sword = Acquire("Item-Xiphos", 0.2f);
  Acquire("Item-RepairHammer");
  const auto window = Open(WindowHandlers::RepairHammer);
  window->Initialize(nullptr, sword);
  Step();
  EXPECT_TRUE(Shows(*window, "selectHammerTooltip"));
  EXPECT_FALSE(Shows(*window, "repair"));

  Ui.Click("hammerPresenter"), Step(Animation);
  window->Back(), Step(Animation);
  EXPECT_FALSE(Shows(*window, "selectHammerOverlay"));
  ASSERT_EQ(Topmost(), "Window-RepairHammer");

  Ui.Click("hammerPresenter"), Step(Animation);
  Ui.Click("buttonsHolder/Select"), Step(Animation);
  EXPECT_FALSE(Shows(*window, "selectHammerOverlay"));
  EXPECT_TRUE(Shows(*window, "repair"));
}
