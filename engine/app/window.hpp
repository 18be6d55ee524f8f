// The window of the game, or one that isn't shown.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/app/end_signals.hpp"
#include "engine/core/core.hpp"
#include "engine/input/sdl/native_devices.hpp"
#include "engine/math/vector.hpp"

union SDL_Event;
struct SDL_Window;

struct WindowSettings {
  std::string Title = "Game";
  std::vector<uint8_t> Icon;       // a square in RGBA, the top row first
  int Width = 1280, Height = 720;  // while it doesn't fill the screen
  int Notch = 0;  // pixels at the left and the right edge that lie outside of the safe area, to try a phone's layout
  bool FullScreen = false;     // at the start; Alt+Enter switches
  bool OffScreen = false;      // works without a display and takes no input: for screenshots and tests
  bool WaitsForScreen = true;  // vertical sync
};

// At most one Window exists. While it does, the machine's keyboard, mouse, gamepads and touch screens are connected,
// unless it is OffScreen. Its events are received in Phase::Input, before the devices are read.
class Window {
 public:
  explicit Window(const WindowSettings& settings);  // throws std::runtime_error without a display or OpenGL
  ~Window();
  Window(const Window&) = delete;

  Vec2 Size() const;                   // in pixels
  bool IsEs() const { return _isEs; }  // true: OpenGL ES 3.0; false: OpenGL 3.3
  bool WantsToClose() const { return _wantsToClose || (_endSignals && EndSignals::HaveCome()); }

  void SelectContext();
  void Show();  // shows what was drawn

  static inline Event<const SDL_Event&> Received;

 private:
  friend struct WindowEvents;
  void Receive();
  void TellSize();
  void ShowIcon(std::vector<uint8_t> icon);
  bool SwitchesFullScreen(const SDL_Event& event);
  void KeepMouseOnFullScreen();
  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  float _notch = 0, _dpi = 0, _pictureScale = 1;
  std::optional<NativeDevices> _devices;
  std::optional<EndSignals> _endSignals;
  bool _isEs = false, _wantsToClose = false;
  static inline Window* _current = nullptr;
};
