// What brings the hydras out of the water.
#include "engine/core/guid.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/world/saved_state.hpp"

// A hydra comes soon after the hero has entered its place.
class EnableHydraTrigger : public QuestTrigger {
 public:
  EnableHydraTrigger() : QuestTrigger(3) {}

  void Advance(Quests& quests) override {
    if (_hydra) _hydra->Arrive();
    MarkActive(quests.HelpQuarryWorkerQuest.SearchTheSouth);
  }
  void Describe(Fields& f) override {
    QuestTrigger::Describe(f);
    f("hydra", _hydra, Fill::Scene);
  }

 private:
  Ref<HydraAi> _hydra;
};
REGISTER_TYPE(EnableHydraTrigger);

// The hydra of the lighthouse comes once the beacon burns again.
class LighthouseHydraActivator : public Component {
 public:
  void OnCreated() override {
    auto& isLit = SavedStateOf(_guid).State;
    isLit.ValueChanged.Add(this, [this](const auto& change) {
      if (change.NewValue) CallHydra().Detach();
    });
    if (isLit) CallHydra().Detach();  // the player may have left the game before the hydra came
  }
  void Describe(Fields& f) override {
    f("guid", _guid, Fill::Required);
    f("sharesGuid", _sharesGuid);
    f("hydra", _hydra, Fill::Scene);
  }

 private:
  Task<> CallHydra() {
    constexpr double SecondsInTheLight = 2;
    co_await Wait::Seconds(SecondsInTheLight, this);
    if (_hydra) _hydra->Arrive();
  }

  Guid _guid;  // of the object whose saved state is watched
  bool _sharesGuid = true;
  Ref<HydraAi> _hydra;
};
REGISTER_TYPE(LighthouseHydraActivator);
