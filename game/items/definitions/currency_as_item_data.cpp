/*
 * Adds the kind of currency to the fields of an item, with gold as the default.
 */
#include "game/items/definitions/currency_as_item_data.hpp"

REGISTER_TYPE(CurrencyAsItemData);

void CurrencyAsItemData::Describe(Fields& f) {
  ItemData::Describe(f);
  f("currencyType", _currencyType);
}
