#include "engine/app/window.hpp"
#include "engine/assets/assets.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/render/gl/gl_port.hpp"
#include "engine/render/screenshot.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_driver.hpp"
#include "tests/engine/ui/ui_test_support.hpp"
#include "tests/support/content_excerpt.hpp"

// Draws the sample windows of the content folder. With UI_PICTURES=FOLDER it also saves pictures of them there, for
// people to look at.
struct GalleryTest : testing::Test {
  static constexpr int Width = 1280, Height = 720;
  Window window{{.Width = Width, .Height = Height, .OffScreen = true}};
  UiDriver driver;
  const ContentExcerpt content = ContentExcerpt::OfSampleWindows();
  std::vector<uint8_t> pixels;

  GalleryTest() {
    Localisation::Load("content/strings");
    for (auto& problem : content.Problems) ADD_FAILURE() << problem;
    Screen::SetSize({Width, Height});
    Render::SetPort(MakeGlPort(window, "content/shaders"));
  }
  ~GalleryTest() override {
    Scenes::Create("Nothing", true);
    FrameLoop::Step();
    Render::SetPort(nullptr);
    Assets::DropAll();
  }

  void Open(std::string key) {
    UiEvents::SecondsToSee = 0;  // new widgets take presses at once
    auto scene = Scenes::Create(key, true);
    scene->Create("Events").Add<UiEvents>();
    Assets::Spawn(key).Detach();
    driver.Pass(2);
  }
  void Shoot(std::string_view name) {
    if (const char* folder = std::getenv("UI_PICTURES")) Render::SaveScreenshot(fmt::format("{}/{}.png", folder, name));
    driver.Pass();
    pixels = Render::Port().Read(nullptr);
  }
  Color At(std::string_view path, Vec2 share = {0.5f, 0.5f}) {
    const Rect place = driver.Find(path).Find<UiRect>()->ScreenRect();
    const Vec2 at = place.Min + place.Size() * share;
    const uint8_t* pixel = &pixels[(size_t(at.Y) * Width + size_t(at.X)) * 4];
    return Color::FromBytes(pixel[0], pixel[1], pixel[2]);
  }
};

TEST_F(GalleryTest, ShowsItsWindows) {
  Open("Gallery");
  Shoot("gallery");
  const Color button = At("yes", {0.1f, 0.5f}), window = At("frame", {0.5f, 0.2f}),
              beside = At("frame", {-0.02f, 0.5f});
  EXPECT_TRUE(button.R > button.G * 1.4f && button.G > button.B) << button.ToString() << " should be terracotta";
  EXPECT_TRUE(window.B > window.R * 1.5f) << window.ToString() << " should be blue";
  EXPECT_LT(beside.R + beside.G + beside.B, 0.1f);
  EXPECT_GT(At("music/handle").R, 0.6f);

  UiEvents::Current()->Select(&driver.Find("yes"));
  driver.Click("language");
  Shoot("dropdown");
  EXPECT_GT(Distance(Vec2{At("health").R, At("health").B}, Vec2{0.6f, 0.25f}), 0.2f) << "the list covers the bar";
  driver.Click(Vec2{5, 5});
  for (const char* language : {"ar", "zh", "en"}) {
    Localisation::Select(*Localisation::Find(language));
    Shoot(fmt::format("gallery-{}", language));
  }
  for (const char* other : {"Window-Letters", "Popup-Sample", "Hud-Sample"}) {
    Open(other);
    Shoot(other);
  }
}

TEST_F(GalleryTest, WhatACardKeepsLooksAsIfItWereSentAnew) {
  Open("Hud-Sample");
  auto& health = *driver.Find("health/fill").Find<UiImage>();
  auto& number = *driver.Find("health").FindBelow<UiText>();
  auto pictures = [&](bool isSentAnew) {
    std::vector<std::vector<uint8_t>> all;
    for (int i = 0; i < 6; ++i) {
      health.SetFill(float(i) / 6);
      if (i != 3) number.SetText(fmt::format("{}00 / 900", i));
      if (isSentAnew)
        for (UiCanvas* canvas : UiCanvas::Shown()) canvas->Drawing().DropCopies();
      Shoot("kept");
      all.push_back(pixels);
    }
    return all;
  };
  const auto kept = pictures(false), anew = pictures(true);
  for (size_t i = 0; i < kept.size(); ++i) EXPECT_TRUE(kept[i] == anew[i]) << "picture " << i;
  EXPECT_FALSE(kept[0] == kept[1]);
}
