#include "game/quests/scripts/enable_hydra_trigger.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EnableHydraTrigger);

namespace {
constexpr double SecondsOfCalm = 3;
}

void EnableHydraTrigger::OnCreated() {
  _trigger->Activator.StateChanged.Add(this, [this](bool isInside) {
    if (isInside) CallHydra().Detach();
  });
}

Task<> EnableHydraTrigger::CallHydra() {
  co_await Wait::Seconds(SecondsOfCalm, this);
  if (_hydra) _hydra->Arrive();
  Facade::QuestsManager->UpdateQuest(Facade::QuestsManager->Quests().HelpQuarryWorkerQuest.SearchTheSouth,
                                     Quest::States::Active);
}

void EnableHydraTrigger::Describe(Fields& f) {
  f("trigger", _trigger, Fill::Self);
  f("hydra", _hydra, Fill::Scene);
}
