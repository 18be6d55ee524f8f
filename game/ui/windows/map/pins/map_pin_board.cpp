/*
 * Makes the widgets for the map's pins, scales them with the zoom, marks the selected one and
 * hides those filtered out. SpawnIndicatorsAsync and AddIndicator both go through Spawn, which
 * filters the new widget at once. `_filterIcons` holds the kinds switched on: the filter rows and
 * the switch for all of them write it through SetFilterIcons, which schedules UpdateFiltering to
 * bring toggles and widgets into line. A click on a widget leads to Select, which also opens the
 * info panel.
 */
#include "game/ui/windows/map/pins/map_pin_board.hpp"

#include "engine/ui/hit_test.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/widgets/multi_toggle.hpp"
#include "game/ui/windows/map/map_panels.hpp"
#include "game/ui/windows/map/pins/map_filter_toggles.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/ui/windows/map/zoom/map_zoom.hpp"
#include "game/world/travel/mini_teleport_interactable.hpp"
#include "game/world/travel/revive_fountain_point.hpp"

REGISTER_TYPE(MapPinBoard);
REGISTER_TYPE(Window_MapFilterToggles);

namespace {
constexpr int PinsPerFrame = 4;
constexpr Name FilterKey = "map-filter";

bool ShareAKind(MapIndicatorFlags a, MapIndicatorFlags b) { return (int32_t(a) & int32_t(b)) != 0; }
MapIndicatorFlags WithoutKinds(MapIndicatorFlags all, MapIndicatorFlags these) {
  return MapIndicatorFlags(int32_t(all) & ~int32_t(these));
}

// A pin with neither title nor description would have nothing to tell, so Select and NearestShown
// pass over it.
bool CanBeSelected(Ref<IMapIndicator> pin) { return pin && (pin->Title().IsSet() || pin->Description().IsSet()); }

bool IsWhereTheHeroReturns(Ref<IMapIndicator> pin) {
  const Vec3 fountain = Facade::Storage->CurrentCharacterStorage().Progress.ActiveFountain.Position;
  // The save holds the fountain's position, so the match goes by distance: a fountain less than 1
  // world unit away counts.
  return pin.As<ReviveFountainPoint>() && Distance(pin->WorldPosition(), fountain) < 1;
}
}  // namespace

void MapPinBoard::Describe(Fields& f) {
  f("map", _map, Fill::Self);
  f("indicatorsHolder", _indicatorsHolder, Fill::Required);
  f("indicatorsOverlayHolder", _indicatorsOverlayHolder, Fill::Required);
  f("indicatorTemplate", _indicatorTemplate, Fill::Required);
  f("allFiltersToggle", _allFiltersToggle, Fill::Required);
  f("filters", _filters, Fill::Child);
}

Task<> MapPinBoard::SpawnIndicatorsAsync() {
  // The pins are copied first because the loop below stretches over several frames, during which
  // the shared list may change.
  std::vector<Ref<IMapIndicator>> pins;
  for (auto pin : MapPins::Indicators)
    if (_map->HasWorld() && pin && pin->IsVisible()) pins.push_back(pin);

  int spawned = 0;
  for (auto pin : pins) {
    // The count is tested before it goes up, so the wait comes before the first pin and then after
    // every fourth: ten pins wait before the first, fifth and ninth.
    if (spawned++ % PinsPerFrame == 0) co_await Wait::NextFrame(this);  // the first frame has enough to do
    if (pin) Spawn(pin);                                                // null if its area has been unloaded meanwhile
  }
  // Spawn has already filtered each widget; this also brings the filter rows and the switch for
  // all into line.
  ScheduleFiltering();
}

