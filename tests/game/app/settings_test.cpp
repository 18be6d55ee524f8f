#include "engine/camera/screen.hpp"
#include "engine/camera/screen_density.hpp"
#include "engine/core/application.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/render_port.hpp"
#include "engine/ui/ui_driver.hpp"
#include "game/app/settings/graphics_choice.hpp"
#include "game/app/shaders/shader_warmup.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/rendering/soft_shadows_feature.hpp"
#include "tests/game/support/game_test.hpp"
#include "tests/support/scripted_clients.hpp"

using enum GraphicsPreset;

TEST(GraphicsAutoPreset, KnowsChips) {
  const std::pair<const char*, std::optional<GraphicsPreset>> chips[] = {
      {"Adreno (TM) 740", Quality}, {"Adreno (TM) 721", Balance}, {"Adreno (TM) 810", Balance},
      {"Adreno (TM) 830", Quality}, {"Adreno (TM) 225", {}},      {"Adreno", {}},
      {"Adreno 99999999999", {}},   {"Mali-G610 MC6", Quality},   {"Mali-G610 MC4", Balance},
      {"Mali-G615 MC5", Quality},   {"Mali-G710 MP10", Quality},  {"Mali-G78 MP20", Balance},
      {"Immortalis-G720", Quality}, {"PowerVR GE8320", Balance},  {"IMG DXT-48", Quality},
      {"Xclipse 920", Quality},     {"Xclipse 540", Balance},     {"Maleoon 910", Quality},
      {"Maleoon 900", Balance},     {"Maleoon 920a", Balance},    {"", {}}};
  for (auto& [gpu, preset] : chips) EXPECT_EQ(GraphicsAutoPreset::ByChip(false, gpu, ""), preset) << gpu;

  const std::pair<const char*, std::optional<GraphicsPreset>> models[] = {
      {"iPhone12,1", Quality}, {"iPhone11,8", Balance}, {"iPad13,4", Quality}, {"iPad13,1", Balance},
      {"iPad8,1", Quality},    {"iPod14,1", Balance},   {"iPhone", {}}};
  for (auto& [model, preset] : models) EXPECT_EQ(GraphicsAutoPreset::ByChip(true, "", model), preset) << model;

  for (auto [memory, preset] : {std::pair{3299, Balance}, {3300, Quality}, {0, Quality}})
    EXPECT_EQ(GraphicsAutoPreset::Pick(false, "Adreno 740", "", memory), preset) << memory;
}

namespace {
using Observed = GameTest;

struct OnAPhone : GameTest {
  void PrepareHost(PlatformHost& host) override {
    host.Device.Kind = PlatformKind::Android;
    host.Device.Gpu = "Adreno (TM) 740";
    host.Device.MemoryMb = 8000;
  }
};

struct OnADesktop : GameTest {
  void PrepareHost(PlatformHost& host) override { host.Device.Gpu = "Radeon"; }
};

struct OnAChineseDevice : GameTest {
  void PrepareHost(PlatformHost& host) override { host.Device.Language = "zh"; }
};
}  // namespace

TEST_F(OnAPhone, TheFirstStartChoosesThePresetAndNoLaterOne) {
  StartServices();
  Step(5);
  EXPECT_EQ(Render::Quality().FramesPerSecond, 60);
  EXPECT_EQ(Render::Quality().SunShadowSize, 1024);
  EXPECT_EQ(Screen::Resolution(), (Vec2Int{1024, 576}));
  EXPECT_EQ(std::ranges::count(SentEvents(), "Graphics_AutoPreset", &Recorded::Name), 1);

  SharedSave().Settings.TargetFpsV2 = TargetFps::pfs_45;
  EndGame();
  StartGame();
  StartServices();
  EXPECT_EQ(Render::Quality().FramesPerSecond, 45);
}

TEST_F(OnADesktop, TheFirstStartShowsAllThatTheGameCan) {
  StartServices();
  Step();
  Settings& settings = SharedSave().Settings;
  EXPECT_EQ(settings.RenderScaleV2, 1);
  EXPECT_TRUE(settings.SoftShadows);

  GraphicsAutoPreset::Set(settings, GraphicsPreset::Balance);  // like the defaults, but chosen by the player
  settings.SoftShadows = false;
  EndGame();
  StartGame();
  StartServices();
  Step();
  EXPECT_EQ(SharedSave().Settings.RenderScaleV2, 0.6f);
}

