#include "engine/app/window.hpp"

#include <SDL2/SDL.h>
#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "engine/camera/camera.hpp"
#include "engine/camera/screen_density.hpp"
#include "engine/core/application.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/core/log.hpp"
#include "engine/platform/services/desktop_system.hpp"
#include "engine/render/screenshot.hpp"

static constexpr DesktopClipboard::OfSystem clipboard{
    [](const std::string& text) { SDL_SetClipboardText(text.c_str()); },
    [] {
      std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
      return std::string(text ? text.get() : "");
    }};

// Xlib ends the program when the connection to the display is lost, and calls this first.
static int SaveBeforeTheEnd(void*) {
  Log::Error("The display has gone.");
  Application::FocusChanged.RaiseGuarded(false);
  Application::Quitting.RaiseGuarded();
  std::_Exit(1);
}

static void SaveWhenTheDisplayGoes() {
  if (SDL_GetCurrentVideoDriver() != std::string_view("x11")) return;  // other drivers report it as an event
  using Handler = int (*)(void* display);
  void* library = SDL_LoadObject("libX11.so.6");
  if (void* set = library ? SDL_LoadFunction(library, "XSetIOErrorHandler") : nullptr)
    reinterpret_cast<Handler (*)(Handler)>(set)(&SaveBeforeTheEnd);
}

// Throws if there is no display: SDL would take a driver that shows nothing, and the game would run unseen.
static void RefuseUnaskedBlindness() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy" && driver != "evdev")) return;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  const char* display = std::getenv("DISPLAY");
  throw std::runtime_error(display && *display ? fmt::format("There is no display: \"{}\" can't be opened.", display)
                                               : "There is no display: neither DISPLAY nor WAYLAND_DISPLAY names one.");
}

Window::Window(const WindowSettings& settings) {
  if (_current) throw std::logic_error("there is a window already");
  SDL_SetMainReady();
  for (const char* name : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"})  // shown in lists of programs
    SDL_setenv(name, settings.Title.c_str(), 0);
  SDL_SetHint(SDL_HINT_APP_NAME, settings.Title.c_str());  // shown in volume mixers
  if (settings.OffScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  auto fail = [](std::string_view what) {
    std::string why = SDL_GetError();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    throw std::runtime_error(fmt::format("{}: {}", what, why));
  };
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw std::runtime_error(fmt::format("no display: {}", SDL_GetError()));
  if (!settings.OffScreen) RefuseUnaskedBlindness();

  uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
  if (settings.FullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  struct Wanted {
    int Profile, Major, Minor;
  };
  for (Wanted wanted : {Wanted{SDL_GL_CONTEXT_PROFILE_ES, 3, 0}, Wanted{SDL_GL_CONTEXT_PROFILE_CORE, 3, 3}}) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, wanted.Profile);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, wanted.Major);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, wanted.Minor);
    _window = SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, settings.Width,
                               settings.Height, flags);
    _context = _window ? SDL_GL_CreateContext(_window) : nullptr;
    _isEs = wanted.Profile == SDL_GL_CONTEXT_PROFILE_ES;
    if (_context) break;
    if (_window) SDL_DestroyWindow(_window);
  }
  if (!_context) fail("no OpenGL ES 3.0 and no OpenGL 3.3");
  SDL_GL_SetSwapInterval(settings.WaitsForScreen && !settings.OffScreen ? 1 : 0);
  if (SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(_window), nullptr, nullptr, &_dpi) != 0) _dpi = 0;
  _current = this;
  DesktopClipboard::Reachable = &clipboard;
  _notch = float(settings.Notch);
  TellSize();
  if (settings.OffScreen) return;
  ShowIcon(settings.Icon);
  _devices.emplace();
  _endSignals.emplace();
  SaveWhenTheDisplayGoes();
}

Window::~Window() {
  _devices.reset();
  _current = nullptr;
  DesktopClipboard::Reachable = nullptr;
  SDL_GL_DeleteContext(_context);
  SDL_DestroyWindow(_window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2 Window::Size() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(_window, &width, &height);
  return {float(width), float(height)};
}

void Window::TellSize() {
  _pictureScale = Screen::PictureScale;
  const Vec2 size{std::round(Size().X * _pictureScale), std::round(Size().Y * _pictureScale)};
  const float notch = std::min(_notch * _pictureScale, size.X / 4);
  Screen::Dpi = _dpi * _pictureScale;
  Screen::SetSize(size, {{notch, 0}, {size.X - notch, size.Y}});
}

void Window::ShowIcon(std::vector<uint8_t> icon) {
  if (icon.empty()) return;
  const int size = int(std::lround(std::sqrt(icon.size() / 4)));
  SDL_Surface* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(icon.data(), size, size, 32, size * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(_window, surface);
  SDL_FreeSurface(surface);
}

void Window::SelectContext() {
  if (SDL_GL_GetCurrentContext() != _context) SDL_GL_MakeCurrent(_window, _context);
}
void Window::Show() { SDL_GL_SwapWindow(_window); }

static void TellApplication(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Application::FocusChanged.RaiseGuarded(true);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Application::FocusChanged.RaiseGuarded(false);
      return;
    case SDL_APP_DIDENTERBACKGROUND: Application::PauseChanged.RaiseGuarded(true); return;
    case SDL_APP_DIDENTERFOREGROUND: Application::PauseChanged.RaiseGuarded(false); return;
    case SDL_APP_LOWMEMORY: Application::LowMemory.RaiseGuarded(); return;
  }
}

bool Window::SwitchesFullScreen(const SDL_Event& event) {
  if (event.type != SDL_KEYDOWN || event.key.keysym.scancode != SDL_SCANCODE_RETURN) return false;
  if (!(event.key.keysym.mod & KMOD_ALT)) return false;
  const bool isFull = SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN;
  if (!event.key.repeat) SDL_SetWindowFullscreen(_window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
  return true;
}

// Keeps the mouse inside a full-screen window: on a second screen, the next blow would be a click on another program.
// While Alt is held the mouse is free, since some desktops couldn't switch to another window otherwise. When the window
// loses the focus, SDL frees the mouse.
void Window::KeepMouseOnFullScreen() {
  const bool keeps = (SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN) && !(SDL_GetModState() & KMOD_ALT);
  if (keeps != (SDL_GetWindowMouseGrab(_window) == SDL_TRUE)) SDL_SetWindowMouseGrab(_window, SDL_bool(keeps));
}

void Window::Receive() {
  if (_pictureScale != Screen::PictureScale) TellSize();
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (SwitchesFullScreen(event)) continue;  // the game doesn't get the Enter
    if (event.type == SDL_QUIT) _wantsToClose = true;
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) TellSize();
    const bool isUncovered = event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_EXPOSED;
    if (isUncovered && _devices) Render::ScreenIsForScreenshots = false;  // the window's picture may be lost
    TellApplication(event);
    Received.RaiseGuarded(event);
  }
  if (!_devices) return;
  KeepMouseOnFullScreen();
  _devices->HearMissedButtons();
}

struct WindowEvents {
  FrameSystem Receive{Phase::Input, -100, [] {
                        if (Window::_current) Window::_current->Receive();
                      }};
};
static const WindowEvents events;
