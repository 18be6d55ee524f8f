// Common enemies, with something between them and the hero. ENEMY_SEEDS=100 tries a hundred places of each obstacle.
#include <cstdlib>

#include "engine/navigation/nav_piece.hpp"
#include "tests/game/enemies/enemy_kinds.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// The box is centred at half its height, so it stands on the ground.
struct InTheWay {
  const char* Name;
  Vec3 Size;  // the obstacle stands just north of the hero
};
constexpr InTheWay Obstacles[]{{"a field wall", {4, 1.2f, 0.6f}},
                               {"a fence", {3, 1.8f, 0.1f}},
                               {"a brazier", {0.6f, 1.5f, 0.6f}},
                               {"a rock", {2, 1.5f, 2}},
                               {"a camp fire", {1.6f, 0.6f, 1.6f}}};

class Hindered : public EnemyTest, public testing::WithParamInterface<std::string> {};
}  // namespace

// The giant worm never moves, and the weeper drifts through walls.
INSTANTIATE_TEST_SUITE_P(Enemies, Hindered, testing::ValuesIn(EnemyKind::Common({}, {"GiantWorm", "Weeper"})),
                         [](auto& kind) { return kind.param; });

TEST_P(Hindered, GoesRoundWhatIsInTheWayAndNeverStrikesThroughIt) {
  const char* asked = std::getenv("ENEMY_SEEDS");
  // Without the variable 2 seeds are tried, which makes 10 rounds for each kind of enemy.
  for (int seed = 1; seed <= (asked ? std::atoi(asked) : 2); ++seed)
    for (const auto& [name, size] : Obstacles) {
      SCOPED_TRACE(testing::Message() << name << ", seed " << seed);
      TearDown();
      SetUp();
      // Seeded before the places are drawn, so the seed named in a failure brings back the same
      // places.
      Random::Seed(uint64_t(seed));
      // The near face is 0.45 from the hero whatever the size. Sideways the obstacle shifts by up
      // to 0.4 of its width, so he stays behind it: the field wall, 4 wide, moves 1.6 at most and
      // still reaches 0.4 past him.
      const Vec3 middle{Random::Float(-0.4f, 0.4f) * size.X, size.Y / 2, 0.45f + size.Z / 2};
      Box(middle, size).Add<NavObstacle>().Size = size;
      // Time for the navigation to take in the obstacle before the enemy chooses its way.
      Step(0.2);
      // The far face is at 0.45 + size.Z, so the enemy starts at least 0.75 beyond it.
      AI& enemy = Enemy("Enemy-" + GetParam(), {Random::Float(-1, 1), 0, size.Z + Random::Float(1.2f, 4)},
                        {{.Name = "target-player"}});

      const bool isHit = StepUntil([] { return Hero().Health()->NormalizedValue() < 1; }, 60);
      const Vec3 place = enemy.Tf().Position();
      EXPECT_TRUE(isHit) << "it stands at " << place.X << ", " << place.Z << " in " << Shows(enemy);
      const Vec3 way = Hero().Tf().Position() - place;
      // The field wall is 1.2 high: a ray at 1.3 passes over it, one at 1 strikes it. The camp
      // fire, at 0.6, is below both.
      const float height = enemy.HoldsRangedWeapon() ? 1.3f : 1;  // archers shoot over a field wall
      EXPECT_FALSE(isHit && Physics::Ray(place + Vec3::Up * height, Normalized(way), Length(way),
                                         Layers::Mask({"Default"}), Triggers::Ignore))
          << "it strikes from " << place.X << ", " << place.Z;
    }
}

