// The two on-screen buttons that are shown while the hero holds something that he can turn. Their template makes them
// press the triggers of the virtual gamepad.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "engine/ui/pointer_event.hpp"

class MovableRotateUIButton : public Component, public IPointerDown, public IPointerUp {
 public:
  Event<> Down, Up;
  bool IsPressed() const { return _isPressed; }

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;

 private:
  bool _isPressed = false;
};

class MovableRotateUI : public Component {
 public:
  MovableRotateUIButton& Left() const { return *_left; }
  MovableRotateUIButton& Right() const { return *_right; }
  void Describe(Fields& f) override;

 private:
  Ref<MovableRotateUIButton> _left, _right;
};
