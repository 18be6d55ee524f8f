/*
 * Presents one timed offer and decides how soon the player may leave it. Initialize records the
 * pack and phase and queues the work for Opening: activating the preview scene, filling the window
 * and choosing the look of the phase. Depending on what the save says has been shown, the phase
 * step plays the discount animation or delays the close button. InternalClose ignores requests
 * while that button is inactive, so code that closes the window must activate it first.
 */
#include "game/ui/windows/offers/window_pack_offer.hpp"

#include <cmath>

#include "engine/animation/timeline_director.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/app/streaming/world_streamer.hpp"
#include "game/economy/offers/offer_rerun_service.hpp"
#include "game/economy/offers/offers_provider.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/ui_timer.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/offers/pack_preview.hpp"
#include "game/ui/windows/offers/window_items_pack.hpp"
#include "game/ui/windows/shop/packs/ui_pack_contents.hpp"

REGISTER_TYPE(Window_PackOffer);

// Takes a fraction and rounds to the nearest whole percent: 0.666 becomes 66.6, then 67, and gives
// "-67%".
std::string Window_PackOffer::DiscountText(double discount) { return fmt::format("-{}%", std::lround(discount * 100)); }

void Window_PackOffer::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("title", _title, Fill::Required);
  f("subtitle", _subtitle, Fill::Required);
  f("tooltip", _tooltip, Fill::Required);
  f("tooltipHolder", _tooltipHolder, Fill::Required);
  f("contents", _contents, Fill::Child);
  f("preview", _preview, Fill::Child);
  f("timer", _timer, Fill::Child);
  f("take", _take, Fill::Required);
  f("discountLabel", _discountLabel, Fill::Required);
  f("decoyPricesHolder", _decoyPricesHolder, Fill::Required);
  f("pricesHolder", _pricesHolder, Fill::Required);
  f("decoyPriceSpace", _decoyPriceSpace, Fill::Required);
  f("discountAnimation", _discountAnimation, Fill::Child);
  f("showAnimation", _showAnimation, Fill::Required);
}

Window_PackOffer& Window_PackOffer::Initialize(Ptr<DonatePackOffer> packOffer) {
  _packOffer = std::move(packOffer);
  // Recorded once, so that the pack shown, the pack taken and the look stay the same if the offer
  // enters its next phase while the window is open.
  _shownPack = _packOffer->ShownPack();
  _shownAsDecoy = _packOffer->ShownAsDecoy();
  _isRerun = _packOffer->IsRerunLive();

  const auto& scene = _packOffer->PreviewScene();
  // Both handlers hold their own copy of the scene, so the one activated on opening is the one
  // deactivated on closing.
  Opening.Add(this, [this, scene](WindowBase&) { WorldStreamer::GetActivator(scene).Activate(this); });
  Closing.Add(this, [this, scene](WindowBase&) { WorldStreamer::GetActivator(scene).TryDeactivate(this); });
  Opening.Add(this, [this](WindowBase&) { Present(); });
  Opening.Add(this, [this](WindowBase&) { ShowPhase(); });
  return *this;
}

Task<> Window_PackOffer::OpenByHand(Ptr<DonatePackOffer> packOffer) {
  const auto window = co_await WindowManager::CreateWindowAsync(WindowOf<Window_PackOffer>);
  window->Initialize(packOffer).Open();
  FirebaseAnalyticsProvider::Offer_ManualOpen(packOffer->AssetName());
}

void Window_PackOffer::OnCreated() {
  KorvaneWindow::OnCreated();
  _contents->ItemClicked.Add(this, &Window_PackOffer::ShowDetails);
  _take->Clicked.Add(this, &Window_PackOffer::TakePack);
}

void Window_PackOffer::Present() {
  _packOffer->MarkShownPhaseSeen();
  // The rerun service may be absent, and the window works without it.
  if (Facade::OfferReruns) Facade::OfferReruns->Opened(*_packOffer);
  _tooltipHolder->SetActive(_packOffer->Tooltip().IsSet());
  _tooltip->Subscribe(_packOffer->Tooltip());
  _preview->Show(_packOffer->PreviewScene(), _shownPack);

  _contents->Present(_shownPack->Rewards(), false);
  _title->Subscribe(_shownPack->Title());
  _subtitle->Subscribe(_contents->Subtitle);
  _timer->Initialize(_packOffer->ShownExpiredTime()).Detach();
  _take->SetInteractable(!_shownPack->IsTaken());
}

void Window_PackOffer::ShowPhase() {
  _decoyPricesHolder->SetActive(_shownAsDecoy);
  _pricesHolder->SetActive(!_shownAsDecoy);
  _decoyPriceSpace->SetActive(!_shownAsDecoy);
  // The discount is measured against the decoy pack, whichever pack is shown.
  _discountLabel->SetText(DiscountText(_shownPack->DiscountAgainst(*_packOffer->DecoyPack())));
  // A rerun can be closed at once: it has neither the animation nor the delay.
  if (_isRerun) {
    CloseButton()->Object().SetActive(true);
    return;
  }
  const Offer& stored = _packOffer->OfferStore();
  // The first opening with a discount plays the animation. Later ones, and those of the decoy,
  // only delay the close button, and once LastChance is set they don't do that either.
  if (!_shownAsDecoy && !stored.DiscountShown)
    RevealDiscount();
  else if (!stored.LastChance)
    RevealCloseButton();
}

void Window_PackOffer::RevealDiscount() {
  // Stored before the animation plays, so the next opening takes the other branch even if this one
  // is cut short.
  _packOffer->OfferStore().DiscountShown = true;
  _discountAnimation->Play(_showAnimation, WrapMode::Hold);
  CloseButton()->Object().SetActive(false);
  RevealCloseButton();
}

// Shows the close button after a while, so that the player sees what he is about to leave.
void Window_PackOffer::RevealCloseButton() {
  constexpr double Wait = 3, Growth = 0.2;
  Transform& button = CloseButton()->Tf();
  // Read before the scale is set to zero, since this is the size the button grows back to.
  const Vec3 size = button.LocalScale();
  button.SetLocalScale(Vec3::Zero);
  // The button becomes active after 3 seconds and reaches full size 0.2 seconds later. OutBack
  // makes it overshoot slightly before it settles. The unscaled clock keeps this running while
  // game time is slowed or stopped.
  Sequence(this)
      .Pause(Wait)
      .Call([this] { CloseButton()->Object().SetActive(true); })
      .Append(Tweens::Value(this, Vec3::Zero, size, Growth,
                            [this](Vec3 scale) { CloseButton()->Tf().SetLocalScale(scale); })
                  .Ease(Ease::OutBack))
      .On(Clock::Unscaled);
}

void Window_PackOffer::InternalClose() {
  if (CloseButton()->Object().ActiveInTree()) KorvaneWindow::InternalClose();
}

Task<> Window_PackOffer::ShowDetails(Ptr<IInventoryItem> item) {
  return Window_PackItemDetails::Show(item, _shownPack);
}

Task<> Window_PackOffer::TakePack() {
  _take->SetInteractable(false);
  const Finally update{[&] { _take->SetInteractable(!_shownPack->IsTaken()); }};  // enabled again if taking fails
  co_await Facade::OffersProvider->TakePack(_shownPack);
  if (!Alive()) co_return;
  CloseButton()->Object().SetActive(true);  // Close does nothing while this button is inactive
  Close();
}
