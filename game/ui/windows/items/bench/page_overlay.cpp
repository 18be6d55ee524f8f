/*
 * Shows a panel over its page and takes it away again, with the animations of the window above it.
 * Meanwhile the covered group isn't interactable; Hide frees it only after the exit animation and
 * raises Hidden last. The cancel button and Back both lead to Hide.
 */
#include "game/ui/windows/items/bench/page_overlay.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

REGISTER_TYPE(PageOverlay);

void PageOverlay::Describe(Fields& f) {
  f("cancelChoice", _cancelChoice, Fill::Required);
  f("covered", _covered);
}

void PageOverlay::OnCreated() { _cancelChoice->Clicked.Add(this, &PageOverlay::Hide); }

SceneObject& PageOverlay::CancelButton() const { return _cancelChoice->Object(); }

void PageOverlay::Reveal() {
  Object().SetActive(true);
  if (_covered) _covered->SetInteractable(false);
  FindAbove<KorvaneWindow>()->EnterAnimations(Object()).Detach();
}

Task<> PageOverlay::Hide() {
  if (!IsShown()) co_return;
  co_await FindAbove<KorvaneWindow>(true)->ExitAnimations(Object());
  // The overlay can be destroyed while the animation runs, so its members mustn't be touched
  // before this check.
  if (!Alive()) co_return;
  Object().SetActive(false);
  if (_covered) _covered->SetInteractable(true);
  Hidden.Raise();
}

bool PageOverlay::Back() {
  if (!IsShown()) return false;
  Hide().Detach();
  return true;
}
