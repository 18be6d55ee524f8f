/*
 * Shows the title and price of a chest and, on yes, opens it if the wallet holds enough.
 * Initialize hands over the chest, and until then Buy does nothing. Buy closes the window whether
 * or not there was enough money, while no closes it without touching the wallet.
 */
#include "game/ui/windows/shop/chest/window_chest_open_confirmation.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/price_presenter.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Window_ChestOpenConfirmation);

void Window_ChestOpenConfirmation::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("pricePresenter", _pricePresenter, Fill::Required);
  f("yes", _yes, Fill::Required);
  f("no", _no, Fill::Required);
}

void Window_ChestOpenConfirmation::OnCreated() {
  KorvaneWindow::OnCreated();
  _no->Clicked.Add(this, [this] { Close(); });
  _yes->Clicked.Add(this, &Window_ChestOpenConfirmation::Buy);
}

void Window_ChestOpenConfirmation::Initialize(Ptr<DonateChestData> chest) {
  _chest = std::move(chest);
  _title->Subscribe(_chest->Title());
  _pricePresenter->Present(_chest->Price(), true);
}

void Window_ChestOpenConfirmation::Buy() {
  // The state check drops clicks that come while the window is not fully open, for example when it
  // is already closing.
  if (!_chest || State() != WindowState::Opened) return;
  const Ptr<DonateChestData> chest = std::exchange(_chest, nullptr);  // so that a second click does nothing
  if (Facade::Storage->CurrentCharacterStorage().Wallet.IsEnoughCurrencyWithSignal(chest->Price())) {
    // Detached, so the window closes without waiting for the chest to open.
    chest->OpenPurchased().Detach();
    FirebaseAnalyticsProvider::Send(
        fmt::format("Chest_Crystals_{}", StringExtension::LastUnderscore(chest->AssetName())));
  }
  Close();
}