// The hero stands on a high block, or behind a wall that the navigation doesn't know.
TEST_P(Hindered, NeverRunsOnTheSpotWhereItCantGetAtHim) {
  // The block's top is at 4, where the hero stands. The wall is 30 wide and lies between him and
  // the enemy at z 7. Neither gets a NavObstacle.
  struct {
    const char* Name;
    Vec3 Middle, Size, Hero;
  } const refuges[]{{"on a block", {0, 2, 0}, {3, 4, 3}, {0, 4, 0}}, {"behind a wall", {0, 2, 3}, {30, 4, 0.5f}, {}}};
  for (const auto& [name, middle, size, refuge] : refuges) {
    SCOPED_TRACE(name);
    TearDown();
    SetUp();
    Hero().Health()->SetImmortal(true);
    Box(middle, size);
    AI& enemy = Enemy("Enemy-" + GetParam(), {1, 0, 7}, {{.Name = "target-player"}});

    constexpr float Moment = 0.25f;
    const bool hovers = bool(enemy.Find<IFlier>());
    float secondsInVain = 0;
    for (float second = 0; second < 16; second += Moment) {
      const Vec3 from = enemy.Tf().Position();
      float stride = 0;
      // The end is fixed when the lambda is made, so each pass lasts a quarter of a second. The
      // hero is put back at every step, in case a blow moves him.
      auto run = [&, end = Time::Now() + Moment] {
        Hero().Tf().SetPosition(refuge);
        // Adds up how far the animation means to carry the body. Locked animations are left out,
        // so they don't pass for running.
        if (!enemy.Animator()->IsLocked()) stride += Length(Flat(enemy.Animator()->Animator().DeltaPosition()));
        return Time::Now() >= end;
      };
      StepUntil(run, 1);
      // In vain means that the legs made more than 0.2 while the body got less than 0.07 along.
      // Fliers are exempt. Up to 8 of the 16 seconds may go this way.
      if (!hovers && stride > 0.2f && Length(Flat(enemy.Tf().Position() - from)) < 0.07f) secondsInVain += Moment;
    }
    EXPECT_LE(secondsInVain, 8) << "in " << Shows(enemy);

    // The hero now stays on the enemy's side of both refuges, and must be hurt: having given up on
    // him before, it has to take up the fight again.
    auto comeDown = [&] {
      Hero().Tf().SetPosition({0, 0, 9});
      return Hero().Health()->NormalizedValue() < 1;
    };
    Hero().Health()->Restore();
    EXPECT_TRUE(StepUntil(comeDown, 20)) << "it stands in " << Shows(enemy);
  }
}

TEST_F(EnemyTest, TheScorpionSeizesNobodyThroughAGate) {
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    TearDown();
    SetUp();
    Random::Seed(seed);
    // Stands at z 0.4 to 0.6, right in front of the hero and between him and the scorpion, and has
    // no NavObstacle.
    Box({0, 1.5f, 0.5f}, {8, 3, 0.2f});
    Enemy("Enemy-Scorpion", {0, 0, 3}, {{.Name = "target-player"}});
    auto isHeld = [] { return Hero().Mover().MoverDisabler.IsActive(); };
    EXPECT_FALSE(StepUntil(isHeld, 8)) << "seed " << seed;
  }
}

// The navigation is made for bodies of a man's size, and a man fits between these posts and below the beam.
TEST_F(EnemyTest, AGiantGetsThroughAGateThatIsTooSmallForHim) {
  constexpr float Half = 0.65f;
  for (float side : {-1.f, 1.f}) {
    // The inner faces are at 0.65 to either side, which leaves a gap of 1.3.
    const Vec3 size{12, 4, 1};
    Box({side * (Half + size.X / 2), size.Y / 2, 4}, size).Add<NavObstacle>().Size = size;
  }
  // The beam reaches from 2.2 to 3.8, so the opening is 2.2 high. Unlike the posts it has no
  // NavObstacle.
  Box({0, 3, 4}, {2 * Half, 1.6f, 1});
  Step(0.2);
  AI& giant = Enemy("Enemy-Minotaur", {0, 0, 7}, {{.Name = "target-player"}});
  // Taken before he sets out, as the giant may grow narrower to pass. Afterwards exactly this
  // radius must come back.
  const float width = giant.ControllerRadius();
  // The posts begin at z 3.5, so below 3 his middle is clear of them.
  EXPECT_TRUE(StepUntil([&] { return giant.Tf().Position().Z < 3; }, 40));
  EXPECT_TRUE(StepUntil([&] { return giant.ControllerRadius() == width; }, 5)) << "he stays small";
}
