#include "game/ui/windows/hud/controls/layout/ui_control_setting.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/screen_space.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/ui/kit/vector_extensions.hpp"
#include "game/ui/kit/widgets/keep_on_screen.hpp"
#include "game/ui/windows/hud/controls/layout/control_layout.hpp"

REGISTER_TYPE(UIControlSetting);

void UIControlSetting::Describe(Fields& f) {
  f("button", _button, Fill::Child);
  f("selection", _selection, Fill::Required);
  f("frame", _frame);
  f("title", _title);
}

MobileUIControl& UIControlSetting::Cache() const { return ControlLayout::EntryOf(Object()); }
bool UIControlSetting::IsSelected() const { return _selection->ActiveSelf(); }

Camera* UIControlSetting::CanvasCamera() const {
  const UiCanvas* canvas = UiCanvas::Of(Tf());
  return canvas ? canvas->Root().ViewCamera() : nullptr;
}

Vec2 UIControlSetting::ToParentPoint(Vec2 screen, const Camera* camera) const {
  return ScreenSpace::ToPlane(*Tf().Parent(), screen, camera).value_or(Vec2());
}

void UIControlSetting::OnCreated() {
  SetSelected(false);
  _button->Clicked.Add(this, [this] {
    if (!_dragging) Tapped.Raise(*this);
  });
}

// Large controls push each other apart, so a control isn't shown exactly at its saved position. This function looks for
// the right position to save: the neighbours must push the control from there to the finger. The first guess is that
// they push it as far as before, which is mostly right. Each further guess corrects only half of the error, so that
// it doesn't overshoot. Some positions can't be reached.
void UIControlSetting::MoveTo(Vec2 anchoredPosition) {
  constexpr int Attempts = 8;
  constexpr float CloseEnough = 2;
  UiRect& area = RectTransform();
  Vec2 pushed = area.AnchoredPosition() - ToV2(Cache().AnchoredPosition);
  if (Length(pushed) < CloseEnough) pushed = {};  // the save has whole numbers
  area.SetAnchoredPosition(anchoredPosition);
  KeepOnScreen(area);
  const Vec2 wanted = area.AnchoredPosition();
  Vec2 saved = wanted - pushed;
  float before = std::numeric_limits<float>::max();
  for (int i = 0; i < Attempts; ++i) {
    Cache().AnchoredPosition = ToV2Int(saved);
    const Vec2 missing = wanted - area.AnchoredPosition();
    const float distance = Length(missing);
    if (distance < CloseEnough || distance > before - 1) return;
    before = distance;
    saved += missing / 2;
  }
}

void UIControlSetting::ShiftBy(Vec2 pixels) {
  const Camera* camera = CanvasCamera();
  const Vec2 from = ScreenSpace::Of(Tf().Position(), camera);
  MoveTo(RectTransform().AnchoredPosition() + ToParentPoint(from + pixels, camera) - ToParentPoint(from, camera));
}

void UIControlSetting::OnDragBegin(PointerEvent& event) {
  if (_dragging) return;
  _dragging = event.Id;
  _dragStartPosition = RectTransform().AnchoredPosition();
  _dragStartPointer = ToParentPoint(event.PressPosition, event.PressCamera.Get());
  DragStarted.Raise(*this);
}

void UIControlSetting::OnDrag(PointerEvent& event) {
  if (_dragging != event.Id) return;
  MoveTo(_dragStartPosition + ToParentPoint(event.Position, event.PressCamera.Get()) - _dragStartPointer);
  Dragged.Raise(*this);
}

void UIControlSetting::OnDragEnd(PointerEvent& event) {
  if (_dragging != event.Id) return;
  _dragging.reset();
  DragEnded.Raise(*this);
}
