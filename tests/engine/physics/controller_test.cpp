/*
 * Checks the character controller, which goes only where Move sends it: over steps, stairs and
 * slopes, along walls, out of clefts and against other characters. Go plays frames and turns
 * velocities into distances with Time::Delta, so a frame has to be stepped before its moves. Tests
 * that call Move themselves give plain distances in metres, often without any frame in between.
 * Bumps records the hits that a walker is told of and can run a handler in the middle of a move.
 */
#include "tests/allocations.hpp"
#include "tests/engine/physics/physics_fixture.hpp"

namespace {
struct ControllerTest : PhysicsTest {
  // Used as a constant velocity, not an acceleration: each frame asks for a fall of 9.81 * delta,
  // about 0.16 m at 60 frames a second.
  static constexpr Vec3 Gravity{0, -9.81f, 0};
  // Moves a walker as enemies and the hero are moved: first a fall, then a step.
  void Go(CharacterController& walker, Vec3 velocity, float seconds, double frame = 1. / 60) {
    // The small margin keeps rounding from adding a frame at the end, which matters to callers
    // that ask for exactly one.
    for (double end = Time::Now() + seconds - 1e-6; Time::Now() < end;) {
      FrameLoop::Step(frame);
      walker.Move(Gravity * float(Time::Delta()));
      walker.Move(velocity * float(Time::Delta()));
    }
  }
};

struct Bumps : Component {
  std::vector<ControllerHit> All;
  std::function<void(const ControllerHit&)> Do;
  void OnControllerHit(const ControllerHit& hit) override {
    // The hit is stored before the handler runs, so it counts even if the handler disables the
    // walker.
    All.push_back(hit);
    if (Do) Do(hit);
  }
};
}  // namespace

TEST_F(ControllerTest, ALevelWalkStaysGroundedWithItsSpeedAtEveryFrameRate) {
  Floor();
  for (double rate : {30., 60., 240.}) {
    auto& walker = Walker({});
    // The walker first settles on the floor, so the height taken next is its resting one.
    Go(walker, {}, 0.2f, 1 / rate);
    const float height = walker.Tf().Position().Y;
    for (int i = 0; i < 100; ++i) {
      Go(walker, {2, 0, 1}, float(1 / rate), 1 / rate);
      ASSERT_TRUE(walker.IsGrounded()) << rate;
      ASSERT_NEAR(Distance(walker.Velocity(), {2, 0, 1}), 0, 1e-3f);
    }
    // Compared exactly: a hundred frames of falling and walking must not let the height drift at
    // all.
    EXPECT_EQ(walker.Tf().Position().Y, height);
    walker.Object().DestroyNow();
  }
}

TEST_F(ControllerTest, ClimbsStepsUpToItsOffset) {
  Floor();
  struct Case {
    float Step, Offset;
    bool Climbs;
  };
  // The third case has a step that the first one climbs, but almost no offset, so it is the offset
  // that decides.
  for (auto [height, offset, climbs] : {Case{0.29f, 0.3f, true}, {0.31f, 0.3f, false}, {0.29f, 1e-4f, false}})
    for (float speed : {0.4f, 4.f}) {
      // The step is 4 m wide around X = 3, so its front is at 1. A blocked walker with a radius of
      // 0.3 stops at 0.7.
      auto& step = Box("step", {3, height / 2, 0}, {4, height, 4});
      auto& walker = Walker({});
      walker.SetStepOffset(offset);
      // Both speeds would cover 1.6 m on free ground, so the same positions are expected of a slow
      // and a fast walker.
      Go(walker, {speed, 0, 0}, 1.6f / speed);
      EXPECT_NEAR(walker.Tf().Position().Y, climbs ? height : 0, 0.02f) << height << " " << offset << " " << speed;
      EXPECT_NEAR(walker.Tf().Position().X, climbs ? 1.6f : 0.7f, 0.03f);
      step.Object().DestroyNow();
      walker.Object().DestroyNow();
    }
}

