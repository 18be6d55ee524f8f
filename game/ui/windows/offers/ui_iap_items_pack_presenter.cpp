/*
 * Ties a pack's card to its window: the title follows the pack's own text, and a press creates the
 * contents window, hands it the pack, opens it and then reports the opening to analytics.
 */
#include "game/ui/windows/offers/ui_iap_items_pack_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/offers/donate_pack.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/offers/window_items_pack.hpp"

REGISTER_TYPE(UIIapItemsPackPresenterBase);
REGISTER_TYPE(UIIapItemsPackPresenter);

void UIIapItemsPackPresenterBase::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("title", _title, Fill::Required);
}

void UIIapItemsPackPresenter::Describe(Fields& f) {
  UIIapItemsPackPresenterBase::Describe(f);
  f("pack", _pack, Fill::Required);
}

void UIIapItemsPackPresenter::Initialize() {
  _title->Subscribe(_pack->Title());
  _button->Clicked.Add(this, &UIIapItemsPackPresenter::OpenPack);
}

Task<> UIIapItemsPackPresenter::OpenPack() {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_ItemsPack>);
  // The pack goes in before Open, because the window fills itself from it while opening.
  // Initialize returns the window, so the calls can be chained.
  window->Initialize(_pack).Open();
  FirebaseAnalyticsProvider::Send(
      fmt::format("Donate_Pack_Open_{}", StringExtension::LastUnderscore(_pack->AssetName())));
}
