#pragma once
#include "engine/core/event.hpp"
#include "engine/ui/ui_rect.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

// On a page that scrolls, a finger moves it by a tap or along it; across it moves the page.
class UiSlider : public UiSelectable, public IDragPotential, public IDragBegin, public IDrag {
 public:
  float Value() const { return _value; }
  void SetValue(float value) { Set(value, true); }  // clamped; tells of a change, as the player's hand does
  void SetValueQuietly(float value) { Set(value, false); }
  float Share() const;  // where it stands between its ends, 0 to 1

  float Min() const { return _min; }
  float Max() const { return _max; }
  void SetRange(float min, float max);
  void SetWholeSteps(bool whole);

  Event<float> Changed;
  Event<> Released;  // by the pointer that moved it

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
  std::optional<Vec2> OnTrack(const PointerEvent& event) const;  // as a share of it
  Axis AxisOf() const { return _isVertical ? Axis::Y : Axis::X; }
  float _value = 0, _min = 0, _max = 1;
  bool _wholeSteps = false, _isVertical = false;
  Ref<UiRect> _fill, _handle;  // whose anchors follow the value
  float _grip = 0;             // where the handle was taken
  bool _mayScroll = false;     // a finger is on it that has not shown yet what it means
};
