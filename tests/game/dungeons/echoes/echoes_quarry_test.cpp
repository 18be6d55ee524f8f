// The wind, the slipway and the chests of the quarry.
#include "engine/sound/sound_source.hpp"
#include "game/audio/custom_audio_source_3d.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/quarry/echoes_gust.hpp"
#include "game/dungeons/echoes/quarry/echoes_hoard.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_gust_rules.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_slipway_rules.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/enemies/framework/ai.hpp"
#include "tests/allocations.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Covers the quarry's hazards and its hoard: the timing and reach of gusts, the path of a slipway,
// and the pieces themselves in a scene. The first tests call pure rules with numbers, so they need
// no scene and pin down exact edges. The others place templates in a block, which must be set
// before Place is called, and watch what happens to the hero, to stones, to sounds and to memory
// as time passes. Several of them remove a piece midway, or repeat a round, to see that nothing is
// left behind.
TEST(EchoesGusts, BlowInTurnAndMoreOftenDeeperDown) {
  const struct {
    int Floor, Lane;
    float Warns, Blows;  // when the first warning and the first gust begin, in seconds
  } lanes[] = {{3, 0, 4, 5}, {3, 1, 1, 2}, {5, 0, 3, 4}, {7, 0, 2.5f, 3.5f}, {8, 1, 0.25f, 1.25f}};
  for (const auto& [floor, lane, warns, blows] : lanes) {
    const float period = EchoesGustRules::Period(floor), offset = EchoesGustRules::Offset(lane, floor);
    auto phaseAt = [&](double time) { return EchoesGustRules::PhaseAt(time, period, offset); };
    EXPECT_NEAR(EchoesGustRules::SecondsToWarning(0, period, offset), warns, 0.001f) << floor << " " << lane;
    // Once a warning has begun, the count runs to the next one: 0.1 seconds into it, a whole
    // period less 0.1 remains.
    EXPECT_NEAR(EchoesGustRules::SecondsToWarning(warns + 0.1, period, offset), period - 0.1f, 0.001f);
    EXPECT_EQ(phaseAt(warns - 0.01), GustPhase::Calm);
    EXPECT_EQ(phaseAt(warns + 0.01), GustPhase::Warning);
    EXPECT_EQ(phaseAt(blows + 0.01), GustPhase::Blowing);
    // A warning lasts one second and so does the gust. On floor 3, lane 0 warns at 4, blows at 5
    // and is calm again just after 6.
    EXPECT_EQ(phaseAt(blows + 1.01), GustPhase::Calm);
  }
}

TEST(EchoesGusts, ReachWhoeverIsInTheirLane) {
  // A sheltered rectangle in x and z within the lane. Its far corner (6, 1) no longer shelters.
  const std::array calm{Rect{{4, -1}, {6, 1}}};
  const struct {
    Vec3 Point;
    bool IsIn, IsExcluded;  // IsExcluded: nobody revives there
  } points[] = {{{1, 0, 0}, true, true},       {{5, 0, 0}, false, true},     {{6, 0, 1}, true, true},
                {{9, 0, 2.6f}, false, true},   {{9, 0, 3.1f}, false, false}, {{-0.4f, 0, 0}, false, true},
                {{-0.6f, 0, 0}, false, false}, {{9, 3.1f, 0}, false, false}, {{11.4f, 0, 0}, false, true}};
  // The lane is 10 long and 5 wide, so z = 2.6 is just outside. The zone without revival reaches
  // about half a metre further at the sides and behind the start, and more beyond the end. Shelter
  // doesn't lift it: at (5, 0, 0) no wind blows, yet nobody revives there.
  for (const auto& [point, isIn, isExcluded] : points) {
    EXPECT_EQ(EchoesGustRules::InLane(point, 10, 5, calm), isIn) << point.X << " " << point.Z;
    EXPECT_EQ(EchoesGustRules::InReviveExclusion(point, 10, 5), isExcluded) << point.X << " " << point.Z;
  }
}

TEST(EchoesSlipways, LayStonesBesideTheirPath) {
  const std::array path{Vec3(0, 0, 0), Vec3(0, 0, 10), Vec3(10, 0, 10)};
  // The path is 20 m long, so 0.75 is 15 m: the whole first leg and 5 m of the second.
  EXPECT_NEAR(Distance(EchoesSlipwayRules::Along(path, 0.75f), {5, 0, 10}), 0, 0.001f);
  EXPECT_EQ(EchoesSlipwayRules::Along(path, 1), path.back());
  const struct {
    Vec3 Stone, First, Second;
  } stones[] = {{{0.5f, 0, 4}, {2, 0, 4}, {-2, 0, 4}},
                {{-1, 0, 4}, {-2, 0, 4}, {2, 0, 4}},
                {{7, 0, 9.5f}, {7, 0, 8}, {7, 0, 12}}};
  for (const auto& [stone, first, second] : stones) {
    // Both results are offsets from the stone, the nearer side first. A stone at x = 0.5 gets 1.5
    // to reach x = 2, then -2.5 to reach x = -2.
    const auto ways = EchoesSlipwayRules::WaysAside(path, stone, 2);
    EXPECT_NEAR(Distance(stone + ways[0], first), 0, 0.001f);
    EXPECT_NEAR(Distance(stone + ways[1], second), 0, 0.001f);
  }
}

