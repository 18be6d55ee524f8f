/*
 * Lets the player rearrange a copy of the controls, and runs the two panels above it. A tap
 * selects or deselects a control, a drag hides the panels and may snap the control to others, and
 * the end of a drag selects what was dragged. Each late frame checks the common size against what
 * fits, and moves the selected control's panel if its place is no longer free. Rectangles of the
 * controls come in pixels: snapping uses them as they are, while placing the panel first converts
 * them to the overlay's units.
 */
#include "game/ui/windows/settings/window_settings_mobile_controls.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"
#include "game/ui/windows/hud/controls/layout/control_panel_placement.hpp"
#include "game/ui/windows/hud/controls/layout/control_snapping.hpp"
#include "game/ui/windows/hud/controls/layout/control_spots.hpp"
#include "game/ui/windows/hud/controls/layout/ui_control_setting.hpp"
#include "game/ui/windows/hud/controls/layout/ui_move_stick_zone_setting.hpp"
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"
#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

REGISTER_TYPE(Window_SettingsMobileControls);

namespace {
// These limits hold for both size sliders, that of all controls and that of a single one.
constexpr float LeastScale = 0.5f, MostScale = 2;

void Fade(UiGroup& group, bool faded) {
  using Window = Window_SettingsMobileControls;
  // Input is switched when the fade starts, not when it ends, so a panel that is still half
  // visible can't catch the pointer during a drag.
  group.SetBlocksHits(!faded);
  group.SetInteractable(!faded);
  // Stops a fade that is still running, or two would set the alpha at once. The new one starts
  // from the present alpha, so a short drag causes no jump.
  Tweens::KillAll(&group);
  Tweens::Value(&group, group.Alpha(), faded ? 0.f : 1.f, faded ? Window::FadeOutDuration : Window::FadeInDuration,
                [&group](float alpha) { group.SetAlpha(alpha); })
      .On(Clock::Unscaled);
}

void ShowGuide(UiRect& guide, Vec2 anchoredPosition) {
  guide.SetAnchoredPosition(anchoredPosition);
  guide.Object().SetActive(true);
}
}  // namespace

void Window_SettingsMobileControls::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("settingsInstance", _settingsInstance, Fill::Required);
  f("overlay", _overlay, Fill::Required);
  f("controls", _controls, Fill::Child);
  f("stickZone", _stickZone, Fill::Child);
  f("spots", _spots, Fill::Child);
  f("guideX", _guideX, Fill::Required);
  f("guideY", _guideY, Fill::Required);

  f("panel", _panel, Fill::Required);
  f("panelGroup", _panelGroup, Fill::Required);
  f("panelFrame", _panelFrame, Fill::Required);
  f("collapsedTitle", _collapsedTitle, Fill::Required);
  f("collapse", _collapse, Fill::Required);
  f("collapseIcon", _collapseIcon, Fill::Required);
  f("collapsedWidth", _collapsedWidth);
  f("allButtonsSize", _allButtonsSize, Fill::Required);
  f("snap", _snap, Fill::Required);
  f("resetAll", _resetAll, Fill::Required);
  f("done", _done, Fill::Required);

  f("controlPanel", _controlPanel, Fill::Required);
  f("controlPanelGroup", _controlPanelGroup, Fill::Required);
  f("controlTitle", _controlTitle, Fill::Required);
  f("controlSize", _controlSize, Fill::Required);
  f("controlReset", _controlReset, Fill::Required);
}

void Window_SettingsMobileControls::OnCreated() {
  KorvaneWindow::OnCreated();
  _allButtonsSize->SubscribeSlider(ControlLayout::Saved().Scale, LeastScale, MostScale);
  // Starts out as settled, so that the first late frame finds nothing to correct.
  _settledSize = ControlLayout::Saved().Scale;
  _snap->Subscribe(ControlLayout::Saved().SnapToButtons);
  _resetAll->Clicked.Add(this, [this] {
    Select(nullptr);
    ControlLayout::Saved().ResetLayout();
  });
  _done->Clicked.Add(this, [this] { Close(); });
  _controlReset->Clicked.Add(this, [this] {
    if (_selected) _selected->Cache().Reset();
  });
  ListenToControls();

  // Must be read before SetCollapsed, which overwrites the panel's width.
  _expandedWidth = _panel->Length(Axis::X);
  _collapse->Clicked.Add(this, [this] { SetCollapsed(!_collapsed); });
  SetCollapsed(false);
  Select(nullptr);
  HideGuides();

  // Only a root canvas has a scale of its own, and the copy needs the same scale as the HUD.
  Opening.Add(this, [this](WindowBase&) { _settingsInstance->Tf().SetParent(nullptr, Keep::Local); });
  // Once moved out of the window's tree, the copy no longer goes away with the window, so it is
  // destroyed explicitly, here and in OnDestroyed.
  Closing.Add(this, [this](WindowBase&) { DestroyCopy(); });
}

