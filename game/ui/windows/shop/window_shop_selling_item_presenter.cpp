/*
 * Shows the price at which the cell's item sells and compares it with the item's base price, so
 * the cell must hold an item before SetPrice is called.
 */
#include "game/ui/windows/shop/window_shop_selling_item_presenter.hpp"

#include "engine/data/types.hpp"
#include "game/economy/shop/price_presenter.hpp"

REGISTER_TYPE(Window_ShopSellingItemPresenter);

void Window_ShopSellingItemPresenter::Describe(Fields& f) {
  f("item", _item, Fill::Required);
  f("sellPrice", _sellPrice, Fill::Required);
  f("lowPriceIndicator", _lowPriceIndicator, Fill::Required);
  f("highPriceIndicator", _highPriceIndicator, Fill::Required);
}

void Window_ShopSellingItemPresenter::SetPrice(int price) {
  const int usual = Item()->BasePriceToSell();
  _sellPrice->Present({CurrencyType::Gold, price}, false);
  // At exactly the base price, neither indicator is on.
  _lowPriceIndicator->SetActive(price < usual);
  _highPriceIndicator->SetActive(price > usual);
}
