#include "engine/platform/platform_settings.hpp"

#include <cstdlib>

#include "engine/platform/app_paths.hpp"
#include "engine/platform/device_facts.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/network_state.hpp"
#include "engine/platform/preferences.hpp"
#include "tests/logged.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
const Setting<std::string> Server{"test-server", "http://here", "where the test talks to"};
const Setting<int> Port{"test-port", "123", "its port"};
const Setting<bool> Loud{"test-loud", "false", "says more"};

PlatformSettings Load(const std::filesystem::path& file, std::vector<const char*> arguments = {}) {
  arguments.insert(arguments.begin(), "game");
  return PlatformSettings::Load(file, int(arguments.size()), arguments.data());
}
std::string ErrorOf(auto f) {
  try {
    f();
  } catch (const std::runtime_error& error) { return error.what(); }
  return "";
}
}  // namespace

TEST(PlatformSettings, TheCommandLineWinsOverTheEnvironmentAndThatOverTheFile) {
  TempFolder folder;
  auto file = folder / "platform.json";
  EXPECT_EQ(Load(file)[Server], "http://here");
  Files::WriteFlushed(file, R"({"test-server": "http://file", "test-port": 1123, "test-loud": true})");
  EXPECT_EQ(Load(file)[Server], "http://file");
  EXPECT_EQ(Load(file)[Port], 1123);
  EXPECT_TRUE(Load(file)[Loud]);
  setenv("GAME_TEST_SERVER", "http://environment", 1);
  EXPECT_EQ(Load(file)[Server], "http://environment");
  EXPECT_EQ(Load(file, {"--headless", "--set", "test-server=http://a?b=c", "--set", "test-port=9"})[Server],
            "http://a?b=c");
  unsetenv("GAME_TEST_SERVER");
}

TEST(PlatformSettings, MistakesAreToldWithoutTheValue) {
  TempFolder folder;
  auto none = folder / "none.json", file = folder / "platform.json";
  EXPECT_EQ(ErrorOf([&] { Load(none, {"--set", "tset-port=1"}); }), "There is no setting \"tset-port\".");
  EXPECT_EQ(ErrorOf([&] { Load(none, {"--set", "test-port=secret"}); }),
            "The setting \"test-port\" doesn't take this value (its port).");
  EXPECT_EQ(ErrorOf([&] { Load(none, {"--set", "test-port"}); }), "After --set comes KEY=VALUE.");
  EXPECT_NE(ErrorOf([&] { Load(none, {"--set", "network=real|none"}); }), "");
  Files::WriteFlushed(file, "{\"test-port\": ");
  EXPECT_TRUE(ErrorOf([&] { Load(file); }).starts_with(file.string() + ": not a JSON object"));
  EXPECT_NE(PlatformSettings::Help().find("test-port"), std::string::npos);
}

TEST(PlatformSettings, DecideWhatTheGameIsToldOfTheMachine) {
  TempFolder folder;
  PlatformSettings settings;
  settings.Set("data", (folder / "saves").string());
  settings.Set("free-bytes", "1000");
  settings.Set("network", "metered");
  settings.Set("app-version", "1.2.3");
  auto paths = AppPaths::Make(settings);
  EXPECT_TRUE(is_directory(paths.Data) && is_directory(paths.Cache) && is_directory(paths.NoBackup));
  EXPECT_EQ(paths.Data, folder / "saves");

  auto device = DeviceFacts::Read(settings);
  EXPECT_EQ(device.FreeBytes("/"), 1000);
  EXPECT_EQ(device.AppVersion, "1.2.3");
  EXPECT_GT(device.MemoryMb, 100);
  EXPECT_GT(device.CpuCores, 0);
  EXPECT_FALSE(device.Model.empty() || device.Language.empty());

  NetworkState network(settings);
  EXPECT_EQ(network.Now(), Reachability::LocalNetwork);
  EXPECT_TRUE(network.IsMetered());
}

TEST(Preferences, StayAndKeepTheirTypes) {
  TempFolder folder;
  auto file = folder / "preferences.json";
  Preferences before(file);
  before.Set("int", -7);
  before.Set("float", 0.1f);
  before.Set("whole float", 2.0f);
  before.Set("text \"\n\u4e2d", "a\\b\t\"\u4e2d");
  before.Set("gone", 1);
  before.Delete("gone");
  EXPECT_FALSE(exists(file));
  before.Save();

  Preferences after(file);
  EXPECT_EQ(after.GetInt("int"), -7);
  EXPECT_EQ(after.GetFloat("float"), 0.1f);
  EXPECT_EQ(after.GetFloat("whole float"), 2);
  EXPECT_EQ(after.GetText("text \"\n\u4e2d"), "a\\b\t\"\u4e2d");
  EXPECT_EQ(after.GetInt("gone", 5), 5);
  EXPECT_EQ(after.GetText("int", "none"), "none");
}

TEST(Preferences, ADamagedFileIsKeptAside) {
  TempFolder folder;
  auto file = folder / "preferences.json";
  Files::WriteFlushed(file, "{\"int\": 1");
  Preferences preferences(file);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(preferences.GetInt("int"), 0);
  preferences.Set("int", 2);
  preferences.Save();
  EXPECT_EQ(Files::Read(file.string() + ".damaged"), "{\"int\": 1");
  EXPECT_EQ(Preferences(file).GetInt("int"), 2);
}
