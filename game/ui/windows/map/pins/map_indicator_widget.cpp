/*
 * Draws one pin on a map: its place, its tint, the circle of its area and its icon. Present takes
 * the pin and the map, places the widget, sizes the area and then starts loading the icon, which
 * may arrive later. After that OnFrame moves the widget only if the pin is dynamic. A click is
 * passed on through Clicked, unless the pointer was dragged.
 */
#include "game/ui/windows/map/pins/map_indicator_widget.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/theme/painted_sprite.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/core/type_name.hpp"

REGISTER_TYPE(MapIndicator);

void MapIndicator::Describe(Fields& f) {
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("visual", _visual, Fill::Required);
  f("button", _button, Fill::Required);
  f("image", _image, Fill::Required);
  f("range", _range, Fill::Required);
  f("rangeImage", _rangeImage);
  f("areaCount", _areaCount);
  f("medallion", _medallion);
  f("selectedMark", _selectedMark);
}

// Works through alpha and hit blocking, so the object itself stays active while hidden.
void MapIndicator::Hide(bool hidden) {
  _canvasGroup->SetAlpha(hidden ? 0 : 1);
  _canvasGroup->SetBlocksHits(!hidden);
}

void MapIndicator::Present(Ref<IMapIndicator> mapIndicator, Ref<IMap> window) {
  _follows = IsAlive(mapIndicator) && mapIndicator->IsDynamic();
  if (!IsAlive(mapIndicator)) {
    Object().SetActive(false);
    return;
  }
  const IMapIndicator& pin = *mapIndicator;
  const auto component = mapIndicator.As<Component>();
  // A pin that is no component has no object name, so the widget takes the name of its type.
  Object().Name = component ? component->Object().Name : BareTypeName(typeid(pin));
  _mapIndicator = mapIndicator;
  _window = window;

  Tf().SetLocalPosition(window->WorldToLocal(pin.WorldPosition()));
  _image->SetTint(pin.Color());
  // Must run before ShowIcon, which reads from the active state of `_range` whether the pin has an
  // area.
  ShowArea();
  ShowIcon().Detach();
}

void MapIndicator::ShowArea() {
  constexpr float ArtworkDiameter = 240;
  const std::optional<float> radius = _mapIndicator->AreaRadius();
  _range->SetActive(radius.has_value());
  if (radius) {
    // Measures how long the radius is on the map by converting two world points. The artwork is
    // 240 across at scale 1, so a radius that comes to 60 local units gives 2 * 60 / 240 = 0.5.
    const float units = Distance(_window->WorldToLocal(Vec3::Zero), _window->WorldToLocal({0, 0, *radius}));
    _range->Tf().SetLocalScale(Vec3::One * (2 * units / ArtworkDiameter));
  }
  if (_rangeImage) _rangeImage->SetTint(_mapIndicator->Color());

  if (!_areaCount) return;
  // A count is shown only together with an area, even if the pin could supply one without it.
  const std::optional<int> count = radius ? _mapIndicator->AreaCount() : std::nullopt;
  _areaCount->Object().SetActive(count.has_value());
  if (count) _areaCount->SetText(std::to_string(*count));
}

// An icon in a single colour lies on a medallion; a painted one has none.
Task<> MapIndicator::ShowIcon() {
  // Numbers this call. If Present runs again during the wait below, the counter moves on and the
  // older call gives up, so a late icon can't replace a newer one.
  const int presentation = ++_presentations;
  const bool hasArea = _range->ActiveSelf();
  // Keeps the previous icon from showing at the new pin while its own is being fetched.
  _image->SetEnabled(false);
  const Ptr<Sprite> sprite = co_await _mapIndicator->IconProvider();
  if (!Alive() || presentation != _presentations) co_return;

  Color tint = _image->Tint();
  // With an area the icon becomes fully transparent, and only its alpha changes here; the pin's
  // colour stays.
  tint.A = hasArea ? 0 : 1;
  _image->SetTint(tint);
  _image->Show(sprite);
  _image->SetEnabled(bool(sprite));
  const bool isPainted = bool(sprite.As<PaintedSprite>());
  if (sprite) _image->Area().SetPivot(sprite->Pivot);
  _image->Tf().SetLocalScale(Vec3::One * (isPainted ? 1.8f : 1));
  if (_medallion) _medallion->SetActive(sprite && !isPainted && !hasArea);
}

void MapIndicator::SetSelected(bool isSelected) {
  if (_selectedMark) _selectedMark->SetActive(isSelected);
}

void MapIndicator::LetClicksThrough() { _button->SetCatchesHits(false); }

void MapIndicator::OnFrame() {
  // Once the pin or the map is gone, following stays off until the next Present.
  _follows = _follows && _window && IsAlive(_mapIndicator);
  if (_follows) Tf().SetLocalPosition(_window->WorldToLocal(_mapIndicator->WorldPosition()));
}

// Ignores the click at the end of a drag: if the player drags the map with a finger on a pin, the finger is still on
// that pin when it lifts.
void MapIndicator::OnPointerClick(PointerEvent& event) {
  // Counted in interface units and converted to pixels: at 2 pixels per unit the pointer may stray
  // up to 60 pixels.
  constexpr float Slop = 30;
  const bool hasStayed = Distance(event.Position, event.PressPosition) <= Slop * _image->PixelsPerUnit();
  if (event.Button == PointerButton::Left && hasStayed) Clicked.RaiseGuarded(*this);
}
