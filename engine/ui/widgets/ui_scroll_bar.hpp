// Tells that the scroll view above it has more than it shows, and which part that is. Its thumb can be dragged.
#pragma once
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class UiScroll;

// It stands upright. While all fits, its track is hidden with all that lies below it.
class UiScrollBar : public Component, public IDragPotential, public IDragBegin, public IDrag {
 public:
  void OnCreated() override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  void Show();
  float Travel() const;  // of the thumb, from end to end

  Ref<UiScroll> _scroll;
  Ref<UiRect> _track, _thumb;
  float _leastThumb = 64;
  float _start = 0;  // the view's position when the thumb was taken
};
