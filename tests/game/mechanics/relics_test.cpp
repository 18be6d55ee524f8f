// Each relic does what its tooltip says, against real enemies.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/pool_share.hpp"
#include "game/mechanics/powers/relics/bull_xiphos.hpp"
#include "game/mechanics/statuses/enemy_frenzy.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/world/plants/interactable_bush.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Puts one relic at a time on the real hero and reads its effect from health, positions, statuses
// and the first HUD counter. Most tests swing for real and wait on game time, while Strike and
// StrikeHero deal damage directly where an exact amount or moment matters. The hero starts at the
// origin facing positive Z, so a positive Z is before him and a negative one behind. A blow that
// shoves or a swing that steps forward changes the distances, which is why later swings often
// place the enemy anew from Position().
class Relics : public PowerTest {
 protected:
  static int StrikeHero(Vec3 from, AI& by, int damage = 10) {
    by.Tf().SetPosition(from);
    return StrikeHeroWith(by.Object(), by, damage);
  }
  // Returns the health lost, so 0 means that the blow was stopped entirely. The damager is
  // separate from the enemy behind it, which lets an arrow do the hitting while the enemy remains
  // its owner.
  static int StrikeHeroWith(SceneObject& damager, AI& by, int damage = 10) {
    const int before = Hero().Health()->Value();
    Hero().Health()->TakeDamage(damage, {&damager, &by.Object()}, {DamageType::Fire});
    return before - Hero().Health()->Value();
  }
  // A bare object with nothing but a velocity, which is enough for powers that judge a shot by its
  // flight. Forward * -10 comes at the hero's face, Forward * 10 at his back.
  static SceneObject& Arrow(Vec3 velocity) {
    SceneObject& arrow = Scenes::Active().Create("arrow", nullptr, false);
    arrow.Add<Projectile>().Velocity = velocity;
    return arrow;
  }
};

TEST_F(Relics, TheCyclopsMaceHurlsOneEnemyIntoAnother) {
  Wear("Item-CyclopsMace");
  AI& thrown = Statue("Enemy-Satyr", {0, 0, 1.6f});
  AI& struck = Statue("Enemy-Satyr", {0, 0, 3.6f});
  for (AI* enemy : {&thrown, &struck}) enemy->Health()->SetMaxValue(500);
  for (AI* enemy : {&thrown, &struck}) enemy->Health()->Restore();
  std::vector<int> blows;
  thrown.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) { blows.push_back(int(hit.Damage)); });
  Swing(HeavyAttack);
  ASSERT_EQ(blows.size(), 2u) << "the blow, and the crash";
  // The crash deals half of the heavy blow to both: had the blow done 40, the thrown enemy and the
  // struck one would each lose 20 more.
  EXPECT_EQ(blows[1], RoundToInt(0.5f * float(blows[0])));
  EXPECT_EQ(Lost(struck), blows[1]);
  EXPECT_GT(thrown.Tf().Position().Z, 2);
}

TEST_F(Relics, TheCyclopsMaceHurlsThemAlsoBesideAnotherWeapon) {
  FightTest::Learn("Mastery-Warfare-DualStance");
  for (const auto& [right, left] :
       {std::pair("Item-CyclopsMace", "Item-BronzeMace"), {"Item-BronzeMace", "Item-CyclopsMace"}}) {
    SCOPED_TRACE(right);
    Wear(right);
    Hero().Equipment().LeftArm().Equip(Give(left));
    // The second pass must not begin with whatever stamina the first heavy attack has left him.
    Hero().Stamina().Restore();
    Step(0.5);
    AI& thrown = Statue("Enemy-Satyr", Position() + Vec3(0, 0, 1.6f));
    thrown.Health()->SetMaxValue(900);
    thrown.Health()->Restore();
    const Vec3 before = thrown.Tf().Position();
    Swing(HeavyAttack);
    EXPECT_GT(Distance(thrown.Tf().Position(), before), 1.5f);
    // Removed at once, so that he doesn't stand in the way of the enemy of the next pass.
    thrown.Object().DestroyNow();
  }
}