MapIndicator& MapPinBoard::Spawn(Ref<IMapIndicator> pin) {
  Transform& holder = pin->IsOverlay() ? *_indicatorsOverlayHolder : *_indicatorsHolder;
  MapIndicator& widget = Clone(*_indicatorTemplate, Place::Under(holder));
  widget.Present(pin, _map);
  widget.Clicked.Add(this, [this](MapIndicator& clicked) { Select(clicked.Indicator()); });
  widget.SetScale(IndicatorScale());
  widget.SetSelected(pin == _selected);
  if (pin.As<Player>()) widget.LetClicksThrough();  // the hero often stands on the pin that the player taps
  if (pin->IsOverlay() && pin.As<Component>() && !pin->IsDynamic()) widget.Tf().SetSiblingIndex(0);  // under the hero
  // Filters at once, so a pin of a switched-off kind isn't left visible until the next full pass.
  Filter(widget);
  _indicators.push_back(&widget);
  return widget;
}

MapIndicator& MapPinBoard::AddIndicator(Ref<IMapIndicator> pin) {
  ScheduleFiltering();
  return Spawn(pin);
}

Ref<MapIndicator> MapPinBoard::WidgetOf(Ref<IMapIndicator> pin) const {
  const auto found =
      std::ranges::find_if(_indicators, [&](auto widget) { return widget && widget->Indicator() == pin; });
  // The check of `pin` keeps a null argument from matching a widget whose own pin is gone.
  return pin && found != _indicators.end() ? *found : nullptr;
}

void MapPinBoard::RefreshIndicator(Ref<IMapIndicator> pin) {
  if (const auto widget = WidgetOf(pin)) widget->Present(pin, _map);
}

void MapPinBoard::RemoveIndicator(Ref<IMapIndicator> pin) {
  const auto widget = WidgetOf(pin);
  if (!widget) return;
  std::erase(_indicators, widget);
  widget->Object().Destroy();
}

// Divides by the zoom, so widgets shrink as the map is enlarged: at zoom 2 the scale is 0.5, or
// 0.25 in the regions view.
float MapPinBoard::IndicatorScale() const { return (_map->Zoom().IsRegionsView() ? 0.5f : 1) / _map->Zoom().Value(); }

void MapPinBoard::Rescale() {
  const float scale = IndicatorScale();
  for (auto widget : _indicators)
    if (widget) widget->SetScale(scale);
}

void MapPinBoard::SetSelected(Ref<IMapIndicator> pin) {
  if (pin == _selected) return;
  // Stores the new pin while fetching the old one, so listeners of SelectionChanged already see
  // the new selection. A null pin just clears the mark.
  if (const auto widget = WidgetOf(std::exchange(_selected, pin))) widget->SetSelected(false);
  if (const auto widget = WidgetOf(pin)) widget->SetSelected(true);
  SelectionChanged.RaiseGuarded();
}

void MapPinBoard::Select(Ref<IMapIndicator> pin) {
  if (!CanBeSelected(pin)) return;
  SetSelected(pin);
  _map->Panels().ShowInfo(pin);
}

// Unlike Select, it closes the panels instead of opening one, and accepts pins without title or
// description.
void MapPinBoard::Highlight(Ref<IMapIndicator> pin) {
  _map->Panels().HidePanels();
  SetSelected(pin);
}

// `pixels` starts as the search radius and shrinks to the distance of the best pin so far. With a
// radius of 40 and pins at 25, 30 and 10, the first is taken, the second skipped and the third
// wins. The result is null if none qualifies.
Ref<IMapIndicator> MapPinBoard::NearestShown(Vec2 screenPoint, float pixels) const {
  Ref<IMapIndicator> nearest;
  for (auto widget : _indicators) {
    if (!widget || !CanBeSelected(widget->Indicator())) continue;
    const Vec2 at{widget->Tf().Position().X, widget->Tf().Position().Y};
    if (Distance(at, screenPoint) > pixels) continue;
    // Tests the widget's own position, not the point asked about, to learn whether the pin can be
    // reached there.
    const UiHit hit = HitTest(at);  // hits something else if the pin is filtered out or under the fog
    if (!hit.Object || !hit.Object->Tf().IsUnder(widget->Tf())) continue;
    pixels = Distance(at, screenPoint);
    nearest = widget->Indicator();
  }
  return nearest;
}

