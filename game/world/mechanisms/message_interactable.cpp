/*
 * Answers the use of two kinds of objects. One plays a sound and shows its message in a popup; the
 * other refuses the hero, can open an ending window and then moves on to the store review. The
 * second awaits its steps one after another, so the review is asked for only once the ending is
 * over.
 */
#include "game/world/mechanisms/message_interactable.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/services/online/store_prompts.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(MessageInteractable);
REGISTER_TYPE(InDevMessageInteractable);

Task<> MessageInteractable::Use(Ref<Player>) {
  SoundManager::PlaySfx(Tf().Position(), _sfx);
  // Info has no popup of its own and is shown as a warning.
  if (_type == Type::Error)
    Facade::Popup->ShowError(_message);
  else
    Facade::Popup->ShowWarning(_message);
  co_return;
}

void MessageInteractable::Describe(Fields& f) {
  f("message", _message);
  f("type", _type);
  f("sfx", _sfx);
}

Task<> InDevMessageInteractable::Use(Ref<Player>) {
  FirebaseAnalyticsProvider::SendOnce("InDevMessageInteractable");
  Refuse({"Master", "Work in Progress"}, Tf().Position());
  if (_showPopupAboutGameEndingHereForNow) co_await ShowEnding();
  co_await AskForReview();
}

Task<> InDevMessageInteractable::ShowEnding() {
  co_await Wait::Seconds(1, this);
  co_await WindowManager::OpenWindowAsync(WindowHandlers::InDevGameEnd);
  if (auto window = WindowManager::FindOpen(WindowHandlers::InDevGameEnd)) co_await window->WaitForClosed();
}

Task<> InDevMessageInteractable::AskForReview() {
  auto& wasAsked =
      Facade::Storage->CurrentCharacterStorage().Progress.ObjectStates["InDevMessageInteractable-InAppReview"].State;
  // The answer is kept in a local because the next line sets the mark, and both steps below still
  // need it. The review flow is requested first and started two seconds later.
  const bool asks = !wasAsked && Facade::RateGameProvider;
  wasAsked = true;
  if (asks) co_await Facade::RateGameProvider->RequestRateGameFlow();
  co_await Wait::Seconds(2, this);
  if (asks) co_await Facade::RateGameProvider->StartRateGameFlowWhenReady();
}