TEST_F(Relics, TheHolySigilWashesElementsAwayButNoPoison) {
  Wear("Item-HolySigil");
  AI& enemy = Statue("Enemy-SatyrBrute", {0, 0, 1.8f});
  ADot &fire = Hero().Implementation(IFlammable{}), &poison = Hero().Implementation(IPoisonable{});
  // Serves both to set a status on the hero and to probe for the ward, as it returns whether the
  // status took hold. A probe that succeeds leaves him burning.
  auto suffer = [](ADot& status) {
    static_cast<ElementalDotBase&>(status).ElementalHpBase()->SetValue(0);  // so that the status starts at once
    return status.TryStart(0, 0, 30);
  };
  // Gives the attack up to 1.2 seconds to put the fire out and returns as soon as it is out. In
  // the first call, where nothing is washed away, the whole time passes.
  auto answer = [&](bool isAfterDodge) {
    Hero().Attacker().Attack(WeaponData::AttackType::Heavy, {}, isAfterDodge);
    StepUntil([&] { return !fire.IsActive(); }, 1.2);
  };
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  ASSERT_TRUE(suffer(fire) && suffer(poison));
  answer(false);
  EXPECT_TRUE(fire.IsActive()) << "it was no answer to anything";
  EXPECT_TRUE(StepUntilFree());
  answer(true);
  EXPECT_FALSE(fire.IsActive());
  EXPECT_TRUE(poison.IsActive());
  EXPECT_TRUE(Power()->IsCoolingDown());
  EXPECT_GT(Lost(enemy), 0);
  EXPECT_FALSE(suffer(fire)) << "he is warded";
  // The ward held right after the blow and is gone 3.1 seconds later.
  Step(3.1);
  EXPECT_TRUE(suffer(fire));

  // These seconds let the power cool down. The ward that follows proves that it worked a second
  // time.
  Step(5);
  StepUntilFree();
  answer(true);
  EXPECT_FALSE(suffer(fire));
  // The new ward would still have time to run, so fire that takes hold one step later shows that
  // it ended with the weapon.
  RightHand().Equip(nullptr);
  Step();
  EXPECT_TRUE(suffer(fire)) << "no ward outlasts the weapon";
}

TEST_F(Relics, TheCutlassBoardsWhomTheHeroHasKicked) {
  Wear("Item-Cutlass");
  AI& enemy = Statue("Enemy-SatyrBrute", {0, 0, 1.8f});
  // A reference to the live collection, so each check below sees its present state.
  const auto& scales = Hero().Stats().TargetDamageDealtScaler.Scales();
  Hero().Attacker().Kick();
  ASSERT_TRUE(StepUntil([&] { return !scales.IsEmpty(); }, 1));
  for (const auto& [power, scale] : scales) EXPECT_EQ(scale.Target, enemy.Health());
  // The scale set by the kick outlasts 2.3 seconds and has run out by 2.6, if no blow lands.
  Step(2.3);
  EXPECT_FALSE(scales.IsEmpty());
  Step(0.3);
  EXPECT_TRUE(scales.IsEmpty()) << "he waited too long";

  Hero().Attacker().Kick();
  ASSERT_TRUE(StepUntil([&] { return !scales.IsEmpty(); }, 1));
  StepUntilFree();
  // Measured after the kick, so that only the loss from the following blow ends the wait.
  const int before = Lost(enemy);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return Lost(enemy) > before; }, 1));
  // Once a blow has landed, the scale lasts for another 0.7 seconds but not for a whole one, so it
  // covers quick follow-ups.
  Step(0.7);
  EXPECT_FALSE(scales.IsEmpty());
  Step(0.3);
  EXPECT_TRUE(scales.IsEmpty());
}

