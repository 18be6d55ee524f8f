#include "engine/assets/assets.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/menu/menu.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/world/air/fog_volume_system.hpp"
#include "tests/game/support/whole_game_test.hpp"

namespace {
struct StageEntryTest : WholeGameTest {};

struct NoRoomsHere : AssetProvider {
  NoRoomsHere() { Assets::SetProvider(this); }
  ~NoRoomsHere() override { Assets::SetProvider(nullptr); }
  Task<std::string> Bring(std::string file) override {
    if (file.contains("baked/")) throw std::runtime_error("offline");
    co_return Assets::PathOf(file);
  }
  std::exception_ptr CannotWait(const AssetInfo&) override { return nullptr; }
};

// The entry may be waiting for something that is destroyed with its scene.
TEST_F(StageEntryTest, TheMenuMayOpenWhileAStageLoads) {
  BootToWorld();
  const auto stage = Load<DungeonLevelStageSettings>("Crypt-1-1");
  const std::pair<const char*, bool (*)()> moments[]{
      {"the world goes", [] { return true; }},
      {"there are no blocks yet", [] { return bool(Scenes::Find("DungeonGeneration")); }},
      {"the first room loads", &DungeonBlock::IsLoading},
      {"the hero has come", [] { return bool(Facade::Player) && !DungeonBlock::Instances().empty(); }}};
  for (const auto& [name, hasCome] : moments) {
    Facade::DungeonMode->Enter(stage).Detach();
    EXPECT_TRUE(StepUntil(hasCome, 30)) << name;
    EXPECT_FALSE(DungeonHooks::IsRunActive()) << name;
    Finish(Assets::LoadScene("Menu", SceneMode::Alone).Wait(), 30);
    AwaitMenu();
    EXPECT_FALSE(Facade::InDungeon()) << name;
    EXPECT_FALSE(DungeonBlock::IsLoading()) << name;
    EXPECT_TRUE(DungeonBlock::Instances().empty()) << name;
    EXPECT_FALSE(Scenes::Find("DungeonGeneration")) << name;
    Menu::PressPlay().Detach();
    AwaitWorld();
  }
}

// Otherwise the dark behind the rooms would flash up in the colour of the sky.
TEST_F(StageEntryTest, AStageKeepsItsAirAsLongAsItIsSeen) {
  BootToWorld();
  const auto stage = Load<DungeonLevelStageSettings>("Crypt-7-1");
  Facade::DungeonMode->Enter(stage).Detach();
  ASSERT_TRUE(StepUntil(&DungeonHooks::IsRunActive, 60));
  EXPECT_EQ(FogVolumeSystem::DefaultFogData(), stage->Fog());
  Facade::DungeonMode->Exit().Detach();
  int frames = 0;
  for (; Scenes::Find("DungeonGeneration") && frames < 1000; ++frames) {
    EXPECT_EQ(FogVolumeSystem::DefaultFogData(), stage->Fog()) << frames;
    Step();
  }
  EXPECT_GT(frames, 0);
  AwaitWorld();
  EXPECT_NE(FogVolumeSystem::DefaultFogData(), stage->Fog());
}

TEST_F(StageEntryTest, HeIsBackInTheWorldIfTheFirstRoomCantBeLoaded) {
  BootToWorld();
  const Vec3 before = Facade::Player->Tf().Position();
  {
    const NoRoomsHere offline;
    Facade::DungeonMode->Enter(Load<DungeonLevelStageSettings>("Crypt-1-1")).Detach();
    EXPECT_TRUE(StepUntil([] { return !Facade::InDungeon(); }, 30));
    AwaitWorld();
  }
  EXPECT_LT(Distance(Facade::Player->Tf().Position(), before), 3);
  EXPECT_TRUE(DungeonBlock::Instances().empty());
  const auto errors = TakeErrors();
  ASSERT_FALSE(errors.empty());
  EXPECT_TRUE(errors[0].contains("offline")) << errors[0];
}
}  // namespace
