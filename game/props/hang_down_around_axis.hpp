// Turns an object about one axis of its parent so that it hangs towards the ground: a bell, the cloth of a shield.
#pragma once
#include "engine/scene/scene_object.hpp"

class HangDownAroundAxis : public Component {
 public:
  bool Frozen = false;     // if true, the object keeps its angle
  void Freeze(Vec3 down);  // lets it hang towards `down` at once, and keeps that angle

  void OnCreated() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  void UpdateAngle(Vec3 worldDown, float smoothing);
  void Apply() { _target->SetLocalRotation(Quat::AngleAxis(_angle, _axis) * _restLocalRotation); }

  Ref<Transform> _target;                                  // by default the object's own
  Vec3 _axis = Vec3::Forward, _hangDirection = -Vec3::Up;  // in the parent's space
  float _smoothing = 0;                                    // seconds
  Quat _restLocalRotation;
  float _angle = 0;
};
