#include "engine/app/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/platform/codec.hpp"
#include "engine/platform/files.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/ui/theme/ui_shape.hpp"
#include "engine/ui/ui_scaler.hpp"
#include "tests/engine/ui/ui_test_support.hpp"

TEST(GalleryTest, LooksRight) {
  for (auto& problem : Assets::Open("content")) ADD_FAILURE() << problem;
  Window window({.Width = 1600, .Height = 900, .OffScreen = true});
  Screen::SetSize({1600, 900});
  Render::SetPort(MakeGlPort(window, "content/shaders"));
  auto scene = Scenes::Create("Gallery", true);
  auto& canvas = scene->Create<UiRect>("Canvas").Add<UiCanvas>();
  auto add = [&](UiRect& parent, std::string_view style, Rect at) -> UiRect& {
    auto& rect = static_cast<UiRect&>(scene->Create<UiRect>(std::string(style), &parent).Tf());
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetOffsets(at.Min, at.Max);
    rect.Object().Add<UiShape>().SetStyle(Name(style));
    return rect;
  };
  auto& back = add(canvas.Area(), "back", {{0, 0}, {1600, 900}});
  back.Find<UiShape>()->SetTint(*Color::Parse("#5f7f8f"));
  auto& frame = add(canvas.Area(), "window", {{60, 60}, {860, 840}});
  add(frame, "panel", {{60, 160}, {500, 560}});
  for (int i = 0; i < 5; ++i) add(frame, "row", {{72, 478.f - 78 * float(i)}, {488, 548.f - 78 * float(i)}});
  add(frame, "divider", {{150, 640}, {650, 660}});
  int i = 0;
  for (auto state : {UiState::Normal, UiState::Hovered, UiState::Selected, UiState::Pressed, UiState::Disabled}) {
    const float y = 490.f - 90 * float(i++);
    add(frame, "button", {{530, y}, {740, y + 66}}).Find<UiShape>()->ShowState(state);
  }
  add(frame, "button-quiet", {{60, 60}, {340, 130}});
  auto& popup = add(canvas.Area(), "popup", {{900, 420}, {1540, 840}});
  add(popup, "button", {{60, 40}, {300, 110}});
  add(popup, "button-quiet", {{340, 40}, {580, 110}});
  for (int k = 0; k < 5; ++k) add(canvas.Area(), "cell", {{900.f + 110 * float(k), 290}, {1000.f + 110 * float(k), 390}});
  auto& well = add(canvas.Area(), "well", {{900, 200}, {1400, 226}});
  add(well, "fill", {{3, 3}, {300, 23}});
  add(well, "knob", {{280, -8}, {322, 34}});
  FrameLoop::Step();
  auto pixels = Render::Port().Read(nullptr);
  std::vector<uint8_t> upright;
  for (int y = 899; y >= 0; --y) upright.insert(upright.end(), &pixels[size_t(y) * 6400], &pixels[size_t(y) * 6400] + 6400);
  auto png = Codec::Png({.Width = 1600, .Height = 900, .Rgba = upright});
  FILE* file = fopen("/tmp/gallery.png", "wb");
  fwrite(png.data(), 1, png.size(), file);
  fclose(file);
  Scenes::Unload(*scene);
  scene = nullptr;
  FrameLoop::Step();
  Render::SetPort(nullptr);
  Assets::DropAll();
}
