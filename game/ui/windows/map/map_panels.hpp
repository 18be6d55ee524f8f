// The two panels of the map: what the selected pin is, and the filters.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/ui/kit/map_indicator.hpp"

class UILocalizedLabel;
class UiButton;
class Window_Map;

class MapPanels : public Component {
 public:
  void Begin();
  void ShowInfo(Ref<IMapIndicator> pin);  // also moves the map so that the pin lies beside the panel

  bool HidePanels();   // also deselects the pin, unless only the filters were open; false if there was nothing to do
  bool HideTopmost();  // hides one panel, the pin's first; false if neither is open

  void Describe(Fields& f) override;

 private:
  struct Panel {
    Ref<SceneObject> Object;
    int TimesShown = 0;
    bool IsOpen() const { return Object->ActiveSelf(); }
  };
  void Show(Panel& panel, SceneObject* focus);
  Task<> HidePanel(Panel MapPanels::*which);
  void RunAction();

  Ref<Window_Map> _map;
  Panel _info, _filters;
  Ref<UiButton> _infoAction, _openFilters;
  Ref<UILocalizedLabel> _infoActionLabel, _infoTitle, _infoDesc;
  Ref<SceneObject> _allFiltersToggle, _cursor;
  Ref<IMapIndicator> _described;
};
