/*
 * Runs the card of a pack that is claimed either by a click or by watching ads, depending on
 * whether it has a RewardedAdPrice. Both ways end in Claim. UpdateUI derives the whole card from
 * the pack's data, and runs after a claim, when the page opens, when the server time is
 * synchronised and when the wait for the pack is over. It also raises Updated, so that listeners
 * can read Count again.
 */
#include "game/ui/windows/shop/panel/ui_free_pack.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/economy/shop/donate_chest_data.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/save/schema/shared/free_packs.hpp"
#include "game/services/facade.hpp"
#include "game/services/time/server_time.hpp"
#include "game/ui/kit/widgets/ui_timer.hpp"
#include "game/ui/windows/shop/odds/window_probabilities.hpp"
#include "game/ui/windows/shop/panel/donate_panel_page.hpp"
#include "game/ui/windows/shop/ui_multiple_ad_watch.hpp"

REGISTER_TYPE(UIFreePack);

void UIFreePack::Describe(Fields& f) {
  f("page", _page, Fill::Parent);
  f("timer", _timer, Fill::Required);
  f("button", _button, Fill::Required);
  f("rewardedAdButton", _rewardedAdButton, Fill::Required);
  f("freeLabel", _freeLabel, Fill::Required);
  f("soldOutOverlay", _soldOutOverlay, Fill::Required);
  f("waitTimerOverlay", _waitTimerOverlay, Fill::Required);
  f("info", _info);
  f("data", _data, Fill::Required);
}

// Builds the analytics name from the asset name: "FreePackData-Big-Box" becomes "Big_Box", and the
// event "Big_Box_Rewarded". Without the prefix, only the hyphens change.
static void TellWatched(const FreePackData& pack) {
  std::string name = pack.AssetName();
  if (constexpr std::string_view Prefix = "FreePackData-"; name.starts_with(Prefix)) name.erase(0, Prefix.size());
  std::ranges::replace(name, '-', '_');
  FirebaseAnalyticsProvider::Send(name + "_Rewarded");
  FirebaseAnalyticsProvider::SendRewardedWatched("FreePack", name);
}

void UIFreePack::OnCreated() {
  _button->Clicked.Add(this, [this] {
    if (!_data->RewardedAdPrice()) Claim().Detach();
  });
  _rewardedAdButton->RewardedAdEnded.Add(this, [this] { TellWatched(*_data); });
  _rewardedAdButton->RewardReceived.Add(this, &UIFreePack::Claim);
  // The ad widget gets the address of the pack's own counter, so both work on the same number, and
  // the cache entry has to stay in place while the widget uses it.
  _rewardedAdButton->Initialize({&_data->Cache().AdWatchesCount, _data->RewardedAdPrice().value_or(0)});
  // The info button is optional, and is shown only for a pack with chest data.
  if (_info) {
    _info->Object().SetActive(bool(_data->ChestData()));
    _info->Clicked.Add(this, [this] { return Window_Probabilities::Show(_data->ChestData()); });
  }
  _page->Opening.Add(this, &UIFreePack::UpdateUI);
  Facade::ServerDateTimeProvider->DateTimeSynchronized.Add(this, [this](bool) { UpdateUI(); });
  UpdateUI();
}

int UIFreePack::Count() const { return _data->IsAvailable() ? 1 : 0; }

Task<> UIFreePack::Claim() {
  if (_isClaiming || !_data->IsAvailable()) co_return;
  _isClaiming = true;
  const Finally done{[&] { _isClaiming = false; }};
  // The claim is started before the redraw but awaited after it, so the card is refreshed without
  // waiting for the claim to end.
  const Task<> claiming = _data->Claim();
  UpdateButtons();
  co_await claiming;
  if (Alive()) UpdateButtons();  // again, since a pack counts as claimed only after its chest is rolled
}

void UIFreePack::UpdateButtons() {
  _rewardedAdButton->UpdateUI();
  UpdateUI();
}

void UIFreePack::UpdateUI() {
  const bool available = _data->IsAvailable(), isPaid = _data->RewardedAdPrice().has_value();
  // A pack that is neither available nor claimed has to wait until the clock can be trusted.
  const bool isTaken = !available && _data->Cache().Claimed;
  // The restore time is used only with a synchronised server clock. Otherwise it stays empty and
  // the timer is hidden.
  const auto restoresAt =
      isTaken && Facade::ServerDateTimeProvider->IsDateTimeSynchronized() ? _data->RestoresAtDateTime() : std::nullopt;
  // A taken pack gets one of two overlays: sold out if it was free, the wait timer if it costs
  // ads. A free pack that is neither available nor claimed gets no overlay, and its button stays
  // visible but can't be pressed.
  _soldOutOverlay->SetActive(isTaken && !isPaid);
  _waitTimerOverlay->SetActive(isTaken && isPaid);
  _timer->Object().SetActive(restoresAt.has_value());
  _button->Object().SetActive(!isTaken && !isPaid);
  _button->SetInteractable(available);
  _rewardedAdButton->RewardedAdButton().Disabler.Set("UIFreePack", !available || !isPaid);
  ShowCaptions();
  Updated.RaiseGuarded();
  if (restoresAt) UpdateWhenRestored(*restoresAt).Detach();
}

void UIFreePack::ShowCaptions() {
  // With 2 of 3 openings left, both captions get the numbers 2 and 3. A pack with a single opening
  // gets a plain text instead.
  const bool isCounted = _data->Times() > 1;
  const LocString count("Master", "Open-n/m", _data->TimesLeft(), _data->Times());
  _rewardedAdButton->RewardedAdButton().SetKey(isCounted ? count : LocString("Master", "Watch Ad"));
  _freeLabel->Subscribe(isCounted ? count : LocString("Master", "Free"));
}

Task<> UIFreePack::UpdateWhenRestored(DateTime restoresAt) {
  // The card may be gone by the end of the wait, so Alive is checked before the redraw.
  if (co_await _timer->Initialize(restoresAt) && Alive()) UpdateUI();
}
