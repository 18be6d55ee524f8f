#include "game/world/triggers/set_target_trigger.hpp"

#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(SetTargetTrigger);

void SetTargetTrigger::OnCreated() {
  _trigger->Activator.StateChanged.Add(this, &SetTargetTrigger::OnTriggered);
  for (auto spawner : _spawners) spawner->Spawned.Add(this, &SetTargetTrigger::OnSpawned);
}

void SetTargetTrigger::OnTriggered(bool isInside) {
  if (!isInside || std::exchange(_used, true)) return;
  for (auto enemy : FindAllBelow<AI>()) SetOnTarget(*enemy);
}

void SetTargetTrigger::OnSpawned(SceneObject& instance) {
  if (auto enemy = instance.FindBelow<AI>(); enemy && _trigger->Activator.IsActive()) SetOnTarget(*enemy);
}

void SetTargetTrigger::SetOnTarget(AI& enemy) {
  auto target = _targets ? _targets->FindBelow<Health>() : nullptr;
  if (!target) return;
  enemy.DistanceCheckerDisabler.Activate(this);  // the enemy stays awake however far the hero is
  enemy.TargetFinder()->SetTarget(&target->Object());
}

void SetTargetTrigger::Describe(Fields& f) {
  f("trigger", _trigger, Fill::Self);
  f("spawners", _spawners);
  f("targets", _targets, Fill::Required);
}
