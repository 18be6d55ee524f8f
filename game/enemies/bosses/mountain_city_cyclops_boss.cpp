/*
 * Waits for the cyclops to spawn, marks him as appeared in the saved flags and hands him to the
 * boss area, which is off until then. His death sets the second flag. If the spawner yields
 * nothing, neither flag changes and the area stays off.
 */
#include "game/enemies/bosses/mountain_city_cyclops_boss.hpp"

#include "engine/data/types.hpp"
#include "game/combat/health/health.hpp"
#include "game/enemies/bosses/boss_area_trigger.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/world/gates/defeat_nearby_enemies_first.hpp"
#include "game/world/gates/gates.hpp"

REGISTER_TYPE(MountainCityCyclopsBoss);

// Done before OnFirstFrame starts the wait, so that a cyclops who is there at once doesn't have
// his area switched off again.
void MountainCityCyclopsBoss::OnCreated() { _bossAreaTrigger->Object().SetActive(false); }

Task<> MountainCityCyclopsBoss::AwaitCyclops() {
  const Ref<SceneObject> cyclops = co_await _cyclopsSpawner->WhenCompleted();
  if (!cyclops) co_return;  // this hero has killed him before
  StateAppeared() = true;
  cyclops->Find<Health>()->Death.Add(this, [this](const DamageTakenEventArgs&) { StateKilled() = true; });
  // The area gets its boss before it is switched on, so it isn't active without one.
  _bossAreaTrigger->Boss = cyclops->Find<AI>();
  _bossAreaTrigger->Object().SetActive(true);
}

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