TEST_F(Relics, TheAmethystDaggerTurnsAnEnemyOnHisOwn) {
  Wear("Item-AmethystDagger");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 1.5f});
  enemy.Health()->SetMaxValue(900);
  enemy.Health()->Restore();
  Swing(HeavyAttack);
  EXPECT_FALSE(EnemyFrenzy::IsFrenzied(&enemy)) << "nobody is near whom he could fight";

  AI& friendly = Statue("Enemy-Satyr", {5, 0, 4});
  enemy.Tf().SetPosition(Position() + Vec3(0, 0, 1.5f));
  // A light blow with a companion near must do nothing, which leaves the heavy attack as the cause
  // of the frenzy below.
  Swing(LightAttack);
  EXPECT_FALSE(EnemyFrenzy::IsFrenzied(&enemy));
  Swing(HeavyAttack);
  ASSERT_TRUE(EnemyFrenzy::IsFrenzied(&enemy));
  EXPECT_EQ(TargetOf(enemy), &friendly.Object());
  // He was the only one to fight, and without him the frenzy ends early.
  friendly.Health()->Kill();
  Step(0.4);
  EXPECT_FALSE(EnemyFrenzy::IsFrenzied(&enemy));
}

TEST_F(Relics, TheFateAxeTerrifiesOnceWhoeverItBringsLow) {
  Wear("Item-FateAxe");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 1.5f});
  enemy.Health()->SetMaxValue(1000);
  // The border is 300, or 30% of 1000. From 305, a light blow that takes more than 5 crosses it.
  enemy.Health()->SetValue(305);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return EnemyTerror::IsTerrified(&enemy); }, 3)) << "at the latest when he has reeled";
  ASSERT_TRUE(StepUntil([&] { return !EnemyTerror::IsTerrified(&enemy); }, 2.2));
  // Lifted above the border again, so that the next blow crosses it a second time. Only a memory
  // of this enemy can then hold the terror back, and the check for less than 300 proves that the
  // crossing took place.
  enemy.Health()->SetValue(305);
  StepUntilFree();
  Swing(LightAttack);
  EXPECT_LT(enemy.Health()->Value(), 300);
  EXPECT_FALSE(StepUntil([&] { return EnemyTerror::IsTerrified(&enemy); }, 3));
}

TEST_F(Relics, ABorderOfHealthIsCrossedByTheFirstPointBelowIt) {
  ::Health& health = *Hero().Health();
  health.SetMaxValue(100);
  for (int percent = 1; percent <= 100; ++percent) {
    SCOPED_TRACE(percent);
    // Many of these shares have no exact float value, so every percent is tried. At 29 of 100, a
    // fall to 29 is not below the border, a fall from 29 to 28 is, and staying at 28 is no new
    // crossing.
    const float share = float(percent) / 100;
    health.SetValue(percent);
    EXPECT_FALSE(PoolShare::FellBelow(health, 100, share));
    health.SetValue(percent - 1);
    EXPECT_TRUE(PoolShare::FellBelow(health, float(percent), share));
    EXPECT_FALSE(PoolShare::FellBelow(health, float(percent - 1), share)) << "he was there before";
  }
}

TEST_F(Relics, LetGoOfTheEnemiesWhenTheyArePutAway) {
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 1.5f});
  // Frenzy needs somebody to turn on, so a second satyr has to be near.
  Statue("Enemy-Satyr", {5, 0, 4});
  enemy.Health()->SetMaxValue(1000);
  enemy.Health()->Restore();
  Wear("Item-AmethystDagger");
  Swing(HeavyAttack);
  ASSERT_TRUE(EnemyFrenzy::IsFrenzied(&enemy));
  // Only one step follows, too short for the frenzy to run out, so the unequipping itself must end
  // it. The terror below is checked in the same way.
  RightHand().Equip(nullptr);
  Step();
  EXPECT_FALSE(EnemyFrenzy::IsFrenzied(&enemy));

  Wear("Item-FateAxe");
  enemy.Tf().SetPosition(Position() + Vec3(0, 0, 1.5f));
  enemy.Health()->SetValue(305);
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return EnemyTerror::IsTerrified(&enemy); }, 3));
  RightHand().Equip(nullptr);
  Step();
  EXPECT_FALSE(EnemyTerror::IsTerrified(&enemy));
}

