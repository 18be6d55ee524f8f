// A raft that moves under the hero, and the enemies that climb onto it.
#include "engine/physics/rigid_body.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "game/dungeons/ferry/hewn_cave_boarder.hpp"
#include "game/dungeons/ferry/hewn_cave_ferry.hpp"
#include "game/dungeons/ferry/hewn_cave_raft.hpp"
#include "game/dungeons/hooks/dungeon_revive_point.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// The raft lies under the hero, and goes to +z.
struct HewnFerryTest : DungeonTestOf<EnemyTest> {
  void SetUp() override {
    DungeonTestOf::SetUp();
    Spawn("SoundManager");
    DungeonServices::Plans = &Played;
    Block = &PlaceBlock();
    BeginRun();
  }
  // Begins a new visit, with the raft back at its start. LoadRoom alone brings the room back
  // within the same visit, where the raft keeps the way that it has gone.
  void BeginRun() {
    Played.Enter();
    LoadRoom();
    Hero().Tf().SetPosition({0.2f, 0.1f, 0});
    Step(0.2);
  }
  void LoadRoom() {
    // The room is moved forward by this much so that the raft begins near z 0. Way can then be
    // read as the distance gone.
    constexpr float pierToGates = 33.35f;
    Room = &Clone(Load<Template>("Trial-Ferry")->Root(), Place::At({0, 0, pierToGates}),
                  [&](SceneObject& copy) { Initialize(copy, *Block); });
    Ferry = Room->FindBelow<HewnCaveFerry>();
    Step(0.1);
  }
  HewnCaveRaft& Raft() const { return Ferry->Raft(); }
  float Way() const { return Raft().Tf().Position().Z; }
  Ref<AI> Boarder() const { return Room->FindBelow<AI>(); }
  // Enemies come only during a pull, so this starts one and waits until the first AI is below the
  // room.
  void PullUntilBoarded() const {
    Ferry->BeginPull();
    EXPECT_TRUE(StepUntil([&] { return bool(Boarder()); }));
  }

  PlayedStage Played;
  Ref<DungeonBlock> Block;
  Ref<SceneObject> Room;
  Ref<HewnCaveFerry> Ferry;
};
}  // namespace

TEST_F(HewnFerryTest, KnowsItsSidesAndItsDeck) {
  struct {
    Vec3 Toward;
    // Sides are numbered 0 for +z, 1 for +x, 2 for -z and 3 for -x. Height is ignored, and {4, 0,
    // 4}, which lies between two sides, goes to 0. The opposite of side 3 is (3 + 2) % 4 = 1.
    int Side;
  } const cases[]{{{0, 5, 9}, 0}, {{4, 0, 4}, 0}, {{4, 0, 1}, 1}, {{1, 0, -4}, 2}, {{-4, 0, 3}, 3}};
  for (auto [toward, side] : cases) {
    EXPECT_EQ(Raft().SideToward(toward), side);
    EXPECT_EQ(Raft().SideAwayFrom(toward), (side + 2) % 4);
  }
  EXPECT_LT(Distance(Raft().SidePoint(-1, 1, 7), {-3.4f, 7, 0}), 0.001f);
  // A point beyond the deck is brought back to its edge less the margin: x 9 becomes 1.9, while z
  // -1 is within reach and stays. The height is always that of the deck.
  EXPECT_LT(Distance(Raft().DeckPoint({9, 9, -1}, 0.5f), {1.9f, 0.05f, -1}), 0.001f);
  // This point is just inside three limits at once. Each point below breaks a single one: x beyond
  // 2.7, z beyond 3.1, too low, too high.
  EXPECT_TRUE(Raft().IsAboard({2.69f, 2.5f, -3.09f}));
  for (Vec3 outside : {Vec3{2.71f, 0, 0}, {0, 0, 3.11f}, {0, -1.16f, 0}, {0, 2.56f, 0}})
    EXPECT_FALSE(Raft().IsAboard(outside));
}