void Window_SettingsMobileControls::ListenToControls() {
  auto started = [this](auto&) { SetDragging(true); };
  for (auto control : _controls) {
    control->Tapped.Add(this, &Window_SettingsMobileControls::OnControlTapped);
    control->DragStarted.Add(this, started);
    control->Dragged.Add(this, &Window_SettingsMobileControls::OnControlDragged);
    control->DragEnded.Add(this, &Window_SettingsMobileControls::OnControlDragEnded);
  }
  // Dragging the stick zone only hides and shows the panels; here it is neither selected nor
  // snapped.
  _stickZone->DragStarted.Add(this, started);
  _stickZone->DragEnded.Add(this, [this](auto&) { SetDragging(false); });
}

void Window_SettingsMobileControls::OnDestroyed() {
  KorvaneWindow::OnDestroyed();
  DestroyCopy();
}

void Window_SettingsMobileControls::DestroyCopy() {
  // Both closing and destruction lead here, so the copy may already be gone.
  if (_settingsInstance) _settingsInstance->Destroy();
}

void Window_SettingsMobileControls::Select(UIControlSetting* control) {
  _selected = control;
  for (auto each : _controls)
    if (each) each->SetSelected(each == _selected);
  _controlPanel->Object().SetActive(control != nullptr);
  if (!control) return;
  _controlTitle->Subscribe(control->Title());
  _controlSize->SubscribeSlider(control->Cache().LocalScale, LeastScale, MostScale);
  // The title has just changed, and PlaceControlPanel reads the panel's size, so the layout has to
  // be brought up to date first.
  UiCanvas::RebuildNow(*_controlPanel);
  PlaceControlPanel(true);
}

void Window_SettingsMobileControls::SetCollapsed(bool collapsed) {
  _collapsed = collapsed;
  for (Transform* child : _panel->Children()) {
    SceneObject* part = &child->Object();
    if (part == _panelFrame.Get() || part == &_collapse->Object()) continue;
    // The title is active only when collapsed, and the other parts only when expanded. The frame
    // and the collapse button were skipped above and stay as they are.
    part->SetActive((part == _collapsedTitle.Get()) == collapsed);
  }
  _panel->SetLength(Axis::X, collapsed ? _collapsedWidth : _expandedWidth);
  _collapseIcon->SetLocalRotation(Quat::Euler(0, 0, collapsed ? 0 : 180));
  UiCanvas::RebuildNow(*_panel);
  // The new width changes the area that the other panel must avoid, so a place is chosen afresh.
  if (_selected) PlaceControlPanel(true);
}

void Window_SettingsMobileControls::OnControlTapped(UIControlSetting& control) {
  Select(_selected.Get() == &control ? nullptr : &control);
}

// Each drag event places the control relative to where the drag began, so the shifts for snapping don't add up.
void Window_SettingsMobileControls::OnControlDragged(UIControlSetting& control) {
  // Guides from the previous drag event go first, or they would remain after the control has left
  // the snapping distance.
  HideGuides();
  if (!ControlLayout::Saved().SnapToButtons) return;
  CollectOthers(control);
  // The rectangles are in pixels but SnapDistance is in overlay units, so the scale factor
  // converts it: with a factor of 2, the 14 units become 28 pixels.
  const auto snap = ControlSnapping::Find(control.ScreenRect(), _others, SnapDistance * _overlay->Root().ScaleFactor());
  if (snap.Offset != Vec2()) control.ShiftBy(snap.Offset);
  if (snap.GuideX) ShowGuide(*_guideX, {ToOverlayPoint({*snap.GuideX, 0}).X, 0});
  if (snap.GuideY) ShowGuide(*_guideY, {0, ToOverlayPoint({0, *snap.GuideY}).Y});
}

void Window_SettingsMobileControls::OnControlDragEnded(UIControlSetting& control) {
  HideGuides();
  // Selecting comes before the fade-in, so that the panel already shows this control, next to its
  // new place, when it reappears.
  Select(&control);
  SetDragging(false);
}

