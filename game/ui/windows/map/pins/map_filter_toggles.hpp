// A row of the map's filter panel: the switch for some kinds of pins.
#pragma once
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/ui/kit/map_indicator.hpp"

class Window_MapFilterToggles : public Component {
 public:
  Event<Window_MapFilterToggles&> UpdateFiltering;

  UiToggle& Toggle() const { return *_toggle; }
  MapIndicatorFlags Filter() const { return _filter; }

  void OnCreated() override {
    _toggle->Changed.Add(this, [this](bool) { UpdateFiltering.RaiseGuarded(*this); });
  }
  void Describe(Fields& f) override {
    f("toggle", _toggle, Fill::Self);
    f("filter", _filter);
  }

 private:
  Ref<UiToggle> _toggle;
  MapIndicatorFlags _filter = MapIndicatorFlags::None;
};
