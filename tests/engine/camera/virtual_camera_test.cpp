/*
 * Drives virtual cameras through real frames and checks where the scene's one real camera ends up.
 * The fixture puts a Camera and its CameraBrain on one object in a scene shown at 1600 by 900;
 * each test adds views, changes their fields, steps the frame loop and then reads the camera's
 * position or projects a point with ToViewport. A change to a view reaches the camera during a
 * step, so a test steps before it reads. Screen size and time scale outlive the scene, so the
 * fixture's destructor puts them back.
 */
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/camera/impulse.hpp"
#include "engine/camera/target_group.hpp"
#include "engine/scene/scene.hpp"
#include "tests/support/scene_on_screen.hpp"

namespace {
bool Near(Vec3 a, Vec3 b, float within = 0.001f) { return Distance(a, b) < within; }

struct VirtualCameraTest : testing::Test {
  Ptr<Scene> scene = SceneOnScreen(1600, 900);
  Camera& camera = scene->Create("Main").Add<Camera>();
  CameraBrain& brain = camera.Object().Add<CameraBrain>();

  // A test may end with the time scale at 0, so it is set back here, or the tests that follow
  // would run in a paused game.
  ~VirtualCameraTest() override {
    Scenes::Unload(*scene);
    Screen::SetSize({1280, 720});
    Time::SetScale(1);
    FrameLoop::Step();
  }
  VirtualCamera& Make(Vec3 at, bool isActive = true) {
    auto& object = scene->Create("View", nullptr, isActive);
    object.Tf().SetPosition(at);
    return object.Add<VirtualCamera>();
  }
  Transform& Thing(Vec3 at) {
    auto& tf = scene->Create("Thing").Tf();
    tf.SetPosition(at);
    return tf;
  }
  static void Run(float seconds) {
    // Adding 0.5 rounds to the nearest frame, so a product that lands just under a whole number
    // loses none: Run(1.2f) makes 72 steps.
    for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) FrameLoop::Step();
  }
  Vec3 Eye() const { return camera.Tf().Position(); }

  // Runs for longer than a blend lasts, and returns the camera's position.
  Vec3 Settled() {
    Run(1.2f);
    return Eye();
  }
};

TEST_F(VirtualCameraTest, TheLastActivatedWinsAndLeavingItBlendsBack) {
  auto& follow = Make({0, 0, 0});
  auto& near = Make({10, 0, 0}, false);
  auto& close = Make({20, 0, 0}, false);
  close.Lens.FieldOfView = 30;
  FrameLoop::Step();
  EXPECT_EQ(Eye(), Vec3(0, 0, 0));  // the first view is shown at once, without a blend
  EXPECT_FALSE(brain.Blend());

  near.Object().SetActive(true);
  // These 30 frames end in the middle of the blend from 0 to 10, hence the wide bounds of 3 and 7
  // around the halfway point.
  Run(0.5f);
  ASSERT_TRUE(brain.Blend());
  EXPECT_EQ(brain.Blend()->From, &follow);
  EXPECT_EQ(brain.Active(), &near);
  EXPECT_GT(Eye().X, 3);
  EXPECT_LT(Eye().X, 7);
  Vec3 before = Eye();
  close.Object().SetActive(true);  // in the middle of the blend
  // The new blend starts from where the camera is now, not from either view of the old one. A
  // single frame therefore moves it by less than 0.3, though the goal is more than 10 away.
  FrameLoop::Step();
  EXPECT_TRUE(Near(Eye(), before, 0.3f));
  EXPECT_EQ(Settled(), Vec3(20, 0, 0));
  EXPECT_EQ(camera.FieldOfView, 30);
  EXPECT_FALSE(brain.Blend());

  // With the newest view gone the one activated before it takes over again, and the camera leaves
  // 20 gradually.
  close.Object().SetActive(false);
  FrameLoop::Step();
  EXPECT_EQ(brain.Active(), &near);
  EXPECT_GT(Eye().X, 19);
  EXPECT_EQ(Settled(), Vec3(10, 0, 0));
  near.Object().DestroyNow();
  Time::SetScale(0);  // views blend even in a paused game
  EXPECT_EQ(Settled(), Vec3(0, 0, 0));

  auto& important = Make({5, 0, 0});
  important.Priority = 1;
  auto& later = Make({6, 0, 0});
  // Priority goes before the order of activation: the view at 5 wins with its 1 although the one
  // at 6 came later.
  EXPECT_EQ(Settled(), Vec3(5, 0, 0));
  later.Channels = 2;
  later.Priority = 9;
  EXPECT_EQ(Settled(), Vec3(5, 0, 0));  // this brain doesn't use `later`, since they have no channel in common
}

