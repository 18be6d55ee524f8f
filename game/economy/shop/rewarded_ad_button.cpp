/*
 * Runs the ad behind a button and reports its course through events. A tap leads through OnTapped
 * either to ShowAd or, when no ad is ready, to a notice. UpdateUI derives all that is seen from
 * the busy flag, the two stacks and the provider, so whatever changes one of them has to call it.
 */
#include "game/economy/shop/rewarded_ad_button.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/platform/ads/ad_providers.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"

class Window_RewardedAdUnavailable;

REGISTER_TYPE(RewardedAdButton);

void RewardedAdButton::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("available", _available);
  f("unavailable", _unavailable);
  f("labels", _labels);
}

void RewardedAdButton::OnCreated() {
  _button->Clicked.Add(this, &RewardedAdButton::OnTapped);
  Facade::RewardedAdProvider->AdLoaded.Add(this, &RewardedAdButton::UpdateUI);
  for (ActivationStack* stack : {&Disabler, &InteractionsDisabler})
    stack->StateChanged.Add(this, [this](bool) { UpdateUI(); });
}

bool RewardedAdButton::Available() const { return Facade::RewardedAdProvider->CanShowAd(); }

void RewardedAdButton::SetKey(const LocString& caption) {
  for (auto label : _labels) label->Subscribe(caption);
}

// Goes through the button itself instead of calling OnTapped directly.
void RewardedAdButton::Click() { _button->OnSubmit(); }

void RewardedAdButton::UpdateUI() {
  // The component can be destroyed while an ad or a window is awaited, and OnTapped still calls
  // this at its end.
  if (!Alive()) return;
  _button->SetInteractable(!_isBusy && !InteractionsDisabler.IsActive());
  if (_available) _available->SetActive(Available());
  if (_unavailable) _unavailable->SetActive(!Available());
  Object().SetActive(!Disabler.IsActive());
}

Task<> RewardedAdButton::OnTapped() {
  // Tests and sets the flag in one step. A second tap leaves before the release below exists, so
  // it can't clear the flag of the first.
  if (std::exchange(_isBusy, true)) co_return;
  const Finally release{[&] {
    _isBusy = false;
    UpdateUI();
  }};
  _button->SetInteractable(false);
  if (Available())
    co_await ShowAd();
  else
    co_await WindowManager::OpenWindowAsync(WindowOf<Window_RewardedAdUnavailable>);
}

Task<> RewardedAdButton::ShowAd() {
  AdStart.Raise();
  // Declared outside the try, so AdEnd comes after RewardReceived, or after the error has been
  // logged, and before OnTapped lifts the busy state.
  const Finally end{[&] { AdEnd.Raise(); }};
  try {
    co_await Facade::RewardedAdProvider->ShowAd();
    // Reached only if the ad ended without an exception; a failed ad brings no reward.
    RewardReceived.Raise();
  } catch (const std::exception& error) { Log::Exception(error, this); }
}
