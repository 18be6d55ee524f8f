/*
 * Builds the lookup table of icons from the pairs in the content, and separately loads sprites by
 * fixed addresses.
 */
#include "game/items/definitions/currency_icons.hpp"

#include "engine/render/sprite.hpp"

REGISTER_TYPE(CurrencyIcons);

void CurrencyIcons::Describe(Fields& f) { f("pairs", _pairs); }

void CurrencyIcons::OnLoaded() {
  // Without this, a second load would keep currencies that are no longer among the pairs.
  _dictionary.Clear();
  for (auto& [currency, sprite] : _pairs) _dictionary[currency] = sprite;
}

Task<Ptr<Sprite>> CurrencyExtensions::LoadCurrencySprite(CurrencyType currency) {
  // Indexed by the value of CurrencyType, so the order must match that enum.
  static constexpr const char* Addresses[] = {"gold-coins", "crystal-gems", "red-gem", "god-gift",
                                              "Essence of the Zazar"};
  const auto index = size_t(currency);
  return AssetRef<Sprite>(index < std::size(Addresses) ? Addresses[index] : "").LoadSafe();
}
