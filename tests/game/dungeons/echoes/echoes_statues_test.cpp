// The statues of the quarry: which of them are marked, how they fall and wake, and the trials that they stand in.
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/echoes_stake.hpp"
#include "game/dungeons/echoes/statues/echoes_plinth_statue.hpp"
#include "game/dungeons/echoes/statues/echoes_topple_marked.hpp"
#include "game/dungeons/echoes/statues/echoes_treadwheel.hpp"
#include "game/dungeons/echoes/statues/echoes_treasury.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Tests statues that are toppled by cutting a rope or woken by a blow, and the trials that count
// them. The first tests use the rules alone: marks that are cut or slain, and a treadwheel that
// adds up seconds. The scene tests place real pieces, start a cut or a strike, step the clock
// through the fall or the awakening, and read the state. A piece is known by its slot, so placing
// the same slot again is a later visit, and entering a new run clears what was stored.
TEST(EchoesToppleMarks, AreMoreOnDeeperFloorsAndTheSameInEachRoom) {
  const struct { int Floor, Marks; } floors[] = {{1, 3}, {2, 3}, {3, 4}, {5, 4}, {6, 5}, {8, 5}};
  for (const auto& [floor, marks] : floors) {
    const auto rolled = EchoesToppleMarks::Roll(Guid::FromText("room"), "hall", floor);
    EXPECT_EQ(rolled.Needed(), marks) << floor;
    EXPECT_EQ(rolled.Marked(), EchoesToppleMarks::Roll(Guid::FromText("room"), "hall", floor).Marked());
  }
}

TEST(EchoesToppleMarks, CountWhatIsCutOrSlain) {
  // Sorted, with the repeated 1 and the out-of-range 9 and -1 left out.
  EchoesToppleMarks marks(std::vector{5, 1, 1, 9, 2, -1});
  EXPECT_EQ(marks.Marked(), (std::vector{1, 2, 5}));
  // Cutting an unmarked statue wakes it. From then on it can be neither cut nor struck awake
  // again.
  EXPECT_EQ(marks.Cut(0), ToppleStep::Wrong);
  EXPECT_EQ(marks.Cut(0), ToppleStep::Ignored);
  EXPECT_TRUE(marks.IsAwake(0) && !marks.Hit(0));
  EXPECT_EQ(marks.Cut(5), ToppleStep::Down);
  EXPECT_TRUE(marks.IsToppled(5) && !marks.IsLit(5));

  EXPECT_EQ(marks.Slain(1), ToppleStep::Ignored) << "nobody has struck it";
  // A blow wakes the statue and puts out its sign, so the rope no longer counts and it has to be
  // slain. Only then does its mark go down, and only once.
  EXPECT_TRUE(marks.Hit(1) && !marks.Hit(1) && !marks.IsLit(1));
  EXPECT_EQ(marks.Cut(1), ToppleStep::Ignored);
  EXPECT_EQ(marks.Slain(1), ToppleStep::Down);
  EXPECT_EQ(marks.Slain(1), ToppleStep::Ignored);
  EXPECT_TRUE(marks.Hit(3));
  EXPECT_EQ(marks.Slain(3), ToppleStep::Ignored) << "it bore no mark";
  // The third mark, after 5 was cut and 1 slain. Nothing counts after that, not even a wrong cut.
  EXPECT_EQ(marks.Cut(2), ToppleStep::Solved);
  EXPECT_EQ(marks.Cut(4), ToppleStep::Ignored);
}

TEST(EchoesTreadwheels, TakeLongerOnDeeperFloors) {
  const struct {
    int Floor;
    bool IsEndless;
    float Seconds;
    bool HasOverseer, HasPortals;
  } floors[] = {{2, false, 75, false, false},
                {3, false, 100, true, false},
                {5, false, 100, true, true},
                {6, false, 125, true, true},
                {1, true, 125, true, true}};
  for (const auto& [floor, isEndless, seconds, hasOverseer, hasPortals] : floors) {
    const EchoesTreadwheelTrial trial(floor, isEndless);
    // A run without end uses the longest time even on floor 1.
    EXPECT_EQ(trial.Needed(), seconds) << floor;
    EXPECT_EQ(trial.Overseer(), hasOverseer) << floor;
    EXPECT_EQ(trial.PortalWave(1), hasPortals) << floor;
    EXPECT_FALSE(trial.PortalWave(0) || trial.PortalWave(2));
  }
  // The wave fills up to five: with 2 there come 3, with 4 there comes 1, and with 7 there come
  // none instead of a negative number.
  EXPECT_EQ(EchoesTreadwheelTrial::WaveSize(2), 3);
  EXPECT_EQ(EchoesTreadwheelTrial::WaveSize(4), 1);
  EXPECT_EQ(EchoesTreadwheelTrial::WaveSize(7), 0);
}

