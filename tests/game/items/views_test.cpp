#include "game/items/definitions/generic_item.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/equipment/ring_data.hpp"
#include "game/items/views/cache_utils.hpp"
#include "game/items/views/currency_as_inventory_item.hpp"
#include "game/items/views/free_points_as_inventory_item.hpp"
#include "game/items/views/required_resource_as_inventory_item.hpp"
#include "tests/game/items/item_test.hpp"

using ItemViews = ItemTest;

TEST_F(ItemViews, PriceStyleAndRarenessFollowStarsStyleAndModifiers) {
  const struct {
    const char* Data;
    std::vector<const char*> Modifiers;
    int Price, Experience;
    const char* Style;
    bool IsRare;
  } cases[] = {
      {"{}", {}, 50, 100, "Normal", false},
      {R"({"rarity": "Rarity-Armour-4"})", {"Mod-Keen", "Mod-Hale"}, 400, 800, "Magic", false},
      {"{}", {"Mod-Keen", "Mod-Hale", "Mod-Wise", "Mod-Dull"}, 200, 400, "Rare", false},
      {"{}", {"Mod-Keen", "Mod-Dull", "Mod-Heavy", "Mod-LevelUp-Durability"}, 50, 50, "Normal", false},
      {R"({"rarity": "Rarity-Armour-5"})", {}, 250, 500, "Normal", true},
      {R"({"rarity": "Rarity-Armour-5", "styleOverride": "Style-Legendary"})", {}, 10000, 20000, "Legendary", true},
      {R"({"styleOverride": "Style-Mythic"})", {"Mod-Dull"}, 4200, 10400, "Mythic", true},
      {R"({"styleOverride": "Style-Unique"})", {}, 2750, 5500, "Unique", true},
      {R"({"styleOverride": "Style-Quest"})", {}, 0, 100, "Quest", true},
      {R"({"styleOverride": "Style-Quest", "baseSellPrice": 7})", {}, 7, 100, "Quest", true}};
  for (auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    const auto item = Make<ItemDataAsInventoryItem>(Define<GenericItem>("Thing", one.Data));
    for (auto* modifier : one.Modifiers) AddModifier(*item, modifier);
    (*item->Modifiers())[Guid::New()];  // one that the game no longer knows
    EXPECT_EQ(item->BasePriceToSell(), one.Price);
    EXPECT_EQ(item->ExperienceAsEnhanceResource(), one.Experience);
    EXPECT_EQ(item->ItemStyle()->StyleName().Resolve(), one.Style);
    EXPECT_EQ(item->IsRareItem(), one.IsRare);
  }

  EXPECT_EQ(Own(Define<RingData>("Gold and Silver"))->BasePriceToSell(), 750);
  const auto flask = Own(Define<HealPotionData>("Flask", R"({"rarity": "Rarity-Potion-2"})"));
  flask->ExperienceLevel()->Experience = 403;
  EXPECT_EQ(flask->BasePriceToSell(), (200 + 201) / 2 + 1000);
}

TEST_F(ItemViews, TheFirstFourModifiersNameTheItem) {
  const auto item = Own(Item("Item-BronzeHelmet"));
  const std::pair<const char*, const char*> steps[] = {{"Mod-LevelUp-Durability", "Bronze Helmet"},
                                                       {"Mod-Hale", "Bronze Helmet of the Oak"},
                                                       {"Mod-Stout", "Hale Bronze Helmet of the Boar"},
                                                       {"Mod-Light", "Hale Stout Bronze Helmet of the Breeze"},
                                                       {"Mod-Wise", "Hale Stout Light Bronze Helmet of the Owl"},
                                                       {"Mod-Keen", "Hale Stout Light Bronze Helmet of the Owl"}};
  for (auto [modifier, name] : steps) {
    AddModifier(*item, modifier);
    EXPECT_EQ(item->ModifiedName().Resolve(), name);
  }
  const auto famous = Own(Define<RingData>("Famous", R"({"name": "Items/copper-ring", "preserveName": true})"));
  AddModifier(*famous, "Mod-Hale");
  EXPECT_EQ(famous->ModifiedName().Resolve(), "Copper Ring");
}