TEST_F(Observed, ADesktopKeepsWhatWasChosenAndWhatItsProcessorCanDraw) {
  Settings& settings = SharedSave().Settings;
  DeviceFacts device;
  device.Gpu = "llvmpipe (LLVM 15.0.6, 256 bits)";
  EXPECT_FALSE(GraphicsAutoPreset::Apply(settings, device));
  EXPECT_EQ(settings.RenderScaleV2, 0.6f);

  settings.TargetFpsV2 = TargetFps::pfs_45;
  device.Gpu = "Mesa Intel(R) UHD Graphics 620";
  EXPECT_FALSE(GraphicsAutoPreset::Apply(settings, device));
  EXPECT_EQ(settings.RenderScaleV2, 0.6f);
}

TEST_F(OnAChineseDevice, TheGameSpeaksItsLanguageUntilAnotherIsChosen) {
  EXPECT_EQ(Localisation::Selected().Code, "zh");
  SharedSave().Settings.SelectedLanguageV4 = "en";
  EXPECT_EQ(Localisation::Selected().Code, "en");
}

TEST_F(Observed, SettingsReachTheEngine) {
  Settings& settings = SharedSave().Settings;
  Step(6);
  settings.RenderScaleV2 = 0.05f;
  settings.VolumeMusic = 0.25f;
  settings.SelectedLanguageV4 = "zh";
  settings.SelectedLanguageV4 = "tlh";
  EXPECT_EQ(Render::Quality().RenderScale, 0.2f);
  EXPECT_EQ(SoundManager::Instance->ChannelMusic.VolumeScalers.Multiplier(), 0.25f);
  EXPECT_EQ(Localisation::Selected().Code, "zh");
  EXPECT_EQ(settings.SelectedLanguageV4, "zh");

  settings.ResolutionScaleV2 = 1;
  Step(0.7);
  settings.ResolutionScaleV2 = 0.5f;
  Step(0.7);
  EXPECT_EQ(Screen::Resolution(), (Vec2Int{896, 504}));
  Step(0.4);
  EXPECT_EQ(Screen::Resolution(), (Vec2Int{640, 360}));
  EXPECT_EQ(Screen::PictureScale, 0.5f);
}

TEST_F(Observed, LowMemoryHalvesTheWayToTheLeastBudgetEveryTenSeconds) {
  for (auto [after, budget, perFrame] : {std::tuple{5, 120.f, 10.f}, {7, 85.f, 6.f}, {3, 85.f, 6.f}, {8, 67.5f, 4.f}}) {
    Step(after);
    Application::LowMemory.Raise();
    EXPECT_EQ(Render::Quality().TextureBudget, budget);
    EXPECT_EQ(Render::Quality().StreamedPerFrame, perFrame);
  }
  EXPECT_EQ(SentEvents().back(), (Recorded{"LowMemory", {{"countPerSession", int64_t(4)}}}));
  Application::MemoryLevelChanged.Raise(MemoryLevel::High);
  EXPECT_EQ(Render::Quality().TextureBudget, 67.5f);
  Application::MemoryLevelChanged.Raise(MemoryLevel::Medium);
  EXPECT_EQ(Render::Quality().TextureBudget, 120);
}

using SoftShadows = GameTest;

TEST_F(SoftShadows, AreCompiledOnceAndOnlyIfThePlayerAgrees) {
  UiDriver ui;
  for (bool agrees : {false, true}) {
    const auto change = ShaderWarmup::ChangeSoftShadowsAsync(true);
    Step(1);
    ui.Click(agrees ? "yes" : "cancel");
    EXPECT_EQ(Finish(change), agrees);
    EXPECT_EQ(SoftShadowsFeature::Enabled(), agrees);
  }
  EXPECT_FALSE(SharedSave().PlayerCache.ShaderWarmup.SoftShadowsPending);
  for (bool wanted : {false, true}) {  // the player isn't asked again
    EXPECT_TRUE(Finish(ShaderWarmup::ChangeSoftShadowsAsync(wanted)));
    EXPECT_EQ(SoftShadowsFeature::Enabled(), wanted);
  }
}

TEST_F(SoftShadows, GoOffAfterACrashWhileTheyCompiled) {
  StartServices();
  SharedSave().Settings.SoftShadows = true;
  ShaderWarmup::WarmUpMenuAsync(&Create("holder").Tf()).Detach();
  Step(0.2);
  const auto save = DataFolder() / "shared-saves.json", atTheCrash = DataFolder() / "kept";
  copy_file(save, atTheCrash);
  EndGame();
  rename(atTheCrash, save);

  StartGame();
  StartServices();
  EXPECT_TRUE(SharedSave().Settings.SoftShadows);
  Finish(ShaderWarmup::PrepareAsync());
  EXPECT_FALSE(SharedSave().Settings.SoftShadows);
  EXPECT_FALSE(SharedSave().PlayerCache.ShaderWarmup.SoftShadowsPending);
}
