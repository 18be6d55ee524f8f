// The window in which the player moves and resizes the controls on the screen.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "engine/ui/pointer_event.hpp"
#include "game/ui/kit/windows/korvane_window.hpp"

class ControlSpots;
class UIControlSetting;
class UiGroup;
class UILocalizedLabel;
class UIMoveStickZoneSetting;
class UiRect;
class WindowSettingsSlider;
class WindowSettingsToggle;

// It shows a copy of the controls, which move themselves and write the save: there is nothing to confirm. Around them
// it has a panel for all, a panel beside the selected one, and the lines to which a dragged one snaps.
class Window_SettingsMobileControls : public KorvaneWindow, public IPointerClick {
 public:
  static constexpr float SnapDistance = 14;  // these four in units of the overlay
  static constexpr float ControlPanelGap = 40, ControlPanelTop = 150, ScreenMargin = 20;
  static constexpr double FadeOutDuration = 0.15, FadeInDuration = 0.25;

  void Select(UIControlSetting* control);  // or none
  void SetCollapsed(bool collapsed);

  void OnCreated() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  void OnPointerClick(PointerEvent&) override { Select(nullptr); }
  void Describe(Fields& f) override;

 private:
  void ListenToControls();
  void OnControlTapped(UIControlSetting& control);
  void OnControlDragged(UIControlSetting& control);
  void OnControlDragEnded(UIControlSetting& control);
  void DestroyCopy();
  void TellLargestSize();

  void SetDragging(bool dragging);
  void HideGuides();
  void PlaceControlPanel(bool choose);  // else it keeps its side for as long as there is room
  void CollectOthers(const UIControlSetting& than);

  // From the overlay's lower left corner, in its units.
  Vec2 ToOverlayPoint(Vec2 screenPoint) const;
  Rect ToOverlayRect(const Rect& screenRect) const;
  Rect OverlayRectOf(const UiRect& target) const;

  Ref<SceneObject> _settingsInstance;  // the copy, on a canvas like the HUD's
  std::vector<Ref<UIControlSetting>> _controls;
  Ref<UIMoveStickZoneSetting> _stickZone;
  Ref<ControlSpots> _spots;
  Ref<UiCanvas> _overlay;  // above the copy
  Ref<UiRect> _guideX, _guideY;

  Ref<UiRect> _panel, _collapseIcon;
  Ref<UiGroup> _panelGroup;
  Ref<SceneObject> _panelFrame, _collapsedTitle;
  Ref<UiButton> _collapse, _resetAll, _done;
  Ref<WindowSettingsSlider> _allButtonsSize;
  Ref<WindowSettingsToggle> _snap;
  float _collapsedWidth = 360;

  Ref<UiRect> _controlPanel;
  Ref<UiGroup> _controlPanelGroup;
  Ref<UILocalizedLabel> _controlTitle;
  Ref<WindowSettingsSlider> _controlSize;
  Ref<UiButton> _controlReset;

  Ref<UIControlSetting> _selected;
  float _expandedWidth = 0;
  float _settledSize = 1;  // of all; 0 while he holds the slider
  bool _collapsed = false, _dragging = false;
  int _placement = 0;  // among the candidates of ControlPanelPlacement
  bool _preferLeft = false;
  std::vector<Rect> _others;
};