TEST(EchoesTreadwheels, StandStillWhileAnEnemyIsOnThem) {
  EchoesTreadwheelTrial trial(1, false);
  // An enemy alone doesn't begin the trial. The hero does so by stepping on, even when an enemy
  // jams the wheel and no time is added.
  EXPECT_EQ(trial.Tread(1, false, true), TreadState::Idle);
  EXPECT_FALSE(trial.Started());
  EXPECT_EQ(trial.Tread(1, true, true), TreadState::Jammed);
  EXPECT_TRUE(trial.Started() && trial.Trodden() == 0);
  EXPECT_EQ(trial.Tread(0.8f, true, false), TreadState::Treading);
  // 74.2 seconds remain and are shown rounded up, so the display doesn't reach 0 before the gate
  // is raised.
  EXPECT_EQ(trial.SecondsLeft(), 75);
  EXPECT_EQ(trial.Tread(100, true, false), TreadState::Raised);
  // The surplus of a long step is cut off at what is needed.
  EXPECT_EQ(trial.Trodden(), 75);
}

struct EchoesPlinths : DungeonHeroTest {
  void SetUp() override {
    DungeonHeroTest::SetUp();
    Played.Enter();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Echoes-Workers");
    Block = &PlaceBlock();
  }

  // Creates the piece that stands in the slot. Calling it again with the same slot is a later visit to the same piece.
  template <class T> T& Place(std::string_view piece, std::string_view slot, Vec3 position) {
    // Earlier pieces are not removed, so an old and a new visit can stand side by side. Give them
    // different positions.
    SceneObject& object = Spawn(piece, position);
    int part = 0;
    // Each part gets its own identity from its place in this order, such as "hall 0" and "hall 1".
    // The same template gives the same numbers, and so finds what was stored for it.
    for (auto& one : object.FindAllBelow<IDungeonBlockInitializable>(true))
      one->Initialize({.Block = Block, .BlockGuid = Block->Guid, .InstanceGuid = SlotOf(slot, part++)});
    Step(0.2);
    return *object.Find<T>();
  }
  static Guid SlotOf(std::string_view slot, int part = 0) { return Guid::FromText(fmt::format("{} {}", slot, part)); }
  static void CutRopeOf(EchoesPlinthStatue& statue) {
    const auto stake = statue.FindBelow<EchoesStake>();
    // The hero has to stay near the stake while he cuts, so he is put beside it first. Interact
    // only begins the cut: the caller must step for more than a second.
    Hero().Tf().SetPosition(stake->Tf().ToWorld({1, 0, -1}));
    stake->Interact(*stake, *Hero().FindBelow<PlayerInteractor>());
  }
  static void Strike(EchoesPlinthStatue& statue) {
    statue.FindBelow<Health>()->TakeDamage(50, {&Hero().Object(), &Hero().Object()});
  }

  PlayedStage Played;
  Ref<DungeonBlock> Block;
};

TEST_F(EchoesPlinths, FallOnWhoeverStandsBeforeThem) {
  auto& statue = Place<EchoesPlinthStatue>("Echoes-FreeStatue", "statue", {0, 0, 12});
  Health &before = Dummy({0, 0, 15}), &beside = Dummy({3, 0, 15});
  CutRopeOf(statue);
  Step(0.9);
  EXPECT_EQ(statue.State(), PlinthState::Dormant);
  // The cut takes one second, so the rope holds at 0.9 and is through at 1.2. The state changes at
  // once, but the statue strikes the ground later, which is why the dummy is still alive.
  Step(0.3);
  EXPECT_EQ(statue.State(), PlinthState::Toppled);
  EXPECT_TRUE(before.IsAlive());
  Step(1.3);
  EXPECT_FALSE(before.IsAlive());
  EXPECT_EQ(beside.Value(), beside.MaxValue());
  // Elsewhere but in the same slot, so it has fallen already. Another slot or another run gives
  // one that stands.
  EXPECT_EQ(Place<EchoesPlinthStatue>("Echoes-FreeStatue", "statue", {30, 0, 0}).State(), PlinthState::Toppled);
  EXPECT_EQ(Place<EchoesPlinthStatue>("Echoes-FreeStatue", "other", {30, 0, 9}).State(), PlinthState::Dormant);
  Played.Enter();
  EXPECT_EQ(Place<EchoesPlinthStatue>("Echoes-FreeStatue", "statue", {30, 0, 18}).State(), PlinthState::Dormant);
}

