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

// The window shows a copy of the controls. Each control in the copy handles its own dragging and saves its place at
// once, so there is nothing to confirm. The window adds a panel for all controls, a panel next to the selected control,
// and guide lines, which appear while a dragged control is snapped to others.
class Window_SettingsMobileControls : public KorvaneWindow, public IPointerClick {
 public:
  static constexpr float SnapDistance = 14;  // these four in units of the overlay
  static constexpr float ControlPanelGap = 40, ControlPanelTop = 150, ScreenMargin = 20;
  static constexpr double FadeOutDuration = 0.15, FadeInDuration = 0.25;

  void Select(UIControlSetting* control);  // null: deselects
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
  void PlaceControlPanel(bool choose);  // `choose`: picks a new place even if the present one is free
  void CollectOthers(const UIControlSetting& than);

  // These return positions in the overlay's units, measured from its lower left corner.
  Vec2 ToOverlayPoint(Vec2 screenPoint) const;
  Rect ToOverlayRect(const Rect& screenRect) const;
  Rect OverlayRectOf(const UiRect& target) const;

  Ref<SceneObject> _settingsInstance;  // the copy of the controls, on a canvas like the HUD's
  std::vector<Ref<UIControlSetting>> _controls;
  Ref<UIMoveStickZoneSetting> _stickZone;
  Ref<ControlSpots> _spots;
  Ref<UiCanvas> _overlay;  // drawn above the copy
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
  float _settledSize = 1;  // the scale of all controls when last checked; 0 while the slider is held
  bool _collapsed = false, _dragging = false;
  int _placement = 0;  // index into ControlPanelPlacement::Candidates
  bool _preferLeft = false;
  std::vector<Rect> _others;
};
