// The pins on the world map: their widgets, which kinds are shown, and which pin is selected.
#pragma once
#include "game/ui/windows/map/pins/map_indicator_widget.hpp"

class MultiToggle;
class Window_Map;
class Window_MapFilterToggles;

class MapPinBoard : public Component {
 public:
  // Which kinds of pins are shown. The widgets are updated once, in the next frame.
  MapIndicatorFlags FilterIcons() const { return _filterIcons; }
  void SetFilterIcons(MapIndicatorFlags kinds);
  Event<> FilterChanged;
  const std::vector<Ref<IMapIndicator>>& ConcretePointsFilter() const { return _concretePoints; }
  void AddConcretePoint(Ref<IMapIndicator> pin);  // shown while the filter has `ConcretePoints`

  Task<> SpawnIndicatorsAsync();  // for all visible pins that are registered now, a few in each frame
  MapIndicator& AddIndicator(Ref<IMapIndicator> pin);
  void RefreshIndicator(Ref<IMapIndicator> pin);
  void RemoveIndicator(Ref<IMapIndicator> pin);
  void Rescale();  // pins keep their size on the screen at any zoom, but are half as large in the regions view

  Event<> SelectionChanged;
  Ref<IMapIndicator> SelectedIndicator() const { return _selected; }
  void SetSelected(Ref<IMapIndicator> pin);
  void Select(Ref<IMapIndicator> pin);     // like a tap: opens its panel; ignored for pins without texts
  void Highlight(Ref<IMapIndicator> pin);  // without the panel
  Ref<IMapIndicator> NearestShown(Vec2 screenPoint, float pixels) const;  // of the selectable pins; may be null

  void OnCreated() override { SubscribeFilters(); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  MapIndicator& Spawn(Ref<IMapIndicator> pin);
  Ref<MapIndicator> WidgetOf(Ref<IMapIndicator> pin) const;
  float IndicatorScale() const;

  void SubscribeFilters();
  void SwitchAll(bool on);
  void ScheduleFiltering();
  void UpdateFiltering();
  void Filter(MapIndicator& widget) const;
  bool IsShown(Ref<IMapIndicator> pin) const;

  Ref<Window_Map> _map;
  Ref<Transform> _indicatorsHolder, _indicatorsOverlayHolder;
  Ref<MapIndicator> _indicatorTemplate;
  Ref<MultiToggle> _allFiltersToggle;
  std::vector<Ref<Window_MapFilterToggles>> _filters;

  std::vector<Ref<MapIndicator>> _indicators;
  MapIndicatorFlags _filterIcons = MapIndicatorFlags::All;
  std::vector<Ref<IMapIndicator>> _concretePoints;
  Ref<IMapIndicator> _selected;
};
