/*
 * Keeps one offer's card in step with the offer: its visibility, place, texts and look, and the
 * preview scene behind its picture. A refresh runs on creation, when the page opens, after a pack
 * is taken, and when a phase of a live rerun ends. The scene is activated by Opening and given up
 * by Closing, with _opened remembering which came last. Another handler hides the scene while a
 * different window is on top.
 */
#include "game/ui/windows/offers/ui_iap_items_pack_presenter_offer.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/core/activation_stack.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/ui_timer.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/offers/pack_preview.hpp"
#include "game/ui/windows/offers/window_pack_offer.hpp"

REGISTER_TYPE(UIIapItemsPackPresenter_Offer);

void UIIapItemsPackPresenter_Offer::Describe(Fields& f) {
  UIIapItemsPackPresenterBase::Describe(f);
  f("offerTimer", _offerTimer, Fill::Child);
  f("discountLabel", _discountLabel, Fill::Required);
  f("decoyLookHolder", _decoyLookHolder, Fill::Required);
  f("offerLookHolder", _offerLookHolder, Fill::Required);
  f("rerunBadge", _rerunBadge);
  f("preview", _preview, Fill::Child);
  f("offer", _offer, Fill::Required);
}

void UIIapItemsPackPresenter_Offer::OnCreated() {
  _window = FindAbove<WindowBase>(true);
  WindowManager::ActiveWindows.Changed.Add(this, [this](const WindowStack&) { HideSceneBelowWindows(); });
  Facade::OffersProvider->PackTaken.Add(this, [this](DonatePack&) { ValidateOfferVisibility(); });
  // Subscribes to all offers, and not to this offer's own record, which is replaced when a save is loaded.
  Facade::Storage->SharedStorage->PlayerCache.IapLocalCache.Offers.Changed.Add(this,
                                                                               [this] { Updated.RaiseGuarded(); });
  ValidateOfferVisibility();
}

void UIIapItemsPackPresenter_Offer::OnEnabled() {
  HideSceneBelowWindows();  // other windows may have opened or closed while it was inactive
  Updated.RaiseGuarded();
}

void UIIapItemsPackPresenter_Offer::OnDisabled() {
  // The page may not have called Closing before the card is disabled, so the scene is given up
  // here too.
  Closing();
  Updated.RaiseGuarded();
}

int UIIapItemsPackPresenter_Offer::Count() const { return _offer->HasUnseenPhase(); }

void UIIapItemsPackPresenter_Offer::Initialize() {
  _button->Clicked.Add(this, &UIIapItemsPackPresenter_Offer::OpenOffer);
}

Task<> UIIapItemsPackPresenter_Offer::OpenOffer() { return Window_PackOffer::OpenByHand(_offer); }

void UIIapItemsPackPresenter_Offer::ValidateOfferVisibility() {
  // Index 0 puts a live rerun before the other cards. If several are live, the one refreshed last
  // comes first.
  if (_offer->IsRerunLive()) Tf().SetSiblingIndex(0);
  if (_rerunBadge) _rerunBadge->SetActive(_offer->IsRerunLive());
  Object().SetActive(_offer->IsShown());
  if (_offer->IsShown())
    ShowOffer();
  else
    Closing();
}

void UIIapItemsPackPresenter_Offer::ShowOffer() {
  const bool asDecoy = _offer->ShownAsDecoy();
  // Detached, because the wait lasts as long as the phase, and the rest of the card must be filled
  // now.
  FollowPhase().Detach();
  _title->Subscribe(_offer->ShownPack()->Title());
  _preview->Show(_offer->PreviewSceneThumbnail(), _offer->ShownPack());
  _decoyLookHolder->SetActive(asDecoy);
  _offerLookHolder->SetActive(!asDecoy);
  _discountLabel->SetText(Window_PackOffer::DiscountText(_offer->ShownDiscount()));
}

// Refreshes the card when the first part of a rerun ends, since a discount follows it.
Task<> UIIapItemsPackPresenter_Offer::FollowPhase() {
  // The refresh reaches ShowOffer, which calls this again with the next expiry, so a rerun is
  // followed from phase to phase.
  if (co_await _offerTimer->Initialize(_offer->ShownExpiredTime()) && _offer->IsRerunLive()) ValidateOfferVisibility();
}

void UIIapItemsPackPresenter_Offer::Opening() {
  if (std::exchange(_opened, true)) return;
  ValidateOfferVisibility();
  // If the offer isn't shown, the call above has already gone through Closing and reset _opened,
  // so no scene may be activated here.
  if (Object().ActiveSelf()) WorldStreamer::GetActivator(_offer->PreviewSceneThumbnail()).Activate(this);
}

void UIIapItemsPackPresenter_Offer::Closing() {
  // Closing is reached from the page, OnDisabled, OnDestroyed and a refresh. The exchange lets the
  // first of them deactivate the scene and makes the others do nothing.
  if (std::exchange(_opened, false)) WorldStreamer::GetActivator(_offer->PreviewSceneThumbnail()).TryDeactivate(this);
}

void UIIapItemsPackPresenter_Offer::HideSceneBelowWindows() {
  if (!Object().ActiveInTree()) return;
  const auto topmost = WindowManager::ActiveWindows.Topmost();
  WorldStreamer::GetHider(_offer->PreviewSceneThumbnail()).Set(this, topmost && topmost != _window);
}