TEST_F(VirtualCameraTest, ATargetIsSeenWhereTheCameraWantsIt) {
  auto& hero = Thing({3, 1, 8});
  auto& view = Make({});
  view.Track = &hero;
  view.Tf().SetRotation(Quat::Euler(25, 315, 0));
  view.Distance = 12;
  // ScreenPosition is an offset from the middle of the picture as a fraction of its size: {-0.4,
  // 0.3} puts the target at {0.1, 0.8} in the viewport. The depth stays 12, the view's Distance,
  // in both projections.
  for (Vec2 place : {Vec2{0, 0}, {0.25f, 0}, {-0.4f, 0.3f}}) {
    view.ScreenPosition = place;
    for (bool orthographic : {false, true}) {
      camera.Orthographic = orthographic;
      FrameLoop::Step();
      EXPECT_TRUE(Near(camera.ToViewport(hero.Position()), {0.5f + place.X, 0.5f + place.Y, 12}));
    }
  }
  // With damping the camera trails the target: 12 frames after a jump of 4 it has covered between
  // 1 and 3.5 of it, and 72 frames later it is within 0.05 of the end.
  view.Damping = 1;
  Vec3 before = Eye();
  hero.SetPosition(hero.Position() + Vec3{4, 0, 0});
  Run(0.2f);
  EXPECT_GT(Eye().X - before.X, 1);
  EXPECT_LT(Eye().X - before.X, 3.5f);
  EXPECT_TRUE(Near(Settled(), before + Vec3{4, 0, 0}, 0.05f));

  view.Track = nullptr;
  view.LookAt = &hero;
  FrameLoop::Step();
  // Z is compared with itself, so the check rests on X: a view that only looks at its target still
  // centres it from left to right.
  EXPECT_TRUE(Near(Flat(camera.ToViewport(hero.Position())), {0.5f, 0, camera.ToViewport(hero.Position()).Z}));
}

TEST_F(VirtualCameraTest, WhileItBlendsToTheOtherSideTheTargetStaysInThePicture) {
  auto& hero = Thing({3, 1, 8});
  // The step inside the loop shows the first view before the second exists, so the second one
  // starts a blend instead of being shown at once.
  for (float yaw : {0.f, 160.f}) {
    auto& view = Make({});
    view.Track = &hero;
    view.Distance = 20;
    view.Tf().SetRotation(Quat::Euler(45, yaw, 0));
    FrameLoop::Step();
  }
  for (int i = 0; i < 70; ++i) {
    FrameLoop::Step();
    // The camera has to circle the target. On a straight line between the two places it would be
    // only about 14.4 away from it halfway, not 20.
    ASSERT_TRUE(Near(camera.ToViewport(hero.Position()), {0.5f, 0.5f, 20}));
  }
  EXPECT_FALSE(brain.Blend());
}

