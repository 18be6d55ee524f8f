#include "game/ui/windows/items/bench/item_choice_overlay.hpp"

#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/windows/items/details/ui_item_details.hpp"

REGISTER_TYPE(ItemChoiceOverlay);

void ItemChoiceOverlay::OnCreated() {
  _choices->SelectedChanged.Add(this, [this](const auto&) { Offer(); });
  _choices->Clicked.Add(this, [this](const auto&) { Focus(_details->LastButton()); });
  _cancelChoice->Clicked.Add(this, &ItemChoiceOverlay::Hide);
}

void ItemChoiceOverlay::Show(UIInventoryScroll::Filter filter) {
  Object().SetActive(true);
  if (_covered) _covered->SetInteractable(false);
  _choices->Initialize(ItemCategory::Any, std::move(filter)).Detach();
  Offer();
  Focus(_choices->SelectedCell() ? _choices->SelectedCell() : &_cancelChoice->Object());
  FindAbove<KorvaneWindow>()->EnterAnimations(Object()).Detach();
}

Task<> ItemChoiceOverlay::Hide() {
  if (!IsShown()) co_return;
  co_await FindAbove<KorvaneWindow>(true)->ExitAnimations(Object());
  if (!Alive()) co_return;
  Object().SetActive(false);
  if (_covered) _covered->SetInteractable(true);
  Hidden.Raise();
}

void ItemChoiceOverlay::Offer() {
  const ContextButton select{ContextButtonType::Neutral, "Select", {this, &ItemChoiceOverlay::Choose}};
  _details->Initialize(_choices->SelectedItem(), std::vector{select});
}

void ItemChoiceOverlay::Choose(Ptr<IInventoryItem> item) {
  Chosen.Raise(item);
  Hide().Detach();
}

// The topmost window is its own, or the one that has its own for a page.
void ItemChoiceOverlay::Focus(SceneObject* control) const {
  const auto host = WindowManager::ActiveWindows.Topmost();
  if (host && Tf().IsUnder(host->Tf())) WindowFocus::Offer(*host, control);
}

void ItemChoiceOverlay::Describe(Fields& f) {
  f("choices", _choices, Fill::Required);
  f("details", _details, Fill::Child);
  f("cancelChoice", _cancelChoice, Fill::Required);
  f("covered", _covered);
}
