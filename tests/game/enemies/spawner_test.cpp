/*
 * Runs spawners in a test scene and checks the order of their spawns, the enemy's state before its
 * first frame, which store remembers a kill, when an encounter is cleared and which overrides win.
 * A spawner is built by the fixture, given its fields and overrides, then started by SpawnAsync,
 * WhenCompleted or a trigger. Settings go in first, because the spawn may already run inside the
 * call that starts it.
 */
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/material.hpp"
#include "game/combat/health/elemental_health.hpp"
#include "game/enemies/framework/enemy_leash.hpp"
#include "game/enemies/framework/spawning/encounter_watch.hpp"
#include "game/enemies/framework/spawning/spawner_overrides.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
struct SpawnerTest : EnemyTest {
  static AsyncObjectSpawner& Spawner(std::string address, Vec3 position = {30, 0, 0}) {
    auto& spawner = *Spawn("EnemySpawner", position).Find<AsyncObjectSpawner>();
    spawner.TemplateAddress = std::move(address);
    return spawner;
  }
};
}  // namespace

TEST_F(SpawnerTest, SpawnsTakeTurnsAndTheQueueSurvivesFailuresAndLostSpawners) {
  std::string order;
  std::vector<Ref<AsyncObjectSpawner>> spawners;
  // Enemy-Nothing is the address that fails: it yields no object and one error. The spawners after
  // it show that the queue moves on.
  for (const char* address : {"Enemy-Boar", "Enemy-Zombie", "Enemy-Nothing", "Enemy-Satyr", "Enemy-Hound"}) {
    AsyncObjectSpawner& spawner = Spawner(address, {30, 0, 3 * float(spawners.size())});
    spawner.Spawned.Add(&spawner, [&](SceneObject& made) { order += made.Name + " "; });
    spawner.SpawnAsync();
    spawners.push_back(&spawner);
  }
  EXPECT_EQ(AI::Instances().size(), 1u);
  // Taken while the spawner still lives; the task can be read after DestroyNow, the spawner can't.
  const auto cancelled = spawners[0]->WhenCompleted();
  spawners[0]->Object().DestroyNow();  // in the middle of its spawn
  spawners[3]->Object().DestroyNow();  // before its turn

  // The last in the queue stands for the rest: the boar is cancelled, the zombie made, the third
  // fails, the satyr is skipped and the hound made, which leaves two living enemies.
  EXPECT_TRUE(Finish(spawners[4]->WhenCompleted()));
  EXPECT_EQ(order, "Zombie Hound ");
  EXPECT_EQ(cancelled.State(), TaskState::Cancelled);
  EXPECT_FALSE(spawners[2]->WhenCompleted().Result());
  EXPECT_FALSE(spawners[2]->IsCompleted);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(AI::Instances().size(), 2u);
}

TEST_F(SpawnerTest, AnEnemyThatRisesFromTheGroundIsNeverSeenStandingThereAndIsReadyAtOnce) {
  AsyncObjectSpawner& spawner = Spawner("Enemy-Skeleton");
  spawner.Overrides.Set({.Name = "skeleton-appear-from-ground"});
  spawner.SpawnAsync();
  ASSERT_EQ(AI::Instances().size(), 1u);
  AI& skeleton = *AI::Instances()[0];  // before the next frame
  // No frame has been stepped yet, so all of this must be the work of the spawn itself.
  EXPECT_EQ(skeleton.FindBelow<Animator>()->Current(0).ShortName, Name("In"));
  EXPECT_TRUE(skeleton.StateMachine().CurrentState()) << "it would notice the hero twice";
  EXPECT_EQ(skeleton.Find<PetrificationHealth>()->Value(), AI::DefaultPetrificationHealth);
}

TEST_F(SpawnerTest, AnEnemyThatIsStruckBeforeItsFirstFrameIsAsHardToPetrifyAsOthers) {
  AI& boar = *Spawn("Enemy-Boar", {30, 0, 0}).Find<AI>();
  Hit(boar, 1, Hero().Object());
  ASSERT_TRUE(boar.StateMachine().CurrentState());  // it is alert already
  FrameLoop::Step();
  EXPECT_EQ(boar.Find<PetrificationHealth>()->Value(), AI::DefaultPetrificationHealth);
}

TEST_F(SpawnerTest, AKillIsRememberedInTheStoreThatTheSpawnerChooses) {
  for (bool persistent : {false, true}) {
    const Guid place = Guid::New();
    // Each call builds a new spawner, like a return to the same spot; the guid links a kill to the
    // next visit.
    auto visit = [&](bool useCache) {
      AsyncObjectSpawner& spawner = Spawner("Enemy-Boar");
      spawner.Guid = place;
      spawner.Persistent = persistent;
      spawner.UseCache = useCache;
      return Finish(spawner.WhenCompleted());
    };
    // A kill made with the cache off leaves a boar for the second visit. The second kill is made
    // with the cache on, so the third visit gets none, while one that ignores the cache does.
    visit(false)->Find<Health>()->Kill();
    visit(true)->Find<Health>()->Kill();
    EXPECT_FALSE(visit(true));
    EXPECT_TRUE(visit(false));
    EXPECT_EQ(HeroSave().Progress.ObjectStates[place].State, persistent);
    EXPECT_EQ(HeroSave().Progress.RuntimeObjectStates[place].State, !persistent);
  }
}

