/*
 * Drives the benches and windows that enhance, seal, repair, store and buy items, partly through
 * clicks and partly by calling their static price and text functions. The fixture puts stacks in
 * the bag and hands out the hero's gold account, so a test can set both, act, and read them back
 * from the same save. Bag, wallet and open windows last through a test, so later figures depend on
 * what earlier steps took or left.
 */
#include "engine/ui/widgets/ui_button.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "game/items/crafting/enhancement.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "game/ui/windows/items/amount/window_select_items_count.hpp"
#include "game/ui/windows/items/enhance/enhance_bench.hpp"
#include "game/ui/windows/items/enhance/window_enhance_item.hpp"
#include "game/ui/windows/items/repair/window_repair.hpp"
#include "game/ui/windows/items/seals/window_seal_choice.hpp"
#include "game/ui/windows/items/storage/capacity_indicators.hpp"
#include "game/ui/windows/items/storage/window_storage.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

namespace {
class Benches : public ItemWindows {
 protected:
  using Items = std::vector<Ptr<IInventoryItem>>;

  // The view is made from the record inside the bag's own list, so a test can watch the stack
  // through it. The picked count is set on the view and may be changed later.
  static Ptr<IInventoryItem> Stack(std::string_view address, int count, int picked = 0) {
    auto& record = Bag().Stackables.Add(MakeItem<InventoryItemStackable>(Item(address)->Guid()));
    record.Count = count;
    const auto view = StoreItemAsInventoryItem::GetOrCreate(&record, true);
    *view->SelectedCount() = picked;
    return view;
  }
  static CurrencyAccount& Purse() { return HeroSave().Wallet[CurrencyType::Gold]; }
};

TEST_F(Benches, AutoAddPrefersEquipmentAndNeverPassesTheCapWithOre) {
  const Items bag{Stack("Item-CopperOre", 10), Stack("Item-SilverOre", 5), Own(Item("Item-BronzeKopis")),
                  Own(Item("Item-Xiphos"))};
  const Items ores(bag.begin(), bag.begin() + 2), noPlainSword(bag.begin(), bag.begin() + 3);
  using Picks = std::vector<Enhancement::Pick>;
  EXPECT_EQ(Enhancement::AutoPick(bag, 3, 5, 250), (Picks{{2, 1}, {3, 1}})) << "the best first, and no ore beside";
  EXPECT_EQ(Enhancement::AutoPick(bag, 3, 1, 250), (Picks{{2, 1}})) << "one slot";
  EXPECT_EQ(Enhancement::AutoPick(noPlainSword, 1, 5, 250), (Picks{{0, 8}})) << "only the copper has one star";
  // Three silver give 300 experience in the next test, so two bring 200 of the 250. A third would
  // pass the cap, and the remaining 50 take one copper but not two.
  EXPECT_EQ(Enhancement::AutoPick(ores, 3, 5, 250), (Picks{{1, 2}, {0, 1}}));
  EXPECT_EQ(Enhancement::AutoPick(ores, 3, 5, 9000), (Picks{{1, 5}, {0, 10}})) << "no more than he has";
  EXPECT_EQ(Enhancement::AutoPick(ores, 3, 5, 0), Picks{});
}

TEST_F(Benches, AnEnhancementUsesWhatWasPricedOrNothing) {
  Purse().Amount = 1000;
  const auto sword = Own(Item("Item-Xiphos"));
  const auto ore = Stack("Item-SilverOre", 5, 3);
  EXPECT_FALSE(Enhancement(Make<ItemDataAsInventoryItem>(Item("Item-Xiphos")), Items{ore}).CarryOut()) << "no level";

  // The offer fixes its count of three when it is built, so raising the pick to five afterwards
  // changes nothing: 5 - 3 leaves 2 ore, and 300 gold pay for 300 experience.
  const Enhancement offer(sword, Items{ore});
  *ore->SelectedCount() = 5;
  EXPECT_TRUE(offer.CarryOut());
  EXPECT_FALSE(offer.CarryOut()) << "two are left of the three that it takes";
  EXPECT_EQ(ore->Count()->Value(), 2);
  EXPECT_EQ(sword->ExperienceLevel()->Experience.Value(), 300);
  EXPECT_EQ(Purse().Amount.Value(), 700);
}

TEST_F(Benches, ASecondPressDoesNotAskAgainAndARefusalKeepsAll) {
  Purse().Amount = 100000;
  const auto sword = Own(Item("Item-Xiphos"));
  sword->ExperienceLevel()->AddExperience(Enhancement::RoomOf(*sword) - 1);
  const auto ore = Stack("Item-OrichalcumOre", 2);
  const auto window = Open(WindowOf<Window_EnhanceItem>);
  window->Initialize(sword);
  Click("slot1");
  Click("materials/cellTemplate[0]");

  const auto bench = window->FindBelow<EnhanceBench>();
  bench->Enhance().Detach();
  // The second call comes while the first still waits for an answer. One Back must then be enough
  // to reach the bench window; a second question would still lie on top of it.
  bench->Enhance().Detach();
  Step(Animation);
  Back();
  EXPECT_EQ(WindowManager::ActiveWindows.Topmost(), window);
  EXPECT_EQ(ore->Count()->Value(), 2);
  EXPECT_EQ(Enhancement::RoomOf(*sword), 1);
  EXPECT_EQ(Ui.Read("bench/pricePresenter"), "1") << "the ore is still in its slot";
}

TEST_F(Benches, ACopyOfASealsOutcomeLeavesThePieceAloneAndLacksOnlyWhatIsGone) {
  const Ptr<IInventoryItem> helmet = Own(Item("Item-BronzeHelmet"));
  AddModifier(*helmet, "Mod-Hale");
  const std::string onlyHale = SealSnapshot::Capture(*helmet);
  AddModifier(*helmet, "Mod-Mighty");
  const std::string both = SealSnapshot::Capture(*helmet);

  // The snapshot from before the second modifier goes onto a copy, so the copy lacks that modifier
  // while the helmet keeps both and the bag still holds one piece.
  const Ptr<IInventoryItem> copy = Window_SealChoice::DetachedCopy(helmet, onlyHale);
  const auto lost = Window_SealChoice::LostLines(helmet, copy);
  ASSERT_EQ(lost.size(), 1u);
  EXPECT_TRUE(lost[0].Resolve().contains("Strength"));
  EXPECT_TRUE(Window_SealChoice::LostLines(copy, helmet).empty());
  EXPECT_EQ(SealSnapshot::Capture(*helmet), both);
  EXPECT_EQ(Bag().Equipment.Count(), 1);
}

TEST_F(Benches, ARepairCostsItsShareRoundedToEven) {
  const auto sword = Own(Item("Item-Xiphos"));  // a full repair costs 40 gold and 2 scraps
  // The share is 1 - durability, and halves go to the even number: 0.0625 * 40 = 2.5 gives 2 gold,
  // 0.1875 * 40 = 7.5 gives 8, 0.25 * 2 = 0.5 gives no scrap and 0.75 * 2 = 1.5 gives 2. These
  // durabilities are binary fractions, so the halves are exact.
  struct {
    float Durability;
    int Gold, Scraps;
  } const cases[]{{0, 40, 2}, {0.75f, 10, 0}, {0.9375f, 2, 0}, {0.8125f, 8, 0}, {0.25f, 30, 2}};
  for (auto [durability, gold, scraps] : cases) {
    *sword->Durability() = durability;
    const auto cost = Window_Repair::CostOf(*sword);
    EXPECT_EQ(cost.Price.Amount, gold) << durability;
    // A resource that rounds to zero is left out of the list, so the first entry can be read only
    // after checking that there is one.
    EXPECT_EQ(cost.Resources.empty() ? 0 : cost.Resources[0].Count, scraps) << durability;
    EXPECT_EQ(cost.Resources.empty(), scraps == 0) << durability;
  }
}

TEST_F(Benches, CursedCorruptedAndPromisedPiecesStayWithTheirHero) {
  using Change = void (*)(IInventoryItem&);
  const Change changes[]{[](IInventoryItem& item) { *item.IsCursed() = true; },
                         [](IInventoryItem& item) { *item.Corruption() = 1; },
                         [](IInventoryItem& item) { item.SetTag(InventoryItemTags::QuestGuid, "a quest"); }};
  for (Change change : changes) {
    const auto sword = Carry("Item-Xiphos");
    EXPECT_TRUE(Window_Storage::ValidateIntractability(*sword));
    change(*sword);
    EXPECT_FALSE(Window_Storage::ValidateIntractability(*sword));
  }
}

TEST_F(Benches, TheCountOfABagWarnsBeforeItIsFull) {
  // At 42 of 50 (84%) the text is plain and drops the spaces of the separator; at 43 (86%) the
  // count turns orange and the separator is used as given.
  EXPECT_EQ(CapacityIndicator::CapacityText(42, 50, " / "), "42/50");
  EXPECT_EQ(CapacityIndicator::CapacityText(43, 50, " / "), "<color=orange>43</color> / 50");
  EXPECT_EQ(CapacityIndicator::CapacityText(26, 25, "/"), "<color=#ff7361>26</color>/25");
  EXPECT_EQ(CapacityIndicator::CapacityText(0, 0, "/"), "<color=#ff7361>0</color>/0");
}

TEST_F(Benches, ThePickerConfirmsOnlyWhatCanBePaidAndKeepsToItsLimit) {
  Purse().Amount = 20;
  const MerchantItemToSell ore{
      .Guid = Guid::New(), .Item = Item("Item-CopperOre"), .MaxCount = 5, .Price = {CurrencyType::Gold, 7}};
  // The limit of 3 is tighter than the stock of 5 and is what stops the plus button. Two presses
  // lead from 1 to 3, and 3 * 7 = 21 is more than the 20 in the purse, while 2 * 7 = 14 can be
  // paid.
  const auto answer = Open(WindowOf<Window_SelectItemsCount>)
                          ->Initialize(Make<MerchantItemToSellAsInventoryItem>(ore, Guid::New(), true),
                                       Window_SelectItemsCount::Purpose::Purchase, true, 3);
  Click("plus");
  Click("plus");
  EXPECT_EQ(Ui.Read("page/pricePresenter[1]"), "21");
  EXPECT_FALSE(Ui.Find("plus").Find<UiButton>()->Interactable());
  EXPECT_FALSE(Ui.Find("confirm").Find<UiButton>()->Interactable());

  Click("minus");
  Click("confirm");
  EXPECT_EQ(answer.Result(), 2);
}
}  // namespace
