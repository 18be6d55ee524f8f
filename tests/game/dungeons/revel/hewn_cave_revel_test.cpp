/*
 * Tests a fight in which pipers drive on the enemies beside them and a chieftain comes once they
 * are dead. The first tests step the counting rules of HewnCaveRevelFight by hand, without a
 * scene. The others clone the real room, with its block made first because the pieces are
 * initialized with it during the cloning, and wait until both pipers have spawned. They then kill
 * revellers or set off the room's trigger, and read the effect from attack speed, health, sounds
 * and the state of the gates.
 */
#include "game/dungeons/revel/hewn_cave_revel.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/dungeons/revel/hewn_cave_syrinx.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
using Stage = HewnCaveRevelFight::Stage;

TEST(HewnCaveRevelFight, SendsWavesOnlyWhileTheHeroIsThereAndFewAreLeft) {
  HewnCaveRevelFight fight(3);
  // Time that passes before Begin sends nobody and isn't saved up. Begin itself succeeds only
  // once.
  EXPECT_EQ(fight.Tick(60, 0), 0);
  EXPECT_TRUE(fight.Begin());
  EXPECT_FALSE(fight.Begin());
  // A wave is due every 20 seconds, here as 19 + 1. It brings up to two, but no more than make
  // five alive: with 4 alive one comes, with 5 or 9 none. A wave of none still uses up its turn,
  // or the last case would send its two after 19 seconds.
  const std::pair<int, int> cases[] = {{0, 2}, {4, 1}, {5, 0}, {9, 0}, {3, 2}};  // alive, due
  for (auto [alive, due] : cases) {
    EXPECT_EQ(fight.Tick(19, alive), 0);
    EXPECT_EQ(fight.Tick(1, alive), due) << alive;
  }
}

TEST(HewnCaveRevelFight, OpensWhenTheChieftainHasFallenAfterAllPipers) {
  HewnCaveRevelFight fight(2);  // on floor 2 there are two pipers; the hero shoots them before he comes in
  // The chieftain's fall doesn't count while a piper lives. PiperDown is true just for the last
  // piper, and one more call leaves the count at 2. The fight is then past its beginning, so Begin
  // has nothing left to start.
  EXPECT_FALSE(fight.ChieftainDown());
  EXPECT_FALSE(fight.PiperDown());
  EXPECT_TRUE(fight.PiperDown());
  EXPECT_FALSE(fight.PiperDown());
  EXPECT_EQ(fight.PipersDown(), 2);
  EXPECT_FALSE(fight.Begin());
  EXPECT_TRUE(fight.ChieftainDown());
  EXPECT_TRUE(fight.IsSolved());
}

struct HewnCaveRevels : DungeonHeroTest {
  void SetUp() override {
    DungeonHeroTest::SetUp();
    Spawn("SoundManager");
    Played.Enter();
    Block = &PlaceBlock();
    Room = &Clone(Load<Template>("Trial-Revel")->Root(), Place::At({0, 0, 32}),
                  [&](SceneObject& copy) { Initialize(copy, *Block); });
    Revel = Room->FindBelow<HewnCaveRevel>();
    EXPECT_TRUE(StepUntil([&] { return Revellers().size() == 2; }));
  }

  // Looks only below the room and afresh at each call, so a satyr from Satyr() isn't among them,
  // and the chieftain is once he has come.
  std::vector<Ref<AI>> Revellers() const { return Room->FindAllBelow<AI>(); }

  static AI& Satyr() {
    auto& spawner = Create("Spawner").Add<AsyncObjectSpawner>();
    spawner.Tf().SetPosition({-12, 0, 20});
    spawner.TemplateAddress = "Enemy-Satyr";
    spawner.SpawnAsync();
    return *Finish(spawner.WhenCompleted())->Find<AI>();
  }
  static float Speed(const AI& enemy) { return enemy.Animator()->SpeedScaler.Multiplier(); }

  static std::vector<Ref<SoundSource>> Pipes() {
    std::vector<Ref<SoundSource>> pipes = Scenes::FindAll<SoundSource>();
    // The clip is checked before its name is read, since a source may have none.
    std::erase_if(pipes, [](const auto& source) {
      return !source->IsPlaying() || !source->Clip || !source->Clip->AssetName().contains("revel-pipes");
    });
    return pipes;
  }

  PlayedStage Played;
  Ref<DungeonBlock> Block;
  Ref<SceneObject> Room;
  Ref<HewnCaveRevel> Revel;
};

