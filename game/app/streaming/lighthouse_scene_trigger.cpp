// Streams the lighthouse as a ruin, or rebuilt once the hero has earned that. He sees the change when he comes back.
#include "game/app/streaming/world_streamer.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

class LighthouseSceneTrigger : public Component {
 public:
  void OnCreated() override {
    _trigger->Activator.Activated.Add(this, &LighthouseSceneTrigger::Show);
    _trigger->Activator.Deactivated.Add(this, [this] {
      if (_shown.IsSet()) _leaving = WorldStreamer::ReleaseDelayed(_shown);
    });
  }
  void Describe(Fields& f) override {
    f("trigger", _trigger, Fill::Self);
    f("broken", _broken);
    f("repaired", _repaired);
  }

 private:
  static bool IsRepaired() {
    const Quests& quests = Facade::Storage->CurrentCharacterStorage().Progress.Quests;
    return quests.HelpQuarryWorkerQuest.IsCompletedSuccessfully() &&
           quests.RestoreTheLighthouse.ReclaimItFromMonsters.IsCompletedSuccessfully();
  }

  void Show() {
    // A tower that is still loaded stays, even if it is the wrong one by now: otherwise both would stand in the same
    // place.
    const bool isStillThere = _leaving.State() == TaskState::Running;
    if (!isStillThere) _shown = IsRepaired() ? _repaired : _broken;
    WorldStreamer::Acquire(_shown).Detach();
  }

  Ref<GenericPlayerTrigger> _trigger;
  AssetReferenceScene _broken, _repaired, _shown;
  Task<> _leaving;  // runs until the scene is unloaded or acquired again
};
REGISTER_TYPE(LighthouseSceneTrigger);
