#include "engine/animation/reaching_chain.hpp"

#include <gtest/gtest.h>

#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"
#include "tests/allocations.hpp"

namespace {
// A neck of five links of 1 m each, which lies along z.
struct ReachingChainTest : testing::Test {
  SceneObject& Body = Scenes::Create("Sea", true)->Create("body");
  Transform &Middle = Scenes::Active().Create("middle").Tf(), &Goal = Scenes::Active().Create("goal").Tf();
  std::vector<Transform*> Bones;

  ReachingChainTest() {
    Transform* last = &Body.Tf();
    for (int i = 0; i <= 5; ++i) {
      last = &Scenes::Active().Create("bone", last).Tf();
      last->SetLocalPosition({0, 0, i ? 1.f : 0.f});
      Bones.push_back(last);
    }
    Body.SetActive(false);
    auto& chain = Body.Add<ReachingChain>();
    chain.Root = Bones.front();
    chain.Tip = Bones.back();
    chain.Middle = &Middle;
    chain.Goal = &Goal;
    Body.SetActive(true);
  }
  void Reach(Vec3 middle, Vec3 goal, Quat turn = {}) {
    Middle.SetPosition(middle);
    Goal.SetPose(goal, turn);
    FrameLoop::Step(1. / 60);
  }
  float NearestTo(Vec3 point) const {
    float nearest = Infinity;
    for (size_t i = 1; i < Bones.size(); ++i)
      for (float t = 0; t <= 1; t += 0.05f)
        nearest = std::min(nearest, Distance(point, Lerp(Bones[i - 1]->Position(), Bones[i]->Position(), t)));
    return nearest;
  }
};

TEST_F(ReachingChainTest, EndsAtItsGoalHoweverFarThatIs) {
  struct Case {
    Vec3 Middle, Goal;
  };
  for (const Case& at : {Case{{0, 3, 4}, {0, 0, 12}}, {{0, 1, 1}, {0, 0, 2}}, {{2, 2, 0}, {4, -1, -3}}}) {
    const Quat turn = Quat::Euler(90, 30, 0);
    Reach(at.Middle, at.Goal, turn);
    EXPECT_LT(Distance(Bones.front()->Position(), Vec3()), 1e-4f);
    EXPECT_LT(Distance(Bones.back()->Position(), at.Goal), 1e-3f);
    EXPECT_LT(Angle(Bones.back()->Rotation(), turn), 0.1f);
    EXPECT_LT(NearestTo(at.Middle), 0.4f);

    const float link = Distance(Bones[0]->Position(), Bones[1]->Position());
    for (size_t i = 1; i < Bones.size(); ++i) {
      const Vec3 way = Bones[i]->Position() - Bones[i - 1]->Position();
      EXPECT_NEAR(Length(way), link, 0.15f * link) << "the links stretch alike";
      EXPECT_LT(Angle(Bones[i - 1]->Forward(), way), 0.5f) << "each points at the next";
    }
  }
}

TEST_F(ReachingChainTest, AllocatesNothing) {
  Reach({0, 3, 4}, {0, 0, 12});
  const long before = Allocations();
  Reach({0, 4, 4}, {0, 1, 12});
  EXPECT_EQ(Allocations(), before);
}
}  // namespace
