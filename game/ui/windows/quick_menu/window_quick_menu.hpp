// The hub during play: the hero's card, what waits for the player, and tiles that open the map and other windows.
#pragma once
#include <vector>

#include "engine/ui/layout_size.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class UILocalizedLabel;
class UIQuickMenuStrip;
class UiGrid;
class UiSelectable;

// It stays open below the windows that it opens.
class Window_QuickMenu : public KorvaneWindow, public IResized {
 public:
  void OnCreated() override;
  void OnResized() override;
  void Describe(Fields& f) override;

 private:
  struct Measures {  // in units of the canvas
    float PanelWidth = 1060, NarrowPanelWidth = 1000, WideCanvasWidth = 2100;
    float ContentLeft = 190, ContentRight = 26;
    float HeroTop = 30, HeroHeight = 162, HeroGridSpacing = 48;
    float StripSpacing = 48, StripHeight = 84, StripCardGap = 10, MoreWidth = 96;
    float GridBottom = 22, TileGap = 18, TileWidthInset = 68, TileHeightInset = 84;
    void Describe(Fields& f);
  };

  void OnOpening(WindowBase&);
  void Layout();
  void Place(UiRect& rect, float top, float height, float width) const;
  Task<> OpenWaitingAsync();
  Task<> RefreshLoop(CancelToken token);
  Task<> NavigateNextFrame(bool selectFirst);
  SceneObject* FirstTile() const;

  Ref<UiRect> _panel, _worldShade, _hero;
  Ref<UIQuickMenuStrip> _strip;
  Ref<UiGrid> _grid;
  Ref<UiButton> _mail, _settings, _exit, _equipment, _inventory, _quests, _map, _masteries;
  Ref<UILocalizedLabel> _exitLabel;
  Measures _measures;
  float _waitingRefreshSeconds = 1;

  std::vector<Ref<UiSelectable>> _selectables;
  CancelSource _refreshing;
};
