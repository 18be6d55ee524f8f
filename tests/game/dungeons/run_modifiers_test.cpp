// The boons and banes of a floor: that each does what its text says, and that nothing of them outlasts the run.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/mana.hpp"
#include "game/dungeons/hooks/dungeon_stat_hooks.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"
#include "game/dungeons/traps/dungeon_trap_marker.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/dungeons/placed_block.hpp"

namespace {
// Plays a stage of the real crypt, whose modifiers come from its settings, and measures their
// effect through hits, stats and hooks.
class RunModifiers : public DungeonHeroTest {
 public:
  static DungeonRunModifiers& Modifiers() { return *DungeonRunModifiers::Instance; }

  // Spawned at the first call and then kept, so all measures of a test meet the same enemy.
  AI& Zombie() {
    if (!_zombie) _zombie = Spawn("Enemy-Zombie", {0, 0, 6}).Find<AI>();
    return *_zombie;
  }
  static float Lost(Health& health, DamageSource by, Tags tags = {}) {  // returns the health that a hit of 100 takes
    // A large pool lets the target outlive the hit and shows the loss in full: at a factor of 1.3
    // the value falls to 9870. The target's former health is overwritten, so callers that need it
    // must restore it.
    health.SetMaxValue(10000);
    health.SetValue(10000);
    health.TakeDamage(100, by, std::move(tags));
    return float(10000 - health.Value());
  }
  float LostToZombie() { return Lost(*Hero().Health(), {&Zombie().Object(), &Zombie().Object()}); }
  float LostToHero(Tags tags = {}) {
    return Lost(*Zombie().Health(), {&Hero().Object(), &Hero().Object()}, std::move(tags));
  }
  DamageSource Trap() {
    SceneObject& trap = Create("trap");
    trap.Add<DungeonTrapMarker>();
    // The marker makes the object a trap, and the empty second place means that nobody stands
    // behind the hit.
    return {&trap, nullptr};
  }

 protected:
  void SetUp() override {
    DungeonHeroTest::SetUp();
    // The run of the base fixture has to end while Stage is still its own, as EndRun reports that
    // stage. The modifiers are prepared before the new run starts, because an unprepared floor has
    // none.
    EndRun();
    Stage = Load<DungeonLevelStageSettings>("Crypt-1-1");
    Dungeon = Load<DungeonSettings>("Dungeon-Crypt");
    Finish(Modifiers().PrepareAsync(Dungeon), 60);
    StartRun();
  }

