// Shows which key or button does an action, for the device in the player's hands.
#pragma once
#include <string>

#include "game/ui/kit/devices/input_device_change_handler.hpp"

class ActionBindings;
class GamepadIconsTable;
class Sprite;
class UiImage;
class UiShape;
class UiText;

// It reads the bindings, so it can't disagree with them. Nothing is shown where the device has no control for the
// action. The preset is "key-hint".
class UIKeyHint : public InputDeviceChangeHandler {
 public:
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  void OnMouseAndKeyboardInput() override;
  void OnGamepadInput() override;
  void OnTouchScreenInput() override;
  void Show(Name look, std::string_view text, Ptr<Sprite> picture, Color tint);

  Ptr<ActionBindings> _bindings;
  std::string _action;
  std::string _padAction;  // if gamepads have another action for it
  Ptr<Sprite> _touchIcon;  // null: no hint on a touch screen
  Ref<UiShape> _cap;
  Ref<UiText> _letters;
  Ref<UiImage> _picture;
  Ptr<GamepadIconsTable> _glyphs;
  Subscription _followsDevice;  // glyphs and letters may change while they are shown
};
