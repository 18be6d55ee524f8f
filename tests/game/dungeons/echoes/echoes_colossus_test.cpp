// The loads that fall and roll in the quarry, and the giant who must be brought below them.
#include "game/dungeons/echoes/colossus/echoes_colossus.hpp"
#include "game/dungeons/echoes/echoes_rope_post.hpp"
#include "game/dungeons/echoes/traps/echoes_crane_drop.hpp"
#include "game/dungeons/echoes/traps/echoes_rolling_drum.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
// Checks the loads that fall and roll, first as bare scoring rules and then as pieces in a scene.
// The scene tests share a fixture whose Place removes the previous piece and builds the next from
// a template in the same block, so whatever carries over must have been stored outside the object.
// A test triggers a load, steps the clock past its landing, reads health and then often places the
// piece again to see what was remembered. The colossus test joins both halves: cranes dropped on
// the enemy take thirds off its health, and a second visit goes on from there.
TEST(EchoesColossusFight, TakesAThirdForEachCraneAndCallsOthersFromTheThirdFloorOn) {
  const struct {
    int Crane;
    bool Counts;
    int HealthLeft, CrackStage, SignsLit, Wave;
  } loads[] = {{3, false, 1000, 0, 3, -1}, {-1, false, 1000, 0, 3, -1}, {1, true, 667, 2, 2, 0},
               {1, false, 667, 2, 2, 0},   {0, true, 334, 3, 1, 1},     {2, true, 0, 3, 0, -1}};
  // What is left after each new crane is rounded up: 1000 becomes 667, then 334, then 0. Cranes 3
  // and -1 are out of range and the second hit by crane 1 counts for nothing, so those rows keep
  // the numbers of the row before. The same hits on floor 2 call no wave.
  EchoesColossusFight deep(3), upper(2);
  for (const auto& [crane, counts, healthLeft, crackStage, signsLit, wave] : loads) {
    EXPECT_EQ(deep.Hit(crane), counts) << crane;
    upper.Hit(crane);
    EXPECT_EQ(deep.HealthLeft(1000), healthLeft);
    EXPECT_EQ(deep.CrackStage(), crackStage);
    EXPECT_EQ(deep.SignsLit(), signsLit);
    EXPECT_EQ(deep.WaveAfterHit(), wave);
    EXPECT_EQ(upper.WaveAfterHit(), -1);
  }
  EXPECT_TRUE(deep.IsSolved());
}

struct EchoesLoads : DungeonHeroTest {
  void SetUp() override {
    DungeonHeroTest::SetUp();
    Played.Enter();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
    Block = &PlaceBlock();
    Hero().Health()->SetMaxValue(250);
    Hero().Health()->SetValue(250);
  }

  // Creates the piece as when its room is loaded. Calling it again with the same name loads the same piece again.
  template <class T> T& Place(std::string_view name, Vec3 position) {
    // One piece lives at a time, so a reference from an earlier call dangles after the next one.
    // Read what you need from it first.
    if (_placed) _placed->DestroyNow();
    _placed =
        &Clone(Load<Template>(name)->Root(), Place::At(position), [&](SceneObject& made) { Initialize(made, *Block); });
    Step(0.1);
    return *_placed->Find<T>();
  }
  static void Use(IInteractable& thing) {
    thing.Interact(*thing.Interactions()[0], *Hero().FindBelow<PlayerInteractor>());
  }

  PlayedStage Played;
  Ref<DungeonBlock> Block;

 private:
  Ref<SceneObject> _placed;
};

