// Lets the load of a turning boom swing on its rope, and the boom give a little. Purely visual: the sway hits nobody.
#pragma once
#include "engine/scene/transform.hpp"

class EchoesTurningBoom;

class EchoesBoomSway : public Component {
 public:
  // X is along the boom's motion, and negative while the load trails behind it. Y is outwards.
  Vec2 SwingDegrees() const { return {ToDegrees(_angle.X), ToDegrees(_angle.Y)}; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  float AngularSpeed() const;
  Vec2 Rest() const;  // the angles at which the load hangs while the boom's speed is constant
  void Swing(float seconds, float acceleration);
  void Limit();
  void Apply() const;

  Ref<EchoesTurningBoom> _boom;
  Ref<Transform> _beam, _swing;  // the swing hangs below the beam
  float _ropeLength = 2.5f;
  float _trailDegrees = 5, _outwardDegrees = 2.5f;  // at full speed
  float _inertia = 0.4f;                            // how strongly a change of speed makes the load swing
  float _settleSeconds = 12;
  float _maxDegrees = 18;
  float _beamWobble = 0.1f;  // how much of the load's swing the beam follows

  Quat _swingRest, _beamRest;
  Vec3 _outward, _forward;  // in the space of the beam's parent
  float _radius = 0;
  float _omega = 0;        // radians per second, like _velocity
  Vec2 _angle, _velocity;  // X is along the boom's motion, Y outwards
};
