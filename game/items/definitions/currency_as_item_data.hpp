// A definition that stands for money: a hero who receives it gets its count into the wallet.
#pragma once
#include "game/items/definitions/item_data.hpp"
#include "game/save/schema/economy/wallet.hpp"

class CurrencyAsItemData : public ItemData {
 public:
  ::CurrencyType CurrencyType() const { return _currencyType; }
  std::optional<int> FixedSellPrice() const override { return 0; }
  void Describe(Fields& f) override;

 private:
  ::CurrencyType _currencyType = ::CurrencyType::Gold;
};
