#include "game/ui/windows/hud/hints/ui_interactions_panel.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/hud/hints/ui_interaction_presenter.hpp"

REGISTER_TYPE(UIInteractionsPanel);

void UIInteractionsPanel::Describe(Fields& f) {
  f("interactionsContent", _interactionsContent, Fill::Required);
  f("interactionPresenter", _interactionPresenter, Fill::Required);
  f("scrollRect", _scrollRect);
  f("howToChoose", _howToChoose);
}

void UIInteractionsPanel::OnFirstFrame() {
  if (!_scrollRect) _scrollRect = _interactionsContent->FindAbove<UiScroll>();
  TransformExtensions::DestroyAllChild(*_interactionsContent);
  if (!Facade::Player) return;
  _interactor = &Facade::Player->Interactor();
  _interactor->AvailableInteractionsChanged.Add(this, &UIInteractionsPanel::UpdateList);
  _interactor->SelectedInteractionChanged.Add(this, &UIInteractionsPanel::UpdateSelection);
  UpdateList();
}

void UIInteractionsPanel::OnLateFrame() {
  if (std::exchange(_needsScrollUpdate, false)) CentreSelectedRow();
}

void UIInteractionsPanel::UpdateList() {
  for (auto row : _presenters) {
    if (!row) continue;
    row->Object().SetActive(false);
    _pool.push_back(row);
  }
  _presenters.clear();
  for (auto interaction : _interactor->AvailableInteractions()) {
    if (!interaction) continue;
    UIInteractionPresenter& row = TakeRow(interaction);
    row.Object().SetActive(true);
    row.Tf().SetSiblingIndex(int(_interactionsContent->Children().size()) - 1);
    _presenters.push_back(&row);
    Guarded(&row, [&] { row.Present(interaction); });
  }
  UpdateSelection();
}

// An entry that is still offered keeps its row, since a finger may be on it.
UIInteractionPresenter& UIInteractionsPanel::TakeRow(Ref<IInteraction> interaction) {
  std::erase(_pool, nullptr);
  auto row = std::ranges::find(_pool, interaction, [](auto spare) { return spare->Interaction(); });
  if (row == _pool.end())
    row = std::ranges::find_if(
        _pool, [&](auto spare) { return !Contains(_interactor->AvailableInteractions(), spare->Interaction()); });
  if (row == _pool.end()) return Clone(*_interactionPresenter, Place::Under(*_interactionsContent));
  const Ref<UIInteractionPresenter> taken = *row;
  _pool.erase(row);
  return *taken;
}

void UIInteractionsPanel::UpdateSelection() {
  using enum UIInteractionPresenter::HintsType;
  const Ref<IInteraction> selected = _interactor->CurrentSelectedInteraction();
  if (_howToChoose) _howToChoose->SetActive(_presenters.size() > 1);
  for (auto row : _presenters) {
    if (!row) continue;
    row->SetSelected(row->Interaction() == selected);
    row->SetHintType(_presenters.size() > 1 ? Scroll : Single);
  }
  if (selected != _interactor->Tapped()) _needsScrollUpdate = true;  // a tapped row stays under the finger
}

void UIInteractionsPanel::CentreSelectedRow() {
  const auto selected = std::ranges::find_if(_presenters, [](auto row) { return row && row->IsSelected(); });
  if (!_scrollRect || selected == _presenters.end()) return;
  UiCanvas::FlushAll();
  UiRect& content = *_scrollRect->Content();
  auto centre = [&](const UiRect& area) {
    const Rect there = area.In(content);
    return (there.Min + there.Max) / 2;
  };
  const Vec2 way = centre(_scrollRect->Viewport()) - centre(*(*selected)->Find<UiRect>());
  const Vec2 axes{float(_scrollRect->Horizontal), float(_scrollRect->Vertical)};
  content.SetAnchoredPosition(content.AnchoredPosition() + way * axes);
  _scrollRect->ScrollBy({});  // clamps, so that the first and last rows stay at the edge
}
