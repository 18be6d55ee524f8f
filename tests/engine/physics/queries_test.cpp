/*
 * Puts boxes, a volume and a capsule into the fixture's world and holds the answers of the physics
 * queries to distances worked out by hand. Except in the test of bad colliders, no frame is
 * stepped between a change and the query after it, so a query must itself see what was just made,
 * moved or resized. Shape::Box takes half extents, while SetSize of a box collider takes the full
 * size.
 */
#include "tests/engine/physics/physics_fixture.hpp"

namespace {
struct QueryTest : PhysicsTest {};
constexpr Vec3 Down{0, -1, 0};
}  // namespace

TEST_F(QueryTest, SingleCastsFindTheNearestAndNothingThatTheyStartIn) {
  auto &near = Box("near", {0, 0, 5}), &far = Box("far", {0, 0, 9});
  auto hit = Physics::Ray({}, Vec3::Forward);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Collider, &near);
  // The box is 1 wide, so the face of the one at 5 lies at 4.5, and that of the far one at 8.5.
  EXPECT_FLOAT_EQ(hit->Distance, 4.5f);
  EXPECT_EQ(hit->Normal, -Vec3::Forward);
  // Starts in the middle of the near box, which is passed over.
  EXPECT_EQ(Physics::Ray({0, 0, 5}, Vec3::Forward)->Collider, &far);
  EXPECT_FALSE(Physics::Ray({0, 0, 9}, Vec3::Forward));
  EXPECT_FALSE(Physics::Ray({}, Vec3::Forward, 4.4f));

  auto ball = Shape::Sphere(0.5f);
  // The distance is that of the ball's centre, which stops its radius of 0.5 short of the face at
  // 4.5.
  EXPECT_NEAR(Physics::Sweep(ball, Vec3(), Vec3::Forward)->Distance, 4, 1e-3f);
  EXPECT_EQ(Physics::Sweep(ball, Vec3{0, 0, 5}, Vec3::Forward)->Collider, &far);
  EXPECT_FALSE(Physics::Sweep(ball, Vec3{2, 0, 0}, Vec3::Forward));

  std::vector<CastHit> hits;
  EXPECT_EQ(Physics::RayAll({0, 0, 5}, Vec3::Forward, Infinity, hits), 1);
  // Unlike RayAll, SweepAll also reports the box it starts in, at distance 0. The vector is
  // refilled, not appended to, or hits[0] would still be the ray's hit at 3.5. The ball meets the
  // far box after 8.5 - 5 - 0.5 = 3.
  ASSERT_EQ(Physics::SweepAll(ball, Vec3{0, 0, 5}, Vec3::Forward, 100, hits), 2);
  EXPECT_EQ(hits[0].Distance, 0);
  EXPECT_NEAR(hits[1].Distance, 3, 1e-3f);
}

TEST_F(QueryTest, FullSpansTakeNoMoreAndTheOrderIsThatOfComing) {
  std::vector<Ref<Collider>> boxes;
  // 7 and 17 share no factor, so i * 7 % 17 takes each value from 0 to 16 once. The depths run 3,
  // 17, 31, 11 and so on, which keeps the boxes apart and their distances out of step with the
  // order of creation.
  for (int i = 0; i < 17; ++i) boxes.push_back(&Box("box", {0, 0, float(3 + i * 7 % 17 * 2)}));
  std::array<CastHit, 16> some;
  std::vector<CastHit> all;
  EXPECT_EQ(Physics::RayAll({}, Vec3::Forward, 100, some), 16);
  ASSERT_EQ(Physics::RayAll({}, Vec3::Forward, 100, all), 17);
  for (size_t i = 0; i < all.size(); ++i) EXPECT_EQ(all[i].Collider, boxes[i]);
  std::vector<Ref<Collider>> touched;
  EXPECT_EQ(Physics::Overlap(Shape::Box({1, 1, 100}), Vec3(), touched), 17);
  EXPECT_EQ(touched, boxes);
}

TEST_F(QueryTest, LayersAndTriggersAreSeenAsAsked) {
  auto& hidden = Box("hidden", {0, 0, 2});
  hidden.Object().SetLayer(2);
  Volume("volume", {0, 0, 4});
  Box("wall", {0, 0, 6});
  auto seen = [](LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global) {
    return Physics::Ray({}, Vec3::Forward, 100, layers, triggers)->Collider->Object().Name;
  };
  EXPECT_EQ(seen(), "volume");
  EXPECT_EQ(seen(Layers::All), "hidden");
  EXPECT_EQ(seen(Layers::DefaultQuery, Triggers::Ignore), "wall");
  {
    // Changes what Triggers::Global stands for until the end of the block. An explicit Include
    // still wins over it.
    Physics::TriggerQueries ignored(false);
    EXPECT_EQ(seen(), "wall");
    EXPECT_EQ(seen(Layers::DefaultQuery, Triggers::Include), "volume");
  }
  EXPECT_EQ(seen(), "volume");
}

