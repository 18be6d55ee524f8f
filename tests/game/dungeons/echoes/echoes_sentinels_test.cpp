// The hall of the sentinels: statues that stand still while the hero looks at them.
#include "game/dungeons/echoes/sentinels/echoes_sentinels.hpp"
#include "engine/navigation/nav_agent.hpp"
#include "game/animation/character_animator.hpp"
#include "game/dungeons/echoes/echoes_winch.hpp"
#include "game/dungeons/echoes/sentinels/echoes_gaze.hpp"
#include "game/dungeons/echoes/sentinels/echoes_sentinel.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_gaze_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_sentinel_hall.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
// Tests the hall of statues from its rules up to its pieces. The hall's rules decide which
// sentinels walk, which winches have a rope and how far the gate is lifted, and the gaze rules
// decide what the hero sees. The scene tests then check what depends on them: a statue frozen by a
// gaze can still die, a winch is let go when a sentinel strikes, and a sentinel finds its way
// back. This Guid is a fixed seed for the roll, so each run of the tests gets the same halls.
const Guid RoomOfStatues = Guid::FromText("room");

TEST(EchoesSentinelHalls, AreHarderOnDeepFloors) {
  const struct {
    int Floor, Live;
    std::array<int, 3> Waves;
  } cases[] = {
      {1, 6, {-1, -1, -1}}, {3, 6, {-1, -1, -1}}, {4, 7, {-1, -1, -1}}, {5, 7, {0, 1, -1}}, {7, 8, {0, 1, -1}}};
  for (const auto& [floor, live, waves] : cases) {
    auto hall = EchoesSentinelHall::Roll(RoomOfStatues, "hall", floor);
    int walking = 0;
    for (int i = 0; i < EchoesSentinelHall::Sentinels; ++i) walking += hall.IsLive(i);
    EXPECT_EQ(walking, live) << floor;
    EXPECT_EQ(hall.Needed(), 3);
    EXPECT_EQ(hall.Wave(), -1);
    // Nine seconds wind any winch that has a rope, and Wind is true when that locks it. The index
    // moves on only then, so the waves are compared in the order of locking, and winches without a
    // rope are passed over.
    for (int locked = 0, i = 0; i < EchoesSentinelHall::Winches; ++i)
      if (hall.Wind(i, 9)) EXPECT_EQ(hall.Wave(), waves[size_t(locked++)]) << floor;
    EXPECT_TRUE(hall.IsSolved());
  }
}

TEST(EchoesSentinelHalls, RememberHowFarEachWinchIsWound) {
  // The second 4 and the 7, which is out of range, are dropped, leaving the three winches 0, 2 and
  // 4.
  EchoesSentinelHall hall(std::array{0, 2, 4, 4, 7}, {});
  EXPECT_EQ(hall.Needed(), 3);
  EXPECT_FALSE(hall.Wind(1, 9)) << "its rope is cut";
  EXPECT_TRUE(hall.Wind(0, 4));
  EXPECT_FALSE(hall.Wind(2, 1));
  EXPECT_FALSE(hall.Wind(2, -1));
  EXPECT_FALSE(hall.Wind(2, 1));
  // Each winch lifts a third. One is locked and another half wound, so 1/3 + 1/6 = 0.5, while
  // Wound counts just the locked one.
  EXPECT_FLOAT_EQ(hall.GateLift(), 0.5f);
  EXPECT_EQ(hall.Wound(), 1);
  hall.Solve();
  EXPECT_EQ(hall.GateLift(), 1);
  // Solving locks the winches that were needed. One whose rope is cut stays as it was.
  EXPECT_TRUE(hall.IsLocked(4) && !hall.IsLocked(1));
}

