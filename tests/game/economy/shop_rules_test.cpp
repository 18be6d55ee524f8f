/*
 * Checks what the shop owes its customers: free packs, guarantees of chests, paid chests, the
 * contents of packs and the prices of merchants. The fixture moves the game's clock and claims
 * packs, and the tests read the outcome from the saves, the purse and the bag. Some facts lie in
 * the shared save and others in the save of one hero, so selecting another character shows which
 * of the two a rule depends on.
 */
#include "game/economy/merchants/donate_panel_shop_data.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/first_chest_purchase_guarantee.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/views/reward_as_inventory_item.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "game/ui/windows/shop/packs/ui_pack_contents.hpp"
#include "tests/game/items/item_test.hpp"

namespace {
class ShopRules : public ItemTest {
 public:
  // Adds to an offset, so calls pile up, and a negative number sets the clock back.
  static void PassHours(int hours) {
    As<IDateTimeProviderDebug>(Facade::DateTimeProvider.Get())->AdditionalHours += hours;
  }
  static void Take(const FreePackData& pack, int times) {
    for (int i = 0; i < times; ++i) pack.Claim().Detach();
  }
};
}  // namespace

TEST_F(ShopRules, AFreePackComesAgainItsDelayAfterTheLastTaking) {
  const auto pack = Define<FreePackData>("Thrice", R"({"guid": "5c5dbb6e-95f5-4c6b-9f3b-3e6a6f4a1c11",
      "restoreAfterDelay": 86400, "times": 3, "rewards": [{"currency": [5, "Gold"]}]})");
  ASSERT_TRUE(pack->IsAvailable());
  Take(*pack, 1);
  PassHours(20);
  int changes = 0;
  // Subscribed only after the first taking, so that the count shows what a mere look at the pack
  // writes.
  const auto watching = SharedSave().Changed.Subscribe(pack.Get(), [&] { ++changes; });
  EXPECT_TRUE(pack->IsAvailable());
  EXPECT_EQ(changes, 0) << "an idle game asks all the time, and a changed save is written";
  Take(*pack, 2);
  // The pack was emptied at hour 20 and it is now hour 40, so 20 of the 24 hours have passed.
  PassHours(20);
  EXPECT_FALSE(pack->IsAvailable()) << "a day after the first, not after the last";
  PassHours(-30);
  EXPECT_FALSE(pack->IsAvailable());
  // Hour 41 is 21 hours after the last taking. Had the look at hour 10 moved the mark back, 31
  // hours would have passed and the pack would return too early.
  PassHours(31);
  EXPECT_FALSE(pack->IsAvailable()) << "the clock was set back and forth";
  // Hour 45 is 25 hours after the last taking, and all three come back together.
  PassHours(4);
  EXPECT_TRUE(pack->IsAvailable());
  EXPECT_EQ(pack->TimesLeft(), 3);
  EXPECT_EQ(HeroSave().Wallet[CurrencyType::Gold].Amount.Value(), Decimal(15));

  const auto once = Define<FreePackData>("Once", R"({"guid": "5c5dbb6e-95f5-4c6b-9f3b-3e6a6f4a1c12",
      "rewards": [{"currency": [5, "Gold"]}]})");
  // Without restoreAfterDelay a pack that was taken stays away.
  Take(*once, 1);
  PassHours(10'000);
  EXPECT_FALSE(once->IsAvailable());
}

TEST_F(ShopRules, AGuaranteeIsGivenOnceForAllHeroes) {
  const auto chest = Load<DonateChestData>("DonateChestData_Hermes"),
             plain = Load<DonateChestData>("DonateChestData_Sailor");
  EXPECT_FALSE(FirstChestPurchaseGuarantee::IsDue(*plain));
  EXPECT_TRUE(FirstChestPurchaseGuarantee::IsDue(*chest));
  FirstChestPurchaseGuarantee::SetGiven(*chest);
  Facade::Storage->SelectCharacter(*Facade::Storage->CharacterStorage.at(1));
  EXPECT_FALSE(FirstChestPurchaseGuarantee::IsDue(*chest));

  // With the shared record cleared, only the other hero's use of the chest's random numbers can
  // still tell that it was opened.
  SharedSave().Progress.DonateChestFirstPurchaseDone.ClearItems();
  PersistedRng::Take(chest->RngKey());
  Facade::Storage->SelectCharacter(*Facade::Storage->CharacterStorage.at(0));
  EXPECT_FALSE(FirstChestPurchaseGuarantee::IsDue(*chest)) << "another hero has opened one";
}

// The game may be saved in any frame, and killed right after that.
TEST_F(ShopRules, NoFrameKnowsOfAChestsPriceWithoutItsContents) {
  constexpr int Crystals = 1000;
  auto& purse = HeroSave().Wallet[CurrencyType::Crystal].Amount;
  purse = Crystals;
  const auto owned = Bag().Equipment.Count();
  const auto chest = Load<DonateChestData>("DonateChestData_Hermes");
  chest->OpenPurchased().Detach();
  EXPECT_TRUE(StepUntil([&] {
    // Compared in each frame that StepUntil looks at: either both have happened or neither has.
    const bool isPaid = purse.Value() != Decimal(Crystals), isReceived = Bag().Equipment.Count() > owned;
    EXPECT_EQ(isPaid, isReceived);
    return isPaid;
  }));
}

TEST_F(ShopRules, AChestTellsWhatElseItHolds) {
  Texts told;
  for (auto& category : Load<DonateChestData>("DonateChestData_Hermes")->GatherAdditionalItems())
    told.push_back(fmt::format("{} {}", category.Title.Resolve(), category.Chance));
  EXPECT_EQ(told, (Texts{"Relic 0.01", "Consumable 0.05", "Other 0.01", "Schema 0.01", "Scroll of Hermes 0.5"}));
}

TEST_F(ShopRules, APackSumsUpWhatComesTwice) {
  // The hides add up to 3 + 2 = 5 in the place of the first, although gold stands between them.
  // The 100 gold makes a line whose amount is 1.
  const std::vector<Reward> rewards{Reward(Item("Item-Hide"), 3), CurrencyAmount{CurrencyType::Gold, 100},
                                    Reward(Item("Item-Hide"), 2), Reward(Item("Item-Xiphos"))};
  Texts lines;
  for (auto& line : UIPackContents::Merge(rewards))
    lines.push_back(fmt::format("{} {}", line->Name().Resolve(), line->Amount()));
  EXPECT_EQ(lines, (Texts{"Raw Hide 5", "Gold 1", "Xiphos 1"}));
}

TEST_F(ShopRules, NoMerchantPaysMoreForGoodsThanTheyCost) {
  // The price is for a whole purchase and the value for one piece, hence the product: five pieces
  // that sell for 2 each must cost more than 10. An equal price fails too, and goods that aren't
  // sold for gold are passed over.
  for (const char* stock : {"DonatePanelShopData-Resources", "DonatePanelShopData-Alchemy"})
    for (auto& good : Load<DonatePanelShopData>(stock)->ItemsToSell())
      if (const auto price = *good->Price(); price.Currency == CurrencyType::Gold)
        EXPECT_GT(price.Amount, good->BasePriceToSell() * good->MerchantItemToSell().CountPerPurchase)
            << good->Data()->AssetName();
}
