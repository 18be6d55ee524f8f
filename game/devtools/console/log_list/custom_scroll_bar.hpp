// A scroll bar. Its values are fractions of the scrolled list: 0 is the top, 1 the bottom.
#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class CustomScrollBar : public Component,
                        public IPointerDown,
                        public IDragPotential,
                        public IDragBegin,
                        public IDrag,
                        public IDragEnd {
 public:
  Event<float> Changed;  // raised when the pointer moves the thumb, not by Show

  float Value() const { return _value; }
  float Size() const { return _size; }  // the visible share of the list
  bool IsDragging() const { return _isDragging; }
  void Show(float value, float size);  // raises no event

  void OnDisabled() override { _isDragging = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDragBegin(PointerEvent&) override { _isDragging = true; }
  void OnDrag(PointerEvent& event) override { Follow(event); }
  void OnDragEnd(PointerEvent&) override { _isDragging = false; }
  void Describe(Fields& f) override;

 private:
  void Follow(const PointerEvent& event);
  std::optional<float> Below(const PointerEvent& event) const;  // the pointer's distance from the track's top
  void Place();

  Ref<UiRect> _track, _thumb;
  float _leastThumb = 40;
  float _value = 1, _size = 1;
  float _grip = 0;  // from the thumb's top to the point where it is held
  bool _isDragging = false;
};
