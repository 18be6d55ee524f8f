#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"
#include "game/ui/windows/items/repair/window_repair_hammer.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
Ptr<IInventoryItem> Give(std::string_view address, std::optional<float> durability = {}) {
  const auto item = HeroTest::Give(address);
  if (durability) *item->Durability() = *durability;
  return item;
}

class ItemDetails : public KitTest {
 protected:
  void SetUp() override {
    KitTest::SetUp();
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

class RepairWindow : public KitTest {
 protected:
  static bool Shows(const Component& window, std::string_view name) {
    bool shown = false;
    window.Object().Walk([&](SceneObject& object) { shown |= object.Name == name && object.ActiveInTree(); });
    return shown;
  }
};
}  // namespace

TEST_F(ItemDetails, ShowsEveryItemWithoutLeavingLinesOfTheLastOne) {
  EXPECT_FALSE(Visible());
  const auto key = Give("Item-TempleKey");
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
  const auto sword = Give("Item-Xiphos");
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
  Panel->Initialize(Give("Item-Hide"),
                    std::vector<ContextButton>{{ContextButtonType::Main, "Use", {Panel.Get(), useUp}}});
  Step();
  Ui.Click("buttonsHolder/Use");
  Step(0.1);
  EXPECT_FALSE(Visible());
}

TEST_F(ItemDetails, LostLinesAreStruckThroughWithoutTheirColours) {
  Panel->Initialize(Give("Item-Hide"), std::vector<ContextButton>{}, {MasterText("n-stat-positive", "Luck", 3)});
  EXPECT_EQ(Panel->Tf().FindChild("rows/statsHolder/lostLineTemplate")->Find<UiText>()->Text(),
            "<s color=#FF8A6B>Luck: 3</s>");
}

TEST_F(RepairWindow, AHammersButtonOpensItAndABlowMendsWhatItPromised) {
  const auto hammer = Give("Item-RepairHammer"), sword = Give("Item-Xiphos", 0.46f);
  Give("Item-RepairHammer"), Give("Item-BronzeHelmet", 1);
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
  const auto sword = Give("Item-Xiphos", 0.2f);
  Give("Item-RepairHammer");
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