TEST_F(QueryTest, TellOfOneColliderAlone) {
  auto& capsule = Object("capsule", {10, 0, 0}).Add<CapsuleCollider>();  // 0.5 m thick to each side, 2 m high
  capsule.SetDirection(CapsuleAxis::X);
  // The scale along the axis stretches the height to 2 * 2 = 4, and the larger of the other two
  // stretches the radius to 0.5 * 3 = 1.5.
  capsule.Tf().SetLocalScale({2, 1, 3});
  capsule.SetEnabled(false);
  EXPECT_EQ(capsule.WorldBounds(), (Bounds{{8, -1.5f, -1.5f}, {12, 1.5f, 1.5f}}));
  EXPECT_FLOAT_EQ(capsule.Ray({10, 5, 0}, Down)->Distance, 3.5f);
  EXPECT_FLOAT_EQ(capsule.Ray({0, 0, 0}, Vec3::Right)->Distance, 8);
  EXPECT_FALSE(capsule.Ray({10, 0, 0}, Vec3::Right)) << "from inside";
  EXPECT_EQ(capsule.ClosestPoint({10, 1, 0}), Vec3(10, 1, 0));
  EXPECT_FLOAT_EQ(Distance(capsule.ClosestPoint({10, 5, 0}), {10, 1.5f, 0}), 0);
  // With half extents of 1 this box reaches down to 1.4, below the capsule's top at 1.5. From 2.6
  // it reaches only 1.6.
  EXPECT_TRUE(capsule.Touches(Shape::Box(Vec3::One), Vec3{10, 2.4f, 0}));
  EXPECT_FALSE(capsule.Touches(Shape::Box(Vec3::One), Vec3{10, 2.6f, 0}));

  auto& box = Box("box", {});
  // The poses given count, not the collider's own, so one box can be tested against itself.
  // Centres 0.9 apart overlap by 0.1, and the direction is the way out for the first.
  auto depth = Physics::Penetrate(box, Vec3{0, 0.9f, 0}, box, Vec3());
  ASSERT_TRUE(depth);
  EXPECT_NEAR(depth->Depth, 0.1f, 1e-3f);
  EXPECT_NEAR(depth->Direction.Y, 1, 1e-3f);
  EXPECT_FALSE(Physics::Penetrate(box, Vec3{0, 1.1f, 0}, box, Vec3()));
}

TEST_F(QueryTest, SeeWhatHasJustMoved) {
  auto& box = Box("box", {0, 0, 5});
  EXPECT_TRUE(Physics::Ray({}, Vec3::Forward));
  box.Tf().SetPosition({5, 0, 0});
  EXPECT_FALSE(Physics::Ray({}, Vec3::Forward));
  EXPECT_TRUE(Physics::Ray({}, Vec3::Right));
  box.SetSize({1, 1, 20});
  EXPECT_FLOAT_EQ(Physics::Ray({5, 0, -20}, Vec3::Forward)->Distance, 10);
}

TEST_F(QueryTest, RefuseWhatIsNoNumber) {
  const float none = std::nanf("");
  EXPECT_THROW(Physics::Ray({none, 0, 0}, Down), std::invalid_argument);
  EXPECT_THROW(Physics::Sweep(Shape::Sphere(0), Vec3(), Down), std::invalid_argument);
  EXPECT_THROW(Physics::Sweep(Shape::Sphere(1), Vec3{0, none, 0}, Down), std::invalid_argument);
  EXPECT_FALSE(Physics::Ray({}, Vec3::Zero)) << "no direction is no error, just no way";
}

TEST_F(QueryTest, BadCollidersStayOutWithOneErrorUntilTheyAreMended) {
  auto& box = Box("box", {0, 0, 5}, {0, 0, 1});
  FrameLoop::Step();
  FrameLoop::Step();
  auto errors = TakeErrors();
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors[0].contains("Test/box")) << errors[0];
  EXPECT_FALSE(Physics::Ray({}, Vec3::Forward));
  box.SetSize(Vec3::One);
  EXPECT_TRUE(Physics::Ray({}, Vec3::Forward));

  // Once mended, a collider that turns bad again is reported again.
  box.Tf().SetPosition({0, 0, std::nanf("")});
  EXPECT_FALSE(Physics::Ray({}, Vec3::Forward));
  EXPECT_EQ(TakeErrors().size(), 1u);
  box.Tf().SetPosition({0, 0, 5});
  EXPECT_TRUE(Physics::Ray({}, Vec3::Forward));

  box.Tf().SetLocalScale({});  // a scale of 0 is no error: nothing is hit
  EXPECT_FALSE(Physics::Ray({}, Vec3::Forward));
}
