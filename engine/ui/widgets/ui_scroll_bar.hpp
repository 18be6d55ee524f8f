// The scroll bar of the scroll view above it in the tree. Its thumb can be dragged.
#pragma once
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class UiScroll;

// It is vertical. While all of the content fits, its track is hidden, with all objects below that.
class UiScrollBar : public Component, public IDragPotential, public IDragBegin, public IDrag {
 public:
  void OnCreated() override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void Show();
  float Travel() const;  // how far the thumb can move

  Ref<UiScroll> _scroll;
  Ref<UiRect> _track, _thumb;
  float _leastThumb = 64;
  float _start = 0;  // the view's position when the thumb was taken
};