TEST_F(EchoesPlinths, StandOnIfTheHeroLetsGoOfTheRope) {
  auto& statue = Place<EchoesPlinthStatue>("Echoes-FreeStatue", "statue", {0, 0, 12});
  CutRopeOf(statue);
  Step(0.5);
  EXPECT_FALSE(statue.CanCut());
  // Too far to hold on, and before the second is over. The cut is dropped and can be begun again.
  Hero().Tf().SetPosition({-20, 0, 0});
  Step(0.7);
  EXPECT_EQ(statue.State(), PlinthState::Dormant);
  EXPECT_TRUE(statue.CanCut());
}

TEST_F(EchoesPlinths, GoWithTheirRoomInTheMidstOfAllTheyDo) {
  for (const double seconds : {0.5, 1.1, 2.3, 2.45, 2.6}) {  // sawing, tipping, about to strike, in dust, in pieces
    // A slot for each round, as a statue that fell in an earlier one would otherwise be loaded
    // lying down. Nothing is checked here: the round passes if what was still running copes with
    // the loss of the statue.
    auto& statue = Place<EchoesPlinthStatue>("Echoes-FreeStatue", fmt::format("{}", seconds), {0, 0, 12});
    CutRopeOf(statue);
    Step(seconds);
    statue.Object().DestroyNow();
    Step(0.5);
  }
}

TEST_F(EchoesPlinths, WakeForWhoeverComesNearIfTheFamilyUsesThem) {
  for (const bool usesThem : {false, true}) {
    Block->SetEnemyGroup(Load<DungeonEnemyGroupSettings>(usesThem ? "Echoes-Marble" : "Echoes-Roost"));
    Hero().Tf().SetPosition({});
    auto& statue = Place<EchoesPlinthStatue>("Echoes-FreeStatue", usesThem ? "armed" : "plain", {0, 0, 12});
    // 3.8 m away, just within the 4 m at which a statue wakes. He starts 12 m off, so it is his
    // coming that wakes it.
    Hero().Tf().SetPosition({0, 0, 8.2f});
    Step(0.5);
    EXPECT_EQ(statue.State() == PlinthState::Awake, usesThem);
    if (!usesThem) {
      statue.Object().DestroyNow();
      continue;
    }
    ASSERT_TRUE(StepUntil([&] { return bool(statue.Enemy()); }));
    // A statue that was awake when its room went must wake again with its enemy when it is loaded.
    auto& loadedAgain = Place<EchoesPlinthStatue>("Echoes-FreeStatue", "armed", {20, 0, 12});
    EXPECT_TRUE(StepUntil([&] { return bool(loadedAgain.Enemy()); }));
    statue.Enemy()->Kill();
    EXPECT_EQ(statue.State(), PlinthState::Slain);
  }
}

TEST_F(EchoesPlinths, OpenTheirHallHoweverTheMarkedOnesFall) {
  auto& trial = Place<EchoesToppleMarked>("Echoes-Trial-Topple", "hall", {0, 0, 30});
  const auto statues = trial.FindAllBelow<EchoesPlinthStatue>();
  const auto marked = trial.Marks().Marked();
  ASSERT_EQ(marked.size(), 3u);
  ASSERT_EQ(trial.State(), GatesValidationState::Locking);

  CutRopeOf(*statues[size_t(marked[0])]);
  Step(1.3);
  // One mark goes down by the rope, and the next by a blow and a kill. Both ways add to the same
  // count.
  EXPECT_EQ(trial.Marks().Down(), 1);

  auto& struck = *statues[size_t(marked[1])];
  Strike(struck);
  ASSERT_TRUE(StepUntil([&] { return bool(struck.Enemy()); }));
  EXPECT_FALSE(struck.CanCut());
  struck.Enemy()->Kill();
  EXPECT_EQ(trial.Marks().Down(), 2);

  // The first statue without a mark: with marks 0, 1 and 4 it would be 2.
  int wrong = 0;
  while (trial.Marks().IsMarked(wrong)) ++wrong;
  CutRopeOf(*statues[size_t(wrong)]);
  Step(1.3);
  EXPECT_EQ(statues[size_t(wrong)]->State(), PlinthState::Awake);
  EXPECT_EQ(trial.State(), GatesValidationState::Locking);

  CutRopeOf(*statues[size_t(marked[2])]);
  Step(1.3);
  EXPECT_EQ(trial.State(), GatesValidationState::Unlocked);
  // Once the hall is open, the statues that still stand can't be cut either.
  for (const auto& statue : statues) EXPECT_FALSE(statue->CanCut());
}