TEST_F(Relics, TheBullXiphosMeetsAnEnemyInHisSwing) {
  Wear("Item-BullXiphos");
  // A live enemy and not a statue, since he has to wind up a swing of his own.
  AI& enemy = Enemy("Enemy-Satyr", {0, 0, 1.6f});
  enemy.TargetFinder()->SetTarget(&Hero().Object());
  Tap(LightAttack);
  // The measure for the others: the hero is swinging, but the enemy isn't winding up yet.
  const int calm = Strike(enemy, 10);
  ASSERT_TRUE(StepUntil([&] { return UM_BullXiphos_OnTheHorns::IsWindingUpAt(&enemy, Hero()); }, 10));
  // The first light blow must be over, or the strike measured outside a swing would still fall
  // into it.
  StepUntilFree();
  ASSERT_TRUE(StepUntil([&] { return UM_BullXiphos_OnTheHorns::IsWindingUpAt(&enemy, Hero()); }, 10));
  const int outOfASwing = Strike(enemy, 10);
  Tap(LightAttack);
  // Makes sure that the tap hasn't outlasted the wind-up. With both swings under way, a strike of
  // 10 becomes 16.
  ASSERT_TRUE(UM_BullXiphos_OnTheHorns::IsWindingUpAt(&enemy, Hero()));
  EXPECT_EQ(Strike(enemy, 10), RoundToInt(1.6f * float(calm)));
  EXPECT_EQ(outOfASwing, calm) << "no light blow of the hero's was under way";
}

TEST_F(Relics, TheChampionsDaggerHitsHarderWhoeverIsStronger) {
  Wear("Item-ChampionDagger");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  enemy.Health()->SetMaxValue(1000);
  // A single point more than the hero has is enough. Both strikes are equal otherwise, so one that
  // does 50 between equals does 70 here.
  enemy.Health()->SetValue(Hero().Health()->Value() + 1);
  const int stronger = Strike(enemy, 50, {DamageType::Dark});
  Step();
  enemy.Health()->SetValue(Hero().Health()->Value());
  EXPECT_EQ(stronger, RoundToInt(1.4f * float(Strike(enemy, 50, {DamageType::Dark})))) << "now they are equals";
}

TEST_F(Relics, TheGoldSpiralLikesTheGrass) {
  Wear("Item-GoldSpiral");
  EXPECT_EQ(Lit(), 0);
  SceneObject& bush = Spawn("HidingBush", Position());
  Step(0.5);
  EXPECT_EQ(Lit(), 1);
  EXPECT_EQ(Hero().Stats().WeaponDamageDealtScaler.Multiplier(), 1.4f);
  bush.DestroyNow();
  Step(0.3);
  EXPECT_EQ(Lit(), 0);
}

TEST_F(Relics, TheNautilusDaggerGivesBackWhatItHasBlocked) {
  Wear("Item-NautilusDagger");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 2});
  enemy.Health()->SetMaxValue(900);
  enemy.Health()->Restore();
  const int plain = Strike(enemy, 10);
  Hold(Block);
  Step(0.1);
  // Only 0.1 seconds after the guard went up, the block is complete. Half a second later a part of
  // the blow gets through, yet both blocks are counted.
  EXPECT_EQ(StrikeHero({0, 0, 2}, enemy, 30), 0) << "the guard went up just in time";
  EXPECT_EQ(Lit(), 1);
  Step(0.5);
  EXPECT_GT(StrikeHero({0, 0, 2}, enemy, 20), 0);
  EXPECT_EQ(Lit(), 2);
  Strike(enemy, 10, {DamageType::Strike, TickDamageType::Dot});
  EXPECT_EQ(Lit(), 2) << "a tick is no hit";
  // Two stored blocks add more than 40 to the next hit, which spends them all: the one after it is
  // back at the plain value.
  EXPECT_GT(Strike(enemy, 10), plain + 40);
  EXPECT_EQ(Lit(), 0);
  EXPECT_EQ(Strike(enemy, 10), plain);

  StrikeHero({0, 0, 2}, enemy, 20);
  EXPECT_EQ(Lit(), 1);
  Step(3.1);
  EXPECT_EQ(Lit(), 0);

  // Lowering and raising the guard begins a new moment of perfect blocking. Arrows are counted
  // only within it, unlike blows, which count late too.
  Release(Block);
  Step(0.1);
  Hold(Block);
  Step(0.1);
  EXPECT_EQ(StrikeHeroWith(Arrow(Vec3::Forward * -10), enemy), 0);
  EXPECT_EQ(Lit(), 1) << "in time, it catches an arrow too";
  Step(0.5);
  EXPECT_GT(StrikeHeroWith(Arrow(Vec3::Forward * -10), enemy), 0);
  EXPECT_EQ(Lit(), 1);
}

