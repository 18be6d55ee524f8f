/*
 * Buys two of a merchant's three rings through the purchase window and checks the goods, the money
 * and the remaining stock. SetUp gives the hero 25 gold, opens the purchase and raises the amount
 * to two, so each test begins just before the confirmation. The result arrives through the task
 * Bought, which the tests finish after confirming.
 */
#include "game/ui/windows/shop/stock_purchase.hpp"

#include "game/economy/merchants/merchant_data.hpp"
#include "game/economy/merchants/merchant_item_to_sell.hpp"
#include "tests/game/ui/windows/items/item_windows_test.hpp"

namespace {
class StockPurchases : public ItemWindows {
 protected:
  void SetUp() override {
    ItemWindows::SetUp();
    Spawn("PopupOverlay");
    Gold() = 25;
    const MerchantItemToSell entry{Guid::New(), Item("Item-CopperRing"), 3, {CurrencyType::Gold, 10}};
    Offer = Make<MerchantItemToSellAsInventoryItem>(entry, Seller, false);
    // Must come before the purchase is made, as the window is to offer the ring with its modifier
    // and the lower price.
    AddModifier(*Offer, "Mod-Brittle");  // lowers the price by a tenth
    Bought = StockPurchase::Make(Offer, {}, Load<MerchantData>("Merchant-Pyrrhos"));
    Step(1);
    Click("plus");
  }
  static IObservableProperty<Decimal>& Gold() { return HeroSave().Wallet[CurrencyType::Gold].Amount; }

  const Guid Seller = Guid::New();
  Ptr<MerchantItemToSellAsInventoryItem> Offer;
  Task<StockPurchase::Goods> Bought;
};
}  // namespace

TEST_F(StockPurchases, EveryPieceThatIsPaidForComesAsItWasShown) {
  Click("confirm");
  Step(1);
  ASSERT_EQ(Bag().Equipment.Count(), 2);
  for (auto& ring : Bag().Equipment.Items())
    EXPECT_TRUE(ring.StringTags.TryGetItem("MerchantGuid")) << "the game may be left before the window is closed";
  Back();
  const auto rings = Finish(Bought);
  ASSERT_EQ(rings.size(), 2u);
  for (auto& ring : rings) EXPECT_EQ(ring->NegativeModifiersCount(), 1);
  // A ring costs 10 less a tenth, which is 9, so two leave 25 - 18 = 7. At the full price, 5 would
  // be left.
  EXPECT_EQ(Gold().Value(), Decimal(7));
  EXPECT_EQ(Offer->AvailableCount().Value(), 1);
}

TEST_F(StockPurchases, NothingIsPaidForWaresThatWereReplacedMeanwhile) {
  // The seller's goods go while the window still offers two rings. Confirming then ends the task
  // without goods and without a payment.
  HeroSave().Progress.MerchantStates[Seller].ClearItems();
  Click("confirm");
  EXPECT_TRUE(Finish(Bought).empty());
  EXPECT_EQ(Gold().Value(), Decimal(25));
}
