// A fighter's one lunge at whoever comes within its reach, or is about to.
#pragma once
#include "engine/scene/scene_object.hpp"

class AI;
struct SpawnOverrides;

class Interception {
 public:
  bool CanIntercept() const { return _canIntercept; }
  void Initialize(const SpawnOverrides& overrides);  // "can-intercept", or a chance from some level on

  // Asked in every frame: whether to lunge now. Then the enemy has its target. Not again until it has lost that.
  bool Update(AI& ai, float reach);

  void Describe(Fields& f);

 private:
  bool IsWithinReach(const SceneObject& candidate, Vec3 position, float reach) const;
  bool Begin(AI& ai, float reach);

  bool _canIntercept = false, _hasIntercepted = false;
  float _interceptLeadTime = 0.3f;  // how far it looks ahead, in seconds
  int _minLevelForIntercept = 10;
  float _interceptActivationChance = 0.3f;
};
