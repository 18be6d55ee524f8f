// Dorion settles in the village once the quest LostInTheGreen is completed, and in the great city once Bridgeworks is
// completed too.
#include "game/app/streaming/world_streamer.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/scripts/quest_scripts.hpp"

// Loads the scene of Dorion, or of his guards, while the hero is near.
class FreightMasterSceneTrigger : public Component {
 public:
  void OnCreated() override {
    _trigger->Activator.Activated.Add(this, [this] {
      if (HasCome(HeroQuests())) WorldStreamer::Acquire(_scene).Detach();
    });
    _trigger->Activator.Deactivated.Add(this, [this] { WorldStreamer::ReleaseDelayed(_scene).Detach(); });
  }
  void Describe(Fields& f) override {
    f("trigger", _trigger, Fill::Self);
    f("scene", _scene, Fill::Required);
  }

 protected:
  virtual bool HasCome(const Quests& quests) const = 0;

 private:
  Ref<GenericPlayerTrigger> _trigger;
  AssetReferenceScene _scene;
};

struct Village_FreightMaster_SceneTrigger : FreightMasterSceneTrigger {
  bool HasCome(const Quests& quests) const override { return quests.LostInTheGreen.IsCompletedSuccessfully(); }
};
REGISTER_TYPE(Village_FreightMaster_SceneTrigger);

struct TheBigCity_FreightMaster_SceneTrigger : FreightMasterSceneTrigger {
  bool HasCome(const Quests& quests) const override {
    return quests.LostInTheGreen.IsCompletedSuccessfully() && quests.Bridgeworks.IsCompletedSuccessfully();
  }
};
REGISTER_TYPE(TheBigCity_FreightMaster_SceneTrigger);
