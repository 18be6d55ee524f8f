/*
 * Opens project files, the game's own and small ones written to a temporary folder, and checks the
 * layers, the gravity and the list of problems that comes back. These settings are global, so the
 * fixture sets them back after each test.
 */
#include "engine/scene/project_settings.hpp"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/scene/layers.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
struct ProjectSettingsTest : testing::Test {
  TempFolder folder;
  ~ProjectSettingsTest() override {
    std::vector<std::string> names{"Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI"};
    // Filled up with empty names to all 32 layers, so that names a test has defined are wiped too.
    names.resize(32);
    for (int a = 0; a < 32; ++a) {
      Layers::Define(a, names[size_t(a)]);
      for (int b = 0; b < 32; ++b) Layers::SetCollide(a, b, true);
    }
    ProjectSettings::Gravity = {0, -9.81f, 0};
    ProjectSettings::Areas = {"Walkable"};
  }
  std::vector<std::string> Read(std::string_view text) {
    // The stream is a temporary: it closes at the end of this statement, so the text is in the
    // file before Open reads it.
    std::ofstream(folder / "project.json") << text;
    return ProjectSettings::Open(folder / "project.json");
  }
};
}  // namespace

TEST_F(ProjectSettingsTest, TheGamesOwnFileNamesItsLayersAndWhomTheyMeet) {
  EXPECT_EQ(ProjectSettings::Open("content/project.json"), std::vector<std::string>());
  auto meet = [](std::string_view a, std::string_view b) {
    return Layers::Collide(Layers::Index(a), Layers::Index(b));
  };
  EXPECT_EQ(Layers::Index("Ignore Raycast"), 2);
  EXPECT_TRUE(meet("player-controller", "Default"));
  EXPECT_TRUE(meet("player-controller", "enemy-controller"));
  EXPECT_TRUE(meet("player-weapon", "enemy"));
  EXPECT_TRUE(meet("ragdoll", "Default"));
  EXPECT_FALSE(meet("ragdoll", "player-controller"));
  EXPECT_FALSE(meet("player-weapon", "enemy-weapon"));
  EXPECT_FALSE(meet("Default", "DungeonBlockCollider"));
  EXPECT_TRUE(meet("invulnerable-player", "DungeonBlockCollider"));
}

TEST_F(ProjectSettingsTest, WhatIsWrongIsToldAndChangesNoRule) {
  EXPECT_EQ(Read(R"({"layers": ["a", "b"], "gravity": [0, -5, 0]})").size(), 0u);
  EXPECT_FLOAT_EQ(ProjectSettings::Gravity.Y, -5);
  auto problems =
      Read(R"({"layers": ["a", "b"], "gravity": [0, -7, 0], "meetings": [{"layers": "a", "meetOnly": ["c"]}]})");
  ASSERT_EQ(problems.size(), 1u);
  EXPECT_TRUE(problems[0].contains("meetings[0].meetOnly[0]") && problems[0].contains("\"c\"")) << problems[0];
  EXPECT_FLOAT_EQ(ProjectSettings::Gravity.Y, -5);
  EXPECT_EQ(Read("{").size(), 1u);
  // A missing file is no problem, whereas a broken one is.
  EXPECT_EQ(ProjectSettings::Open(folder / "none.json").size(), 0u);
}