void Window_SettingsMobileControls::SetDragging(bool dragging) {
  // A repeated call with the same value returns here and doesn't restart the fades.
  if (std::exchange(_dragging, dragging) == dragging) return;
  Fade(*_panelGroup, dragging);
  Fade(*_controlPanelGroup, dragging);
}

void Window_SettingsMobileControls::HideGuides() {
  _guideX->Object().SetActive(false);
  _guideY->Object().SetActive(false);
}

// If the screen has no room for larger controls, the size slider returns to the largest size that fits. While the
// player holds the slider it is left alone.
void Window_SettingsMobileControls::TellLargestSize() {
  auto& size = ControlLayout::Saved().Scale;
  const bool isHeld = _allButtonsSize->IsHeld(), isSettled = size == _settledSize;
  // 0 lies outside the slider's range, so after release the size counts as unsettled and is
  // checked once. If the player lets go at 2 and 1.6 is the largest that fits, both values become
  // 1.6, and the next frame returns early.
  if (isHeld) _settledSize = 0;
  if (isHeld || isSettled) return;
  if (_spots) size = _spots->Size();
  _settledSize = size;
}

// The panel stays in place while the player sets the size. If it made way for the growing control, the slider would
// move away from the finger.
void Window_SettingsMobileControls::OnLateFrame() {
  TellLargestSize();
  if (_selected && !_controlSize->IsHeld()) PlaceControlPanel(false);
}

// Needs a selected control; the callers see to that.
void Window_SettingsMobileControls::PlaceControlPanel(bool choose) {
  const Vec2 room = _overlay->Area().Size();
  const Rect control = ToOverlayRect(_selected->ScreenRect()), blocked = OverlayRectOf(*_panel);
  // The panel prefers the side with more room: for a control centred at 900 on an overlay 1200
  // wide, 900 > 600, so the left. The side is kept until the next choice, since _placement is an
  // index into candidates that were built with it.
  if (choose) _preferLeft = control.Center().X > room.X / 2;
  // On an overlay of 1000 by 600 this runs from (20, 20) to (980, 450), with more space left at
  // the top than at the other edges.
  const Rect area{{ScreenMargin, ScreenMargin}, room - Vec2{ScreenMargin, ControlPanelTop}};
  const auto places =
      ControlPanelPlacement::Candidates(_preferLeft, control, _controlPanel->Size(), area, blocked, ControlPanelGap);

  // A place that is still free is kept, even if a better one has appeared, so the panel doesn't
  // hop about as things move.
  if (choose || !ControlPanelPlacement::IsFree(places[size_t(_placement)], control, blocked)) {
    CollectOthers(*_selected);
    for (Rect& other : _others) other = ToOverlayRect(other);
    _placement = ControlPanelPlacement::ChooseIndex(places, control, blocked, _others);
  }
  const Rect& place = places[size_t(_placement)];
  // With y growing upwards, this is the upper left corner of the place.
  _controlPanel->SetAnchoredPosition({place.Min.X, place.Max.Y});
}

// Collects the rectangles of the other controls, in pixels.
void Window_SettingsMobileControls::CollectOthers(const UIControlSetting& than) {
  _others.clear();
  // Controls that aren't running are left out, so nothing snaps to them or makes way for them.
  for (auto control : _controls)
    if (control.Get() != &than && control->Running()) _others.push_back(control->ScreenRect());
}

Vec2 Window_SettingsMobileControls::ToOverlayPoint(Vec2 screenPoint) const {
  const UiRect& overlay = _overlay->Area();
  // Subtracting the rectangle's minimum moves the origin to the lower left corner: if the local
  // rectangle begins at (-500, -300), the local point (100, 50) becomes (600, 350). If the
  // conversion fails, the overlay's local origin is used, here (500, 300).
  return overlay.ScreenToLocal(screenPoint, _overlay->Root().ViewCamera()).value_or(Vec2()) - overlay.LocalRect().Min;
}

Rect Window_SettingsMobileControls::ToOverlayRect(const Rect& screenRect) const {
  return {ToOverlayPoint(screenRect.Min), ToOverlayPoint(screenRect.Max)};
}

Rect Window_SettingsMobileControls::OverlayRectOf(const UiRect& target) const {
  return ToOverlayRect(target.ScreenRect(_overlay->Root().ViewCamera()));
}
