// A widget that can be dragged about on the one above it, and never leaves that.
#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// It keeps its place as a share of its parent's size, so it stays where it is when the screen is turned.
class FloatingRectTransform : public Component,
                              public IPointerDown,
                              public IPointerClick,
                              public IDragBegin,
                              public IDrag,
                              public IDragEnd {
 public:
  Event<> Clicked;  // not at the end of a drag
  Event<> DragEnd;

  Vec2 Share() const { return Area().AnchorMin(); }  // of the parent's size, at which its middle lies
  void Place(Vec2 share);                            // as near to it as its own size allows

  void OnEnabled() override { Place(Share()); }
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
