// Lets the load of a turning boom swing on its rope, and the boom give a little. It is only seen: nobody is hit by it.
#pragma once
#include "engine/scene/transform.hpp"

class EchoesTurningBoom;

class EchoesBoomSway : public Component {
 public:
  // Trailing behind the boom, and outwards.
  Vec2 SwingDegrees() const { return {ToDegrees(_angle.X), ToDegrees(_angle.Y)}; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  float AngularSpeed() const;
  Vec2 Rest() const;  // as it hangs while the boom turns steadily
  void Swing(float seconds, float acceleration);
  void Limit();
  void Apply() const;

  Ref<EchoesTurningBoom> _boom;
  Ref<Transform> _beam, _swing;  // the swing hangs below the beam
  float _ropeLength = 2.5f;
  float _trailDegrees = 5, _outwardDegrees = 2.5f;  // at full speed
  float _inertia = 0.4f;                            // how much a change of speed throws it
  float _settleSeconds = 12;
  float _maxDegrees = 18;
  float _beamWobble = 0.1f;  // its share of the swing

  Quat _swingRest, _beamRest;
  Vec3 _outward, _forward;  // seen from where the beam is fixed
  float _radius = 0;
  float _omega = 0;        // radians a second, and so is the velocity
  Vec2 _angle, _velocity;  // trailing, and outwards
};
