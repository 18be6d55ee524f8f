#include "game/ui/windows/map/map_panels.hpp"

#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/map/pins/map_pin_board.hpp"
#include "game/ui/windows/map/window_map.hpp"

REGISTER_TYPE(MapPanels);

void MapPanels::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("infoPanel", _info.Object, Fill::Required);
  f("filtersPanel", _filters.Object, Fill::Required);
  f("infoAction", _infoAction, Fill::Required);
  f("openFilters", _openFilters, Fill::Required);
  f("infoActionLabel", _infoActionLabel, Fill::Required);
  f("infoTitle", _infoTitle, Fill::Required);
  f("infoDesc", _infoDesc, Fill::Required);
  f("allFiltersToggle", _allFiltersToggle, Fill::Required);
  f("cursor", _cursor, Fill::Required);
}

void MapPanels::Begin() {
  _info.Object->SetActive(false);
  _filters.Object->SetActive(false);
  _openFilters->Clicked.Add(this, [this] {
    HidePanel(&MapPanels::_info).Detach();  // it would cover the filters
    Show(_filters, _allFiltersToggle.Get());
  });
  _infoAction->Clicked.Add(this, &MapPanels::RunAction);
}

void MapPanels::ShowInfo(Ref<IMapIndicator> pin) {
  _described = pin;
  const bool hasAction = bool(pin->Action());
  _infoAction->Object().SetActive(hasAction);
  _infoActionLabel->Subscribe(pin->ActionLabel());
  for (auto [label, text] : {std::pair(_infoTitle, pin->Title()), std::pair(_infoDesc, pin->Description())}) {
    label->Object().SetActive(text.IsSet());
    label->Subscribe(text);
  }

  Show(_info, hasAction ? &_infoAction->Object() : _cursor.Get());
  const float left = UITweenExtensions::ScreenLeftAtRest(*_info.Object->Find<UiRect>(), _map->Canvas());
  _map->RecenterLeftOf(pin->WorldPosition(), left).Detach();
  HidePanel(&MapPanels::_filters).Detach();
}

void MapPanels::RunAction() {
  if (_described) _described->Action()();
}

void MapPanels::Show(Panel& panel, SceneObject* focus) {
  ++panel.TimesShown;
  panel.Object->SetActive(true);
  _map->EnterAnimations(*panel.Object).Detach();
  WindowFocus::Offer(focus);
}

Task<> MapPanels::HidePanel(Panel MapPanels::*which) {
  const Panel& panel = this->*which;
  if (!panel.IsOpen()) co_return;
  if (&panel == &_info) _map->Pins().SetSelected(nullptr);
  if (_map->Focus && _map->Focus->Tf().IsUnder(panel.Object->Tf())) WindowFocus::Offer(_cursor.Get());

  const int timesShown = panel.TimesShown;
  co_await _map->ExitAnimations(*panel.Object);
  if (Alive() && panel.TimesShown == timesShown) panel.Object->SetActive(false);  // unless it was shown again meanwhile
}

bool MapPanels::HidePanels() {
  const bool hidesSomething = _info.IsOpen() || _filters.IsOpen() || _map->Pins().SelectedIndicator();
  if (!_info.IsOpen() && !_filters.IsOpen()) _map->Pins().SetSelected(nullptr);
  HidePanel(&MapPanels::_info).Detach();
  HidePanel(&MapPanels::_filters).Detach();
  return hidesSomething;
}

bool MapPanels::HideTopmost() {
  if (!_info.IsOpen() && !_filters.IsOpen()) return false;
  HidePanel(_info.IsOpen() ? &MapPanels::_info : &MapPanels::_filters).Detach();
  WindowFocus::Offer(_cursor.Get());  // even from a control beside the panel
  return true;
}