TEST_F(HewnCaveRevels, DriveWhoeverFightsBesideThemUntilTheLastPiperFalls) {
  AI& satyr = Satyr();
  EXPECT_FLOAT_EQ(Speed(satyr), HewnCaveRevelFight::BuffAttackSpeed);
  for (const auto& piper : Revellers()) EXPECT_EQ(Speed(*piper), 1);

  satyr.Health()->SetValue(10);
  Step(2.5);
  EXPECT_EQ(satyr.Health()->Value(), 10);  // the hero hasn't come yet
  // The 2.5 seconds after this hold two whole seconds, hence two portions of healing on top of the
  // 10.
  Room->FindBelow<GenericPlayerTrigger>()->Activator.Activate();
  Step(2.5);
  EXPECT_EQ(satyr.Health()->Value(), 10 + 2 * HewnCaveRevelFight::RegenFor(satyr.Health()->MaxValue()));

  int told = 0;
  // Listening starts after the hero's entry, so the single call counted at the end belongs to the
  // solved fight and not to its start or to the fallen pipers.
  Revel->Updated.Add(Revel.Get(), [&] { ++told; });
  for (const auto& piper : Revellers()) piper->Health()->Kill();
  // The speed is gone at once from the satyr who had it, and one who spawns later doesn't get it
  // either.
  EXPECT_EQ(Speed(satyr), 1);
  EXPECT_EQ(Speed(Satyr()), 1);

  // Whoever still lives must be the chieftain, because both pipers were killed above.
  const auto isChieftain = [](const auto& one) { return one->Health()->IsAlive(); };
  ASSERT_TRUE(StepUntil([&] { return std::ranges::any_of(Revellers(), isChieftain); }));
  Step(0.1);
  EXPECT_EQ(Revel->State(), GatesValidationState::Locking);
  for (const auto& one : Revellers())
    if (isChieftain(one)) one->Health()->Kill();
  EXPECT_EQ(Revel->State(), GatesValidationState::Unlocked);
  EXPECT_EQ(told, 1);
}

TEST_F(HewnCaveRevels, PlayInStepAndEachPipeEndsWithItsPiper) {
  ASSERT_TRUE(StepUntil([] { return Pipes().size() == 2; }));
  EXPECT_NE(Pipes()[0]->Clip, Pipes()[1]->Clip);
  EXPECT_NEAR(Pipes()[0]->Time(), Pipes()[1]->Time(), 1e-4);
  // Equal times would also be found if neither had begun, so the time must have moved on from
  // zero.
  EXPECT_GT(Pipes()[0]->Time(), 0);
  // No step follows the kill or the removal of the room: a pipe must fall silent in the same call.
  Revellers()[0]->Health()->Kill();
  EXPECT_EQ(Pipes().size(), 1u);
  Room->DestroyNow();
  EXPECT_EQ(Pipes().size(), 0u);
}

TEST_F(HewnCaveRevels, PipersHoldPipesInPlaceOfTheirWands) {
  Step(1);
  for (const auto& piper : Revellers()) {
    const auto hand = HewnCaveSyrinx::HandOf(piper->Object());
    ASSERT_TRUE(hand);
    const auto wand = HewnCaveSyrinx::WandOf(piper->Object(), *hand);
    ASSERT_TRUE(wand);
    std::vector<std::string> seen;
    // Only enabled meshes count, so the wand's own mesh may still be there as long as it is hidden
    // and the pipes below it are seen.
    for (const auto& mesh : wand->FindAllBelow<MeshRenderer>())
      if (mesh->Enabled()) seen.push_back(mesh->Object().Name);
    EXPECT_EQ(seen, std::vector<std::string>{"Syrinx"});
  }
}

TEST_F(HewnCaveRevels, FindTheHandOfABodyThatIsNotAMansByItsName) {
  // Capitals and further words round the name don't matter, but the side must come after a
  // separate "hand" or directly before it as "Right". "RightHandle" fails because the word goes
  // on.
  const std::pair<std::string, bool> cases[] = {
      {"Hand_R", true}, {"bone.HAND.R.end", true}, {"CaveRightHand", true}, {"R_Hand", false}, {"RightHandle", false}};
  for (const auto& [name, isHand] : cases) {
    SceneObject& body = Create("Body");
    SceneObject& bone = body.InScene()->Create(name, &body.Tf());
    EXPECT_EQ(HewnCaveSyrinx::HandOf(body) == Ref<Transform>(&bone.Tf()), isHand) << name;
  }
}
}  // namespace
