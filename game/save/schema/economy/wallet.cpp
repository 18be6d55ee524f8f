/*
 * Checks and pays prices from the accounts of a wallet. A list of prices is checked as growing
 * prefixes: each price must still be covered after the earlier ones in its currency. Spending runs
 * the whole check first and deducts only if it passes, so a refused payment changes no account.
 * The outcome is announced through events that all wallets share.
 */
#include "game/save/schema/economy/wallet.hpp"

#include "engine/core/enum_names.hpp"
#include "engine/core/start_up.hpp"
#include "engine/math/scalar.hpp"

CurrencyAmount operator*(CurrencyAmount a, float by) { return {a.Currency, RoundToInt(float(a.Amount) * by)}; }
CurrencyAmount operator/(CurrencyAmount a, float by) { return {a.Currency, RoundToInt(float(a.Amount) / by)}; }
CurrencyAmount operator+(CurrencyAmount a, float by) { return {a.Currency, RoundToInt(float(a.Amount) + by)}; }
CurrencyAmount operator-(CurrencyAmount a, float by) { return {a.Currency, RoundToInt(float(a.Amount) - by)}; }

CurrencyAccount::CurrencyAccount(TreeItem* item)
    : PropertiesContainer(item), CurrencyType(EnumNamed<::CurrencyType>(Key()).value_or(::CurrencyType::Gold)) {}

Wallet::Wallet(PropertiesContainer* parent, MemberKey key) : ItemsContainer(parent, key) {
  for (auto& currency : EnumNames::Of<CurrencyType>().All()) Create(currency.Name);
}

CurrencyAccount& Wallet::operator[](CurrencyType currency) const { return (*this)[EnumName(currency)]; }

// Returns whether the last price can still be paid after the earlier prices in the same currency.
bool Wallet::IsEnoughForLast(std::span<const CurrencyAmount> prices) const {
  // Needs at least one price, since back() of an empty span is undefined.
  const CurrencyType currency = prices.back().Currency;
  // 64 bits, so that several large int prices don't overflow the sum.
  int64_t needed = 0;
  for (auto& price : prices)
    if (price.Currency == currency) needed += price.Amount;
  return (*this)[currency].Amount.Value() >= needed;
}

bool Wallet::IsEnoughCurrency(std::span<const CurrencyAmount> prices) const {
  for (size_t i = 0; i < prices.size(); ++i)
    if (!IsEnoughForLast(prices.first(i + 1))) return false;
  return true;
}

bool Wallet::IsEnoughCurrencyWithSignal(std::span<const CurrencyAmount> prices) {
  bool enough = true;
  for (size_t i = 0; i < prices.size(); ++i)
    if (!IsEnoughForLast(prices.first(i + 1))) {
      // The loop goes on, to report each price. With 100 gold and prices of 60, 50 and 30 gold,
      // the sums are 60, 110 and 140, so NoMoney is raised for 50 and 30.
      enough = false;
      WalletExtensions::NoMoney.Raise({*this, prices[i]});
    }
  return enough;
}

bool Wallet::TrySpendCurrencyWithSignal(std::span<const CurrencyAmount> prices) {
  if (!IsEnoughCurrencyWithSignal(prices)) return false;
  for (auto& price : prices) {
    (*this)[price.Currency].Amount -= price.Amount;
    // Raised after this price is deducted but before the later ones are.
    WalletExtensions::Spend.Raise({*this, price});
  }
  return true;
}

void WalletExtensions::StaticClear() {
  NoMoney.Clear();
  Spend.Clear();
}
START_UP(ResetStatics, &WalletExtensions::StaticClear);
