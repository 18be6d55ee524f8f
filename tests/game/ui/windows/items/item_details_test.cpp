/*
 * Checks the panel that describes one item: its rows, buttons, badges, quest link and lists of
 * related items. Most tests hand an item to the panel with Initialize, let some time pass with
 * Step, and read the texts and icons back from the scene. One panel is reused within a test, so
 * what an earlier item left behind would show up in later reads. The items are real ones, small
 * definitions written in place, or two local types whose state the test controls. The set bonus
 * test needs a hero who wears things and so uses another fixture.
 */
#include "engine/render/sprite.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/items/crafting/crafting_schema_data.hpp"
#include "game/items/definitions/i_refresh_details_request.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/reward.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/seals/seal_data.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/usable/money_bag.hpp"
#include "game/items/usable/relic_chest.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/platform/ads/ad_providers.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"
#include "game/ui/windows/items/details/ui_item_elements.hpp"
#include "game/ui/windows/items/details/window_item_details.hpp"
#include "game/ui/windows/items/inventory/window_inventory.hpp"
#include "game/ui/windows/items/list/ui_inventory_scroll.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/game/ui/kit/kit_test.hpp"

namespace {
class ItemDetails : public WithItems<KitTest> {
 protected:
  // The base has to run first, since the window can be opened only in the scene and with the items
  // that it prepares. The tests then share this one panel.
  void SetUp() override {
    WithItems::SetUp();
    Panel = Open(WindowOf<Window_ItemDetails>)->FindBelow<UIItemDetails>();
  }
  // Joins the plain text of the rows, without colour tags, one per line. Tests compare the whole
  // string or search it for a fragment.
  std::string Rows() const {
    std::string all;
    for (auto text : Panel->Tf().FindChild("rows")->FindAllBelow<UiText>())
      all += std::string(text->PlainText()) + "\n";
    return all;
  }
  Texts Listed() const {  // as "icon count"
    Texts listed;
    for (auto cell : Panel->FindAllBelow<UIDetailsDescriptionItemPresenter>())
      listed.push_back(fmt::format("{} {}", cell->Tf().FindChild("image")->Find<UiImage>()->Shown()->AssetName(),
                                   cell->FindBelow<UiText>()->PlainText()));
    return listed;
  }
  // Goes through the rewards receiver, as a real gain would, and then looks up the stack by the
  // definition's guid. The search result is followed unchecked, so the item must be one that lands
  // among the stackables.
  static Ptr<IInventoryItem> Stock(Ptr<ItemData> data, int count) {
    Facade::RewardsReceiver->Receive(Reward(data, count));
    auto stacks = Bag().Stackables.Items();
    return StoreItemAsInventoryItem::GetOrCreate(
        &*std::ranges::find_if(stacks, [&](auto& one) { return one.DataGuid == data->Guid(); }));
  }
  bool Visible() const { return Panel->Find<UiGroup>()->Alpha() > 0; }
  Ref<UIItemDetails> Panel;
};

// A tool whose charge state the test can reach directly. It holds at most 2 charges, and one
// charge takes 4 hours, 10 minutes and 14 seconds.
struct Lantern : ItemData, IChargeableToolData {
  ::ChargeableTool& ChargeableTool() const override { return *State; }
  const ChargeableToolRechargeSettings& RechargeSettings() const override { return Settings; }
  // The leading colons are needed because inside this struct the plain name means the method and
  // not the type.
  Ptr<::ChargeableTool> State = Make<::ChargeableTool>("lantern");
  ChargeableToolRechargeSettings Settings{.MaxCharges = 2, .RechargeTime{4, 10, 14}};
};

// Counts how often its stats are read and shows that number as a stat, so a test can tell from the
// text how many times the panel asked. The counter is mutable because the reading method is const.
struct Hourglass : ItemData, IRefreshDetailsRequest {
  StatLines GetLocalizedStats(IInventoryItem&) const override { return {MasterText("n-stat", "Read", ++Readings)}; }
  mutable int Readings = 0;
};

using SetBonuses = WithItems<HeroTest>;
}  // namespace

// The key is shown again after each definition and its rows must match the first reading exactly.
// A row that the panel forgot to clear or hide would differ, and the message names the item that
// left it.
TEST_F(ItemDetails, ShowsEveryItemWithoutLeavingLinesOfTheLastOne) {
  EXPECT_FALSE(Visible());
  const auto key = HeroTest::Give("Item-TempleKey");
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
  const auto sword = HeroTest::Give("Item-Xiphos");
  bool used = false;
  // The buttons come from a function and not a fixed list, so the panel can ask again after a
  // press. The main button is then called "no" instead of "yes", and the focus must move to it
  // rather than to Select or nowhere.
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
  // The handler empties the panel while the press is still being handled. Whatever the panel does
  // after the handler must not bring the used item back.
  auto useUp = [&](Ptr<IInventoryItem>) { Panel->Initialize(nullptr); };
  Panel->Initialize(HeroTest::Give("Item-Hide"),
                    std::vector<ContextButton>{{ContextButtonType::Main, "Use", {Panel.Get(), useUp}}});
  Step();
  Ui.Click("buttonsHolder/Use");
  Step(0.1);
  EXPECT_FALSE(Visible());
}

