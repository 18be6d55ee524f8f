/*
 * Plays the trials in which the hero touches something and must then keep it from harm while
 * enemies come. Enter builds a trial's room and has to come first, since it finds the trial that
 * Touch then uses. Touch steps until the trial's window is shown, which these tests take as the
 * sign that the defence has begun. From there they check who can do harm, what interrupts the
 * start, how floors change the trial, and how many enemies and corpses there may be.
 */
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/defence/defend_challenge_gui.hpp"
#include "game/dungeons/defence/dungeon_black_crystal.hpp"
#include "game/dungeons/logic/rooms/hewn/hewn_cave_siege_rules.hpp"
#include "game/dungeons/siege/hewn_cave_siege.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
struct Defences : DungeonHeroTest {
  PlayedStage Played;
  Ref<SceneObject> Room;
  Ref<DefenceTrial> Trial;

  void SetUp() override {
    DungeonHeroTest::SetUp();
    Spawn("SoundManager");
    Played.Enter();
    Stage->BaseEnemyGroup = Load<DungeonEnemyGroupSettings>("Crypt-Dead");
    // Some tests step for up to a minute among enemies, and the hero's death would end the trial
    // for the wrong reason.
    Hero().Health()->SetImmortal(true);
  }
  Health& Enter(std::string_view trial) {
    // The callback gets the copy while Clone is still at work, so the room has its block before
    // the first step.
    Room = &Clone(Load<Template>(trial)->Root(), Place::At({0, 0, 11.5}),
                  [&](SceneObject& copy) { Initialize(copy, PlaceBlock()); });
    Trial = Room->FindBelow<DefenceTrial>();
    Step(0.1);
    return *Trial->Find<Health>();
  }
  void Touch() {
    // Interact only begins the hero's reach, and the window comes some steps later. A failed
    // ASSERT here leaves Touch but not the test that called it.
    Trial->Interact(*Trial, Hero().Interactor());
    ASSERT_TRUE(StepUntil([] { return IsDisplayed(); }));
  }
  static bool IsDisplayed() { return !Scenes::FindAll<DefendChallengeGUI>().empty(); }
  // The dead stay in the scene as corpses for a while and are still found as AIs, so they have to
  // be sorted out.
  static std::vector<Ref<AI>> Living() {
    auto all = Scenes::FindAll<AI>();
    std::erase_if(all, [](auto& ai) { return !ai->Health()->IsAlive(); });
    return all;
  }
};
}  // namespace

TEST_F(Defences, OnlyOthersHarmWhatTheHeroDefendsAndOnlyOnceHeHasBegun) {
  for (auto name : {"Trial-Crystal", "Trial-Siege"}) {
    Health& defended = Enter(name);
    SceneObject& enemy = Spawn("Enemy-Satyr", {20, 0, 20});
    const DamageSource byEnemy(&enemy, &enemy), byHero(&Hero().Object(), &Hero().Object());
    const int whole = defended.Value();
    // Of the three blows only the last may count: this one comes before the hero has begun, the
    // second is his own, and the third takes 10.
    defended.TakeDamage(10, byEnemy, {DamageType::Slash});
    EXPECT_EQ(defended.Value(), whole) << name;
    Touch();
    defended.TakeDamage(10, byHero, {DamageType::Slash});
    EXPECT_EQ(defended.Value(), whole) << name;
    defended.TakeDamage(10, byEnemy, {DamageType::Slash});
    EXPECT_EQ(defended.Value(), whole - 10) << name;
    enemy.DestroyNow();
    Room->DestroyNow();
    Step(2);
    // The next round needs this as well: Touch would return at once if the old window were still
    // shown.
    EXPECT_FALSE(IsDisplayed()) << "nothing of it goes on without its room";
  }
}

TEST_F(Defences, WaitOnWhenTheHeroIsStruckAsHeReachesOut) {
  Enter("Trial-Siege");
  Trial->Interact(*Trial, Hero().Interactor());
  // While the hero reaches out, the trial takes no second touch.
  EXPECT_FALSE(Trial->CanInteract());
  // The blow's animation takes over even a locked layer and so cuts off the reach. The trial must
  // then free itself instead of waiting for a touch that never comes, and the Touch at the end
  // shows that it still works.
  Hero().Animator()->Play({.Animation = "Armed-GetHit-F1", .LockLayer = true, .IgnoreLocked = true});
  Step(2);
  EXPECT_TRUE(Trial->CanInteract());
  EXPECT_FALSE(IsDisplayed());
  Touch();
}

TEST_F(Defences, LastLongerDeepDown) {
  Enter("Trial-Crystal");
  const auto& crystal = *Trial.As<DungeonBlackCrystal>();
  // Floor, minutes and enemies alive at once. The rows lie around the steps: a fourth enemy from
  // floor 5, two minutes from floor 6, a fifth enemy by floor 8, and no more on floor 11.
  const std::tuple<int, float, int> cases[] = {{1, 1.5f, 3}, {4, 1.5f, 3}, {5, 1.5f, 4},
                                               {6, 2, 4},    {8, 2, 5},    {11, 2, 5}};
  for (const auto& [floor, minutes, enemies] : cases) {
    // The tuning is worked out at each call, so the floor can change under a trial that already
    // stands.
    Floor->Level = floor;
    EXPECT_EQ(crystal.Tuning().Minutes, minutes) << floor;
    EXPECT_EQ(crystal.Tuning().MaxAliveEnemies, enemies) << floor;
  }
  // The siege gains 30 seconds at floor 3 and again at floor 5, then stays at 180. Floor 0 counts
  // like the first.
  for (const auto& [floor, seconds] : {std::pair(0, 120), {2, 120}, {3, 150}, {4, 150}, {5, 180}, {9, 180}})
    EXPECT_EQ(HewnCaveSiegeRules::HoldSeconds(floor), seconds) << floor;
}

TEST_F(Defences, APortalThatIsDestroyedWhileItOpensHoldsUpNobody) {
  Enter("Trial-Crystal");
  const auto openPortals = [&] {
    std::vector<Ref<SceneObject>> open;
    for (const auto& child : Room->Tf().Children())
      if (child->Object().Name == "Portal" && child->Object().ActiveSelf()) open.push_back(&child->Object());
    return open;
  };
  Touch();
  ASSERT_TRUE(StepUntil([&] { return !openPortals().empty(); }));
  // The list is a copy, so the room's children can go while the loop runs.
  for (const auto& portal : openPortals()) portal->Destroy();
  Step(1);
  // Nobody has come out of the destroyed portals, so whoever is found below must have come later,
  // which shows that the trial didn't go on waiting for the lost ones.
  ASSERT_TRUE(Living().empty());
  EXPECT_TRUE(StepUntil([] { return !Living().empty(); }, 20));
}

TEST_F(Defences, ASiegeKeepsFiveCorpsesAndNeverFillsUp) {
  Enter("Trial-Siege");
  Touch();
  int fallen = 0;
  ASSERT_TRUE(StepUntil(
      [&] {
        // Looked at in each step before the killing, so the limit of five holds at every moment of
        // the siege.
        EXPECT_LE(Living().size(), 5u);
        for (const auto& one : Living()) {
          one->Health()->Kill();
          ++fallen;
        }
        // Eight dead are more than the five corpses that may lie there, so at least three must
        // have been cleared away by the end.
        return fallen >= 8;
      },
      60));
  Step(6);
  int corpses = 0;
  for (const auto& one : Scenes::FindAll<AI>()) corpses += !one->Health()->IsAlive();
  EXPECT_EQ(corpses, 5);
}