// One enemy is there before the watch begins, one dies while it is spawned, and the last object comes late and can't
// die.
TEST_F(SpawnerTest, AnEncounterIsClearedOnceAllHaveComeAndNobodyLives) {
  AsyncObjectSpawner &early = Spawner("Enemy-Boar"), &doomed = Spawner("Enemy-Boar"), &late = Spawner("Pot-Shards");
  late.IsCompleted = false;
  late.Object().SetActive(false);
  // Killed inside the Spawned callback, so it is dead before its spawner's task is awaited below.
  doomed.Spawned.Add(&doomed, [](SceneObject& boar) { boar.Find<Health>()->Kill(); });
  Finish(early.WhenCompleted());

  EncounterWatch watch(&early);
  int cleared = 0;
  watch.Cleared.Add(&watch, [&] { ++cleared; });
  Finish(watch.Begin({&early, &doomed, &late}));
  Finish(doomed.WhenCompleted());
  early.SpawnedInstance->Find<Health>()->Kill();
  Step(0.2);
  EXPECT_EQ(cleared, 0);

  late.Object().SetActive(true);
  Finish(late.WhenCompleted());
  EXPECT_EQ(cleared, 1);
  EXPECT_TRUE(watch.IsCleared());
}

TEST_F(SpawnerTest, WaitsForItsTriggerAndLetsComponentsOverrideTheFileAndTheFileTheCode) {
  AsyncObjectSpawner& spawner = Spawner("Enemy-Zombie", {0, 0, 12});
  SceneObject& ambush = spawner.Object();
  Configure(ambush.Add<SphereCollider>(), R"({"radius": 5})").SetTrigger(true);
  // The quoted numbers index the reference list at the end: 0 is the trigger, 1 the level
  // component. Level is 3 in the list and 7 in the component, so 7 wins; health is 9 in code and
  // 40 in the file, so 40 wins.
  Configure(spawner, R"({"spawnOnTrigger": "0", "typedOverrides": ["1", "2"], "overrides": [
              {"name": "level", "int": 3}, {"name": "health", "int": 40}, {"name": "champion", "bool": true}]})",
            {&ambush.Add<GenericPlayerTrigger>(), &Configure(ambush.Add<SpawnerOverride_Level>(), R"({"level": 7})"),
             &ambush.Add<SpawnerOverride_SkeletonAppearFromGround>()});
  spawner.Overrides.Set({.Name = "health", .Int = 9});
  spawner.Overrides.Set({.Name = "leash-radius", .Float = 40});
  Step(1);
  EXPECT_TRUE(AI::Instances().empty());

  Hero().Tf().SetPosition({0, 0, 8});
  AI& zombie = *Finish(spawner.WhenCompleted())->Find<AI>();
  EXPECT_EQ(zombie.Level, 7);
  EXPECT_EQ(zombie.Health()->MaxValue(), 40);
  EXPECT_EQ(zombie.Leash().HomeRadius(), 40);
  EXPECT_TRUE(zombie.IsChampion);
  EXPECT_EQ(spawner.Overrides["guid"].String, spawner.Guid.ToString());

  EXPECT_EQ(Shows(zombie), "In");
  EXPECT_FALSE(zombie.Enabled());
  ASSERT_TRUE(StepUntil([&] { return zombie.Enabled(); }));
  EXPECT_EQ(TargetOf(zombie), &Hero().Object());
}

TEST_F(SpawnerTest, ATunicIsPickedByTheSpawnersGuid) {
  auto& tunic = Spawner("").Object().Add<SpawnerOverride_TunicMaterial>();
  for (int i = 0; i < 50; ++i) tunic.RandomMaterial.push_back(Material::Create("lit"));
  tunic.DeterministicRandom = true;
  tunic.Find<AsyncObjectSpawner>()->Guid = *Guid::Parse("01020304-0506-0708-090a-0b0c0d0e0f10");

  // The guid is folded into four 32-bit words, where 0506-0708 becomes 0x07080506 and the bytes 09
  // 0a 0b 0c become 0x0c0b0a09. Their XOR is 0x1a0e0206; the subtraction wraps as unsigned and the
  // cast gives -887073038.
  RandomStream expected(int32_t((0x01020304u ^ 0x07080506u ^ 0x0c0b0a09u ^ 0x100f0e0du) - 1324198676u));
  const Ref<Entity> picked = tunic.RandomMaterial[size_t(expected.Int(50))];
  EXPECT_EQ(tunic.Override()->Object, picked);
  // Asked again, it must repeat the pick and not draw another number.
  EXPECT_EQ(tunic.Override()->Object, picked);
}
