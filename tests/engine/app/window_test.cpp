/*
 * Opens windows without a display and feeds them events through SDL's own queue. Tests of input
 * and notifications push events, step the frame loop and only then look at what the engine made of
 * them; a signal is seen by the window without a step. Hints, environment variables and
 * Screen::PictureScale belong to the whole process, so what one test sets is still there for the
 * next.
 */
#include "engine/app/window.hpp"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <csignal>

#include "engine/camera/screen.hpp"
#include "engine/camera/screen_density.hpp"
#include "engine/core/application.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/input/input.hpp"

TEST(WindowTest, BringsKeyboardAndMouseAndTakesThemAway) {
  // Override priority is needed to win over an SDL_VIDEODRIVER variable in the environment.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);  // a normal window without a display
  {
    Window window({});
    SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_W}}};
    SDL_Event button{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}};
    SDL_PushEvent(&key);
    SDL_PushEvent(&button);
    FrameLoop::Step();
    EXPECT_TRUE(Input::IsPressed(Key::W));
    EXPECT_TRUE(Input::IsPressed(MouseControl::LeftButton));

    SDL_Event leaves{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
    SDL_PushEvent(&leaves);  // from now on, another window would get the button's release
    FrameLoop::Step();
    EXPECT_FALSE(Input::IsPressed(MouseControl::LeftButton));
    // Pressed once more, so that the window's end has a held button to take away.
    SDL_PushEvent(&button);
    FrameLoop::Step();
  }
  // The window is gone by now, and this step must show its keys and buttons as let go.
  FrameLoop::Step();
  EXPECT_FALSE(Input::IsPressed(Key::W) || Input::IsPressed(MouseControl::LeftButton));
}

TEST(WindowTest, ClosesWhenTheSystemAsksTheProgramToEnd) {
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  for (int signal : {SIGTERM, SIGINT, SIGHUP}) {
    Window window({});
    // A fresh window must not inherit the wish to close that the previous signal caused.
    EXPECT_FALSE(window.WantsToClose());
    std::raise(signal);
    EXPECT_TRUE(window.WantsToClose()) << signal;
  }
}

TEST(WindowTest, IsNotOpenedWhereNobodySeesIt) {
  // The override set by the tests above would otherwise still choose the offscreen driver.
  SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  for (const char* name : {"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) unsetenv(name);
  EXPECT_THROW(Window({}), std::runtime_error);
}

TEST(WindowTest, ThePictureMayHaveFewerPixelsThanTheWindow) {
  Window window({.Width = 800, .Height = 400, .Notch = 40, .OffScreen = true});
  for (float scale : {0.5f, 1.f}) {
    Screen::PictureScale = scale;
    FrameLoop::Step();
    EXPECT_EQ(Screen::Size(), window.Size() * scale);
    // At scale 0.5 the notch of 40 takes 40 * 0.5 = 20 pixels. The loop ends with 1, which is what
    // later tests find.
    EXPECT_EQ(Screen::SafeArea().Min.X, 40 * scale);
  }
}

TEST(WindowTest, TellsTheGameWhatTheSystemDoesToIt) {
  Window window({.OffScreen = true});
  // Whatever opening the window brings is dealt with here, before anyone listens.
  FrameLoop::Step();
  Entity game;
  std::vector<std::string> told;
  Application::FocusChanged.Add(&game, [&](bool has) { told.push_back(has ? "focus" : "no focus"); });
  Application::PauseChanged.Add(&game, [&](bool is) { told.push_back(is ? "hidden" : "shown"); });
  Application::LowMemory.Add(&game, [&] { told.push_back("low memory"); });

  for (uint8_t change : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_FOCUS_GAINED}) {
    SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = change}};
    SDL_PushEvent(&event);
  }
  for (uint32_t type : {SDL_APP_DIDENTERBACKGROUND, SDL_APP_DIDENTERFOREGROUND, SDL_APP_LOWMEMORY}) {
    SDL_Event event{.type = type};
    SDL_PushEvent(&event);
  }
  FrameLoop::Step();
  EXPECT_EQ(told, (std::vector<std::string>{"no focus", "focus", "hidden", "shown", "low memory"}));
}