// The hero falls faster and faster, and after a step into the air he looks for ground a little below.
TEST_F(ControllerTest, TheHeroKeepsHisFeetOnStairsAtEveryFrameRate) {
  Floor();
  // Stair i begins at X = 1.7 + 0.3 * i and its top is at 0.2 * i: the first is at 2.0 and 0.2
  // high, the tenth at 4.7 and 2 m high.
  for (int i = 1; i <= 10; ++i) Box("stair", {6.7f + float(i) * 0.3f, float(i) * 0.1f, 0}, {10, float(i) * 0.2f, 4});
  for (double rate : {20., 60., 240.}) {
    auto& hero = Walker({0, 0.01f, 0});
    float fall = 0;
    auto walk = [&](float speed, float seconds) {
      for (double end = Time::Now() + seconds; Time::Now() < end;) {
        FrameLoop::Step(1 / rate);
        const auto frame = float(Time::Delta());
        fall -= 9.81f * frame;
        hero.Move({0, fall * frame, 0});
        // The fall gathers speed for as long as he is in the air and has to start again from
        // nothing on the ground.
        if (hero.IsGrounded()) fall = 0;
        hero.Move({speed * frame, 0, 0});
        // Going down, the level move may carry him over an edge. One stair is 0.2 high, so a move
        // of that length reaches the next one.
        if (!hero.IsGrounded()) hero.Move({0, -0.2f, 0});
        ASSERT_TRUE(hero.IsGrounded()) << rate << " " << hero.Tf().Position().X;
      }
    };
    walk(3, 2);
    // 3 m/s for 2 s ends at 6, past the last edge. The loop has no margin for rounding, so one
    // more frame may run, which is 0.15 m at 20 frames a second.
    EXPECT_NEAR(hero.Tf().Position().X, 6, 0.2f);
    EXPECT_NEAR(hero.Tf().Position().Y, 2, 0.02f);
    walk(-3, 2);
    EXPECT_NEAR(hero.Tf().Position().Y, 0, 0.02f);
    hero.Object().DestroyNow();
  }
}

TEST_F(ControllerTest, FreeMovesAreExactAndCanBeTakenBack) {
  Floor();
  Box("wall", {2, 1, 0}, {1, 2, 10});
  auto& walker = Walker({});
  Go(walker, {}, 0.2f);
  const Vec3 start = walker.Tf().Position();
  // None of these ways reaches the wall, whose near face is at 1.5, and there is no gravity here,
  // so even the lift of half a metre has to come out exactly.
  for (Vec3 way : {Vec3{0.1f, 0, 0.3f}, {-0.7f, 0, 0}, {0, 0.5f, 0}, {0.01f, 0, 0}, {0, 0, 4}}) {
    walker.Move(way);
    EXPECT_NEAR(Distance(walker.Tf().Position(), start + way), 0, 1e-5f);
    walker.Move(-way);
    EXPECT_NEAR(Distance(walker.Tf().Position(), start), 0, 1e-3f);
  }
}

TEST_F(ControllerTest, SlidesAlongWallsAndStopsInCorners) {
  Floor();
  // The near face is at 1, so the walker is stopped at 0.7 while its motion along Z goes on
  // untouched.
  Box("wall", {1.5f, 1, 0}, {1, 2, 10});
  auto& walker = Walker({});
  Go(walker, {2, 0, 1}, 1);
  EXPECT_NEAR(walker.Tf().Position().X, 0.7f, 0.02f);
  EXPECT_NEAR(walker.Tf().Position().Z, 1, 0.05f);
  // The second wall's face is at Z = 2, which closes the corner at 0.7 and 1.7.
  Box("corner", {0, 1, 2.5f}, {10, 2, 1});
  Go(walker, {2, 0, 2}, 2);
  EXPECT_NEAR(walker.Tf().Position().X, 0.7f, 0.02f);
  EXPECT_NEAR(walker.Tf().Position().Z, 1.7f, 0.02f);
  // Pressing further into the wall reports a touch at the sides, and this level move must not cost
  // the walker its ground.
  EXPECT_TRUE(Has(walker.Move({0.1f, 0, 0}), MoveFlags::Sides));
  EXPECT_TRUE(walker.IsGrounded());
}