// Who is struck is decided at the landing, between 0.8 and 1.1 seconds after the drop. The dummies
// therefore change places in mid-fall: the one that left must live and the one that came must die.
TEST_F(EchoesLoads, ACraneCrushesWhoStandsBelowWhenItsLoadLands) {
  auto& crane = Place<EchoesCraneDrop>("Echoes-Crane", {0, 0, 10});
  Health &late = Dummy({0, 0, 20}), &early = Dummy({1, 0, 10}), &beside = Dummy({2.6f, 0, 10});
  int landings = 0;
  crane.Landed.Add(&crane, [&](EchoesCraneDrop&) { ++landings; });
  Hero().Tf().SetPosition({-1, 0, 8});
  Use(*crane.FindBelow<EchoesRopePost>());
  crane.Drop();
  Step(0.8);
  EXPECT_EQ(Hero().Health()->Value(), 250);
  early.Tf().SetPosition({0, 0, 30});
  late.Tf().SetPosition({1.5f, 0, 11});
  Step(0.3);
  // The rope was used and Drop was called as well, yet there may be only one landing.
  EXPECT_EQ(landings, 1);
  EXPECT_EQ(Hero().Health()->Value(), 150);
  EXPECT_FALSE(late.IsAlive());
  EXPECT_TRUE(early.IsAlive() && beside.IsAlive());
}

TEST_F(EchoesLoads, TheHeroGetsOutFromUnderALoad) {
  auto& crane = Place<EchoesCraneDrop>("Echoes-Crane", {0, 0, 10});
  // Close to the middle, where a landed load could hold him fast from every side.
  Hero().Tf().SetPosition({0.2f, 0, 10.1f});
  crane.Drop();
  Step(4);
  const Vec3 there = Position();
  Push({0, 1});
  Step(2);
  EXPECT_GT(Distance(there, Position()), 2);
}

TEST_F(EchoesLoads, AFallenLoadIsWoundUpFromWhereItWasLeft) {
  const Vec3 place{0, 0, 10}, byThePost{-0.4f, 0, 3.9f};
  Hero().Tf().SetPosition(byThePost);
  Place<EchoesCraneDrop>("Echoes-Crane", place).Drop();
  auto& fallen = Place<EchoesCraneDrop>("Echoes-Crane", place);
  auto& post = *fallen.FindBelow<EchoesRopePost>();
  EXPECT_TRUE(fallen.IsDropped());
  EXPECT_FALSE(post.CanInteract()) << "its owner hasn't allowed it";

  fallen.AllowWinding();
  Use(post);
  Step(2);
  Hero().Tf().SetPosition({0, 0, -5});
  Step(0.5);
  // Two seconds wind half, so the whole takes about four. If winding went on for the half second
  // after he left, it would add about 0.12 and miss the tolerance of 0.05.
  EXPECT_NEAR(fallen.Wound(), 0.5f, 0.05f);
  auto& halfWay = Place<EchoesCraneDrop>("Echoes-Crane", place);
  EXPECT_NEAR(halfWay.Wound(), 0.5f, 0.05f);

  Hero().Tf().SetPosition(byThePost);
  halfWay.AllowWinding();
  Use(*halfWay.FindBelow<EchoesRopePost>());
  // The remaining half needs about two seconds. Had the winding started again from nothing, the
  // load would still be down after 2.3.
  Step(2.3);
  EXPECT_FALSE(halfWay.IsDropped());
  EXPECT_TRUE(halfWay.FindBelow<EchoesRopePost>()->Armed());
  EXPECT_FALSE(Place<EchoesCraneDrop>("Echoes-Crane", place).IsDropped());
}

