/*
 * Simulates a hanging chain of links and checks its shape after a number of frames. The fixture
 * builds the chain under a holder at a height of 2, sticking out sideways, so that gravity has
 * something to do; tests then add colliders or wind, move the holder or change the cloth, and
 * mostly look at the last link. The chain is 1 m long, so at rest its tip hangs at {0, 1, 0}.
 */
#include "engine/cloth/bone_cloth.hpp"

#include "engine/cloth/cloth_wind.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"

namespace {
struct BoneClothTest : testing::Test {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  std::vector<Transform*> links;
  // Chain uses `scene` and fills `links`, so this member must be declared after both.
  BoneCloth& cloth = Chain(scene->Create("holder", nullptr).Tf());

  BoneClothTest() { scene->Roots()[0]->Tf().SetPosition({0, 2, 0}); }
  ~BoneClothTest() override {
    Scenes::Unload(*scene);
    FrameLoop::Step();
  }

  // A chain of 11 links, 0.1 m apart, that sticks out to the right.
  BoneCloth& Chain(Transform& holder) {
    Transform* above = &holder;
    for (int i = 0; i < 11; ++i) {
      above = &scene->Create("link", above).Tf();
      // The first link sits on the holder itself, so 11 links span ten gaps of 0.1 m.
      above->SetLocalPosition({i ? 0.1f : 0, 0, 0});
      links.push_back(above);
    }
    auto& made = holder.Object().Add<BoneCloth>();
    made.Roots = {links[0]};
    return made;
  }
  template <class T> T& Solid(Vec3 at) {
    auto& object = scene->Create("solid");
    object.Tf().SetPosition(at);
    auto& solid = object.Add<T>();
    cloth.Colliders.push_back(&solid);
    return solid;
  }
  static void Run(float seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) FrameLoop::Step();
  }
  Vec3 Tip() const { return links.back()->Position(); }
  Transform& Holder() const { return cloth.Tf(); }
};

TEST_F(BoneClothTest, AChainSwingsDownAndComesToRestUnstretched) {
  Vec3 start = Tip();
  EXPECT_LT(Distance(start, {1, 2, 0}), 0.001f);
  FrameLoop::Step();
  EXPECT_TRUE(cloth.IsBuilt());
  float farthest = 0;
  for (int i = 0; i < 600; ++i) {
    FrameLoop::Step();
    // The chain starts on the right, so a negative X shows that it swings through to the other
    // side before it settles.
    farthest = std::max(farthest, -Tip().X);
    for (size_t k = 1; k < links.size(); ++k)
      ASSERT_NEAR(Distance(links[k - 1]->Position(), links[k]->Position()), 0.1f, 1e-4f);
  }
  EXPECT_GT(farthest, 0.3f);
  EXPECT_LT(Distance(Tip(), {0, 1, 0}), 0.05f);

  cloth.AddVelocity({0, 0, 3000});  // faster than MostSpeed allows
  Run(0.1f);
  EXPECT_GT(Tip().Z, 0.4f);
  cloth.SetEnabled(false);
  Vec3 frozen = Tip();
  Run(0.5f);
  EXPECT_EQ(Tip(), frozen);
  // The chain goes on from the pose it was frozen in; it doesn't jump back to its start. Reset
  // does that, and without waiting for a frame.
  cloth.SetEnabled(true);
  FrameLoop::Step();
  EXPECT_LT(Distance(Tip(), frozen), 0.05f);
  cloth.Reset();
  EXPECT_LT(Distance(Tip(), start), 0.01f);
}

TEST_F(BoneClothTest, ItLiesOnCapsulesAndPlanesWhileTheyAreEnabled) {
  auto& ground = Solid<ClothPlane>({0, 1.4f, 0});
  auto& leg = Solid<ClothCapsule>({0.05f, 1.7f, 0});
  leg.StartRadius = leg.EndRadius = 0.12f;
  leg.Tf().SetRotation(Quat::Euler(90, 0, 0));
  Run(5);
  for (auto* link : links) {
    EXPECT_GT(link->Position().Y, 1.4f);
    // The capsule lies along Z, so its distance is measured in X and Y. The bound is a little
    // below the radius of 0.12.
    EXPECT_GT(Length(Vec3{link->Position().X - 0.05f, link->Position().Y - 1.7f, 0}), 0.1f);
  }
  ground.SetEnabled(false);
  // The cloth's list still names the destroyed capsule and the disabled plane, yet neither holds
  // the chain up any more.
  leg.Object().DestroyNow();
  Run(8);
  EXPECT_LT(Distance(Tip(), {0, 1, 0}), 0.05f);
}

TEST_F(BoneClothTest, WindLiftsItAndJumpsTakeItAlong) {
  Run(6);
  auto& wind = scene->Create("wind").Add<ClothWind>();
  wind.Tf().SetPosition({0, 2, 0});
  wind.Strength = 9.81f;
  wind.Turbulence = 0;
  Run(6);
  EXPECT_NEAR(Tip().Z, 0.7f, 0.05f);  // 45 degrees: the wind is as strong as gravity
  wind.Tf().SetPosition({0, 2, 20});  // out of reach
  Run(12);
  EXPECT_NEAR(Tip().Z, 0, 0.05f);

  Holder().SetPosition({50, 0, 0});
  FrameLoop::Step();
  // A single frame is enough to carry the hanging chain along over 50 m, instead of dragging it
  // behind.
  EXPECT_LT(Distance(Tip(), {50, -1, 0}), 0.1f);
  // Full stiffness brings back the pose the chain was built in, straight out to the right.
  cloth.Stiffness = 1;
  Run(1);
  EXPECT_LT(Distance(Tip(), {51, 0, 0}), 0.01f);
}

TEST_F(BoneClothTest, TellsWhenAllHasMovedAndStandsStillWithTheGame) {
  int steps = 0;
  BoneCloth::Stepped.Add(&cloth, [&steps] { ++steps; });
  FrameLoop::Step();
  EXPECT_EQ(steps, 1);
  Time::SetScale(0);
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(steps, 1);
  // The fixture doesn't restore the time scale, so the test has to.
  Time::SetScale(1);
}
}  // namespace