TEST_F(ItemDetails, AWatchedAdPaysOnceAndItsButtonComesBack) {
  // An ad has to be loaded before the button for it can be pressed.
  Finish(Facade::RewardedAdProvider->LoadAd());
  int paid = 0;
  Panel->Initialize(HeroTest::Give("Item-Xiphos"),
                    std::vector<ContextButton>{
                        {ContextButtonType::RewardedAd, "Repair", {Panel.Get(), [&](Ptr<IInventoryItem>) {
                                                                     ++paid;
                                                                     EXPECT_FALSE(Ui.Has("buttonsHolder/Repair"));
                                                                   }}}});
  Step(1);
  Ui.Click("buttonsHolder/Repair");
  // The click starts the ad and pays nothing yet. The payment comes during the longer step, once,
  // and while it is made the button is away; afterwards it is back for another ad.
  EXPECT_EQ(paid, 0);
  Step(6);
  EXPECT_EQ(paid, 1);
  EXPECT_EQ(Ui.Read("buttonsHolder/Repair"), "Repair");
}

TEST_F(ItemDetails, AnAdPaysForTheItemAtWhichItBegan) {
  Finish(Facade::RewardedAdProvider->LoadAd());
  const auto sword = HeroTest::Give("Item-Xiphos");
  Ptr<IInventoryItem> paid;
  auto repair = [&](Ptr<IInventoryItem> item) { paid = item; };
  Panel->Initialize(sword,
                    std::vector<ContextButton>{{ContextButtonType::RewardedAd, "Repair", {Panel.Get(), repair}}});
  Step(1);
  Ui.Click("buttonsHolder/Repair");
  // The panel turns to another item while the ad runs. The handler must still receive the sword,
  // so the item is bound at the click and not looked up when the ad ends.
  Panel->Initialize(HeroTest::Give("Item-Hide"));
  Step(6);
  EXPECT_EQ(paid, sword);
}

TEST_F(ItemDetails, ADefinitionIsReadAnewOnceAFrameWhileItIsShown) {
  const auto hourglass = Make<Hourglass>();
  Panel->Initialize(Make<ItemDataAsInventoryItem>(hourglass));
  hourglass->RefreshDetailsRequested.Raise();
  hourglass->RefreshDetailsRequested.Raise();
  Step(0.1);
  // Initialize makes the first reading. The two requests fall into the same frame and share one
  // more, so the text says 2 and not 3.
  EXPECT_EQ(Ui.Read("mainStat"), "Read: 2");

  Panel->Initialize(HeroTest::Give("Item-Hide"));
  int fills = 0;
  // The handler is added after the hide is shown, so that filling does not count. A request from
  // the item shown before must then cause none.
  Panel->Shown.Add(Panel.Get(), [&] { ++fills; });
  hourglass->RefreshDetailsRequested.Raise();
  Step(0.1);
  EXPECT_EQ(fills, 0);
}

TEST_F(ItemDetails, TheQuestButtonOpensTheLogAtTheQuestOfAKeyOrAPath) {
  const auto story = Facade::QuestsManager->QuestsData().front();
  Quest& step = story->SubQuests().front()->Quest();
  Facade::QuestsManager->UpdateQuest(step, Quest::States::Active);
  const auto key = HeroTest::Give("Item-TempleKey");
  // The tag may hold the key of a whole quest or the path of one of its steps, and both open the
  // log at the same story. A tag that matches nothing gives no button.
  for (std::string tag : {std::string("unknown"), std::string(story->Quest().Key()), step.Path()}) {
    key->SetTag(InventoryItemTags::QuestGuid, tag);
    Panel->Initialize(key);
    Step(Animation);
    ASSERT_EQ(Ui.Has("showQuestTemplate"), tag != "unknown") << tag;
    if (tag == "unknown") continue;  // as for a merchant's order of an earlier day
    Ui.Click("showQuestTemplate");
    Step(Animation);
    ASSERT_EQ(Topmost(), "Window-Quests") << tag;
    EXPECT_EQ(Ui.Read("questTitle"), story->Title().Resolve());
    Ui.Click("Quests/closeButton");
    Step(Animation);
  }
}

