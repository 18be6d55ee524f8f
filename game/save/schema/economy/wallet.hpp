// The hero's money, an account for each currency.
#pragma once
#include <span>

#include "game/core/encrypted_property.hpp"
#include "game/core/items_container.hpp"

enum class CurrencyType { Gold, Crystal, ShardOfFate, GiftOfTheGods, EssenceOfTheZazar };

struct CurrencyAmount {
  CurrencyType Currency = CurrencyType::Gold;
  int Amount = 0;

  friend bool operator==(CurrencyAmount, CurrencyAmount) = default;
  friend CurrencyAmount operator*(CurrencyAmount a, float by);  // rounded to the nearest, halves to even
  friend CurrencyAmount operator/(CurrencyAmount a, float by);
  friend CurrencyAmount operator+(CurrencyAmount a, float by);
  friend CurrencyAmount operator-(CurrencyAmount a, float by);
};

class CurrencyAccount : public PropertiesContainer {
 public:
  explicit CurrencyAccount(TreeItem* item);

  const ::CurrencyType CurrencyType;  // the one that the key names, or gold if it names none
  EncryptedProperty_Decimal Amount{this, "a"};
  ObservableProperty<bool> Seen{this, "Seen"};

  bool IsEnoughCurrency(int amount) const { return Amount.Value() >= amount; }
};

// To add money, increase the account's Amount.
class Wallet : public ItemsContainer<CurrencyAccount> {
 public:
  Wallet(PropertiesContainer* parent, MemberKey key);

  using ItemsContainer::operator[];
  CurrencyAccount& operator[](CurrencyType currency) const;

  // Returns whether there is enough money for all prices together. The functions WithSignal also raise NoMoney for each
  // price that can't be paid.
  bool IsEnoughCurrency(std::span<const CurrencyAmount> prices) const;
  bool IsEnoughCurrency(CurrencyAmount price) const { return IsEnoughCurrency({&price, 1}); }
  bool IsEnoughCurrencyWithSignal(std::span<const CurrencyAmount> prices);
  bool IsEnoughCurrencyWithSignal(CurrencyAmount price) { return IsEnoughCurrencyWithSignal({&price, 1}); }

  // Pays all prices and raises Spend for each. If the money isn't enough, pays none, raises NoMoney and returns false.
  bool TrySpendCurrencyWithSignal(std::span<const CurrencyAmount> prices);
  bool TrySpendCurrencyWithSignal(CurrencyAmount price) { return TrySpendCurrencyWithSignal({&price, 1}); }

 private:
  bool IsEnoughForLast(std::span<const CurrencyAmount> prices) const;
};

// Events of all wallets.
namespace WalletExtensions {
struct NoMoneyEventArgs {
  ::Wallet& Wallet;
  CurrencyAmount RequestedCurrencyAmount;
};
inline Event<const NoMoneyEventArgs&> NoMoney, Spend;
void StaticClear();
}  // namespace WalletExtensions
