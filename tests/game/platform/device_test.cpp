// Vibration, system bars and the share sheet. Failures of the motor and of the bars never reach the game.
#include "engine/core/application.hpp"
#include "engine/platform/files.hpp"
#include "engine/render/texture.hpp"
#include "game/platform/device/share_provider.hpp"
#include "game/platform/device/system_bars.hpp"
#include "game/platform/device/vibration_provider.hpp"
#include "tests/logged.hpp"
#include "tests/support/await.hpp"
#include "tests/support/scripted_clients.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
using Calls = std::vector<std::string>;

struct FallibleVibration : RecordedVibration {
  mutable int Asked = 0;
  bool Breaks = false;
  bool IsThere() const override {
    ++Asked;
    return HasMotor;
  }
  void Vibrate(int64_t milliseconds) override {
    RecordedVibration::Vibrate(milliseconds);
    if (Breaks) throw std::runtime_error("burnt out");
  }
};

struct FallibleBars : SystemBarsClient {
  int Hidden = 0;
  void Hide() override {
    if (++Hidden == 2) throw std::runtime_error("no window");
  }
};

struct SharedThings : ShareClient {
  Calls Texts;
  std::optional<std::string> Picture;
  Task<> Share(std::string text, std::filesystem::path file) override {
    Texts.push_back(std::move(text));
    Picture = file.empty() ? std::nullopt : Files::Read(file);
    co_return;
  }
};
}  // namespace

TEST(Vibration, SpeaksToEachSystemAsItUnderstands) {
  const std::tuple<int, Calls> systems[] = {
      {25, {"vibrate 30", "vibrate 15", "vibrate 25", "vibrate 40"}},
      {26, {"one shot 30 -1", "one shot 15 80", "one shot 25 160", "one shot 40 255"}},
      {29, {"one shot 30 -1", "predefined 2", "predefined 0", "predefined 5"}},
  };
  for (auto& [version, calls] : systems) {
    RecordedVibration motor;
    AndroidVibrationProvider vibration(&motor, version);
    vibration.Vibrate(30);
    for (auto strength : {HapticStrength::Light, HapticStrength::Medium, HapticStrength::Heavy})
      vibration.Impact(strength);
    EXPECT_EQ(motor.Calls, calls) << version;
  }
}

TEST(Vibration, IsGivenUpWithoutAMotorOrAfterAFailure) {
  for (bool hasMotor : {false, true}) {
    FallibleVibration motor;
    motor.HasMotor = hasMotor;
    motor.Breaks = true;
    AndroidVibrationProvider vibration(&motor, 25);
    for (int i = 0; i < 3; ++i) vibration.Vibrate(30);
    EXPECT_EQ(motor.Calls, hasMotor ? Calls{"vibrate 30"} : Calls());
    EXPECT_EQ(motor.Asked, 1);
    EXPECT_EQ(TakeErrors().size(), hasMotor ? 1u : 0u);
  }
}

TEST(SystemBars, GoWheneverTheyComeIntoView) {
  FallibleBars client;
  AndroidSystemBars bars(client);
  EXPECT_EQ(client.Hidden, 1);
  client.Shown.Post();
  FrameLoop::Step();
  EXPECT_EQ(client.Hidden, 2);
  EXPECT_EQ(TakeErrors().size(), 1u);
  Application::FocusChanged.Raise(false);
  EXPECT_EQ(client.Hidden, 2);
  Application::FocusChanged.Raise(true);
  EXPECT_EQ(client.Hidden, 3);
}

TEST(Sharing, HandsOverATextOrAPicture) {
  TempFolder folder;
  PlatformSettings settings;
  settings.Set("profile", "test");
  settings.Set("data", (folder / "data").string());
  settings.Set("cache", (folder / "cache").string());
  PlatformHost host(settings);
  host.Share = std::make_unique<SharedThings>();
  auto& shared = dynamic_cast<SharedThings&>(*host.Share);
  MobileShareProvider sharing(host);

  Await(sharing.ShareText("code"));
  EXPECT_FALSE(shared.Picture);
  for (uint8_t shade : {50, 200}) {
    auto picture = Texture::Create(1, 2);
    picture->Pixels() = {shade, 0, 0, 255, 0, 0, shade, 255};
    Await(sharing.ShareImage(picture, "look"));
    const std::vector<uint8_t> fromAbove = {0, 0, shade, 255, shade, 0, 0, 255};
    EXPECT_EQ(shared.Picture, Codec::Png({1, 2, fromAbove}));
  }
  EXPECT_EQ(shared.Texts, (Calls{"code", "look", "look"}));
  EXPECT_THROW(Await(sharing.ShareImage(Texture::Create(1, 2, PixelFormat::R8), "")), std::invalid_argument);
}
