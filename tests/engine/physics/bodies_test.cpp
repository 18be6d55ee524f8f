/*
 * Checks rigid bodies in small scenes: how they fall, rest, take forces, ride on ground that is
 * moved by hand and hang on joints. Time advances through FrameLoop::Step, from which the
 * fixture's Stepper steps physics, or through direct calls of Physics::Step where the number of
 * steps matters. Expected positions and speeds follow from the sizes, masses and distances that
 * each test sets up. The fixture makes a new scene for each test, but ProjectSettings::Gravity
 * outlives it, so a test that changes it has to put it back.
 */
#include "engine/physics/joints.hpp"
#include "tests/engine/physics/physics_fixture.hpp"

namespace {
struct BodyTest : PhysicsTest {};

struct Impact : Component {  // the collisions of its object
  std::vector<Collision> Begun;
  int Stays = 0, Ends = 0;
  void OnCollisionEnter(const Collision& collision) override { Begun.push_back(collision); }
  void OnCollisionStay(const Collision&) override { ++Stays; }
  void OnCollisionExit(const Collision&) override { ++Ends; }
};
}  // namespace

TEST_F(BodyTest, FallRestAndTellHowHardTheyHit) {
  auto& floor = Floor();
  for (float height : {0.3f, 0.31f, 0.37f, 0.42f}) {  // so that they meet the floor at different moments of a step
    // The floor's top is at 0 and a unit box reaches half a metre below its centre, so height is
    // the gap between them: at 6 m/s a gap of 0.3 closes in 0.05 s.
    auto& prop = Drop("prop", {0, 0.5f + height, 0});
    auto& impact = prop.Object().Add<Impact>();
    // Without gravity the fall adds nothing to the 6 m/s, so the speed told on impact can be
    // compared with a fixed number.
    prop.SetGravity(false);
    prop.SetVelocity({0, -6, 0});
    Run(1);
    ASSERT_EQ(impact.Begun.size(), 1u);
    EXPECT_EQ(impact.Begun[0].Own, prop.Find<Collider>());
    EXPECT_EQ(impact.Begun[0].Other, &floor);
    EXPECT_NEAR(Length(impact.Begun[0].RelativeVelocity), 6, 0.01f);
    // The prop moves at -6 and the floor at 0, yet Y is +6: the velocity is that of the other as
    // seen from the receiver. The normal, too, points up towards the receiver.
    EXPECT_NEAR(impact.Begun[0].RelativeVelocity.Y, 6, 0.01f);
    EXPECT_NEAR(impact.Begun[0].Normal.Y, 1, 1e-3f);
    prop.SetGravity(true);
    Run(1);
    // Contacts may break while the prop settles under its returned gravity; only those that end in
    // the last four seconds count.
    impact.Ends = 0;
    Run(4);
    EXPECT_NEAR(prop.Tf().Position().Y, 0.5f, 0.01f);
    EXPECT_EQ(impact.Ends, 0);
    // Stays are counted over all six seconds, about 360 frames with one step each, so more than
    // 200 can't be reached if they end soon after the landing.
    EXPECT_GT(impact.Stays, 200) << "stays are told at rest too";
    prop.Object().DestroyNow();
  }
}

TEST_F(BodyTest, WhatLosesItsGroundFalls) {
  auto& floor = Floor();
  auto& crate = Drop("crate", {0, 0.5f, 0});
  Run(5);
  // The crate has been lying still for five seconds, so losing its floor has to set it in motion
  // again. A second of free fall is about 4.9 m, well past the -2 asked for.
  floor.Object().SetActive(false);
  Run(1);
  EXPECT_LT(crate.Tf().Position().Y, -2);
}