TEST_F(HewnFerryTest, CarriesWhatIsOnDeckAsLongAsTheHeroPulls) {
  SceneObject& loose = Create("jar");
  loose.Tf().SetPosition({-1, 0.3f, 1});
  loose.Add<BoxCollider>().SetSize({0.4f, 0.4f, 0.4f});
  loose.Add<RigidBody>();
  // A sleeping body could be left behind when the deck starts to move, so the jar has to be asleep
  // for this to test anything.
  Step(5);  // until the body is asleep
  Ferry->BeginPull();
  Step(1.5);
  const float way = Way();
  EXPECT_NEAR(way, 3, 0.1f);
  EXPECT_NEAR(Position().Z, way, 0.1f);
  EXPECT_NEAR(loose.Tf().Position().Z, way + 1, 0.5f);

  // Two units to the side end the pull without a call to the ferry. Neither raft nor jar may drift
  // on afterwards.
  Hero().Tf().SetPosition(Position() - Vec3::Right * 2);
  Step(0.5);
  EXPECT_NEAR(Way(), way, 0.1f) << "he has let go";
  EXPECT_NEAR(loose.Tf().Position().Z, way + 1, 0.2f);

  // The room goes in the middle of a pull and is loaded within the same visit, so the raft must
  // lie where it was and not at the pier.
  Ferry->BeginPull();
  Room->DestroyNow();
  LoadRoom();
  EXPECT_NEAR(Way(), way, 0.1f) << "loaded again";
}

// The boarder holds the raft still while he is aboard. Once the hero is away he stays for about 3
// seconds: after 2.9 he still counts, after 3.1 he does not, and 2 seconds later he is destroyed.
TEST_F(HewnFerryTest, IsHeldByWhoClimbsAboardUntilHeHasDived) {
  PullUntilBoarded();
  const float way = Way();
  const Ref<AI> boarder = Boarder();
  // The AI is there before its boarder component, so both have to be waited for.
  EXPECT_TRUE(StepUntil([&] { return bool(boarder->Find<HewnCaveBoarder>()); }));
  Step(2);
  EXPECT_EQ(Way(), way);
  EXPECT_EQ(Ferry->Aboard(), 1);
  EXPECT_TRUE(boarder->MoverDisabler.IsActive());
  EXPECT_LT(Distance(boarder->Tf().Position(), Position()), 1.6f);

  Hero().Tf().SetPosition({10, 0.1f, way});
  Step(2.9);
  EXPECT_EQ(Ferry->Aboard(), 1);
  Step(0.2);
  EXPECT_EQ(Ferry->Aboard(), 0);
  Step(2);
  EXPECT_FALSE(boarder);
}

// Someone still climbing already counts as aboard. His death must take him off the count, or the
// raft would be held for good.
TEST_F(HewnFerryTest, IsFreeWhenABoarderDiesOnHisWayUp) {
  PullUntilBoarded();
  Step(0.5);
  const Ref<AI> boarder = Boarder();
  EXPECT_EQ(Ferry->Aboard(), 1);
  boarder->Health()->Kill();
  Step(3);
  EXPECT_EQ(Ferry->Aboard(), 0);
  // The body may be destroyed or just disabled by now; both are accepted.
  EXPECT_FALSE(boarder && boarder->Enabled());
}

TEST_F(HewnFerryTest, LetsNobodyReviveWhereItWouldNeverComeForHim) {
  constexpr Vec3 pier{0, 0, -4}, islet1{-3, 0, 7}, islet2{-3, 0, 17}, landing{0, 0, 29};  // there is no stop at islet1
  for (Vec3 place : {islet1, islet2, landing}) EXPECT_FALSE(DungeonRevivePoint::IsDry(place));
  EXPECT_TRUE(DungeonRevivePoint::IsDry(pier));
}

// Destroys the room in three phases of a boarding. The second after it gives whatever is still
// running time to touch destroyed objects, and BeginRun shows that a new visit can be boarded
// again.
TEST_F(HewnFerryTest, MayGoInTheMiddleOfAnything) {
  for (double seconds : {0.3, 1.5, 2.5}) {  // the boarder is in the water, in the air, on deck
    PullUntilBoarded();
    Step(seconds);
    Room->DestroyNow();
    Step(1);
    BeginRun();
  }
}
