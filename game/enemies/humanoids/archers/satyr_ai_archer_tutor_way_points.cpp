/*
 * Sends a spawned archer from one way point to the next each time his target comes near.
 * WaitForSatyr keeps the component disabled until the spawner has delivered him; then OnFrame
 * issues one run at a time, and it disables the component for good when the points are used up or
 * he is dead.
 */
#include "game/enemies/humanoids/archers/satyr_ai_archer_tutor_way_points.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/enemies/humanoids/archers/archer_ai.hpp"

REGISTER_TYPE(SatyrAI_Archer_TutorWayPoints);

void SatyrAI_Archer_TutorWayPoints::Describe(Fields& f) {
  f("spawner", _spawner, Fill::Self);
  f("distanceToTarget", _distanceToTarget);
  f("wayPoints", _wayPoints);
}

Task<> SatyrAI_Archer_TutorWayPoints::WaitForSatyr() {
  SetEnabled(false);
  // Without a parent the points stay where they are, whatever the parent does.
  for (auto point : _wayPoints) point->SetParent(nullptr);
  const Ref<SceneObject> spawned = co_await _spawner->WhenCompleted();
  // This component may have been destroyed during the wait.
  if (!spawned || !Alive()) co_return;

  _satyr = spawned->FindBelow<ArcherAI>();
  _ai = spawned->FindBelow<AI>();
  _ai->Leash().Off.Activate("tutorial-waypoints");
  SetEnabled(true);
}

void SatyrAI_Archer_TutorWayPoints::OnFrame() {
  if (_wayPoints.empty() || !_ai || !_ai->Health()->IsAlive()) {
    SetEnabled(false);
    return;
  }
  if (!_ai->TargetFinder()->Target() || _satyr->IsRunning()) return;

  if (_currentWayPoint && Distance(_ai->Tf().Position(), _currentWayPoint->Position()) <= _distanceToTarget)
    std::erase(_wayPoints, std::exchange(_currentWayPoint, nullptr));
  if (_wayPoints.empty()) {
    SetEnabled(false);
    return;
  }
  if (!_ai->IsTargetWithin(_distanceToTarget)) return;
  // The point stays in the list until he gets near it, so if a hit cuts the run short, he is sent
  // to the same one again.
  _currentWayPoint = _wayPoints.front();
  _satyr->RunTo(_currentWayPoint->Position());
}