TEST_F(EchoesLoads, ADrumKnocksDownWhoIsOnItsTrackAndStaysAtItsEnd) {
  const Vec3 place{0, 0, 5};
  auto& drum = Place<EchoesRollingDrum>("Echoes-RollingDrum", place);
  const auto body = drum.Tf().FindChild("drum");
  Health &onTrack = Dummy({1, 0, 12}), &beside = Dummy({2.5f, 0, 12});
  Hero().Tf().SetPosition({0, 0, 9});
  SceneObject& skeleton = Spawn("Enemy-Skeleton", {15, 0, 0});
  const auto hitbox = drum.FindBelow<Health>();
  // A blow dealt by an enemy must not start the drum, though it strikes the same hitbox with the
  // same damage.
  hitbox->TakeDamage(50, {&skeleton, &skeleton});
  EXPECT_FALSE(drum.IsRolled());
  hitbox->TakeDamage(50, {&Hero().Object(), &Hero().Object()});
  EXPECT_TRUE(drum.IsRolled() && !drum.CanInteract());
  Step(3.2);
  // The hero loses 35% of his maximum: 250 * 0.35 is 87.5, taken as 88.
  EXPECT_EQ(Hero().Health()->Value(), 250 - 88);
  EXPECT_FALSE(onTrack.IsAlive());
  EXPECT_TRUE(beside.IsAlive() && hitbox->IsAlive());
  // The drum comes to rest 15 m from where it was placed, and the same end is expected at once
  // when the piece is loaded again.
  EXPECT_LT(Distance(body->Position(), {0, 0.85f, 20}), 0.01f);

  auto& again = Place<EchoesRollingDrum>("Echoes-RollingDrum", place);
  EXPECT_TRUE(again.IsRolled());
  EXPECT_NEAR(again.Tf().FindChild("drum")->Position().Z, 20, 0.01);
  // Entering anew begins another run, which forgets that the drum has rolled.
  Played.Enter();
  EXPECT_FALSE(Place<EchoesRollingDrum>("Echoes-RollingDrum", place).IsRolled());
}

TEST_F(EchoesLoads, OnlyCranesBringTheColossusDown) {
  const Vec3 gates{0, 0, 30};
  auto enter = [&]() -> EchoesColossus& {
    auto& trial = Place<EchoesColossus>("Echoes-Trial-Colossus", gates);
    // The enemy isn't there as soon as the trial is placed, so wait for it before anything touches
    // Enemy().
    StepUntil([&] { return bool(trial.Enemy()); }, 10);
    Step(0.1);
    return trial;
  };
  auto drop = [&](EchoesColossus& trial, int crane, bool isBelow) {
    auto& load = *trial.FindAllBelow<EchoesCraneDrop>()[size_t(crane)];
    if (isBelow) trial.Enemy()->Tf().SetPosition(load.Tf().Position());
    load.Drop();
    // Just long enough for the load to land. The returned crane is valid until the trial is placed
    // again.
    Step(1.1);
    return &load;
  };
  // Raises the enemy's health by a quarter as it spawns, say from 1000 to 1250. The thirds must be
  // taken from this raised maximum, on the first visit and again on the second. It has to be added
  // before the first enemy appears.
  auto fortify = [](AsyncObjectSpawner&, SceneObject& enemy) {
    Health& health = *enemy.Find<Health>();
    health.SetMaxValue(health.MaxValue() * 5 / 4);
    health.SetValue(health.MaxValue());
  };
  DungeonHooks::EnemySpawned.Add(Block.Get(), fortify);
  Hero().Tf().SetPosition(gates - Vec3(0, 0, 12));
  EchoesColossus& first = enter();
  const int whole = first.Enemy()->MaxValue();
  first.Enemy()->TakeDamage(5000, {&Hero().Object(), &Hero().Object()});
  EXPECT_EQ(first.Enemy()->Value(), whole);

  // Away from the crane, so that its load misses. A miss leaves the crane unspent and its rope
  // windable, while a hit spends it.
  first.Enemy()->Tf().SetPosition(gates);
  const auto missed = drop(first, 2, false);
  EXPECT_TRUE(!missed->IsSpent() && missed->FindBelow<EchoesRopePost>()->Windable());
  EXPECT_TRUE(drop(first, 0, true)->IsSpent());
  const int third = CeilToInt(whole * 2. / 3);
  EXPECT_EQ(first.Enemy()->Value(), third);

  EchoesColossus& again = enter();
  EXPECT_EQ(again.Enemy()->Value(), third);
  const auto cranes = again.FindAllBelow<EchoesCraneDrop>();
  EXPECT_TRUE(cranes[0]->IsSpent() && !cranes[1]->IsSpent() && !cranes[2]->IsSpent());
  drop(again, 1, true);
  // Two of the three cranes have struck by now, so the gates must still be locked.
  EXPECT_EQ(again.State(), GatesValidationState::Locking);
}
}  // namespace
