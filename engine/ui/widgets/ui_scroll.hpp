// Shows a part of something larger, which fingers, wheels, the right stick and code move.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// A finger may pull the content beyond its end; it springs back. All of it runs in unscaled time.
class UiScroll : public Component,
                 public IDragPotential,
                 public IDragBegin,
                 public IDrag,
                 public IDragEnd,
                 public IScroll {
 public:
  bool Horizontal = false, Vertical = true;  // the axes on which it moves
  float WheelStep = 120;                     // units a notch
  bool IsForReading = false;                 // a text, which the focus can't walk through: the stick prefers it

  static const std::vector<UiScroll*>& Active();  // all that are enabled now

  UiRect& Viewport() const;  // its own rectangle if it has no other
  UiRect* Content() const { return _content.Get(); }
  void SetContent(UiRect* content);

  // 0 at the left and lower end, 1 at the right and upper one. Of content that fits, 1 if its left or lower edge lies
  // beyond the viewport's, else 0.
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  void SetPosition(Axis axis, float position);
  Vec2 Overflow() const;                                // by how much the content is larger, or smaller if below 0
  void ScrollBy(Vec2 way);                              // of the view over the content, as far as its ends allow
  void ScrollTo(const UiRect& what, float margin = 0);  // as far as it takes to see it

  Vec2 Velocity() const { return _velocity; }  // of the content, in units a second
  void SetVelocity(Vec2 velocity);
  void Stop() { _velocity = {}; }
  bool IsLed() const;  // the player moves it, or did so a moment ago

  Event<Vec2> Moved;  // once a frame, with the new position

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnDragPotential(PointerEvent& event) override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  struct Places {
    Rect View, Content;  // in the viewport's space
    friend bool operator==(const Places&, const Places&) = default;
  };
  Places PlacesNow() const;
  Vec2 WayBack() const;  // that the content has to go to lie within its limits
  void MoveContent(Vec2 by);
  void Glide(float seconds);

  Ref<UiRect> _viewport, _content;
  Vec2 _velocity;
  Vec2 _grip, _start, _last;  // of a drag: where the finger and the content were, and the content in the last frame
  Places _told;
  bool _isDragged = false, _isAtRest = false;
  double _ledAt = -Infinity;
};