void MapPinBoard::SetFilterIcons(MapIndicatorFlags kinds) {
  // An unchanged mask stops here, so listeners hear only of real changes.
  if (std::exchange(_filterIcons, kinds) == kinds) return;
  ScheduleFiltering();
  FilterChanged.RaiseGuarded();
}

void MapPinBoard::AddConcretePoint(Ref<IMapIndicator> pin) {
  _concretePoints.push_back(pin);
  ScheduleFiltering();
}

void MapPinBoard::SubscribeFilters() {
  _allFiltersToggle->WantsOn.Add(this, [this] { SwitchAll(true); });
  _allFiltersToggle->WantsOff.Add(this, [this] { SwitchAll(false); });
  for (auto row : _filters)
    row->UpdateFiltering.Add(this, [this](Window_MapFilterToggles& changed) {
      const MapIndicatorFlags kinds = changed.Filter();
      // Switching a row off removes all its kinds, including any that another row lists too;
      // UpdateFiltering then shows the effect on that row.
      SetFilterIcons(changed.Toggle().IsOn() ? _filterIcons | kinds : WithoutKinds(_filterIcons, kinds));
    });
}

void MapPinBoard::SwitchAll(bool on) {
  for (auto row : _filters) row->Toggle().SetOn(on);
  // Sets the whole mask directly, so the result doesn't depend on the rows covering every kind
  // between them.
  SetFilterIcons(on ? MapIndicatorFlags::All : MapIndicatorFlags::None);
  _allFiltersToggle->SetState(on ? MultiToggle::States::On : MultiToggle::States::Off);
}

void MapPinBoard::ScheduleFiltering() { Scheduler::Schedule(this, &MapPinBoard::UpdateFiltering); }

void MapPinBoard::UpdateFiltering() {
  size_t on = 0;
  for (auto row : _filters) {
    // A row counts as on if at least one of its kinds is on, so a row for two kinds stays on while
    // either remains.
    row->Toggle().SetOnQuietly(ShareAKind(row->Filter(), _filterIcons));
    on += row->Toggle().IsOn();
  }
  using enum MultiToggle::States;
  // With three of five rows on, the switch is Mixed. The first test also makes it On if there are
  // no rows at all.
  _allFiltersToggle->SetState(on == _filters.size() ? On : on == 0 ? Off : Mixed);

  for (auto widget : _indicators)
    if (widget) Filter(*widget);
}

// Hides the widgets of pins that were destroyed with their area. Otherwise they would take the taps for what is below.
void MapPinBoard::OnFrame() {
  for (auto widget : _indicators)
    if (widget && !widget->Hider.IsActive() && !MapIndicator::IsAlive(widget->Indicator())) Filter(*widget);
}

// Touches only its own key on the Hider, and can be repeated for a widget whose state hasn't
// changed.
void MapPinBoard::Filter(MapIndicator& widget) const {
  if (IsShown(widget.Indicator()))
    widget.Hider.TryDeactivate(FilterKey);
  else
    widget.Hider.Activate(FilterKey);
}

bool MapPinBoard::IsShown(Ref<IMapIndicator> pin) const {
  // Must come first, since the tests below read from the pin.
  if (!MapIndicator::IsAlive(pin)) return false;
  // AlwaysVisible is added to the mask here, so such pins show even with all filters off.
  if (ShareAKind(pin->Flags(), _filterIcons | MapIndicatorFlags::AlwaysVisible)) return true;
  if (pin.As<Player>() || pin.As<MiniTeleportInteractable>() || IsWhereTheHeroReturns(pin)) return true;
  // Pins from AddConcretePoint show through their place in the list, whatever their own flags, but
  // only while the ConcretePoints kind is on.
  return ShareAKind(_filterIcons, MapIndicatorFlags::ConcretePoints) && Contains(_concretePoints, pin);
}
