/*
 * Shows a price and its icon, and can follow the hero's wallet so that the colour changes with the
 * balance. Present may be called again at any time: it replaces the watch on the wallet, renders
 * the text at once and lets the icon follow when it has loaded.
 */
#include "game/economy/shop/price_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/render/sprite.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/definitions/currency_icons.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/text/short_amount.hpp"

REGISTER_TYPE(PricePresenter);

void PricePresenter::Describe(Fields& f) {
  f("currencyIcon", _currencyIcon, Fill::Required);
  f("label", _label, Fill::Required);
  f("sign", Sign);
}

void PricePresenter::Present(CurrencyAmount amount, bool checkWallet) {
  // The watch for the previous price ends first, or it would go on writing that price over the new
  // one.
  _walletWatch = nullptr;
  if (checkWallet) {
    auto& balance = Facade::Storage->CurrentCharacterStorage().Wallet[amount.Currency].Amount;
    // The price is captured by value, as the watch outlives this call.
    auto render = [this, price = amount.Amount](const ObservablePropertyChangedEventArgs<Decimal>& change) {
      if (_label) Render(price, change.NewValue >= price);
    };
    _walletWatch = balance.ValueChanged.Subscribe(this, render);
    // Draws the present balance right away rather than waiting for it to change.
    render(balance.ToArgs());
  } else {
    Render(amount.Amount, true);
  }
  // Set before the load starts, because ShowIcon compares its own currency with this one.
  _currency = amount.Currency;
  ShowIcon(_currency).Detach();
}

void PricePresenter::Render(int amount, bool enough) {
  // Assigning also clears the previous text, so the sign and the number are added to the bare
  // prefix.
  _text = enough ? std::string_view() : ShortAmount;
  if (Sign) _text += '+';
  AppendNumber(_text, amount, "n0");
  _label->SetText(_text);
}

Task<> PricePresenter::ShowIcon(CurrencyType currency) {
  const Ptr<Sprite> icon = co_await CurrencyExtensions::LoadCurrencySprite(currency);
  if (_currencyIcon && currency == _currency) _currencyIcon->Show(icon);
}
