/*
 * Plays a short demonstration over a list: a finger fades in, drags the content by part of a tile
 * and back, and fades out. Play starts the sequence and listens for any press, which leads to
 * Hide; both ways end in Finish. The number of showings is kept in the saved progress, and Play
 * doesn't count itself, so its caller has to.
 */
#include "game/ui/windows/settings/graphics/graphics_scroll_hint.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(GraphicsScrollHint);

ObservableProperty<int>& GraphicsScrollHint::Counter() {
  return Facade::Storage->SharedStorage->Progress.GraphicsScrollHintShown;
}

void GraphicsScrollHint::Describe(Fields& f) {
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("touch", _touch, Fill::Required);
  f("delaySeconds", _delaySeconds);
  f("fadeSeconds", _fadeSeconds);
  f("dragSeconds", _dragSeconds);
  f("dragShareOfTile", _dragShareOfTile);
}

void GraphicsScrollHint::OnCreated() {
  _canvasGroup->SetAlpha(0);
  // The hint lies over the tiles and must not catch the presses meant for them.
  _canvasGroup->SetBlocksHits(false);
  _canvasGroup->SetInteractable(false);
  _touch->Object().SetActive(false);
}

void GraphicsScrollHint::Play(const UiRect& viewport, UiRect& content, float tileHeight) {
  // An earlier showing may still be running, and its Finish would hide the new one.
  _play.Kill();
  _anyPress = Input::AnyPress.Subscribe(this, [this](InputDevice&, ControlId) { Hide(); });
  _isShown = true;
  _touch->Object().SetActive(true);
  const auto corners = viewport.WorldCorners();
  _touch->SetPosition((corners[0] + corners[2]) / 2);

  // The finger scrolls towards the end that is farther away. The hint and the list have the same scale.
  const Vec2 touchAt = _touch->AnchoredPosition(), contentAt = content.AnchoredPosition();
  // The content's Y is how far the list is scrolled, and "below" is what remains. With a content
  // of 900, a viewport of 600 and an offset of 100, 200 remain. Tiles of 240 then give a way of
  // 120, and the drag is +120, towards the end. At an offset of 250 only 50 remain, so the drag is
  // -120.
  const float below = std::max(content.Length(Axis::Y) - viewport.Length(Axis::Y), 0.f) - contentAt.Y;
  const float way = std::min(_dragShareOfTile * tileHeight, std::max(below, contentAt.Y));
  const float drag = contentAt.Y <= below ? way : -way;
  // Finger and list get the same shift from their captured starts, so they move as one, and a
  // shift of 0 puts the list back exactly.
  auto move = [this, list = Ref<UiRect>(&content), touchAt, contentAt](float by) {
    _touch->SetAnchoredPosition(touchAt + Vec2{0, by});
    list->SetAnchoredPosition(contentAt + Vec2{0, by});
  };
  _canvasGroup->SetAlpha(0);
  _play = Sequence(this)
              .Append(Fade(1))
              .Append(Tweens::Value(this, 0.f, drag, _dragSeconds, move).Ease(Ease::InOutSine))
              .Append(Tweens::Value(this, drag, 0.f, _dragSeconds, move).Ease(Ease::InOutSine))
              .Append(Fade(0));
  _play.On(Clock::Unscaled).OnDone(this, &GraphicsScrollHint::Finish);
}

// The fade starts from the current alpha, so a press during the fade-in causes no jump. The hint
// counts as shown until that fade is over.
void GraphicsScrollHint::Hide() {
  if (!_isShown) return;
  _play.Kill();
  _play = Fade(0).On(Clock::Unscaled).OnDone(this, &GraphicsScrollHint::Finish);
}

Tween GraphicsScrollHint::Fade(float to) {
  return Tweens::To(
      this, [this] { return _canvasGroup->Alpha(); }, to, _fadeSeconds,
      [this](float alpha) { _canvasGroup->SetAlpha(alpha); });
}

void GraphicsScrollHint::Finish() {
  _isShown = false;
  // Ends the subscription, so later presses no longer reach Hide.
  _anyPress = {};
  _touch->Object().SetActive(false);
}
