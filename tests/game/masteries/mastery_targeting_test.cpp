/*
 * Checks how masteries choose a target and how far a body can go. The first tests spawn harmless
 * boars around the hero and ask for the nearest one, for reach and for sight. The last builds a
 * small terrace high above the floor and sends the hero's body shape along it by calculation,
 * without moving him.
 */
#include "game/masteries/mastery_targeting.hpp"

#include "engine/physics/character_controller.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
class Targeting : public FightTest {
 protected:
  static Ref<AI> Boar(Vec3 position) {
    const Ref<AI> boar = Spawn("Enemy-Boar", position).Find<AI>();
    boar->AttackBlocker.Activate();
    return boar;
  }
  // frontDot is the lowest allowed cosine between the hero's forward and the way to the enemy: 0.5
  // allows 60 degrees to each side, -1 all directions.
  static Ref<AI> Nearest(
      float frontDot, FunctionRef<bool(AI&)> isTarget = [](AI&) { return true; }) {
    return MasteryTargeting::NearestInFront(Hero(), frontDot, isTarget);
  }
  static MasteryTargeting::Body HeroBody() { return MasteryTargeting::Body::Of(Hero()); }
};

TEST_F(Targeting, PicksTheNearestHostileOneInTheCone) {
  const auto behind = Boar({0, 0, -2}), near = Boar({0, 0, 4}), far = Boar({1, 0, 8});
  EXPECT_EQ(Nearest(0.5f), near);
  EXPECT_EQ(Nearest(-1), behind);
  EXPECT_EQ(Nearest(0.5f, [&](AI& enemy) { return &enemy != near.Get(); }), far);

  near->SetFaction(Faction::Humans);
  EXPECT_EQ(Nearest(0.5f), far);
  far->Health()->Kill();
  EXPECT_FALSE(Nearest(0.5f));
}

TEST_F(Targeting, WallsAndHeightsPutATargetOutOfReach) {
  const auto boar = Boar({0, 0, 4});
  EXPECT_TRUE(MasteryTargeting::InReach(Hero(), *boar, 4.2f));
  EXPECT_FALSE(MasteryTargeting::InReach(Hero(), *boar, 3.5f));
  // Body reach is measured to the boar's edge, so a reach shorter by its radius still gets there.
  EXPECT_TRUE(MasteryTargeting::InBodyReach(Hero(), *boar, 4.2f - boar->ControllerRadius()));

  SceneObject& wall = Box({0, 1, 2}, {2, 2, 0.2f});
  EXPECT_FALSE(MasteryTargeting::InSight(Hero(), *boar));
  wall.Tf().SetPosition({0, 0, 2});  // up to the hero's waist
  EXPECT_TRUE(MasteryTargeting::InSight(Hero(), *boar));
  EXPECT_FALSE(MasteryTargeting::IsLevel({}, {0, MasteryTargeting::MaxHeightGap, 0}));
}

TEST_F(Targeting, ABodyWalksUpStepsAndStopsAtWallsAndEdges) {
  Box({0, 9.5f, 2}, {4, 1, 8});   // a terrace at 10 m, from z = -2 to 6
  Box({0, 10, 3}, {4, 0.4f, 1});  // with a step of 0.2 m
  const Vec3 start{0, 10, 0};
  const auto walks = [&](Vec3 direction, float distance) {
    return HeroBody().WalkableDistance(start, direction, distance, 0.5f, 1, 0.3f);
  };
  EXPECT_NEAR(walks(Vec3::Forward, 4), 4, 0.01f);
  // The terrace ends at z = 6 and the walk stops 0.3 before the edge, the last argument of
  // WalkableDistance, which gives 5.7.
  EXPECT_NEAR(walks(Vec3::Forward, 9), 5.7f, 0.12f);
  EXPECT_EQ(walks(Vec3::Up, 4), 0);

  Box({1.5f, 11, 0}, {0.2f, 2, 4});
  // The wall's near face is at 1.5 - 0.1 = 1.4, and the body's centre has to stop one radius
  // before it.
  const float free = 1.4f - HeroBody().Radius;
  EXPECT_NEAR(walks(Vec3::Right, 4), free, 0.05f);
  EXPECT_NEAR(HeroBody().FreeDistance(start, Vec3::Right, 4), free, 0.05f);
  EXPECT_FALSE(HeroBody().IsPathClear(start, {3, 10, 0}));
  EXPECT_FALSE(HeroBody().Fits({1.5f, 10, 0}));
  EXPECT_TRUE(HeroBody().Fits(start));
  // At z = 7 the terrace is already over, and there is no ground within 1 m.
  EXPECT_FALSE(HeroBody().TryGetGround({0, 10, 7}, 1, 1));
}
}  // namespace
