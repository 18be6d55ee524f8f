#include "engine/app/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/platform/codec.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "tests/engine/ui/ui_test_support.hpp"

struct GalleryTest : testing::Test {
  Window window{{.Width = 1920, .Height = 1080, .OffScreen = true}};
  GalleryTest() {
    Localisation::Load("content/strings");
    for (auto& problem : Assets::Open("content")) ADD_FAILURE() << problem;
    Screen::SetSize({1920, 1080});
    Render::SetPort(MakeGlPort(window, "content/shaders"));
  }
  ~GalleryTest() override {
    Scenes::Create("Nothing", true);
    FrameLoop::Step();
    Render::SetPort(nullptr);
    Assets::DropAll();
  }
  void Shoot(std::string_view key, std::string file) {
    auto scene = Scenes::Create("Gallery", true);
    scene->Create("Events").Add<UiEvents>();
    Assets::Spawn(std::string(key)).Detach();
    FrameLoop::Step(), FrameLoop::Step();
    auto pixels = Render::Port().Read(nullptr);
    std::vector<uint8_t> upright;
    const size_t row = 1920 * 4;
    for (size_t y = 1080; y--;) upright.insert(upright.end(), &pixels[y * row], &pixels[y * row] + row);
    auto png = Codec::Png({.Width = 1920, .Height = 1080, .Rgba = upright});
    FILE* out = fopen(file.c_str(), "wb");
    fwrite(png.data(), 1, png.size(), out);
    fclose(out);
  }
};

TEST_F(GalleryTest, LooksRight) {
  Shoot("Gallery", "/tmp/gallery.png");
  Shoot("Window-Letters", "/tmp/letters.png");
  Shoot("Hud-Sample", "/tmp/hud.png");
}
