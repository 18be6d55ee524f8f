#include "game/enemies/bosses/mountain_city_cyclops_boss.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/gates/defeat_nearby_enemies_first.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(MountainCityCyclopsBoss);

void MountainCityCyclopsBoss::Describe(Fields& f) {
  _saved.Describe(f);
  f("gates", _gates, Fill::Required);
  f("gatesLock", _gatesLock, Fill::Required);
  f("followCyclops", _followCyclops, Fill::Required);
  f("bossAreaTrigger", _bossAreaTrigger, Fill::Required);
  f("bossAreaEnabler", _bossAreaEnabler, Fill::Required);
  f("cyclopsSpawner", _cyclopsSpawner, Fill::Required);
  f("fakeCyclopsTarget", _fakeCyclopsTarget, Fill::Required);
  f("closePlayerTrigger", _closePlayerTrigger, Fill::Required);
}
