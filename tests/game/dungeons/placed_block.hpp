// A fixture with a started run of a dungeon. It places single blocks, so tests of their pieces need no whole stage.
#pragma once
#include "engine/assets/assets.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "tests/game/support/hero_test.hpp"

// The run is in the first stage of the first floor. Change the settings below before you place blocks, and call
// StartRun again to begin another run. Rooms forget the last run only after PlayedStage::Enter.
template <class Base> class DungeonTestOf : public Base {
 public:
  static constexpr std::string_view BlockGuid = "b10c0000-0000-4000-8000-000000000001";

  Ptr<DungeonSettings> Dungeon;
  Ptr<DungeonLevelSettings> Floor;
  Ptr<DungeonLevelStageSettings> Stage;

  DungeonBlock& PlaceBlock(std::string_view guid = BlockGuid, Vec3 position = {}) const {
    SceneObject& object = Scenes::Active().Create("Block", nullptr, false);
    auto& block = object.Add<DungeonBlock>();
    block.Guid = Guid::Parse(guid).value();
    block.DungeonLevelStage = Stage;
    object.Tf().SetPosition(position);
    object.SetActive(true);
    return block;
  }

  // Places a baked room, whose scene can be woken. A null stage makes it a stray block (DungeonBlock::IsStray).
  DungeonBlock& PlaceRoom(std::string_view name, Vec3 position) const { return PlaceRoom(name, position, Stage); }
  static DungeonBlock& PlaceRoom(std::string_view name, Vec3 position, Ref<DungeonLevelStageSettings> stage) {
    return Clone(*Base::template Load<Template>(name)->template Get<DungeonBlock>(), Place::At(position),
                 [&](DungeonBlock& block) { block.DungeonLevelStage = stage; });
  }

  // Initializes all pieces on `root` and below it for the block, in the order of the objects.
  static void Initialize(SceneObject& root, DungeonBlock& block, Guid instance = {}) {
    constexpr bool AlsoInactive = true;
    for (auto& piece : root.FindAllBelow<IDungeonBlockInitializable>(AlsoInactive))
      piece->Initialize({.Scene = nullptr, .Block = &block, .BlockGuid = block.Guid, .InstanceGuid = instance});
  }

  void StartRun() const { DungeonHooks::RaiseRunStarted(Stage); }
  void EndRun(RunEndReason reason = RunEndReason::Completed) const { DungeonHooks::RaiseRunEnded(Stage, reason); }

 protected:
  void SetUp() override {
    Base::SetUp();
    Facade::GameMode = Facade::DungeonMode;
    Dungeon = Assets::Create<DungeonSettings>("Dungeon-Test");
    Dungeon->Guid = Guid::FromText("Dungeon-Test");
    Floor = Assets::Create<DungeonLevelSettings>("Dungeon-Test-1");
    Floor->Dungeon = Dungeon;
    Floor->Level = 1;
    Floor->EnemyLevelPerPlayerLevel = Curve::Constant(5);
    Stage = Assets::Create<DungeonLevelStageSettings>("Dungeon-Test-1-1");
    Stage->Level = Floor;
    Stage->Stage = 1;
    Floor->Stages = {Stage};
    Dungeon->Levels = {Floor};
    StartRun();
  }
};
using DungeonTest = DungeonTestOf<GameTest>;
using DungeonHeroTest = DungeonTestOf<HeroTest>;  // with the real hero