struct EchoesQuarry : DungeonHeroTest {
  SceneObject& Place(std::string_view piece, Vec3 at) {
    return Clone(Load<Template>(piece)->Root(), Place::At(at), [&](SceneObject& made) { Initialize(made, *Block); });
  }
  static int LoopingSounds() {
    int count = 0;
    for (const auto& sound : Scenes::FindAll<CustomAudioSource3D>())
      count += !sound->IsDisposed && sound->Source().Loop;
    return count;
  }
  Ref<DungeonBlock> Block;
};

TEST_F(EchoesQuarry, ASlipwayFallsSilentWithItsRoom) {
  const int before = LoopingSounds();
  for (const double seconds : {1.5, 4., 5.2, 6.5}) {  // before a block comes, while it creeps, and twice as it slides
    Block = &PlaceBlock();
    SceneObject& slipway = Place("Echoes-Slipway", {30, 0, 0});
    bool wasHeard = false;
    for (double time = 0; time < seconds; time += 0.1) {
      Step(0.1);
      // Listened for at each step, since a sound may begin and end before the time is up.
      wasHeard |= LoopingSounds() > before;
    }
    // In the shortest round no block has come yet, so silence is allowed there.
    EXPECT_TRUE(wasHeard || seconds < 4) << seconds;
    slipway.SetActive(false);
    Step(0.1);
    EXPECT_EQ(LoopingSounds(), before) << seconds;
    // Goes through the whole course again after being switched on, so that the silence is also
    // tested when the piece is destroyed and not just switched off.
    slipway.SetActive(true);
    Step(seconds);
    slipway.DestroyNow();
    Step(0.1);
    EXPECT_EQ(LoopingSounds(), before) << seconds;
  }
}

TEST_F(EchoesQuarry, AStoneThatHasBrokenABlockLiesBesideTheSlipway) {
  Block = &PlaceBlock();
  for (const float aside : {0.3f, 1.5f, -1.65f}) {  // from the middle of the path
    SceneObject& stone = Place("Echoes-RollerBlock", {20 + aside, 0, 6});
    SceneObject& slipway = Place("Echoes-Slipway", {20, 0, 0});
    ASSERT_TRUE(StepUntil([&] { return std::abs(stone.Tf().Position().X - 20 - aside) > 0.1f; }, 15)) << aside;
    Step(1);
    // The side is that of the stone's own offset: 0.3 goes to 2.1 and -1.65 to -2.1.
    EXPECT_NEAR(stone.Tf().Position().X - 20, std::copysign(2.1f, aside), 0.05f) << "on the side where it was";
    slipway.DestroyNow();
    stone.DestroyNow();
  }
}

TEST_F(EchoesQuarry, ItsTrapsNeedNoMemoryButForWhatHappens) {
  Block = &PlaceBlock();
  // Runs ten seconds at 60 frames a second and counts the frames that allocate, however much each
  // of them does.
  auto busyFrames = [] {
    int busy = 0;
    for (int frame = 0; frame < 600; ++frame) {
      const long before = OwnAllocations();
      FrameLoop::Step(1. / 60);
      busy += OwnAllocations() > before;
    }
    return busy;
  };
  for (const auto& [piece, z] :
       {std::pair{"Echoes-SwingingLoad", -15.f}, {"Echoes-Slipway", 0.f}, {"Echoes-Gust", 15.f}})
    Place(piece, {20, 0, z});
  // A round to warm up, whose result is thrown away. What is allocated once at the start would
  // otherwise count against the traps.
  busyFrames();
  EXPECT_LT(busyFrames(), 40);
}

TEST_F(EchoesQuarry, TheWindRestsAfterTheHeroWasRevived) {
  Block = &PlaceBlock();
  Place("Echoes-Gust", {-5, 0, -2});
  auto isBlownAway = [] { return Position().X > 1; };
  ASSERT_TRUE(StepUntil(isBlownAway, 8));
  // Lets the gust blow itself out, or it would push the hero again as soon as he is put back.
  Step(1);
  Hero().Mover().Warp({});
  Hero().Revived.Raise();
  // Six seconds without wind after the revival. The next gust must then come within nine, so the
  // rest is a pause and not an end.
  Step(6);
  EXPECT_NEAR(Position().X, 0, 0.1f);
  EXPECT_TRUE(StepUntil(isBlownAway, 9));
}

TEST_F(EchoesQuarry, AStormHarpyLeadsThoseOfAHoardDeepDown) {
  PlayedStage played;
  for (const int floor : {6, 7}) {
    played.Enter({.Key = {floor, 1}});
    Block = &PlaceBlock(Guid::FromText(fmt::format("hoard {}", floor)).ToString());
    SceneObject& hoard = Place("Echoes-HarpyHoard", {0, 0, 12});
    Step(0.2);
    const auto chest = hoard.FindBelow<DungeonChestSpawner>()->Chest();
    // Raised twice on purpose: a chest that is touched again must not call three more harpies.
    chest->Interacted.Raise();
    chest->Interacted.Raise();
    auto harpies = [&] { return hoard.FindAllBelow<AI>(); };
    ASSERT_TRUE(StepUntil([&] { return harpies().size() == 3; }));
    Step(1.5);
    int leaders = 0;
    for (const auto& harpy : harpies()) {
      leaders += harpy->Object().Name.contains("Storm");
      EXPECT_LT(harpy->Tf().Position().Y, 2) << "it has come down";
    }
    // Exactly one leader on floor 7 and none on floor 6, as true compares equal to 1.
    EXPECT_EQ(leaders, floor == 7) << floor;
    EXPECT_EQ(harpies().size(), 3u);
    hoard.DestroyNow();
  }
}
}  // namespace