TEST_F(ItemViews, CurseAndCorruptionFrameTheTooltip) {
  const auto item = Own(Item("Item-BronzeHelmet"));
  *item->Corruption() = 0.99f;
  const Texts plain = Read(item->LocalizedStats());
  *item->Corruption() = 1;
  *item->IsCursed() = true;
  const Texts lines = Read(item->LocalizedStats());
  ASSERT_EQ(lines.size(), plain.size() + 2 * 9);
  EXPECT_EQ(Texts(lines.begin(), lines.begin() + 4), (Texts{plain[0], "Cursed", "Corrupted", plain[1]}));
  EXPECT_EQ(lines[lines.size() - 16], "Cursed");
  EXPECT_EQ(lines[lines.size() - 8], "Corrupted");
  EXPECT_EQ(lines.back(), Item("Item-BronzeHelmet")->Description().Resolve());
}

TEST_F(ItemViews, AllViewsOfAStoredItemFollowItsSlotAndItsLockUntilTheyAreReleased) {
  const auto view = Own(Item("Item-BronzeHelmet"));
  const auto other = StoreItemAsInventoryItem::GetOrCreate(&view->Item(), true);
  EXPECT_EQ(StoreItemAsInventoryItem::GetOrCreate(&view->Item()), view);
  EXPECT_NE(other, view);

  Bag().Slots.Head().GetSlotAt(0) = view->Guid();  // this slot is created only now
  *view->IsLockedInTheInventory() = true;
  EXPECT_TRUE(other->IsEquipped()->Value());
  EXPECT_TRUE(other->IsLockedInTheInventory()->Value());
  *other->IsLockedInTheInventory() = false;
  EXPECT_FALSE(view->IsLockedInTheInventory()->Value());
  EXPECT_EQ(Bag().LockedItems.Count(), 0);

  CacheUtils::ClearAllItemViews();
  Bag().Slots.Head().SetEquippedItem(nullptr);
  EXPECT_TRUE(view->IsEquipped()->Value());
  EXPECT_FALSE(other->IsEquipped()->Value());

  const auto unknown = StoreItemAsInventoryItem::GetOrCreate(&Bag().Other.Add(MakeItem<InventoryItem>(Guid::New())));
  EXPECT_FALSE(unknown->Name().IsSet() || Finish(unknown->IconProvider()) || unknown->BasePriceToSell());
  EXPECT_TRUE(unknown->LocalizedStats().empty());
}

TEST_F(ItemViews, MoneyPointsAndRewardsAreItemsToo) {
  auto& gold = HeroSave().Wallet[CurrencyType::Gold];
  const auto purse = CurrencyAsInventoryItem::GetOrCreate(&gold);
  gold.Amount = Decimal(1234.9);
  EXPECT_EQ(purse->Count()->Value(), 1234);
  EXPECT_EQ(Read(purse->Source()), (Texts{"Chests", "Defeated enemies"}));

  auto& level = HeroSave().Progress.Player.Level;
  const auto experience = FreeExperienceAsInventoryItem::Instance();
  level.Experience = level.CalculateExperience(3) + 7;
  EXPECT_EQ(experience->Count()->Value(), 7);

  std::vector<Reward> rewards(3);
  rewards[0].Exp = rewards[1].StatsPoints = rewards[2].MasteryPoints = 5;
  for (int currency = 0; currency < 5; ++currency) rewards.push_back(CurrencyAmount{CurrencyType(currency), 5});
  for (auto& reward : rewards) {
    const auto view = Make<RewardAsInventoryItem>(reward);
    EXPECT_EQ(view->Count()->Value(), 5);
    EXPECT_EQ(view->ItemStyle(), Facade::ItemStylesCollection->Currency());
    EXPECT_EQ(Read(view->LocalizedStats()).size(), 2u) << view->Name().Resolve();
    EXPECT_TRUE(Finish(view->IconProvider()));
    Read(view->Source());
  }

  const auto line = Make<PackRewardAsInventoryItem>(Reward(Item("Item-Hide")), 1);
  EXPECT_FALSE(line->Count());
  EXPECT_EQ(Read(line->ForDetails()->LocalizedStats())[0], "Count: 1");

  Facade::RewardsReceiver->ReceiveItemRandomized(*Item("Item-Hide"), 2);
  const auto price = Make<RequiredResourceAsInventoryItem>(Reward(CurrencyAmount{CurrencyType::Gold, 5000}));
  const auto hides = Make<RequiredResourceAsInventoryItem>(ResourceCount{Item("Item-Hide"), 3});
  EXPECT_EQ(std::pair(price->Count()->Value(), price->RequiredCount()->Value()), std::pair(1234, 5000));
  EXPECT_EQ(std::pair(hides->Count()->Value(), hides->RequiredCount()->Value()), std::pair(2, 3));
}