TEST_F(BodyTest, ForcesActAsTheirModeSays) {
  // With no gravity, only the forces below change the velocity.
  ProjectSettings::Gravity = {};
  auto& body = Drop("body", {});
  body.SetMass(4);
  body.SetAngularDamping(0);
  // An impulse is divided by the mass, 8 / 4 = 2, while the velocity change after it ignores the
  // mass and adds a full 1.
  body.AddForce({8, 0, 0}, ForceMode::Impulse);
  EXPECT_FLOAT_EQ(body.Velocity().X, 2);
  body.AddForce({1, 0, 0}, ForceMode::VelocityChange);
  EXPECT_FLOAT_EQ(body.Velocity().X, 3);
  // The default mode acts during the next step only: 40 / 4 * 0.02 adds 0.2. The second step shows
  // that the force isn't applied again.
  body.AddForce({40, 0, 0});
  Physics::Step(0.02f);
  Physics::Step(0.02f);
  EXPECT_FLOAT_EQ(body.Velocity().X, 3.2f);
  // The impulse gives 4 / 4 = 1 upwards, and because it acts one metre to the right of the centre
  // of mass it also turns the body about +Z.
  body.AddForceAt({0, 4, 0}, body.CenterOfMass() + Vec3::Right, ForceMode::Impulse);
  EXPECT_FLOAT_EQ(body.Velocity().Y, 1);
  EXPECT_GT(body.AngularVelocity().Z, 1);

  // Damping takes 8 * 0.02 = 16 % of the speed in one step, from 3.2 to 2.688.
  body.SetLinearDamping(8);
  Physics::Step(0.02f);
  EXPECT_FLOAT_EQ(body.Velocity().X, 3.2f * (1 - 8 * 0.02f));
  body.SetKinematic(true);
  // An impulse given to a kinematic body must not be saved up and show once the body is free
  // again.
  body.AddForce({100, 0, 0}, ForceMode::Impulse);
  body.SetKinematic(false);
  EXPECT_EQ(body.Velocity(), Vec3::Zero);
  EXPECT_THROW(body.AddForce({std::nanf(""), 0, 0}), std::invalid_argument);

  auto& barrel = Drop("barrel", {10, 0, 0});
  // The barrel's near side is at 9.5, so half of the radius of 1 is used up and half of the 20 is
  // left. From 8, below, the side is 1.5 away and nothing arrives.
  barrel.AddExplosion(20, {9, 0, 0}, 1, 0, ForceMode::Impulse);  // half a metre from its side
  EXPECT_FLOAT_EQ(barrel.Velocity().X, 10);
  barrel.SetVelocity({});
  barrel.AddExplosion(20, {8, 0, 0}, 1, 0, ForceMode::Impulse);
  EXPECT_EQ(barrel.Velocity(), Vec3::Zero);
  // Later tests in the same process count on this gravity.
  ProjectSettings::Gravity = {0, -9.81f, 0};
}

TEST_F(BodyTest, AMovedBodyGoesOnFromItsNewPlace) {
  Floor();
  auto& body = Drop("body", {0, 0.5f, 0});
  Run(5);
  body.Tf().SetPosition({3, 4, 0});
  FrameLoop::Step();
  EXPECT_NEAR(body.Tf().Position().Y, 4, 0.01f);
  Run(3);
  EXPECT_NEAR(body.Tf().Position().X, 3, 0.01f);
  EXPECT_NEAR(body.Tf().Position().Y, 0.5f, 0.01f);
}

// A table of three boxes stands on its legs, and each of them is found by casts as itself.
TEST_F(BodyTest, HaveAllCollidersBelowAsParts) {
  Floor();
  auto& table = Drop("table", {0, 1, 0}, {2, 0.1f, 1});
  for (float x : {-0.9f, 0.9f}) {
    auto& leg = scene->Create("leg", &table.Tf());
    // The legs get no body of their own, so they belong to the table's. Their lower ends are at
    // -0.5 - 0.45 = -0.95, which is why the table comes to rest at 0.95.
    leg.Tf().SetLocalPosition({x, -0.5f, 0});
    leg.Add<BoxCollider>().SetSize({0.1f, 0.9f, 1});
  }
  Run(3);
  EXPECT_NEAR(table.Tf().Position().Y, 0.95f, 0.02f);
  EXPECT_NEAR(table.Tf().Up().Y, 1, 1e-3f);
  auto hit = Physics::Ray(table.Tf().ToWorld({-3, -0.5f, 0}), Vec3::Right);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Collider->Object().Name, "leg");
  EXPECT_EQ(hit->Collider->Body(), &table);
  // The left leg's outer face is at -0.9 - 0.05 = -0.95, which is 2.05 from the ray's start at -3.
  EXPECT_NEAR(hit->Distance, 2.05f, 0.02f);
}

