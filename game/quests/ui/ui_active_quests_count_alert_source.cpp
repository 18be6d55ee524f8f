// The badge of the quest log counts the active quests of the story and of the dungeons' doors that the player hasn't
// looked at since they changed.
#include "game/core/properties_container.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/widgets/scheduled_alert_source.hpp"

class UIActiveQuestsCountAlertSource : public ScheduledAlertSource {
 public:
  int Count() const override {
    return int(std::ranges::count_if(_quests, [](auto quest) { return quest && quest->IsActive() && !quest->Seen; }));
  }

 protected:
  void Subscribe() override {
    for (Quest& quest : Facade::QuestsManager->Quests().ShallowQuery<Quest>()) {
      _quests.push_back(&quest);
      Watch(quest.Seen.ValueChanged);
      Watch(quest.State.ValueChanged);  // Seen is false before a quest begins, so only its state changes
    }
  }

 private:
  std::vector<Ref<Quest>> _quests;  // of the story and of the dungeons' doors
};
REGISTER_TYPE(UIActiveQuestsCountAlertSource);