 private:
  Ref<AI> _zombie;
};

TEST_F(RunModifiers, DoWhatTheirTextsSay) {
  using Measure = float (*)(RunModifiers&);
  struct Case {
    const char* Id;
    float Factor;
    Measure Value;
  };
  // These take the test as a parameter because only lambdas without captures turn into the plain
  // function pointer of Measure.
  const auto maxHealth = [](RunModifiers&) { return float(Hero().Health()->MaxValue()); };
  const auto lostToZombie = [](RunModifiers& test) { return test.LostToZombie(); };
  const auto potion = [](RunModifiers&) { return DungeonStatHooks::PotionHealScale; };
  // Each factor is the value with the modifier divided by the value without it. Bonuses such as
  // thorns are measured as 1 plus the bonus, so that one starting from 0 doesn't divide by zero:
  // (1 + 0.15) / (1 + 0) = 1.15.
  const Case cases[]{
      {"weakness", 1.3f, [](RunModifiers& test) { return test.LostToHero({DamageType::Fire}); }},
      {"weakness", 1, [](RunModifiers& test) { return test.LostToHero({DamageType::Cold}); }},
      {"trap-mastery", 2, [](RunModifiers& test) { return Lost(*test.Zombie().Health(), test.Trap()); }},
      {"gold-rush", 1.4f, [](RunModifiers& test) { return test.Zombie().GoldScale.Multiplier(); }},
      {"vigour", 1.15f, maxHealth},
      {"swiftness", 1.1f, [](RunModifiers&) { return Hero().Mover().MaxSpeedScaler.Multiplier(); }},
      {"thorns", 1.15f, [](RunModifiers&) { return 1 + Hero().Stats().Thorns(nullptr); }},
      {"regeneration", 1.5f, [](RunModifiers&) { return 1 + Hero().Stats().RegenHealthPerSec(); }},
      {"skill-haste", 0.8f, [](RunModifiers&) { return Hero().Stats().SkillCooldown(10); }},
      {"potent-potions", 1.25f, potion},
      {"fortified", 1.15f, [](RunModifiers& test) { return float(test.Zombie().Health()->MaxValue()); }},
      {"savage", 1.1f, lostToZombie},
      {"frail-healing", 0.8f, potion},
      {"frenzy", 1, lostToZombie},
      {"frenzy", 1.25f,
       [](RunModifiers& test) {
         // The wound is made inside the measure, since the loop restores the zombie before each
         // one. The value without the modifier thus comes from a wounded zombie too.
         test.Zombie().Health()->SetValue(test.Zombie().Health()->MaxValue() / 3);
         return test.LostToZombie();
       }},
      {"blood-pact", 1.15f, lostToZombie},
      {"blood-pact", 1.15f, [](RunModifiers& test) { return test.LostToHero(); }},
      {"volatile-traps", 1.5f, [](RunModifiers& test) { return Lost(*Hero().Health(), test.Trap()); }},
      {"volatile-traps", 1.5f, [](RunModifiers& test) { return Lost(*test.Zombie().Health(), test.Trap()); }},
  };
  for (const Case& given : cases) {
    Finish(Modifiers().BeginStageAsync(nullptr));  // without modifiers
    Zombie().Health()->Restore();
    Hero().Stats().ApplyStats();
    const float before = given.Value(*this);
    // The first measure may have changed health, so both are reset again before the modifier is
    // added, and the two measures start alike.
    Zombie().Health()->Restore();
    Hero().Stats().ApplyStats();
    Modifiers().Try(given.Id);
    // Health is counted in whole points. One point of rounding in a hit of 100 shifts the ratio by
    // 0.01, which the tolerance just lets through.
    EXPECT_NEAR(given.Value(*this) / before, given.Factor, 0.011f) << given.Id;
  }
}

TEST_F(RunModifiers, CurseTheBlowsOfEnemiesAlone) {
  Mana& mana = Hero().ManaPool();
  mana.SetValue(mana.MaxValue());
  Modifiers().Try("cursed-blades");
  Lost(*Hero().Health(), Trap());
  EXPECT_EQ(mana.Value(), mana.MaxValue());
  LostToZombie();
  // The blow takes 50 mana, or all of it if the pool is smaller: a pool of 40 would end at 0.
  EXPECT_EQ(mana.Value(), std::max(mana.MaxValue() - 50, 0));

  Modifiers().Try("plague");
  const auto isPoisoned = [] {
    return std::ranges::any_of(Hero().AllDots(), [](auto& dot) { return dot->IsActive(); });
  };
  LostToZombie();
  EXPECT_FALSE(isPoisoned()) << "one wound isn't enough";
  // How many wounds it takes is left open. The loop ends at the first poison, or gives up after 20
  // more blows.
  for (int i = 0; i < 20 && !isPoisoned(); ++i) LostToZombie();
  EXPECT_TRUE(isPoisoned());
}

TEST_F(RunModifiers, EndWithTheirRun) {
  const int health = Hero().Health()->MaxValue();
  Modifiers().Try("vigour");
  EXPECT_EQ(DungeonStatHooks::FloorModifiers.size(), 1u);
  // The current health is above the old maximum, so the boon also fills what it adds.
  EXPECT_GT(Hero().Health()->Value(), health) << "he starts with all of it";
  EndRun();
  EXPECT_EQ(Hero().Health()->MaxValue(), health);
  // The list is static and outlives the run, so an entry left in it would reach the next one.
  EXPECT_TRUE(DungeonStatHooks::FloorModifiers.empty());
  EXPECT_TRUE(Modifiers().Active().empty());
}

TEST_F(RunModifiers, OfAFloorStayForAWeek) {
  const auto of = [&](int floor) { return DungeonRunModifiers::Describe(Modifiers().ForFloor(Dungeon, floor)); };
  EXPECT_EQ(Modifiers().ForFloor(Dungeon, 1).size(), 1u);
  EXPECT_EQ(Modifiers().ForFloor(Dungeon, 3).size(), 2u);
  std::set<std::string> weeks;
  for (int week = 0; week < 8; ++week) {
    // Each pass counts from the day set by the pass before, so the eight passes are eight weeks in
    // a row.
    DungeonPlans::SetDebugDate(true, DungeonPlans::CurrentDay().AddDays(7));
    EXPECT_EQ(of(8), "none") << "who asks too early changes nothing";
    Finish(Modifiers().PrepareAsync(Dungeon), 60);
    // The set drops repeats. Different weeks may draw the same modifiers, so four different texts
    // out of eight are enough.
    weeks.insert(of(8));
  }
  EXPECT_GT(weeks.size(), 3u);

  // The date still stands at the last of those weeks, already prepared, so the stage must get just
  // what ForFloor gives for floor 1.
  Finish(Modifiers().BeginStageAsync(Stage));
  EXPECT_EQ(DungeonRunModifiers::Describe(Modifiers().Active()), of(1)) << "what the window has foretold";
}
}  // namespace
