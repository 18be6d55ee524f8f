/*
 * Shows a chest's title and price, and leads a click on its button to a confirmation window.
 * OnCreated fills the card from the chest set in its fields, and a later call of Initialize
 * replaces that chest. The click handlers read _chestData only when they run, so they follow the
 * replacement.
 */
#include "game/ui/windows/shop/chest/ui_iap_donate_chest_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/platform/lootboxes_restriction.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/shop/chest/window_chest_open_confirmation.hpp"
#include "game/ui/windows/shop/odds/window_probabilities.hpp"

REGISTER_TYPE(UIIapDonateChestPresenter);

void UIIapDonateChestPresenter::Describe(Fields& f) {
  f("pricePresenter", _pricePresenter);
  f("button", _button, Fill::Required);
  f("info", _info, Fill::Required);
  f("chestTitle", _chestTitle, Fill::Required);
  f("available", _available);
  f("chestData", _chestData, Fill::Required);
}

void UIIapDonateChestPresenter::OnCreated() {
  _info->Clicked.Add(this, [this] { return Window_Probabilities::Show(_chestData); });
  _button->Clicked.Add(this, &UIIapDonateChestPresenter::Buy);
  Initialize(_chestData);
  if (ILootboxesRestrictionProvider::Disallowed()) Object().SetActive(false);
}

void UIIapDonateChestPresenter::Initialize(Ptr<DonateChestData> data) {
  _chestData = std::move(data);
  _chestTitle->Subscribe(_chestData->Title());
  if (_pricePresenter) _pricePresenter->Present(_chestData->Price(), true);
}

void UIIapDonateChestPresenter::Open() { _chestData->Open().Detach(); }

Task<> UIIapDonateChestPresenter::Buy() {
  // The override replaces the whole path, including the checks of availability and of the wallet.
  if (OverrideButtonClickedHandler) {
    OverrideButtonClickedHandler();
    co_return;
  }
  // A local copy, so that the question is about the chest that was clicked even if Initialize
  // replaces _chestData while the window opens.
  const Ptr<DonateChestData> chest = _chestData;
  if (!_available) co_return;
  if (!Facade::Storage->CurrentCharacterStorage().Wallet.IsEnoughCurrencyWithSignal(chest->Price())) co_return;
  const auto question = co_await WindowManager::OpenWindowAsync(WindowOf<Window_ChestOpenConfirmation>);
  // No price is taken in this method: it ends by handing the chest to the confirmation window.
  question->Initialize(chest);
}
