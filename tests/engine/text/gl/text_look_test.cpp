#include "engine/app/window.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/text/ui_text.hpp"
#include "tests/engine/ui/ui_test_support.hpp"

// A label that stands between pixels is drawn on them: the foot of an "H" is one clear edge.
TEST(TextLookTest, LettersAreSharpWhereverTheyStand) {
  Window window({.Width = 64, .Height = 64, .OffScreen = true});
  Screen::SetSize({64, 64});
  Render::SetPort(MakeGlPort(window, "content/shaders"));
  auto scene = Scenes::Create("Look", true);
  auto& canvas = scene->Create<UiRect>("Canvas").Add<UiCanvas>();
  auto& label = scene->Create<UiRect>("Label", &canvas.Tf()).Add<UiText>();
  label.SetSize(37);
  label.SetText("H");
  for (float offset : {0.f, 0.3f, 0.5f}) {
    label.Area().SetAnchoredPosition({30, offset});
    FrameLoop::Step();
    const auto pixels = Render::Port().Read(nullptr);
    int clear = 0, blurred = 0;
    for (size_t y = 1; y < 64; ++y)  // compares each pixel with the one below it
      for (size_t x = 0; x < 64; ++x) {
        const int here = pixels[(y * 64 + x) * 4], below = pixels[((y - 1) * 64 + x) * 4];
        if (here == 255 && below == 0) ++clear;
        if (here > 60 && here < 200 && below == 0 && pixels[((y + 1) % 64 * 64 + x) * 4] == 255) ++blurred;
      }
    EXPECT_GE(clear, 4) << offset;
    EXPECT_EQ(blurred, 0) << offset;
  }
  Scenes::Unload(*scene);
  scene = nullptr;
  FrameLoop::Step();
  Render::SetPort(nullptr);
  Screen::SetSize({1280, 720});
}