TEST_F(VirtualCameraTest, AGroupIsFramedByPullingBackWithinBounds) {
  auto& group = scene->Create("Group").Add<TargetGroup>();
  auto &left = Thing({-8, 0, 0}), &right = Thing({8, 0, 0}), &far = Thing({0, 0, 40});
  // The zero weight keeps the far member from pulling the group's centre, which stays at the
  // origin between the other two.
  group.Members = {{&left, 1, 1}, {&right, 1, 1}, {&far, 0, 1}};
  auto& view = Make({});
  view.Track = &group.Tf();
  view.Distance = 5;
  auto& framing = view.Object().Add<GroupFraming>();
  FrameLoop::Step();
  EXPECT_TRUE(Near(group.Tf().Position(), {}));
  Vec3 edge = camera.ToViewport({8, 0, 0});
  EXPECT_GT(edge.X, 0.8f);
  EXPECT_LT(edge.X, 0.9f);

  // Travel.X limits how far the framing may pull back: from a distance of 5 by at most 2, which
  // leaves the camera at -7.
  framing.Travel.X = -2;
  FrameLoop::Step();
  EXPECT_NEAR(Eye().Z, -7, 0.01f);
  framing.Travel.X = -100;
  framing.Damping = 0.4f;
  // The wide limit lets the camera go back to its full framing, but damping holds the first frame
  // to less than half a metre.
  FrameLoop::Step();
  EXPECT_GT(Eye().Z, -7.5f);
  Run(2);
  EXPECT_NEAR(camera.ToViewport({8, 0, 0}).X, edge.X, 0.01f);
  group.Members[2].Weight = 1;
  // Update is called directly, so the new centre is there without a frame: three equal weights
  // give 40 / 3.
  group.Update();
  EXPECT_TRUE(Near(group.Tf().Position(), {0, 0, 40.f / 3}));
  group.SetEnabled(false);
  left.SetPosition({-80, 0, 0});
  FrameLoop::Step();
  EXPECT_TRUE(Near(group.Tf().Position(), {0, 0, 40.f / 3}));
}

TEST_F(VirtualCameraTest, ImpulsesShakeThoseThatListen) {
  auto& view = Make({});
  auto& listener = view.Object().Add<ImpulseListener>();
  auto& source = Thing({10, 0, 0}).Object().Add<ImpulseSource>();
  // Returns the greatest distance from the origin, where the view rests, over 15 frames. Each
  // shake must be over by then, or it would add to the next measurement.
  auto strongest = [&] {
    float most = 0;
    for (int i = 0; i < 15; ++i) {
      FrameLoop::Step();
      most = std::max(most, Length(Eye()));
    }
    EXPECT_EQ(Eye(), Vec3::Zero);  // the shake is over
    return most;
  };
  source.Fire();
  float once = strongest();
  EXPECT_GT(once, 0.3f);
  source.Fire(2);
  EXPECT_NEAR(strongest(), 2 * once, 0.01f);
  // Two impulses at once add up by default; in the Strongest mode below they count as one.
  source.Fire();
  source.Fire();
  EXPECT_NEAR(strongest(), 2 * once, 0.01f);
  listener.Combines = ImpulseListener::Mode::Strongest;
  source.Fire();
  source.Fire();
  EXPECT_NEAR(strongest(), once, 0.01f);
  listener.Gain = 3;
  source.Fire();
  EXPECT_NEAR(strongest(), 3 * once, 0.01f);
  listener.Gain = 1;

  source.Definition->Reach = ImpulseReach::Dissipating;
  source.Definition->DissipationDistance = 20;
  // The source is 10 away from the view, half of the dissipation distance, so half the strength
  // arrives. The next impulse starts 30 away and doesn't arrive at all.
  source.Fire();
  EXPECT_NEAR(strongest(), once / 2, 0.02f);
  source.FireAt({30, 0, 0}, {0, 1, 0});
  EXPECT_EQ(strongest(), 0);
  source.Definition->Channels = 2;
  source.Fire();
  EXPECT_EQ(strongest(), 0);
  source.Definition.reset();
  source.Fire();
  EXPECT_EQ(strongest(), 0);
}

TEST_F(VirtualCameraTest, AnImpulseCanBeStretchedMovedInTimeAndStopped) {
  Make({}).Object().Add<ImpulseListener>();
  ImpulseDefinition definition{.Shape = ImpulseShape::Custom, .CustomShape = Curve::Linear(0, 0, 2, 1)};
  auto event = Impulses::Start(definition, {}, {0, 2, 0});
  event->Sustain = 10;
  event->StartTime = Impulses::Now() - 5;
  FrameLoop::Step();
  // The curve is stretched over the 10 seconds of Sustain. At 5 seconds it gives 0.5, which times
  // the velocity of 2 makes 1; the one frame in between fits in the tolerance.
  EXPECT_TRUE(Near(Eye(), {0, 1, 0}, 0.01f));
  event->Stop();
  FrameLoop::Step();
  EXPECT_EQ(Eye(), Vec3::Zero);
}
}  // namespace
