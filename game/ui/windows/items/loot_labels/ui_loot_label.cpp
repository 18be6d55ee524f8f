/*
 * Shows the name of one thing and finds the point on the screen where it belongs. Show binds the
 * label to a target and subscribes to its name, which arrives through SetText and sets the size;
 * until then HasText is false. RefreshSize fits the label to the room it has, and Hide unbinds it,
 * so that it can be shown again for another target.
 */
#include "game/ui/windows/items/loot_labels/ui_loot_label.hpp"

#include <cmath>

#include "engine/camera/camera.hpp"
#include "engine/data/types.hpp"
#include "engine/text/font.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/effects/figure_renderers.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/reveal_markers.hpp"

REGISTER_TYPE(UILootLabel);

void UILootLabel::Describe(Fields& f) {
  f("rect", _rect, Fill::Self);
  f("background", _background, Fill::Required);
  f("text", _localized, Fill::Required);
  f("padding", _padding);
}

void UILootLabel::Show(IInteractable& target, ::Color color, const LocString& name) {
  _target = As<Component>(&target);
  _ownAnchor = As<ILootLabelAnchor>(&target);
  _hasText = false;
  _localized->Label().SetTint(color);
  CollectRenderers();
  _name = name.Subscribe(this, &UILootLabel::SetText);
}

// Dropping the subscription keeps a hidden label from taking texts of its former target.
void UILootLabel::Hide() {
  _name = nullptr;
  _target = nullptr;
  _ownAnchor = nullptr;
  SetVisible(false);
}

void UILootLabel::SetVisible(bool visible) {
  if (Object().ActiveSelf() != visible) Object().SetActive(visible);
}

void UILootLabel::SetLook(float backgroundOpacity) {
  _background->SetTint(_background->Tint().WithAlpha(backgroundOpacity));
  _background->SetEnabled(backgroundOpacity > 0);
}

void UILootLabel::Place(Vec2 position) {
  const Vec3 place{position.X, position.Y, 0};
  if (_rect->LocalPosition() != place) _rect->SetLocalPosition(place);
}

Color UILootLabel::Color() const { return _localized->Label().Tint(); }
Vec2 UILootLabel::Size() const { return _rect->Size() * _rect->LocalScale().X; }

void UILootLabel::SetText(std::string_view text) {
  _localized->SetText(text);
  Measure();
  _hasText = true;
}

// A text of 80.3 by 20 with the padding 12, 3 gives 104.3 by 26, rounded up to 105 by 26.
void UILootLabel::Measure() {
  const UiText& text = _localized->Label();
  const Vec2 size = text.Preferred() + _padding * 2;
  _rect->SetSize({std::ceil(size.X), std::ceil(size.Y)});
  _measuredFont = text.UsedFont().Get();
}

// A label 200 wide with scale 1.5 and room 240 gets 240 / 200 = 1.2. A change of font must be
// measured first, since the width depends on it.
void UILootLabel::RefreshSize(float scale, float room) {
  if (_localized->Label().UsedFont().Get() != _measuredFont) Measure();
  const float fitting = std::min(scale, room / _rect->Size().X);
  if (_rect->LocalScale().X != fitting) _rect->SetLocalScale({fitting, fitting, 1});
}

void UILootLabel::CollectRenderers() {
  _renderers.clear();
  if (const auto chosen = _target->Find<RevealGlowRenderers>())
    _renderers.assign(chosen->Renderers().begin(), chosen->Renderers().end());
  else
    CollectFigureRenderers(_target->Object(), _renderers);
}

// Renderers that are gone or disabled don't count; if none is left, the target's own position
// serves.
Vec3 UILootLabel::GetTop() const {
  Bounds box = Bounds::Nothing();
  for (const auto& renderer : _renderers)
    if (renderer && renderer->Enabled()) box = box.With(renderer->WorldBounds());
  if (box.IsEmpty()) return _target->Tf().Position();
  return {box.Center().X, box.Max.Y, box.Center().Z};
}

std::optional<Vec2> UILootLabel::TryGetScreenPoint(const Camera* camera) const {
  if (_ownAnchor) return _ownAnchor->TryGetScreenPoint();
  if (!_target || !camera) return {};
  const Vec3 seen = camera->ToScreen(GetTop());
  const Vec2 point{seen.X, seen.Y};
  // What lies behind the camera can still yield a point inside the rectangle, so Z is checked too.
  if (seen.Z <= 0 || !Rect{{}, camera->PixelSize()}.Contains(point)) return {};
  return point;
}
