// A widget that can be dragged about inside its parent, but not out of it.
#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// Its position is stored as a fraction of its parent's size, so its middle stays inside when the screen is rotated.
class FloatingRectTransform : public Component,
                              public IPointerDown,
                              public IPointerClick,
                              public IDragBegin,
                              public IDrag,
                              public IDragEnd {
 public:
  Event<> Clicked;  // not raised at the end of a drag
  Event<> DragEnd;

  Vec2 Share() const { return Area().AnchorMin(); }  // the position of its middle, from 0 to 1 in each direction
  void Place(Vec2 share);                            // moves it there, but keeps it inside its parent

  void OnEnabled() override { Place(Share()); }
  void OnDisabled() override { _isDragged = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnDragBegin(PointerEvent&) override { _isDragged = true; }
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;

 private:
  UiRect& Area() const { return static_cast<UiRect&>(Tf()); }
  const UiRect& Above() const { return static_cast<const UiRect&>(*Tf().Parent()); }
  Vec2 _grip;  // from its middle to the finger
  bool _isDragged = false;
};
