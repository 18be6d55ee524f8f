// A scroll bar for whoever knows only shares of what he shows: 0 is the upper end, 1 the lower one.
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
  Event<float> Changed;  // by the pointer

  float Value() const { return _value; }
  float Size() const { return _size; }  // of what is seen, as a share
  bool IsDragging() const { return _isDragging; }
  void Show(float value, float size);  // without an event

  void OnDisabled() override { _isDragging = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnDragPotential(PointerEvent& event) override { event.UsesThreshold = false; }
  void OnDragBegin(PointerEvent&) override { _isDragging = true; }
  void OnDrag(PointerEvent& event) override { Follow(event); }
  void OnDragEnd(PointerEvent&) override { _isDragging = false; }
  void Describe(Fields& f) override;

 private:
  void Follow(const PointerEvent& event);
  std::optional<float> Below(const PointerEvent& event) const;  // the upper end of the track
  void Place();

  Ref<UiRect> _track, _thumb;
  float _leastThumb = 40;
  float _value = 1, _size = 1;
  float _grip = 0;  // how far below its upper end the thumb was taken
  bool _isDragging = false;
};