TEST(EchoesGazes, ReachWhatTheHeroFaces) {
  const Vec3 north = Vec3::Forward;
  const auto at = [](float degrees, float distance, float height = 0) {
    return Quat::Euler(0, degrees, 0) * Vec3(0, 0, distance) + Vec3(0, height, 0);
  };
  const struct {
    Vec3 Facing, Statue;
    bool IsSeen;
  } cases[] = {{north, at(0, 13.9f, 9), true}, {north, at(0, 14.1f), false},   {north, at(-54.9f, 5), true},
               {north, at(55.2f, 5), false},   {north, at(180, 0.005f), true}, {Vec3::Up, at(0, 5), false}};
  // The limits are 14 m along the ground and about 55 degrees to each side. Height is ignored, so
  // 9 m up at 13.9 m is still seen. A statue right at his feet is seen even from behind, and a
  // gaze straight up has no direction and sees nothing.
  for (const auto& [facing, statue, isSeen] : cases)
    EXPECT_EQ(EchoesGazeRules::InView({}, facing, statue), isSeen) << statue.X << ", " << statue.Z;
}

struct EchoesStatues : DungeonHeroTest {};

TEST_F(EchoesStatues, FallEvenUnderTheHerosGaze) {
  SceneObject& statue = Spawn("Enemy-MarbleStatue", {0, 0, 4.5f});
  const auto gaze = &statue.Add<EchoesGaze>();
  const auto ai = statue.Find<AI>();
  ai->TargetFinder()->ForceTarget(&Hero().Object());
  for (int i = 0; i < 100 && !gaze->IsFrozen(); ++i) Step(0.1);
  ASSERT_TRUE(gaze->IsFrozen());
  // A frozen statue has its AI switched off and its animation stopped, but its health still takes
  // damage.
  EXPECT_FALSE(ai->Enabled());
  EXPECT_EQ(ai->Animator()->SpeedScaler.Multiplier(), 0);

  ai->Health()->TakeDamage(100000, {&Hero().Object(), &Hero().Object()});
  EXPECT_FALSE(ai->Health()->IsAlive());
  // Death must give the animation its speed back, or the statue would stay upright in its last
  // pose. The AI stays off.
  EXPECT_EQ(ai->Animator()->SpeedScaler.Multiplier(), 1);
  EXPECT_FALSE(ai->Enabled());
}

TEST_F(EchoesStatues, AloneMakeTheHeroLetGoOfAWinch) {
  SceneObject& hall = Spawn("Echoes-Trial-Sentinels", {0, 0, 12});
  Initialize(hall, PlaceBlock());
  const auto winches = hall.FindAllBelow<EchoesWinch>();
  // Not any winch will do, as some have no rope.
  const auto winch = winches[size_t(hall.Find<EchoesSentinels>()->NextWinch())];
  Hero().Tf().SetPosition(winch->Tf().Position() + winch->Tf().Forward() * 1.5f);
  Step(0.1);
  winch->Pressed.Raise(*winch);
  // An ordinary wound makes the hero let go of a winch that is wound with default settings. In
  // this hall it must not, and only a sentinel's blow does.
  Hero().Health()->TakeDamage(1);
  Step(0.2);
  EXPECT_TRUE(winch->IsWinding());
  const auto sentinel = hall.FindBelow<EchoesSentinel>();
  sentinel->Struck.Raise(*sentinel);
  Step(0.1);
  EXPECT_FALSE(winch->IsWinding());
}

TEST_F(EchoesStatues, GoBackToTheirPerchFromAnyStep) {
  auto& sentinel = *Spawn("Echoes-Sentinel", {0, 0, -6}).Find<EchoesSentinel>();
  const auto agent = sentinel.FindBelow<NavAgent>(true);
  const Vec3 perch = agent->Tf().Position();
  // One sentinel goes through all three rounds, so each return must also leave it ready to wake
  // again.
  for (double seconds : {0.2, 1., 3.}) {  // on its way down, and twice on its way to the hero
    sentinel.Wake();
    Step(seconds);
    EXPECT_GT(Distance(agent->Tf().Position(), perch), 0.1f) << seconds;
    // Left to run on its own while the clock is stepped. Waiting for it here would stop the time
    // that it needs.
    sentinel.Settle().Detach();
    Step(16);
    EXPECT_LT(Distance(agent->Tf().Position(), perch), 0.01f) << seconds;
    EXPECT_FALSE(agent->Enabled()) << seconds;
  }
}
}  // namespace
