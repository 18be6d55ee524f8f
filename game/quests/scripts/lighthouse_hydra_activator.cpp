#include "game/quests/scripts/lighthouse_hydra_activator.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/world/saved_state.hpp"

REGISTER_TYPE(LighthouseHydraActivator);

namespace {
constexpr double SecondsInTheLight = 2;
}

void LighthouseHydraActivator::OnCreated() {
  auto& isLit = SavedStateOf(_guid).State;
  isLit.ValueChanged.Add(this, [this](const auto& change) {
    if (change.NewValue) CallHydra().Detach();
  });
  if (isLit) CallHydra().Detach();  // the player has left the game before it came
}

Task<> LighthouseHydraActivator::CallHydra() {
  co_await Wait::Seconds(SecondsInTheLight, this);
  if (_hydra) _hydra->Arrive();
}

void LighthouseHydraActivator::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("sharesGuid", _sharesGuid);
  f("hydra", _hydra, Fill::Scene);
}
