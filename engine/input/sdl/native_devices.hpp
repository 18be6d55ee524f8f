// The devices of this machine. No other input code uses SDL.
#pragma once
#include <vector>

#include "engine/input/input.hpp"
#include "engine/render/texture.hpp"

union SDL_Event;
struct SDL_Cursor;

// Connects the machine's devices while it exists, and turns the window's events into input. The Window has one, unless
// it is OffScreen.
class NativeDevices : public Entity {
 public:
  NativeDevices();
  ~NativeDevices() override;

  void HearMissedButtons();  // call it each frame: it queues the state of the buttons in _missed

 private:
  struct Pad;
  void Receive(const SDL_Event& event);
  void Type(std::string_view text);
  void AddPad(int index);
  void RemovePad(int id);
  Pad* Find(int id, DeviceKind kind);
  void MoveAxis(const SDL_Event& event);
  void MoveFinger(const SDL_Event& event);
  InputDevice& TouchscreenOf(int64_t id);
  void LetGoOfPointers();
  void FollowTyping();
  void FollowCursor();

  struct Touchscreen {
    int64_t Id;
    Ref<InputDevice> Device;
  };
  std::vector<std::unique_ptr<Pad>> _pads;
  std::vector<Touchscreen> _touchscreens;
  Ref<InputDevice> _keyboard, _mouse;
  uint32_t _missed = 0;  // mouse buttons held when the focus was lost: SDL missed their release, so ignores new presses
  SDL_Cursor* _cursor = nullptr;
  Ptr<Texture> _cursorImage;
};