TEST_F(ControllerTest, WalksUpSlopesThatItsLimitAllowsAndSlidesDownOthers) {
  for (float degrees : {30.f, 60.f}) {
    auto& slope = Box("slope", {}, {20, 1, 10});
    slope.Tf().SetRotation(Quat::Euler(0, 0, degrees));
    auto& walker = Walker({-1, 1, 0});
    Go(walker, {}, 0.3f);
    const Vec3 start = walker.Tf().Position();
    Go(walker, {2, 0, 0}, 1);
    const float rise = walker.Tf().Position().Y - start.Y;
    if (degrees == 30) {
      EXPECT_NEAR(walker.Tf().Position().X - start.X, 2, 0.02f);
      // The level speed is kept on the slope, so 2 m forwards give a rise of 2 * tan 30°, about
      // 1.15 m.
      EXPECT_NEAR(rise, 2 * std::tan(ToRadians(30)), 0.05f);
      EXPECT_TRUE(walker.IsGrounded());
      // Only the fall is left in this second, and it must not make the walker creep downhill.
      Go(walker, {}, 1);
      EXPECT_NEAR(walker.Tf().Position().Y - start.Y, rise, 0.01f) << "it stands";
    } else {
      // At 60 degrees it ends lower than it started, although it pushes uphill all the time.
      EXPECT_LT(rise, 0);
      EXPECT_FALSE(walker.IsGrounded());
    }
    slope.Object().DestroyNow();
    walker.Object().DestroyNow();
  }
}

// A shore: a flat top, a steep bank that is `depth` metres high, and the invisible wall at its foot.
TEST_F(ControllerTest, GetsOutOfACleftUnlessItIsDeep) {
  for (float depth : {0.7f, 3.f}) {
    auto& top = Box("top", {-5, -0.5f, 0}, {10, 1, 10});
    auto& bank = Box("bank", {}, {10, 1, 10});
    bank.Tf().SetRotation(Quat::Euler(0, 0, -58));
    // Puts the upper left edge of the turned box at the origin, so the bank begins just where the
    // flat top ends.
    bank.Tf().SetPosition(bank.Tf().Rotation() * Vec3{5, -0.5f, 0});
    // The level distance at which the bank has gone down by depth: about 0.44 m for 0.7 and 1.87 m
    // for 3.
    const float foot = depth / std::tan(ToRadians(58));
    // Half of the wall's thickness is the last 0.5, so its near face is 0.6 m, one walker's width,
    // beyond the foot.
    auto& wall = Box("wall", {foot + 0.6f + 0.5f, 0, 0}, {1, 20, 10});
    auto& walker = Walker({foot, 0.2f - depth + 0.6f, 0});
    Go(walker, {}, 1);
    EXPECT_LT(walker.Tf().Position().Y, -0.2f);
    // The moves add up to 5 m towards the top, enough to get past X = -1 wherever the bank lets
    // the walker out.
    for (int frame = 0; frame < 100; ++frame) walker.Move({-0.05f, -0.02f, 0});
    EXPECT_EQ(walker.Tf().Position().X < -1, depth < 1) << "out of " << depth << " m";
    for (Collider* thing : std::initializer_list<Collider*>{&top, &bank, &wall, &walker}) thing->Object().DestroyNow();
  }
}

TEST_F(ControllerTest, HandlersOfHitsMayStopIt) {
  Floor();
  Box("wall", {2, 1, 0}, {1, 2, 10});
  auto& walker = Walker({});
  auto& bumps = walker.Object().Add<Bumps>();
  Go(walker, {}, 0.1f);
  // Drops the hits of the floor from settling, so that only the wall's is counted.
  bumps.All.clear();
  const Vec3 start = walker.Tf().Position();
  bumps.Do = [&](const ControllerHit& hit) {
    EXPECT_EQ(hit.Collider->Object().Name, "wall");
    EXPECT_NEAR(hit.Normal.X, -1, 1e-3f);
    EXPECT_EQ(hit.MoveDirection, Vec3::Right);
    // The length is that of the whole move asked for, not the 1.2 m that are free before the wall.
    EXPECT_FLOAT_EQ(hit.MoveLength, 3);
    walker.SetEnabled(false);
    walker.Tf().SetPosition(start);
  };
  walker.Move({3, 0, 0});
  EXPECT_EQ(bumps.All.size(), 1u);
  // Move must not go on after its handler, or it would overwrite the place that the handler has
  // set.
  EXPECT_EQ(walker.Tf().Position(), start);
  EXPECT_EQ(walker.Move({1, 0, 0}), MoveFlags::None) << "disabled ones don't move";
}

