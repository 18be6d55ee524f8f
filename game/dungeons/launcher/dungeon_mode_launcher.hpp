// The game mode of the dungeons. It brings the hero into a stage, from one stage to the next, and back into the world.
#pragma once
#include <memory>

#include "game/app/gameplay/game_mode_launcher.hpp"
#include "game/dungeons/logic/run/run_events.hpp"

class DungeonEndlessSettings;
class DungeonLevelStageSettings;
class DungeonSettings;
class EndlessRun;
class Player;

class DungeonModeLauncher : public IGameModeLauncher {
 public:
  Ref<DungeonLevelStageSettings> SelectedDungeonLevelStage() const { return _selectedDungeonLevelStage; }
  bool SpawnedAtFountain() const override { return false; }

  // These tasks complete when the gameplay scene has been loaded again. The scene then calls `SpawnPlayer`, which
  // builds the stage.
  Task<> Enter(Ref<DungeonLevelStageSettings> stage);
  Task<> EnterEndless(Ptr<DungeonEndlessSettings> settings, std::shared_ptr<EndlessRun> run);

  Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) override;

  Task<> EnterNextStageOrExit();  // called once the hero has passed the exit, which clears the stage

  // These do nothing unless the hero is in a dungeon.
  Task<> Exit(RunEndReason reason = RunEndReason::LeftEarly);  // ends the run, and enters the story's world
  Task<> Fail() { return Exit(RunEndReason::Failed); }
  void Abandon();  // ends the run and sets the story as the mode, but loads nothing

 private:
  void PrepareEntrance(DungeonSettings& dungeon);
  Task<> Reload(std::string reason);
  void EndRun(RunEndReason reason);
  void KeepGoldOfTheDead(Player& hero);

  Ref<DungeonLevelStageSettings> _selectedDungeonLevelStage;  // the one that is played, or about to be built
  Subscription _heroDeath;
};
