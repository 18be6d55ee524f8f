// A fighter's single lunge at a character that comes within its reach, or is about to.
#pragma once
#include "engine/scene/scene_object.hpp"

class AI;
struct SpawnOverrides;

class Interception {
 public:
  bool CanIntercept() const { return _canIntercept; }
  void Initialize(const SpawnOverrides& overrides);  // by "can-intercept", or by chance for enemies of high level

  // To be called in every frame. Returns whether the enemy should lunge now; if so, it has a target. The next lunge
  // comes only after it has been without a target.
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
