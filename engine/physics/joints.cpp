/*
 * Connects bodies through Bullet constraints that have six axes. Enabling or changing a joint only
 * puts it on the list of changed joints; Update then builds its constraint anew from the present
 * settings. It computes the joint's frames in both bodies, and the Make of each kind of joint
 * frees some of the axes that Connect has locked.
 */
#include "engine/physics/joints.hpp"

#include "engine/data/types.hpp"
#include "engine/physics/library.hpp"
#include "engine/physics/world.hpp"

REGISTER_TYPE(SliderJoint);
REGISTER_TYPE(BoneJoint);

struct Joint::Frames {  // where the joint is, in the spaces of both bodies, with its axis along x
  btRigidBody& Other;
  btRigidBody& Own;
  btTransform InOther, InOwn;

  std::unique_ptr<btGeneric6DofSpring2Constraint> Connect() const {  // at first all axes are locked
    auto joint = std::make_unique<btGeneric6DofSpring2Constraint>(Other, Own, InOther, InOwn);
    // Equal limits lock an axis. Axes 0 to 2 are moves along x, y and z, and 3 to 5 are turns
    // about them.
    for (int axis = 0; axis < 6; ++axis) joint->setLimit(axis, 0, 0);
    return joint;
  }
};

Joint::Joint() = default;
Joint::~Joint() = default;

// HangsOn() * _rest gives this first pose back. With a parent at height 2 and the body at 5, _rest
// is 3 up; if the parent is at 4 in a later Update, the joint is placed at 7.
void Joint::OnCreated() { _rest = Inverse(HangsOn()) * PoseOf(*this); }
void Joint::OnEnabled() { PhysicsWorld::Get().Enter(*this); }
void Joint::OnDisabled() { PhysicsWorld::Get().Leave(*this); }
void Joint::Changed() {
  if (Running()) PhysicsWorld::Get().HasChanged(*this);
}

Pose Joint::HangsOn() const {
  if (const RigidBody* other = Other()) return PoseOf(*other);
  return Tf().Parent() ? PoseOf(*Tf().Parent()) : Pose();
}

void PhysicsWorld::Enter(Joint& joint) {
  _joints.push_back(&joint);
  HasChanged(joint);
}
void PhysicsWorld::Leave(Joint& joint) {
  TakeOut(joint);
  std::erase(_joints, &joint);
  std::erase(_changedJoints, &joint);
}
void PhysicsWorld::HasChanged(Joint& joint) {
  if (std::ranges::find(_changedJoints, &joint) == _changedJoints.end()) _changedJoints.push_back(&joint);
}

void PhysicsWorld::TakeOut(Joint& joint) {
  if (!joint._constraint) return;
  // Bullet's world keeps a plain pointer to the constraint, so it must be removed there before it
  // is destroyed.
  _library->World.removeConstraint(joint._constraint.get());
  joint._constraint = nullptr;
}

void PhysicsWorld::Update(Joint& joint) {
  TakeOut(joint);
  auto inWorld = [](const RigidBody* body) { return body && body->_inWorld ? body->_inWorld.get() : nullptr; };
  const BodyInWorld* own = inWorld(joint.Find<RigidBody>().Get());
  const BodyInWorld* other = inWorld(joint.Other());
  if (!own || !own->Object) return;
  // Turns the x axis onto the joint's own axis, so that axis 0 slides along it and axis 3 twists
  // about it.
  const Pose turn({}, Quat::FromTo(Vec3::Right, joint.Axis()));
  const Pose rest = joint.HangsOn() * joint._rest * turn;
  const bool isFree = other && other->Object;
  // Bullet measures frames from a body's centre of mass, hence the inverse of Middle. The fixed
  // body stands at the world's origin, so there the rest pose is used as it is.
  Joint::Frames frames{isFree ? *other->Object : btTypedConstraint::getFixedBody(), *own->Object,
                       ToBullet(isFree ? Inverse(PoseOf(other->Of) * other->Middle) * rest : rest),
                       ToBullet(Inverse(own->Middle) * turn)};
  joint._constraint = joint.Make(frames);
  // The flag turns off collisions between the two connected bodies.
  _library->World.addConstraint(joint._constraint.get(), true);
}

std::unique_ptr<btTypedConstraint> SliderJoint::Make(const Frames& frames) const {
  auto joint = frames.Connect();
  joint->setLimit(0, -_limit, _limit);
  // The spring pulls towards 0, the rest place. Without a spring the damper has no effect either.
  joint->enableSpring(0, _spring > 0);
  joint->setStiffness(0, _spring);
  joint->setDamping(0, _damper);
  frames.Own.setActivationState(DISABLE_DEACTIVATION);  // it may move so slowly that it would fall asleep
  return joint;
}

std::unique_ptr<btTypedConstraint> BoneJoint::Make(const Frames& frames) const {
  auto joint = frames.Connect();
  // The moves stay locked, which keeps the bone's origin in its place.
  joint->setLimit(3, -ToRadians(_twist), ToRadians(_twist));
  joint->setLimit(4, -ToRadians(_swing), ToRadians(_swing));
  joint->setLimit(5, -ToRadians(_swing), ToRadians(_swing));
  return joint;
}

void SliderJoint::Describe(Fields& f) {
  f("axis", _axis);
  f("limit", _limit);
  f("spring", _spring);
  f("damper", _damper);
}
void BoneJoint::Describe(Fields& f) {
  f("connectedTo", _connectedTo);
  f("axis", _axis);
  f("twist", _twist);
  f("swing", _swing);
}
