#include "game/ui/windows/hud/durability/rewarded_ad_offers.hpp"

#include "engine/core/random.hpp"
#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/economy/shop/rewarded_ad_button.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/animation/move_animation.hpp"
#include "game/ui/kit/overlays/gui_overlay.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/dialogue/dialogue_overlay.hpp"

REGISTER_TYPE(RewardedAdOffers);

namespace {
CharacterStorage& MendedHero() { return Facade::Storage->CurrentCharacterStorage(); }

// Calls `use` for each equipped item that can wear out. Flasks and rings can't, though they may have a durability.
template <class F> void ForEachThatWears(F use) {
  for (EquipmentSlot& slot : MendedHero().Inventory.Slots.Items())
    if (auto* item = slot.GetEquippedItem())
      if (Facade::TryGetItem(item->DataGuid).As<IDurabilitySettings>()) use(*item);
}

bool IsRepairWanted() {
  constexpr int LeastLevel = 3, ManyWorn = 3;
  constexpr float Worn = 0.8f, NearlyBroken = 0.3f;
  int worn = 0, broken = 0;
  ForEachThatWears([&](const InventoryItemEquipment& item) {
    worn += item.Durability < Worn;
    broken += item.Durability < NearlyBroken;
  });
  return (worn >= ManyWorn || broken > 0) && MendedHero().Progress.Player.Level.Level() >= LeastLevel;
}

// Whether the Select button is free to accept the offer. It isn't while something is shown over the game, which it
// would dismiss.
bool IsSelectFree() {
  const bool isOverlayShown = Facade::GuiOverlay && Facade::GuiOverlay->Activator.IsActive();
  const bool isSomebodyTalking = Facade::DialogueOverlay && Facade::DialogueOverlay->IsShown();
  return !isOverlayShown && !isSomebodyTalking && !WindowManager::ActiveWindows.Any();
}
}  // namespace

void RewardedAdOffers::Describe(Fields& f) {
  f("appearAnimation", _appearAnimation, Fill::Child);
  f("repairAll", _repairAll, Fill::Child);
  f("timerLabel", _timerLabel, Fill::Required);
  f("repairSfxRef", _repairSfxRef);
}

void RewardedAdOffers::OnCreated() { _repairAll->RewardReceived.Add(this, &RewardedAdOffers::Repair); }

void RewardedAdOffers::OnFirstFrame() {
  Leave(true);
  ObserveRepairOffer().Detach();
}

// Select accepts the offer, since the HUD never has the focus. Select must have been free in the last frame as well: an
// overlay that it has dismissed in this frame may be gone already.
void RewardedAdOffers::OnFrame() {
  const bool isFree = IsSelectFree();
  if (!std::exchange(_wasSelectFree, isFree) || !isFree || !Input::PressedThisUpdate(PadControl::Select)) return;
  if (_repairAll->InteractionsDisabler.IsActive()) return;  // nothing is offered
  _repairAll->Click();
}

void RewardedAdOffers::Leave(bool instant) {
  _repairAll->InteractionsDisabler.Activate(this);
  _appearAnimation->Exit(instant).Detach();
}

Task<> RewardedAdOffers::ObserveRepairOffer() {
  constexpr double Minute = 60;
  while (true) {
    co_await Wait::Seconds(Minute, this, Clock::Unscaled);
    if (!IsRepairWanted()) continue;
    co_await ShowOffer();
    co_await Wait::Seconds(Minute * Random::Int(5, 10), this, Clock::Unscaled);
  }
}

Task<> RewardedAdOffers::ShowOffer() {
  FirebaseAnalyticsProvider::Send("RepairAll_Proposed");
  _repairAll->InteractionsDisabler.TryDeactivate(this);
  _appearAnimation->Enter().Detach();
  _offer.Cancel();
  const CancelSource own = _offer = CancelSource::Linked(this);
  for (int left = OffersDuration; left > 0; --left) {
    ShowTimeLeft(left);
    if (!co_await Wait::Seconds(1, own).Quiet()) co_return;
  }
  Leave();
}

void RewardedAdOffers::ShowTimeLeft(int seconds) {
  _timerText.clear();
  fmt::format_to(std::back_inserter(_timerText), "{:02}:{:02}", seconds / 60, seconds % 60);
  _timerLabel->SetText(_timerText);
}

void RewardedAdOffers::Repair() {
  SoundManager::PlaySfx2D(_repairSfxRef).Detach();
  ForEachThatWears([](InventoryItemEquipment& item) { item.Durability.RestoreToDefaultValue(); });
  Leave(true);
  FirebaseAnalyticsProvider::Send("RepairAll_Rewarded");
  FirebaseAnalyticsProvider::SendRewardedWatched("RepairAll");
  _offer.Cancel();
}
