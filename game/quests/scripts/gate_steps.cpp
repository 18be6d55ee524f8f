// Gates on the hero's way, and a statue's lock, whose opening is a step of a quest.
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/world/gates/gates.hpp"
#include "game/world/statues/statue_gates_locks.hpp"

// The harvest comes home by the village's north gate.
struct PathToSafetyCompleter : WhenGatesOpen {
  void OnOpened() override {
    TheSavedHarvest& quest = HeroQuests().TheSavedHarvest;
    if (!quest.IsActive()) return;
    MarkCompleted(quest.PathToSafety);
    const bool isLoaded =
        quest.MissingWheels.IsCompletedSuccessfully() && quest.GoldenSheaves.IsCompletedSuccessfully();
    if (isLoaded) MarkActive(quest.DefendTheHarvest);
  }
};
REGISTER_TYPE(PathToSafetyCompleter);

struct AnotherWayThroughQuestCompleter : WhenGatesOpen {
  void OnOpened() override { MarkCompleted(HeroQuests().RoadToTheCity.AnotherWayThrough); }
};
REGISTER_TYPE(AnotherWayThroughQuestCompleter);

// Belongs on the sun statue of the great city. Similar statues elsewhere have no part in the quest.
class ForgottenReflectorsCompleter : public Component {
 public:
  void OnCreated() override {
    _statue->Updated.Add(this, &ForgottenReflectorsCompleter::Look);
    Look();
  }
  void Describe(Fields& f) override { f("statue", _statue, Fill::Self); }

 private:
  void Look() {
    if (_statue->State() != GatesValidationState::Unlocked) return;
    MarkCompleted(HeroQuests().EverlastingImpulse.ForgottenReflectors);
    MarkActive(HeroQuests().EverlastingImpulse.TheAwakenedBeam);
  }

  Ref<RotateStatueGatesLock> _statue;
};
REGISTER_TYPE(ForgottenReflectorsCompleter);