TEST_F(ControllerTest, OthersAreInItsWayUnlessTheyAreIgnored) {
  Floor();
  auto &walker = Walker({}), &other = Walker({1, 0, 0}, "other");
  auto push = [&] {
    // Each push starts from the same place, just above the floor. The other stands at 1, so two
    // radii of 0.3 stop the walker at 0.4.
    walker.Object().Tf().SetPosition({0, 0.01f, 0});
    walker.Move({1, 0, 0});
    return walker.Tf().Position().X;
  };
  EXPECT_NEAR(push(), 0.4f, 0.02f);
  Physics::IgnorePair(walker, other);
  EXPECT_FLOAT_EQ(push(), 1);
  Physics::IgnorePair(walker, other, false);
  EXPECT_NEAR(push(), 0.4f, 0.02f);
  walker.SetExcludeLayers(Layers::Mask({"Default"}));
  EXPECT_FLOAT_EQ(push(), 1);
  walker.SetExcludeLayers({});
  // The shield is a child that encloses the walker's lower part. With the other disabled, it alone
  // could hold the walker back.
  scene->Create("shield", &walker.Tf()).Add<BoxCollider>().SetSize({1, 1, 1});
  other.SetEnabled(false);
  EXPECT_FLOAT_EQ(push(), 1) << "its own parts are not in its way";
}

// A character that is moved by other means than Move may end up inside another.
TEST_F(ControllerTest, WhoIsPressedAgainstAThinThingStaysOnItsOwnSide) {
  Floor();
  // The gate's near face is at 0.9, so a walker that touches it stands at 0.6. The limit of 0.62
  // below leaves 2 cm.
  Box("gate", {1, 1, 0}, {0.2f, 2, 10});
  for (float aside : {0.f, 0.1f}) {
    auto &walker = Walker({0.5f, 0.01f, 0}), &other = Walker({-0.5f, 0.01f, aside}, "other");
    for (float x = -0.5f; x < 1.4f; x += 0.05f) {
      // The other is set 5 cm further each frame, right through the walker and the gate, so
      // overlaps have to be undone by the walker's own moves. The second round comes from slightly
      // aside, not head-on.
      other.Tf().SetPosition({x, 0.01f, aside});
      Go(walker, {}, 1.f / 60);
      ASSERT_LT(walker.Tf().Position().X, 0.62f) << "pressed from " << x;
      ASSERT_GT(walker.Tf().Position().Y, -0.1f);
    }
    walker.Object().DestroyNow();
    other.Object().DestroyNow();
  }
}

TEST_F(ControllerTest, IsLiftedByWhatRisesUnderIt) {
  auto& lift = Box("lift", {}, {4, 1, 4});
  auto& walker = Walker({0, 0.5f, 0});
  Go(walker, {}, 0.1f);
  for (int i = 0; i < 60; ++i) {
    // The lift ends at 59 * 0.05 = 2.95, and its top is half a metre higher.
    lift.Tf().SetPosition({0, float(i) * 0.05f, 0});
    Go(walker, {}, 1.f / 60);
    EXPECT_TRUE(walker.IsGrounded());
  }
  EXPECT_NEAR(walker.Tf().Position().Y, 59 * 0.05f + 0.5f, 0.03f);
}

TEST_F(ControllerTest, RefusesMovesThatAreNoNumbers) {
  auto& walker = Walker({});
  EXPECT_THROW(walker.Move({std::nanf(""), 0, 0}), std::invalid_argument);
}

TEST_F(ControllerTest, WalkingAllocatesNothing) {
  Floor();
  auto& walker = Walker({});
  auto& bumps = walker.Object().Add<Bumps>();
  Go(walker, {1, 0, 0}, 0.2f);
  // clear keeps the vector's capacity from the warm-up walk, so recording the next hits needs no
  // memory either.
  bumps.All.clear();
  const long before = Allocations();
  for (int i = 0; i < 3; ++i) walker.Move({0.1f, -0.1f, 0});
  EXPECT_EQ(Allocations(), before);
  // Shows that hits were told during the measured moves and that the count above covers them.
  EXPECT_FALSE(bumps.All.empty());
}
