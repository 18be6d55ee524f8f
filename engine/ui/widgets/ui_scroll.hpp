// A scroll view: shows a part of larger content, which drags, wheels, the right stick and code can move.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// A drag can pull the content beyond its end, from where it springs back. All movements run in unscaled time.
class UiScroll : public Component,
                 public IDragPotential,
                 public IDragBegin,
                 public IDrag,
                 public IDragEnd,
                 public IScroll {
 public:
  bool Horizontal = false, Vertical = true;  // the axes on which it moves
  float WheelStep = 120;                     // units per notch
  bool IsForReading = false;                 // a text or map: the right stick prefers it, and doesn't move the focus

  static const std::vector<UiScroll*>& Active();  // all that are enabled now

  UiRect& Viewport() const;  // its own rectangle if it has no other
  UiRect* Content() const { return _content.Get(); }
  void SetContent(UiRect* content);

  // 0 at the left and lower end of the content, 1 at the right and upper end. If the content fits into the view, 1 if
  // its left or lower edge lies outside the view, otherwise 0.
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  void SetPosition(Axis axis, float position);
  Vec2 Overflow() const;                                // the size of the content minus that of the viewport
  void ScrollBy(Vec2 way);                              // moves the view over the content, as far as its ends allow
  void ScrollTo(const UiRect& what, float margin = 0);  // scrolls as far as it takes to see it

  Vec2 Velocity() const { return _velocity; }  // of the content, in units a second
  void SetVelocity(Vec2 velocity);
  void Stop() { _velocity = {}; }
  bool IsLed() const;  // whether the player scrolls it, or did so a moment ago

  Event<Vec2> Moved;  // at most once a frame, with the new position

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
  Vec2 WayBack() const;  // how far the content has to move to lie within its limits
  void MoveContent(Vec2 by);
  void Glide(float seconds);

  Ref<UiRect> _viewport, _content;
  Vec2 _velocity;
  Vec2 _grip, _start, _last;  // during a drag: finger and content at its start, content in the last frame
  Places _told;
  bool _isDragged = false, _isAtRest = false;
  double _ledAt = -Infinity;
};