TEST_F(Relics, TheOwlWatchesTheHerosBack) {
  Wear("Item-OwlLeafSword");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 2});
  EXPECT_GT(StrikeHero({0, 0, 2}, enemy), 0);
  EXPECT_EQ(Lit(), 1);
  EXPECT_EQ(StrikeHero({0, 0, -2}, enemy), 0);
  EXPECT_EQ(StrikeHero({0, 0, -2}, enemy), 0) << "another part of the same blow";
  Step(0.2);
  EXPECT_TRUE(enemy.IsReeling());
  EXPECT_GT(StrikeHero({0, 0, -2}, enemy), 0) << "it rests";
  Step(8);
  EXPECT_EQ(Lit(), 1);

  SceneObject& arrow = Arrow(Vec3::Forward * 10);
  EXPECT_EQ(StrikeHeroWith(arrow, enemy), 0);
  Step(0.5);
  // The power is resting, but it remembers the arrow it has turned aside. A different arrow gets
  // through at the same moment.
  EXPECT_EQ(StrikeHeroWith(arrow, enemy), 0) << "the same arrow";
  EXPECT_FALSE(enemy.IsReeling());
  EXPECT_GT(StrikeHeroWith(Arrow(Vec3::Forward * 10), enemy), 0) << "it rests";
  Step(8);

  // A net flies from behind, though the enemy that threw it stands in front.
  enemy.Tf().SetPosition({0, 0, 5});
  Projectile& net = *Arrow(Vec3::Forward * 10).Find<Projectile>();
  net.SetOwner(&enemy.Object());
  EXPECT_TRUE(Hero().Blocker().TryDeflectProjectileWithoutDamage(net, {}));
  EXPECT_FALSE(Hero().Blocker().TryDeflectProjectileWithoutDamage(net, {}));
}

TEST_F(Relics, TheLambdaSwordMakesACrowdReel) {
  Wear("Item-LambdaSword");
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 1.6f});
  enemy.Health()->SetMaxValue(900);
  enemy.Health()->Restore();
  // Two enemies near him are no crowd; the third one lights the counter.
  Statue("Enemy-Satyr", {-2.5f, 0, 0});
  Step(0.3);
  EXPECT_EQ(Lit(), 0);
  AI& third = Statue("Enemy-Satyr", {2.5f, 0, 0});
  Step(0.3);
  EXPECT_EQ(Lit(), 1);
  PerEnemyTimer& rests = Power()->Memory().Timer("stagger");
  Tap(LightAttack);
  // The timer of this enemy starts when the power works on him, so the reeling is looked for right
  // after that.
  ASSERT_TRUE(StepUntil([&] { return !rests.IsReady(&enemy); }, 1));
  StepUntil([&] { return enemy.IsReeling(); }, 0.1);
  EXPECT_TRUE(enemy.IsReeling());
  third.Health()->Kill();
  Step(0.3);
  EXPECT_EQ(Lit(), 0);
}
}  // namespace
