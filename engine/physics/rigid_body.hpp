// A body that forces move, or, while it is kinematic, a thing that moves with its object and pushes others.
//
// All colliders on its object and below are its parts, except those with a body of their own in between. Velocities are
// in metres and radians a second.
#pragma once
#include "engine/physics/collider.hpp"

enum class ForceMode : uint8_t {
  Force,           // acts during the next step
  Impulse,         // at once
  VelocityChange,  // at once, whatever the mass
};

class btRigidBody;

class RigidBody : public Component {
 public:
  RigidBody();
  ~RigidBody() override;

  bool IsKinematic() const { return _isKinematic; }
  void SetKinematic(bool isKinematic);  // a body that is set free starts at rest
  bool UsesGravity() const { return _usesGravity; }
  void SetGravity(bool usesGravity);
  float Mass() const { return _mass; }
  void SetMass(float mass);

  // About exp(-damping) of the velocity is left after a second. It may be above 1, as in water.
  float LinearDamping() const { return _linearDamping; }
  float AngularDamping() const { return _angularDamping; }
  void SetLinearDamping(float damping);
  void SetAngularDamping(float damping);

  Vec3 Velocity() const;  // of the centre of mass
  Vec3 AngularVelocity() const;
  void SetVelocity(Vec3 velocity);
  void SetAngularVelocity(Vec3 velocity);
  Vec3 CenterOfMass() const;  // in the world

  // Kinematic and disabled bodies ignore forces.
  void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
  void AddForceAt(Vec3 force, Vec3 point, ForceMode mode = ForceMode::Force);
  void AddTorque(Vec3 torque, ForceMode mode = ForceMode::Force);
  // Pushes the body away from `origin`: with the full force there, and with none from `radius` on. The direction is as
  // if the origin lay `upward` metres lower.
  void AddExplosion(float force, Vec3 origin, float radius, float upward = 0, ForceMode mode = ForceMode::Force);
  void Wake();

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  friend class PhysicsWorld;
  btRigidBody* FreeBody() const;

  std::unique_ptr<struct BodyInWorld> _inWorld;
  Vec3 _velocity, _angularVelocity;  // while there is no Bullet body; the next one starts with them
  float _mass = 1, _linearDamping = 0, _angularDamping = 0.05f;
  bool _isKinematic = false, _usesGravity = true;
};
