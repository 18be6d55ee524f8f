/*
 * Turns input from several sources into one zoom value and applies it to the content of the scroll
 * view. The slider's handler, Turn and Pinch all end in ZoomTo, which sets the slider, scales the
 * content and stores the value with the hero's mastery points. Begin bypasses that path: it resets
 * slider and scale but leaves the stored value alone.
 */
#include "game/ui/windows/masteries/tree/mastery_tree_zoom.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_slider.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/hero/masteries.hpp"
#include "game/ui/kit/gestures/rect_transform_extension.hpp"
#include "game/ui/kit/gestures/zoom_input.hpp"

REGISTER_TYPE(MasteryTreeZoom);

void MasteryTreeZoom::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Self);
  f("multiTouch", _multiTouch, Fill::Self);
  f("slider", _slider, Fill::Required);
}

float MasteryTreeZoom::ScaleAt(float position) { return Lerp(MinZoom, MaxZoom, position); }
// The inverse of ScaleAt: scale 0.5 is position 0, 0.75 is 0.5, and 1 is 1.
float MasteryTreeZoom::PositionOf(float scale) { return InverseLerp(MinZoom, MaxZoom, scale); }

void MasteryTreeZoom::OnCreated() {
  _slider->Changed.Add(this, [this](float position) { ZoomTo(position, ViewCentre()); });
  _multiTouch->PinchOver(*_scroll, {this, &MasteryTreeZoom::Pinch});
}

void MasteryTreeZoom::Begin() {
  _slider->SetValueQuietly(0);
  _scroll->Content()->SetLocalScale(Vec3::One * MinZoom);
}

Vec2 MasteryTreeZoom::ViewCentre() const { return _scroll->Viewport().ScreenRect().Center(); }

void MasteryTreeZoom::ZoomTo(float position, Vec2 screenPoint) {
  UiRect* tree = _scroll->Content();
  if (!tree) return;
  _slider->SetValueQuietly(position);
  // Read back, so that the scale and the stored zoom follow what the slider holds, not what was
  // requested.
  const float shown = _slider->Value();
  RectTransformExtension::ScaleAbout(*tree, screenPoint, [&] { tree->SetLocalScale(Vec3::One * ScaleAt(shown)); });
  MasteryPoints::OfHero().UiZoomMap = shown;
}

void MasteryTreeZoom::Turn(float amount, Vec2 screenPoint) {
  ZoomTo(_slider->Value() + amount / ZoomInput::WheelPerSlider, screenPoint);
}

void MasteryTreeZoom::OnFrame() {
  if (const float turned = ZoomInput::TurnedByTriggers(); turned != 0) Turn(turned, ViewCentre());
}

void MasteryTreeZoom::Pinch(const MultitouchHandler::Gesture& gesture) {
  constexpr float ScalePerScreen = 4;  // relative growth if the fingers spread by the view's height
  const UiRect* tree = _scroll->Content();
  if (!tree) return;
  // Growth is relative to the current scale. At 0.5, a spread of a quarter of the height gives 0.5
  // + 0.5 * 4 * 0.25 = 1, which is position 1.
  const float scale = tree->LocalScale().X;
  const float height = _scroll->Viewport().ScreenRect().Height();
  ZoomTo(PositionOf(scale + scale * ScalePerScreen * gesture.SizeDelta / height), gesture.Center);
}