TEST_F(ItemDetails, SealsAreListedInTheirOrderAndBeforeWhatSalvagingGives) {
  const auto sun = Item("Item-SealNike"), star = Item("Item-SealEris");
  const auto helmet = HeroTest::Give("Item-BronzeHelmet");
  // The seals are entered out of order, and the second place has a fresh guid that matches no
  // definition. It is skipped, so the list runs from place 1 to place 3 and ends with the scrap
  // from salvaging.
  for (auto [order, guid] : {std::pair(3, sun->Guid()), {1, star->Guid()}, {2, Guid::New()}}) {
    AppliedSealEntry& entry = (*helmet->AppliedSeals())[std::to_string(order)];
    entry.Order = order;
    entry.DataGuid = guid;
  }
  Panel->Initialize(helmet);
  Step(0.1);
  EXPECT_EQ(Listed(), (Texts{"item-seal-eris 1", "item-seal-nike 1", "item-bronze-scrap 1"}));
}

TEST_F(ItemDetails, ARecipeListsWhatItMakesAndNeedsAndEachCanBeOpened) {
  const auto recipe = Define<CraftingSchemaData>("Recipe", R"({"result": "Item-BronzeHelmet", "requiredResources": [
      {"resource": "Item-Hide", "count": 7}, {"resource": "Item-BronzeScrap", "count": 5}]})");
  Panel->Initialize(Stock(recipe, 1));
  Step(0.1);
  EXPECT_EQ(Listed(), (Texts{"item-bronze-helmet 1", "item-hide 7", "item-bronze-scrap 5"}));
  // Owning more copies of the recipe makes it cheaper: hide falls from 7 to 6 and scrap from 5 to
  // 4, while the result stays one helmet.
  Panel->Initialize(Stock(recipe, 4));
  Step(0.1);
  EXPECT_EQ(Listed(), (Texts{"item-bronze-helmet 1", "item-hide 6", "item-bronze-scrap 4"}));

  // Index 0 is the helmet that the recipe makes, so index 1 is the hide. It opens in a window
  // above, and closing that must leave the recipe's own panel as it was.
  Ui.Click("craftingResourcePresenterTemplate[1]");
  Step(Animation);
  EXPECT_EQ(Ui.Read("itemName"), Item("Item-Hide")->Name().Resolve());
  WindowManager::ActiveWindows.Topmost()->Back();
  Step(Animation);
  EXPECT_EQ(Listed().size(), 3u) << "the recipe is still there";
}

TEST_F(ItemDetails, ChestsAndPursesGiveWhatTheyPromise) {
  const auto chest = Define<RelicChest>("Chest", R"({"relicsCount": 3})");
  Panel->Initialize(Stock(chest, 1));
  Step(0.1);
  EXPECT_EQ(Listed().size(), 15u);  // all seals
  EXPECT_THAT(Ui.Read("kind"), testing::EndsWith(")")) << "how rare it is";

  const auto purse = Define<MoneyBag>("Purse", R"({"goldAmount": 70})");
  Panel->Initialize(Stock(purse, 1));
  EXPECT_THAT(Ui.Read("kind"), testing::Not(testing::EndsWith(")")));

  // Stock adds one more of each, so two are at hand, but confirming the unchanged count uses one.
  // That gives 3 seals and 70 gold; using both would give 6 and 140.
  for (const auto& used : {Ptr<ConsumableItem>(chest), Ptr<ConsumableItem>(purse)}) {
    // The call is detached because it waits for the count window, which the click below has to
    // answer.
    used->Consume(Stock(used, 1)).Detach();
    Step(Animation);
    Ui.Click("SelectItemsCount/confirm");
    Step(Animation);
  }
  int seals = 0;
  for (auto& seal : SealData::GetAvailableItemsToDrop()) seals += InventoryExtensions::GetItemsCount(Bag(), *seal);
  EXPECT_EQ(seals, 3);
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), 70);
}

TEST_F(ItemDetails, TheRightStickReadsOnBesideAListThatKeepsItsPlace) {
  const auto sword = HeroTest::Give("Item-Xiphos");
  *sword->Corruption() = 1;  // which adds many lines to its text
  // The bag is filled so that its list could scroll as well; otherwise an unmoved list would prove
  // nothing.
  for (int i = 0; i < 60; ++i) Own(Item("Item-BronzeHelmet"));
  const auto bag = Open(WindowOf<Window_Inventory>);
  const auto list = bag->FindBelow<UIInventoryScroll>();
  list->UpdateUI(sword).Detach();
  Step(Animation);
  const auto text = bag->FindBelow<UIItemDetails>()->FindBelow<UiScroll>(), cells = list->FindBelow<UiScroll>();
  const Vec2 place = cells->Position();
  ASSERT_TRUE(Ui.Has("Inventory/rows/thumb"));
  Ui.Tilt(PadControl::RightStick, {0, -1}, 60);
  // Position 0 is the lower end of the text. The stick must carry the text all the way there while
  // the list stays exactly where it was.
  EXPECT_NEAR(text->Position().Y, 0, 1e-3);
  EXPECT_EQ(cells->Position(), place);

  bag->FindBelow<UIItemDetails>()->Initialize(Make<ItemDataAsInventoryItem>(Item("Item-Hide")));
  Step(0.1);
  EXPECT_FALSE(Ui.Has("Inventory/rows/thumb"));
}

