#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

// On a page that scrolls, a finger moves the slider by a tap or a drag along it; a drag across it scrolls the page.
class UiSlider : public UiSelectable, public IDragPotential, public IDragBegin, public IDrag {
 public:
  float Value() const { return _value; }
  void SetValue(float value) { Set(value, true); }  // clamped; raises Changed, as the player's input does
  void SetValueQuietly(float value) { Set(value, false); }
  float Share() const;  // the place of the value between Min and Max, 0 to 1

  float Min() const { return _min; }
  float Max() const { return _max; }
  void SetRange(float min, float max);
  void SetWholeSteps(bool whole);

  Event<float> Changed;
  Event<> Released;  // when the player lets go of it

  void OnEnabled() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDragPotential(PointerEvent& event) override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnMove(MoveDirection direction) override;
  void Describe(Fields& f) override;

 private:
  void Set(float value, bool tell);
  void Show();
  void Follow(const PointerEvent& event);
  std::optional<Vec2> OnTrack(const PointerEvent& event) const;  // the pointer's place, as a share of the track
  Axis AxisOf() const { return _isVertical ? Axis::Y : Axis::X; }
  float _value = 0, _min = 0, _max = 1;
  bool _wholeSteps = false, _isVertical = false;
  Ref<UiRect> _fill, _handle;  // their anchors follow the value
  float _grip = 0;             // distance from the handle to the pointer that drags it, as a share of the track
  bool _mayScroll = false;     // a finger is on the slider, but may still turn out to scroll the page
};
