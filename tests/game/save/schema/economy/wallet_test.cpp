/*
 * Checks paying from a wallet with several prices at once. The whole list is tested before
 * anything is taken; then either each price is reported as spent or those that can't be met are
 * reported as missing. The fixture records both kinds of report.
 */
#include "game/save/schema/economy/wallet.hpp"

using enum CurrencyType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
struct Purse : PropertiesContainer {
  using PropertiesContainer::PropertiesContainer;
  ::Wallet Wallet{this, "Wallet"};
};
struct Spending : testing::Test {
  // Must be declared before Money, which refers to the wallet inside it.
  Ptr<Purse> Hero = Make<Purse>("hero");
  Wallet& Money = Hero->Wallet;
  std::vector<CurrencyAmount> Missed, Spent;

  Spending() {
    Money[Gold].Amount = 100;
    Money[Crystal].Amount = 5;
    WalletExtensions::NoMoney.Add(Hero.Get(), [this](auto& about) { Missed.push_back(about.RequestedCurrencyAmount); });
    WalletExtensions::Spend.Add(Hero.Get(), [this](auto& about) { Spent.push_back(about.RequestedCurrencyAmount); });
  }
  bool Pay(std::vector<CurrencyAmount> prices) { return Money.TrySpendCurrencyWithSignal(prices); }
};
}  // namespace

TEST_F(Spending, PaysAllPricesOrNone) {
  EXPECT_FALSE(Pay({{Gold, 60}, {Crystal, 6}, {ShardOfFate, 1}}));
  // Gold would have sufficed, so it isn't reported, and it isn't taken either.
  EXPECT_THAT(Missed, ElementsAre(CurrencyAmount{Crystal, 6}, CurrencyAmount{ShardOfFate, 1}));
  EXPECT_THAT(Spent, IsEmpty());
  EXPECT_EQ(Money[Gold].Amount, 100);

  EXPECT_TRUE(Pay({{Gold, 60}, {Crystal, 5}}));
  EXPECT_THAT(Spent, ElementsAre(CurrencyAmount{Gold, 60}, CurrencyAmount{Crystal, 5}));
  EXPECT_EQ(Money[Gold].Amount, 40);
  EXPECT_EQ(Money[Crystal].Amount, 0);
  EXPECT_TRUE(Pay({}));
}

TEST_F(Spending, NeverLeavesADebtWhenACurrencyIsAskedForTwice) {
  // Each price alone fits into 100, but together they make 120. The second is reported, as only 40
  // would be left for it.
  const std::vector<CurrencyAmount> prices{{Gold, 60}, {Gold, 60}};
  EXPECT_FALSE(Money.IsEnoughCurrency(prices));
  EXPECT_FALSE(Pay(prices));
  EXPECT_THAT(Missed, ElementsAre(CurrencyAmount{Gold, 60}));
  EXPECT_EQ(Money[Gold].Amount, 100);
  EXPECT_TRUE(Pay({{Gold, 60}, {Gold, 40}}));
  EXPECT_EQ(Money[Gold].Amount, 0);
}

TEST_F(Spending, AsksWithoutTelling) {
  EXPECT_TRUE(Money.IsEnoughCurrency({Gold, 100}));
  EXPECT_FALSE(Money.IsEnoughCurrency({Gold, 101}));
  // Asking for nothing succeeds even in a currency never given.
  EXPECT_TRUE(Money[ShardOfFate].IsEnoughCurrency(0));
  EXPECT_THAT(Missed, IsEmpty());
}

TEST(CurrencyAmount, RoundsHalvesToEven) {
  EXPECT_EQ((CurrencyAmount{Crystal, 3} * 0.5f), (CurrencyAmount{Crystal, 2}));
  // 2.5 goes to the even 2, as 1.5 did above and 3.5 goes to 4 below. Rounding halves away from
  // zero would give 3 here and -3 for -2.5.
  EXPECT_EQ((CurrencyAmount{Crystal, 5} * 0.5f).Amount, 2);
  EXPECT_EQ((CurrencyAmount{Crystal, 7} / 2).Amount, 4);
  EXPECT_EQ((CurrencyAmount{Crystal, -3} + 0.5f).Amount, -2);
  EXPECT_EQ((CurrencyAmount{Crystal, 3} - 0.4f).Amount, 3);
}
