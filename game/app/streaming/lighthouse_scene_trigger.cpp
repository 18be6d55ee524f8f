// Streams the lighthouse as a ruin, or rebuilt if it was so when the gameplay scene was loaded.
#include "game/app/streaming/world_streamer.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

class LighthouseSceneTrigger : public Component {
 public:
  void OnCreated() override {
    const Quests& quests = Facade::Storage->CurrentCharacterStorage().Progress.Quests;
    const bool isRepaired = quests.HelpQuarryWorkerQuest.IsCompletedSuccessfully() &&
                            quests.RestoreTheLighthouse.ReclaimItFromMonsters.IsCompletedSuccessfully();
    _trigger->Activator.StateChanged.Add(this, [scene = isRepaired ? _repaired : _broken](bool heroIsInside) {
      (heroIsInside ? WorldStreamer::Acquire(scene) : WorldStreamer::ReleaseDelayed(scene)).Detach();
    });
  }
  void Describe(Fields& f) override {
    f("trigger", _trigger, Fill::Self);
    f("broken", _broken);
    f("repaired", _repaired);
  }

 private:
  Ref<GenericPlayerTrigger> _trigger;
  AssetReferenceScene _broken, _repaired;
};
REGISTER_TYPE(LighthouseSceneTrigger);
