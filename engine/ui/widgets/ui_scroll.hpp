// Shows a part of something larger, which fingers, wheels and code move.
#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class UiScroll : public Component,
                 public IDragPotential,
                 public IDragBegin,
                 public IDrag,
                 public IDragEnd,
                 public IScroll,
                 public IResized {
 public:
  bool Horizontal = false, Vertical = true;  // the axes on which it moves
  float WheelStep = 40;                      // units a notch

  UiRect& Viewport() const;  // its own rectangle if it has no other
  UiRect* Content() const { return _content.Get(); }
  void SetContent(UiRect* content) { _content = content; }

  // 0 at the left and lower end, 1 at the right and upper one. What fits has 1 while its lower or left edge lies beyond
  // the viewport's, else 0.
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  void SetPosition(Axis axis, float position);
  Vec2 Overflow() const;                                // how much larger the content is
  void ScrollTo(const UiRect& what, float margin = 0);  // as far as it takes to show it

  Vec2 Velocity() const { return _velocity; }  // units a second, also after a finger has left
  void SetVelocity(Vec2 velocity) { _velocity = velocity; }
  void Stop() { _velocity = {}; }

  Event<Vec2> Moved;  // with the new position

  void OnDisabled() override;
  void OnLateFrame() override;
  void OnResized() override;
  void OnDragPotential(PointerEvent& event) override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  Vec2 Beyond() const;  // how far the content has left its limits
  void Place(Vec2 position);

  Ref<UiRect> _viewport, _content;
  Vec2 _velocity, _grip, _start, _told{-1, -1};
  bool _isDragged = false;
};
