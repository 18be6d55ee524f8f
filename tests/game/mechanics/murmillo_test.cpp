// The kit of the murmillo: counter-attacks, a shield bash at the end of a combo, and an execution that heals the hero.
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/weapons/weapon.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class MurmilloKit : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    for (const char* piece :
         {"Item-MurmilloHelmet", "Item-MurmilloBelt", "Item-MurmilloManica", "Item-MurmilloGreaves"})
      Wear(piece);
  }
  static Ptr<PlayerAttackStart> Start(const PlayerAttackStart::Choice& choice) {
    auto start = Make<PlayerAttackStart>(&Hero(), choice);
    Hero().Attacker().AttackStarting.Raise(*start);
    return start;
  }
};

TEST_F(MurmilloKit, TheLastBlowOfAComboIsTheShields) {
  Wear("Item-MurmilloSword");
  const Ref<Weapon> sword = RightHand().Instance().As<Weapon>();
  auto blow = [&](PlayerAttackKind kind, int index, bool isCounter = false) {
    return Start({.Kind = kind, .Weapon = sword, .ComboIndex = index, .ComboLength = 3, .IsCounterAttack = isCounter});
  };
  EXPECT_EQ(blow(PlayerAttackKind::Combo, 2)->Weapon, sword) << "he has no shield";

  Wear("Item-MurmilloShield");
  const Ref<Weapon> shield = Hero().Equipment().LeftArm().Instance().As<Weapon>();
  EXPECT_EQ(blow(PlayerAttackKind::Combo, 1)->Weapon, sword);
  EXPECT_EQ(blow(PlayerAttackKind::Heavy, 2)->Weapon, sword);
  const auto last = blow(PlayerAttackKind::Combo, 2);
  EXPECT_EQ(last->Weapon, shield);
  EXPECT_EQ(last->DamageScale, 2);
  EXPECT_TRUE(last->HitData.Has<KickAttackTag>());
  Load<MasterySkillData>("Mastery-Defense-ShieldBreach")->StoreMasterySkill().Level = 1;
  const AnimationTags::Tag breach = blow(PlayerAttackKind::Combo, 2)->ExtraTags;
  EXPECT_EQ(breach | AnimationTags::Tag::ShieldBreak, breach) << "a blow of the shield, whoever has made it one";
  EXPECT_EQ(blow(PlayerAttackKind::Counter, -1, true)->DamageScale, 1.5f);

  RightHand().Equip(nullptr);
  Step(0.2);
  EXPECT_EQ(Start({.Kind = PlayerAttackKind::Counter, .IsCounterAttack = true})->DamageScale, 1);
}

TEST_F(MurmilloKit, SpendsLessBreath) {
  const PlayerStats& stats = Hero().Stats();
  auto price = [&](StaminaAction action, const char* weapon = nullptr) {
    return stats.StaminaPrice(action, 100, weapon ? Load<WeaponData>(weapon).Get() : nullptr);
  };
  EXPECT_FLOAT_EQ(price(StaminaAction::Roll), 75);
  EXPECT_FLOAT_EQ(price(StaminaAction::StepBack), 75);
  EXPECT_FLOAT_EQ(price(StaminaAction::Sprint), 75);
  EXPECT_FLOAT_EQ(price(StaminaAction::Attack, "Item-Xiphos"), 80);
  EXPECT_FLOAT_EQ(price(StaminaAction::Attack, "Item-BronzeDagger"), 100);
  EXPECT_FLOAT_EQ(price(StaminaAction::Attack, "Item-BronzeMace"), 100);
}

// Any finisher heals the hero if its victim had little health left, but not if the victim was unhurt.
TEST_F(MurmilloKit, TheCrowdPaysForEachFinisher) {
  Load<MasterySkillData>("Mastery-Rogue-Backstab")->StoreMasterySkill().Level = 1;
  Wear("Item-MurmilloSword");
  Hero().Health()->SetMaxValue(1000);
  for (const bool isWeak : {true, false}) {
    SCOPED_TRACE(isWeak);
    AI& enemy = Statue("Enemy-Satyr", Position() + Vec3(0, 0, 1.6f), {}, 0);
    enemy.Health()->SetMaxValue(isWeak ? 1000 : 5);
    enemy.Health()->SetValue(5);
    ASSERT_TRUE(StepUntil([&] { return Hero().TargetFinder().CurrentTarget() == enemy.Health(); }, 1));
    Hero().Health()->SetValue(500);
    Tap(HeavyAttack);
    Step(0.2);
    EXPECT_TRUE(Playing().contains("backstab")) << Playing();
    Step(4);
    EXPECT_FALSE(enemy.Health()->IsAlive());
    EXPECT_EQ(Hero().Health()->Value() >= 600, isWeak);
    enemy.Object().Destroy();
    Step(0.5);
  }
}

TEST_F(MurmilloKit, RetortSharpensTheAnswerToAParryToo) {
  Wear("Item-MurmilloSword");
  auto start = Start({.Kind = PlayerAttackKind::Heavy});
  EXPECT_EQ(start->DamageScale, 1);
  start->HitData.Add(CounterStrikeHitTag{});  // as the deadly riposte does after AttackStarting
  Hero().Attacker().AttackPlayed.Raise(*start);
  EXPECT_EQ(start->DamageScale, 1.5f);
  start = Start({.Kind = PlayerAttackKind::Counter, .IsCounterAttack = true});
  Hero().Attacker().AttackPlayed.Raise(*start);
  EXPECT_EQ(start->DamageScale, 1.5f) << "once";
}

TEST_F(MurmilloKit, ExecutesWhoeverIsNearlyBeaten) {
  Wear("Item-MurmilloSword");
  Hero().Health()->SetMaxValue(1000);
  struct Case {
    const char* What;
    int Of1000;
    bool Dies;
  };
  for (const auto& [what, health, dies] : {Case{"unhurt", 1000, false}, {"wounded", 400, false}, {"weak", 250, true}}) {
    SCOPED_TRACE(what);
    AI& enemy = Statue("Enemy-Satyr", Position() + Vec3(0, 0, 1.6f));
    enemy.Health()->SetMaxValue(1000);
    enemy.Health()->SetValue(health);
    ASSERT_TRUE(StepUntil([&] { return Hero().TargetFinder().CurrentTarget() == enemy.Health(); }, 1));
    Hero().Health()->SetValue(500);
    Hero().Stamina().SetValue(0);
    Tap(HeavyAttack);
    EXPECT_EQ(Hero().Find<PlayerExecution>()->IsExecuting(), dies);
    Step(4);
    EXPECT_EQ(enemy.Health()->IsAlive(), !dies);
    if (dies) {
      EXPECT_GE(Hero().Health()->Value(), 600);
      EXPECT_EQ(Hero().Stamina().Value(), Hero().Stamina().MaxValue());
    }
    enemy.Object().Destroy();
    Step(0.5);
  }
}
}  // namespace
