// The mode of the dungeons. It brings the hero into a stage, from one stage to the next, and back into the world.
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

  // These end when the gameplay scene begins to load anew, and then has `SpawnPlayer` build the stage.
  Task<> Enter(Ref<DungeonLevelStageSettings> stage);
  Task<> EnterEndless(Ptr<DungeonEndlessSettings> settings, std::shared_ptr<EndlessRun> run);

  Task<Ptr<WorldStreamer::SceneHandler>> SpawnPlayer(AssetRef<Template> player, CancelToken token) override;

  Task<> EnterNextStageOrExit();  // the hero has passed the exit: the stage is cleared

  // These do nothing unless the dungeons are the mode.
  Task<> Exit(RunEndReason reason = RunEndReason::LeftEarly);  // ends the run, and enters the story's world
  Task<> Fail() { return Exit(RunEndReason::Failed); }
  void Abandon();  // ends the run where it stands; the story is the mode again

 private:
  void PrepareEntrance(DungeonSettings& dungeon);
  Task<> Reload(std::string reason);
  void EndRun(RunEndReason reason);
  void KeepGoldOfTheDead(Player& hero);

  Ref<DungeonLevelStageSettings> _selectedDungeonLevelStage;  // that is played, or about to be built
  Subscription _heroDeath;
};
