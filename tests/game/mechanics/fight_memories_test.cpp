// What powers remember of the enemies in a fight: who hurt the hero, who is helpless, whom they hold for a while.
#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/enemies/thrust_states.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Enemies for these tests come from Satyr, which gives them short names, and Power writes down in
// its log when a state begins or ends for which of them.
struct FightMemories : EnemyTest {
  struct Power : Component {
    std::string Log;
    bool Refuses = false, Throws = false;
    // Logs before it throws or refuses, so the log shows every attempt and whether an End followed
    // it.
    bool Begin(AI& enemy) {
      Log += "+" + enemy.Object().Name;
      if (Throws) throw std::runtime_error("half begun");
      return !Refuses;
    }
    void End(AI& enemy) { Log += "-" + enemy.Object().Name; }
    // Declared after Log, so it is destroyed before it and the callbacks never meet a log that is
    // already gone.
    TimedEnemyStates States{this, {this, &Power::Begin}, {this, &Power::End}};
  };
  static AI& Satyr(std::string name, Vec3 position) {
    AI& satyr = Statue("Enemy-Satyr", position, {{.Name = "target-player"}});
    satyr.Object().Name = std::move(name);
    return satyr;
  }
};
}  // namespace

TEST_F(FightMemories, ATimedStateEndsOnceHoweverItEnds) {
  auto& power = Create("power").Add<Power>();
  AI &a = Satyr("a", {0, 0, 4}), &b = Satyr("b", {2, 0, 4}), &c = Satyr("c", {4, 0, 4});
  TimedEnemyStates& states = power.States;
  // A state without duration isn't begun at all, and neither is one that already runs: the log
  // holds a single "+a".
  EXPECT_FALSE(states.TryStart(&a, 0));
  EXPECT_TRUE(states.TryStart(&a, 1));
  EXPECT_FALSE(states.TryStart(&a, 5));
  EXPECT_TRUE(states.TryStart(&b, 9) && states.TryStart(&c, 9));
  // The kill ends b's state long before its 9 seconds are over, and so ahead of a's, which runs
  // out after 1.
  b.Health()->Kill();
  Step(1.1);
  EXPECT_EQ(std::exchange(power.Log, ""), "+a+b+c-b-a");

  // Renewing may shorten as well: c had almost 8 seconds left and now ends after 0.1.
  EXPECT_TRUE(states.Renew(&c, 0.1));
  Step(0.2);
  EXPECT_EQ(std::exchange(power.Log, ""), "-c");
  power.Refuses = true;
  EXPECT_FALSE(states.TryStart(&a, 1));
  power.Throws = true;
  EXPECT_FALSE(states.TryStart(&a, 1));
  EXPECT_EQ(TakeErrors().size(), 1u);
  // The refused start leaves only "+a", as there is nothing to end. The one that threw leaves
  // "+a-a", because what was half begun has to be undone.
  EXPECT_EQ(std::exchange(power.Log, ""), "+a+a-a");

  power.Refuses = power.Throws = false;
  states.TryStart(&a, 9);
  std::string log;
  // The power's log is gone once it is destroyed, so it is copied out while the power is being
  // undone, at a point where the state must already have ended.
  power.Undo([&] { log = power.Log; });
  power.Destroy();
  Step();
  EXPECT_EQ(log, "+a-a") << "with the power";
}

TEST_F(FightMemories, WhoHasHurtTheHeroIsForgottenWhenHeTurnsAway) {
  AI &a = Satyr("a", {0, 0, 4}), &b = Satyr("b", {2, 0, 4}), &c = Satyr("c", {4, 0, 4});
  FightMemory memory(Hero());
  auto hurt = [](AI& by, Tags tags = {}) {
    tags.Add(DamageType::Fire);
    Hero().Health()->TakeDamage(3, {&by.Object(), &by.Object()}, tags);
  };
  hurt(a);
  hurt(b);
  // Damage from thorns isn't counted as an attack by c.
  hurt(c, {ThornsTag{}});
  EXPECT_TRUE(memory.HasHurtYou(&a) && memory.HasHurtYou(&b));
  EXPECT_FALSE(memory.HasHurtYou(&c));
  // Each enemy is forgotten in its own way: a by turning to another target, b by dying.
  a.TargetFinder()->SetTarget(&Ally({6, 0, 4}).Object());
  EXPECT_FALSE(memory.HasHurtYou(&a));
  b.Health()->Kill();
  EXPECT_EQ(memory.Count(), 0);
}

TEST_F(FightMemories, HelplessnessCanBeUsedOnceUntilItComesBack) {
  AI& satyr = Satyr("a", {0, 0, 4});
  using namespace EnemyHelplessness;
  EXPECT_EQ(CannotAnswerOf(&Hero(), &satyr), Helpless::None);
  EnemyStand::Begin(&satyr, "a");
  EnemyBlindness::Blind(&satyr, "a", 9);
  EXPECT_EQ(CannotMoveOf(&satyr), Helpless::Standing);
  // Blindness keeps an enemy from answering but not from moving, so only this question reports it.
  // The missing target isn't reported as Unaware as long as the blindness explains it.
  EXPECT_EQ(CannotAnswerOf(&Hero(), &satyr), Helpless::Standing | Helpless::Blinded);
  EnemyBlindness::End(&satyr, "a");
  satyr.TargetFinder()->SetTarget(nullptr);
  EXPECT_EQ(CannotAnswerOf(&Hero(), &satyr), Helpless::Standing | Helpless::Unaware);

  HelplessMemory memory;
  EXPECT_TRUE(memory.TrySpend(&satyr, Helpless::Frozen));
  EXPECT_FALSE(memory.TrySpend(&satyr, Helpless::Frozen));
  // Frozen is already spent, but Rooted is new, and one unspent reason is enough. Afterwards both
  // are spent.
  EXPECT_TRUE(memory.TrySpend(&satyr, Helpless::Frozen | Helpless::Rooted));
  // The satyr is seen as rooted only. That makes Frozen usable again, while Rooted, which never
  // stopped, stays spent.
  memory.ObserveAll({&satyr, [](AI&) { return Helpless::Rooted; }});
  EXPECT_FALSE(memory.TrySpend(&satyr, Helpless::Rooted));
  EXPECT_TRUE(memory.TrySpend(&satyr, Helpless::Frozen | Helpless::Rooted)) << "it was free of the ice meanwhile";
  satyr.Health()->Kill();
  // A dead enemy is dropped from the memory, even though the callback still calls it frozen.
  memory.ObserveAll({&satyr, [](AI&) { return Helpless::Frozen; }});
  EXPECT_EQ(memory.Count(), 0);
}

TEST(ThrustStates, KnowMirroredStatesToo) {
  const ThrustStates thrusts{.States = {"Stab"}, .FirstHitOnly = {"Stab-And-Slash"}};
  // A state's name followed by " 0" counts as the same thrust.
  EXPECT_TRUE(thrusts.IsThrust("Stab", false) && thrusts.IsThrust("Stab 0", false));
  // This state is a thrust only for its first hit, which the second argument tells.
  EXPECT_TRUE(thrusts.IsThrust("Stab-And-Slash", true));
  EXPECT_FALSE(thrusts.IsThrust("Stab-And-Slash", false) || thrusts.IsThrust({}, true));
}