TEST_F(EchoesPlinths, CountAsSlainIfNobodyCanCome) {
  auto& statue = Place<EchoesPlinthStatue>("Echoes-StoneGuard", "statue", {0, 0, 12});
  const Guid id = PlacedDungeonBlock{.InstanceGuid = SlotOf("statue")}.IdOf({});
  // The key under which the statue's enemy spawner keeps its state, put together from the block
  // and the statue's identity. If its form changes, this test has to change with it.
  const Guid spawner = BlockGuids::Scoped(Block->Guid, fmt::format("{}:plinth", id.ToString()));
  // Tells the spawner that its enemy has already been used up. The statue must then count as slain
  // at once, since waiting for an enemy that can't come would keep a trial locked for ever.
  HeroSave().Progress.RuntimeObjectStates[spawner].State = true;
  int slain = 0;
  statue.Slain.Add(&statue, [&](EchoesPlinthStatue&) { ++slain; });
  statue.Wake();
  Step(0.2);
  EXPECT_EQ(statue.State(), PlinthState::Slain);
  EXPECT_EQ(slain, 1);
}

TEST_F(EchoesPlinths, GuardATreasureTogether) {
  auto& treasury = Place<EchoesTreasury>("Echoes-Treasury", "treasury", {0, 0, 12});
  const auto guards = treasury.FindAllBelow<EchoesPlinthStatue>();
  EXPECT_EQ(treasury.State(), GatesValidationState::Locking);
  Strike(*guards[0]);
  // One blow wakes every guard, so they can't be taken one at a time.
  for (const auto& guard : guards) EXPECT_EQ(guard->State(), PlinthState::Awake);
  int told = 0;
  // Added after the waking, so only the kills can raise it. It must come once, with the last
  // guard.
  treasury.Updated.Add(&treasury, [&] { ++told; });
  for (const auto& guard : guards) {
    EXPECT_EQ(treasury.State(), GatesValidationState::Locking);
    ASSERT_TRUE(StepUntil([&] { return bool(guard->Enemy()); }));
    guard->Enemy()->Kill();
  }
  EXPECT_EQ(treasury.State(), GatesValidationState::Unlocked);
  EXPECT_EQ(told, 1);
}

TEST_F(EchoesPlinths, TheTreadwheelCountsTheHeroAloneAndCallsTheDead) {
  auto& wheel = Place<EchoesTreadwheel>("Echoes-Trial-Treadwheel", "wheel", {0, 0, 20});
  const Vec3 tread = wheel.Tf().FindChild("Boards")->Position();
  // Enough health to outlive the dead that the wheel calls while he stands on it.
  Hero().Health()->SetMaxValue(9000);
  Hero().Health()->SetValue(9000);
  Step(1);
  EXPECT_FALSE(wheel.Trial().Started());
  Hero().Tf().SetPosition(tread);
  Step(1);
  EXPECT_NEAR(wheel.Trial().Trodden(), 1, 0.1);

  SceneObject& skeleton = Spawn("Enemy-Skeleton", tread);
  Step(0.5);
  // An enemy beside him jams the wheel. Half a second of treading would have brought it to 1.5.
  EXPECT_NEAR(wheel.Trial().Trodden(), 1, 0.1);
  // It must be gone before the count below, or it would be taken for one of those that the wheel
  // calls.
  skeleton.DestroyNow();
  auto living = [] {
    return std::ranges::count_if(AI::Instances(), [](auto& one) { return one && one->Health()->IsAlive(); });
  };
  EXPECT_TRUE(StepUntil([&] { return living() == EchoesTreadwheelTrial::Heaps; }));

  const float before = wheel.Trial().Trodden();
  // Not less than before, rather than equal: the first wheel is still there and the hero may tread
  // on while the second is placed.
  EXPECT_GE(Place<EchoesTreadwheel>("Echoes-Trial-Treadwheel", "wheel", {0, 0, 60}).Trial().Trodden(), before);
  Played.Enter();
  EXPECT_EQ(Place<EchoesTreadwheel>("Echoes-Trial-Treadwheel", "wheel", {0, 0, 100}).Trial().Trodden(), 0);
}
}  // namespace