TEST_F(BodyTest, ThingsMovedByHandCarryOthers) {
  auto& lift = Box("lift", {0, 0, 0}, {4, 1, 4});
  lift.Object().Add<RigidBody>().SetKinematic(true);
  auto& crate = Drop("crate", {0, 1, 0});
  Run(1);
  for (int i = 0; i < 120; ++i) {
    // In 120 frames the lift goes 2.4 m up and 2.4 m sideways. The crate's centre stays two half
    // heights, 1 m, above the lift's.
    lift.Tf().SetPosition(lift.Tf().Position() + Vec3{0.02f, 0.02f, 0});
    FrameLoop::Step();
  }
  EXPECT_NEAR(crate.Tf().Position().Y, 2.4f + 1, 0.05f);
  EXPECT_NEAR(crate.Tf().Position().X, 2.4f, 0.2f);

  Run(5);  // it falls asleep
  for (int i = 0; i < 60; ++i) {
    // The lift sinks by 60 * 0.05 = 3 m, from 2.4 to -0.6, and a sleeping crate has to wake and
    // follow it down to 0.4.
    lift.Tf().SetPosition(lift.Tf().Position() - Vec3{0, 0.05f, 0});
    FrameLoop::Step();
  }
  Run(0.5);
  EXPECT_NEAR(crate.Tf().Position().Y, 0.4f, 0.05f);
}

TEST_F(BodyTest, SmallThingsDontFlyThroughThinOnes) {
  Box("sheet", {0, 0, 0}, {10, 0.02f, 10});
  auto& pebble = Drop("pebble", {0, 2, 0}, Vec3::One * 0.05f);
  // At 40 m/s the pebble covers about 0.67 m in a sixtieth of a second, many times the 2 cm of the
  // sheet, so comparing positions step by step would miss the contact.
  pebble.SetVelocity({0, -40, 0});
  Run(1);
  EXPECT_GT(pebble.Tf().Position().Y, 0);
}

TEST_F(BodyTest, APressurePlateSinksToItsLimitAndComesBack) {
  auto& frame = Object("frame", {7, 0, 3});
  auto& plate = scene->Create("plate", &frame.Tf());
  plate.Add<BoxCollider>().SetSize({1, 0.1f, 1});
  auto& body = plate.Add<RigidBody>();
  body.SetGravity(false);
  auto& joint = plate.Add<SliderJoint>();
  joint.SetLimit(0.05f);
  joint.SetSpring(50);
  joint.SetDamper(10);
  Run(1);
  EXPECT_NEAR(plate.Tf().LocalPosition().Y, 0, 1e-3f);
  for (int i = 0; i < 60; ++i) {
    // A force lasts for one step, so it is given again before each frame to hold the plate down.
    body.AddForce({0, -10000, 0});
    FrameLoop::Step();
  }
  // With a limit of 0.05 the plate has to be at least 0.045 below its resting place.
  EXPECT_LE(plate.Tf().LocalPosition().Y, 0.005f - joint.Limit());
  EXPECT_NEAR(plate.Tf().LocalPosition().X, 0, 1e-3f);
  Run(3);
  EXPECT_NEAR(plate.Tf().LocalPosition().Y, 0, 2e-3f);
}

TEST_F(BodyTest, BonesHangTogetherOnceTheyAreFree) {
  auto& root = Object("root", {0, 3, 0});
  std::vector<RigidBody*> bones;
  for (int i = 0; i < 4; ++i) {
    auto& bone = scene->Create("bone", i ? &bones.back()->Tf() : &root.Tf());
    // Each bone is a child of the one before and sits 0.4 m above it, so the last starts at 3 + 3
    // * 0.4 = 4.2 and stays there while all are kinematic.
    bone.Tf().SetLocalPosition({0, i ? 0.4f : 0, 0});
    auto& capsule = bone.Add<CapsuleCollider>();
    capsule.SetRadius(0.08f);
    capsule.SetHeight(0.36f);
    capsule.SetCenter({0, 0.2f, 0});
    bones.push_back(&bone.Add<RigidBody>());
    bones.back()->SetKinematic(true);
    if (i > 0) bone.Add<BoneJoint>().SetConnectedTo(bones[size_t(i) - 1]);
  }
  Floor();
  Run(0.5f);
  EXPECT_FLOAT_EQ(bones[3]->Tf().Position().Y, 4.2f);
  // The whole chain is switched off while its bones are freed one by one, so they come back into
  // the simulation together.
  root.SetActive(false);
  for (auto* bone : bones) bone->SetKinematic(false);
  root.SetActive(true);
  bones[0]->SetVelocity({2, 0, 0});
  Run(5);
  for (size_t i = 1; i < 4; ++i)
    EXPECT_NEAR(Distance(bones[i]->Tf().Position(), bones[i - 1]->Tf().Position()), 0.4f, 0.03f);
  EXPECT_LT(bones[3]->Tf().Position().Y, 1);

  for (auto* bone : bones) bone->SetAngularDamping(3);
  Run(10);
  // The comparison is exact: a body that only creeps would fail it.
  for (auto* bone : bones) EXPECT_EQ(Length(bone->Velocity()), 0) << "at last they fall asleep";
}
