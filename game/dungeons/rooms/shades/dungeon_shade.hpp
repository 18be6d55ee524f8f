// The shade of somebody who was never buried. It flees from the hero, who catches it by a touch or a blow.
#pragma once
#include "engine/scene/scene_object.hpp"

class AudioEffect;
class DungeonShadeRite;
class Health;
class NavAgent;

class DungeonShade : public Component {
 public:
  bool IsCaught() const { return _isCaught; }
  void Bind(DungeonShadeRite& rite, int index, Vec3 spot);  // call it once its room is awake
  void Catch();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Roam();
  void Step();
  void Wander();
  Vec3 FleeTarget(Vec3 hero, Vec3 away) const;
  Task<> GoHome();

  Ref<Health> _health;
  Ref<NavAgent> _agent;
  float _fleeRadius = 6, _touchRadius = 1.1f;
  float _fleeSpeed = 4.2f, _wanderSpeed = 0.8f;
  float _fleeStep = 5;  // metres to the places that it may flee to
  Ptr<AudioEffect> _caughtSfx;

  Ref<DungeonShadeRite> _rite;
  int _index = -1;
  Vec3 _spot;
  int _strolls = 0;
  bool _isCaught = false;
};
