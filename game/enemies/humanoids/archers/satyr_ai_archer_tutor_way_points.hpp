// In the tutorial an archer falls back along a path whenever the hero comes near, and so leads him on.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AI;
class ArcherAI;
class AsyncObjectSpawner;

class SatyrAI_Archer_TutorWayPoints : public Component {
 public:
  void OnFirstFrame() override { WaitForSatyr().Detach(); }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> WaitForSatyr();

  Ref<AsyncObjectSpawner> _spawner;
  float _distanceToTarget = 0;  // he runs on when the hero is this near; a way point this near is reached
  std::vector<Ref<Transform>> _wayPoints;

  Ref<AI> _ai;
  Ref<ArcherAI> _satyr;
  Ref<Transform> _currentWayPoint;
};
