// A scene with a canvas over the whole screen.
#pragma once
#include <gmock/gmock.h>

#include "engine/camera/screen.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_image.hpp"
#include "tests/support/scene_on_screen.hpp"

// A fixture for interface tests that sends pointer states straight to the UiEvents of its scene,
// with no real input device. Its members are built in the order they are declared, so the scene
// exists before the events object and the canvas are created in it. Tests lay out widgets with
// MakeRect or Make and then act on them with Press.
struct UiTest : testing::Test {
  Ptr<Scene> scene = SceneOnScreen(1000, 500);
  UiEvents& events = scene->Create("Events").Add<UiEvents>();
  UiCanvas& canvas = MakeCanvas("Canvas");

  UiTest() { UiEvents::SecondsToSee = 0; }  // new widgets take presses at once
  // The delay and the screen size are static and outlive the fixture, so both are set back for
  // whatever test runs next.
  ~UiTest() override {
    UiEvents::SecondsToSee = 0.6;
    Scenes::Unload(*scene);
    scene = nullptr;
    FrameLoop::Step();
    Screen::SetSize({1280, 720});
  }

  UiCanvas& MakeCanvas(std::string name) { return scene->Create<UiRect>(std::move(name)).Add<UiCanvas>(); }

  // The rectangle's lower left corner lies at `from`.
  UiRect& MakeRect(std::string name, Transform& parent, Vec2 from, Vec2 size) {
    auto& rect = static_cast<UiRect&>(scene->Create<UiRect>(std::move(name), &parent).Tf());
    // With the anchors and the pivot in the parent's lower left corner, offsets are plain
    // coordinates: from {10, 20} with size {30, 40} the corners lie at {10, 20} and {40, 60}.
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetPivot({0, 0});
    rect.SetOffsets(from, from + size);
    return rect;
  }
  template <class T = UiImage> T& Make(std::string name, Transform& parent, Vec2 from, Vec2 size) {
    return MakeRect(std::move(name), parent, from, size).Object().template Add<T>();
  }
  void Press(Vec2 at, bool down = true, int id = UiEvents::Mouse) {
    PointerState state{.Id = id, .Position = at, .Down = {down}};
    events.Handle({&state, 1});
  }
};

inline bool Near(Vec2 a, Vec2 b) { return Distance(a, b) < 0.01f; }
