/*
 * Destroys the object on the first frame if its flag is set. Otherwise it subscribes to whichever
 * of the two killable parts is assigned, and the death of either sets the flag.
 */
#include "game/world/object_spawner.hpp"

#include "game/combat/health/health.hpp"
#include "game/props/non_health_killable.hpp"

REGISTER_TYPE(ObjectSpawner);
REGISTER_TYPE(INonHealthKillable);

void ObjectSpawner::OnFirstFrame() {
  if (Flag()) {
    Object().Destroy();
    return;
  }
  if (_health) _health->Death.Add(this, [this](const DamageTakenEventArgs&) { Flag() = true; });
  if (_nonHealthKillable) _nonHealthKillable->Killed.Add(this, [this](INonHealthKillable&) { Flag() = true; });
}

void ObjectSpawner::Describe(Fields& f) {
  DescribeFlag(f);
  f("health", _health);
  f("nonHealthKillable", _nonHealthKillable);
}
