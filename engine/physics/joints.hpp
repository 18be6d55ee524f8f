// Holds bodies together or in their place. A joint is a component of its body's object; while it is disabled, or its
// body is kinematic, it does nothing. After SetKinematic(false) on the body, the joint must be enabled anew.
#pragma once
#include "engine/physics/rigid_body.hpp"

class btTypedConstraint;

class Joint : public Component {
 public:
  ~Joint() override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  Joint();
  void Changed();
  struct Frames;

 private:
  friend class PhysicsWorld;
  virtual Vec3 Axis() const = 0;                        // in the object's space
  virtual RigidBody* Other() const { return nullptr; }  // null: the joint has a fixed place in the world
  Pose HangsOn() const;
  virtual std::unique_ptr<btTypedConstraint> Make(const Frames& frames) const = 0;
  std::unique_ptr<btTypedConstraint> _constraint;
  Pose _rest;  // first pose of the body, relative to Other() or, without one, to its object's parent
};

// The body can only slide along an axis, up to the limit in both directions from where it was created. A spring can
// draw it back there.
class SliderJoint : public Joint {
 public:
  Vec3 Axis() const override { return _axis; }
  float Limit() const { return _limit; }
  float Spring() const { return _spring; }
  void SetLimit(float metres) {
    _limit = metres;
    Changed();
  }
  void SetSpring(float newtonsPerMetre) {
    _spring = newtonsPerMetre;
    Changed();
  }
  void SetDamper(float damper) {
    _damper = damper;
    Changed();
  }
  void Describe(Fields& f) override;

 private:
  std::unique_ptr<btTypedConstraint> Make(const Frames& frames) const override;
  Vec3 _axis = Vec3::Up;  // in the object's space
  float _limit = 0.1f, _spring = 0, _damper = 0;
};

// Holds a bone of a ragdoll: the bone turns about its own origin, by no more than the given angles from its first pose.
class BoneJoint : public Joint {
 public:
  Ref<RigidBody> ConnectedTo() const { return _connectedTo; }
  void SetConnectedTo(Ref<RigidBody> body) {
    _connectedTo = body;
    Changed();
  }
  void Describe(Fields& f) override;

 private:
  Vec3 Axis() const override { return _axis; }
  RigidBody* Other() const override { return _connectedTo.Get(); }
  std::unique_ptr<btTypedConstraint> Make(const Frames& frames) const override;
  Ref<RigidBody> _connectedTo;
  Vec3 _axis = Vec3::Up;           // along the bone, in the object's space
  float _twist = 20, _swing = 40;  // degrees about the bone, and away from its first direction
};
