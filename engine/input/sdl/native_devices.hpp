// The devices of this machine. The only file, with its .cpp, that knows where their events come from.
#pragma once
#include <vector>

#include "engine/input/input.hpp"
#include "engine/render/texture.hpp"

union SDL_Event;
struct SDL_Cursor;

// Connects them for as long as it lives, and makes input of the window's events. Every window on a screen has one.
class NativeDevices : public Entity {
 public:
  NativeDevices();
  ~NativeDevices() override;

  void HearMissedButtons();  // each frame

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
  uint32_t _missed = 0;  // buttons of the mouse whose presses the library doesn't tell, since it heard of no release
  SDL_Cursor* _cursor = nullptr;
  Ptr<Texture> _cursorImage;
};