// The line is written in a style that brings its own colour. Struck through, it keeps one colour
// for the whole line and loses the inner tags.
TEST_F(ItemDetails, LostLinesAreStruckThroughWithoutTheirColours) {
  Panel->Initialize(HeroTest::Give("Item-Hide"), std::vector<ContextButton>{},
                    {MasterText("n-stat-positive", "Luck", 3)});
  EXPECT_EQ(Panel->Tf().FindChild("rows/content/lostLineTemplate")->Find<UiText>()->Text(),
            "<s color=#FF8A6B>Luck: 3</s>");
}

TEST_F(ItemDetails, AToolCountsDownToItsNextChargeUntilItIsFull) {
  const auto lantern = Make<Lantern>();
  Panel->Initialize(Make<ItemDataAsInventoryItem>(lantern));
  // The full charge takes 4:10:14, or 250 minutes and 14 seconds, so half of it leaves 125:07. The
  // row has to follow the state without another Initialize.
  lantern->State->AccumulatedCharge = 0.5f;
  EXPECT_TRUE(Rows().contains("125:07")) << Rows();
  lantern->State->Charges = 2;
  lantern->State->AccumulatedCharge = 0;
  EXPECT_FALSE(Rows().contains("Next charge"));
}

TEST_F(ItemDetails, BadgesShowTheFirstElementsThatFit) {
  // Other images lie below the badges too, so only those whose object name starts with "element"
  // are collected.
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
  // The armour names poison, earth, cold and fire in that order, but the badges follow an order of
  // their own. There is room for three, so poison, the last in it, is dropped.
  EXPECT_EQ(badgesOf(Make<ItemDataAsInventoryItem>(robe)),
            (Texts{"icon-element-fire", "icon-element-cold", "icon-element-earth"}));
  EXPECT_EQ(badgesOf(HeroTest::Give("Item-Xiphos")), Texts());
}

TEST_F(SetBonuses, FollowWhatTheHeroWears) {
  Define<UM_Shadow>("Shadow");
  // The set asks for one fixed piece and one of two others. The last choice offers nothing and is
  // left out, which is why there are two cells and the count runs to 2.
  const auto set = Define<EquipmentSetData>("Set", R"({"name": "Master/Gold", "mechanics": ["Shadow"],
      "requiredEquipment": ["Item-BronzeHelmet"], "requiredChoices": [{"anyOf": ["Item-BronzeGreaves", "Item-LeatherBracers"]}, {"anyOf": []}]})");
  // The panel finds a set through this index, so it has to be replaced before the helmet is shown.
  Facade::EquipmentSetsByEquipment = EquipmentSetData::IndexByEquipment(std::vector{set});
  const auto window = Finish(WindowManager::OpenWindowAsync(WindowOf<Window_ItemDetails>));
  window->Initialize(Wear("Item-BronzeHelmet"));
  const Transform& block = *window->FindBelow<UIItemDetails>()->Tf().FindChild("rows/content/equipmentSetPresenter");
  const auto cells = block.FindAllBelow<UIDetailsDescriptionItemPresenter>();
  const auto name = block.FindChild("setName");
  ASSERT_EQ(cells.size(), 2u);
  EXPECT_TRUE(cells[0]->IsChecked() && !cells[1]->IsChecked());
  EXPECT_TRUE(cells[1]->Tf().FindChild("deck-icon"));
  EXPECT_EQ(name->Find<UiText>()->PlainText(), "Gold 1/2");
  EXPECT_LT(name->Find<UiGroup>()->Alpha(), 1);

  // The panel is not initialized again. Wearing either piece of the choice must tick the existing
  // cell, raise the count from 1/2 to 2/2 and bring the faded name to full strength.
  Wear("Item-LeatherBracers");
  EXPECT_TRUE(cells[1]->IsChecked());
  EXPECT_EQ(name->Find<UiText>()->PlainText(), "Gold 2/2");
  EXPECT_EQ(name->Find<UiGroup>()->Alpha(), 1);
}
