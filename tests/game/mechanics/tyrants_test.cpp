// Tests the powers of three pairs of weapons (the tyrant slayers', the herald's and Heracles'), as far as scenarios
// can't measure them.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/memory/mechanic_memory.hpp"
#include "game/mechanics/powers/tyrants/conspiracy.hpp"
#include "game/mechanics/powers/wood_and_bronze/one_at_a_time.hpp"
#include "game/mechanics/statuses/enemy_terror.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "tests/allocations.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Gives the hero weapons, places enemies at chosen spots and checks the numbers and states that
// the powers produce. Strong gives an enemy enough health to outlast the blows, and Land replaces
// a real swing: it takes the health and then raises the attacker's OnHit, so powers that listen
// for hits respond without any animation. LandBoth does the same for two hands, but from a
// coroutine that runs within a frame. Several tests measure a plain value first and compare later
// ones with it, so the order of equipping, striking and stepping matters.
class Tyrants : public PowerTest {
 protected:
  // Wear only deals with the right weapon here; the left one goes straight into its slot, and the
  // step gives the powers of both time to begin.
  static void WearPair(std::string_view right, std::string_view left) {
    Wear(right);
    Hero().Equipment().LeftArm().Equip(Give(left));
    Step(0.3);
  }
  static AI& Strong(AI& enemy) {
    enemy.Health()->SetMaxValue(5000);
    enemy.Health()->Restore();
    return enemy;
  }
  // Hits the enemy with that hand's blade, as its edge would.
  static void Land(PlayerEquipmentSlot& hand, AI& enemy, int damage) {
    const auto blade = hand.Instance().As<MeleeWeapon>();
    // The damage comes before the event, so whoever handles OnHit finds the health already
    // lowered. The fixed tag carries the same number as the blow, because strike below subtracts
    // exactly that number from the loss.
    enemy.Health()->TakeDamage(damage, {&blade->Object(), &Hero().Object()},
                               {DamageType::Slash, FixedDamageTag{damage}});
    Weapon::HitArgs hit;
    hit.Weapon = blade;
    hit.Health = enemy.Health();
    hit.Damaged = true;
    Hero().Attacker().OnHit.Raise(hit);
  }
  static Task<> LandBoth(AI& enemy, int right, int left) {
    co_await Wait::NextFrame(&Hero());  // a blow that lands between two frames wouldn't count for the share
    Land(RightHand(), enemy, right);
    if (left > 0) Land(Hero().Equipment().LeftArm(), enemy, left);
  }
};

TEST_F(Tyrants, TheAccompliceRepeatsAShareOfBothBladesOnceUntilHisVictimHasHurtTheHero) {
  WearPair("Item-HarmodiusSword", "Item-AristogeitonDagger");
  AI& enemy = Strong(Statue("Enemy-SatyrBrute", {0, 0, 30}));
  // Returns only what the accomplice added: the whole loss minus the hero's own two blows.
  // LandBoth merely starts here and waits for a frame, so its damage falls within the step and
  // after the health lost so far has been read.
  const auto strike = [&](int right, int left) {
    const int before = Lost(enemy);
    LandBoth(enemy, right, left).Detach();
    Step(0.3);
    return Lost(enemy) - before - right - left;
  };
  // The share is six tenths of both blades together: 0.6 * (40 + 30) = 42. The single blow of 5
  // below gives 3 in the same way.
  EXPECT_EQ(strike(40, 30), 42);
  EXPECT_EQ(strike(1, 0), 1) << "one at least";
  EXPECT_EQ(strike(5, 0), 3);
  // Entering the enemy in the fight memory stands for his having hurt the hero. From then on the
  // same blow of 40 brings no share, where 24 would have been due.
  PairWeaponMemory::Of(Hero()).Fights().Remember(&enemy);
  EXPECT_EQ(strike(40, 0), 0);
}

TEST_F(Tyrants, TheAccompliceStandsWhereTheHeroDoesNot) {
  const auto power = Assets::Load<UM_TyrantSlayers_Conspiracy>("TyrantSlayers-Conspiracy").Result();
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 10}, {}, 0);  // looks north
  // The ghost may not stand closer than the enemy's own radius plus the gap, or it would overlap
  // him.
  const float least = enemy.ControllerRadius() + power->GhostGap;
  const struct {
    Vec3 Hero;
    float Side, Distance;
  } cases[] = {{{0, 0, 15}, -1, 2.2f}, {{0, 0, 11.5f}, -1, 1.5f}, {{0, 0, 9.9f}, 1, least}, {{2, 0, 10}, -1, 2}};
  for (const auto& [hero, side, distance] : cases) {
    EXPECT_NEAR(power->GhostSide(enemy, hero).Z, side, 0.01) << hero.X << " " << hero.Z;
    EXPECT_NEAR(power->GhostDistance(enemy, hero), distance, 0.01) << hero.X << " " << hero.Z;
  }
}

TEST_F(Tyrants, TheMightiestEnemyNearbyIsTheTyrant) {
  AI& satyr = Strong(Statue("Enemy-Satyr", {0, 0, 6}));
  AI& brute = Strong(Statue("Enemy-SatyrBrute", {0, 0, 9}));
  AI& champion = Strong(Statue("Enemy-SatyrChampion", {0, 0, 14}));
  const std::vector<Ref<AI>> all{&satyr, &brute, &champion};
  std::vector<int> plain;
  Wear("Item-Xiphos");
  // The baseline comes from an ordinary sword and is kept for each enemy, since the same blow may
  // cost them different amounts.
  for (const Ref<AI> enemy : all) plain.push_back(Strike(*enemy, 40));
  Wear("Item-HarmodiusSword");
  // Checks all three enemies, so a second tyrant would fail as surely as a missing one. The step
  // lets the power choose again after a move. The tolerance of 1 covers rounding: a plain 41 gives
  // 61.5, which no whole loss can match.
  const auto expectTyrant = [&](const AI& tyrant) {
    Step(0.3);
    for (size_t i = 0; i < all.size(); ++i)
      EXPECT_NEAR(Strike(*all[i], 40), all[i].Get() == &tyrant ? 1.5f * float(plain[i]) : float(plain[i]), 1) << i;
  };
  // The champion is mightier but stands at 14, out of the running, so the brute at 9 is chosen.
  // The order of the moves that follow counts: the champion is first chosen at 9.5, then keeps his
  // place at 11.5, and loses it at 18.
  expectTyrant(brute);
  champion.Tf().SetPosition({0, 0, 9.5f});
  expectTyrant(champion);
  champion.Tf().SetPosition({0, 0, 11.5f});
  expectTyrant(champion);
  champion.Tf().SetPosition({0, 0, 18});
  expectTyrant(brute);
  // The brute is the tyrant again by now, and his death is what frightens the satyr.
  brute.Health()->Kill();
  Step(0.1);
  EXPECT_TRUE(EnemyTerror::IsTerrified(&satyr));
  EXPECT_FALSE(EnemyTerror::IsTerrified(&champion)) << "too far away";
}

TEST_F(Tyrants, RageThrowsDownTheSmallAndStrikesTheBigHarder) {
  AI& satyr = Strong(Statue("Enemy-Satyr", {0, 0, 30}));
  AI& brute = Strong(Statue("Enemy-SatyrBrute", {2, 0, 30}));
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  Wear("Item-HeraclesClub");
  // Measured with the club already in hand but before the hero is hurt, so the later difference
  // comes from the rage alone.
  const int plain = Strike(brute, 40);
  // Being hurt by an enemy starts the rage, so the satyr is given as the source of the damage.
  Hero().Health()->TakeDamage(10, {&satyr.Object(), &satyr.Object()}, {DamageType::Slash});
  Step();
  EXPECT_NEAR(Strike(brute, 40), 1.5f * float(plain), 1);
  Land(RightHand(), satyr, 10);
  Land(RightHand(), brute, 10);
  Step(0.2);
  EXPECT_TRUE(satyr.IsKnockedDown());
  EXPECT_FALSE(brute.IsKnockedDown());
  // Eight seconds outlast the rage, and the blow must be back at exactly the plain value.
  Step(8);
  EXPECT_EQ(Strike(brute, 40), plain);
}

TEST_F(Tyrants, OnlyAmidACrowdTheHeroStandsFirm) {
  WearPair("Item-HeraldSword", "Item-HeraldKopis");
  AI& near = Statue("Enemy-Satyr", {0, 0, 1.8f});
  Statue("Enemy-Satyr", {2, 0, 0});
  AI& third = Statue("Enemy-Satyr", {-2.9f, 0, 0});
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  // Tells whether a blow throws the hero out of his movement animation within 0.3 seconds. He has
  // to be free first, or a reaction to the blow before would be taken for a new one.
  const auto reels = [&] {
    EXPECT_TRUE(StepUntilFree());
    Step(0.5);
    Hero().Health()->TakeDamage(10, {&near.Object(), &near.Object()}, {DamageType::Slash});
    return StepUntil([] { return !Playing().starts_with("Movement"); }, 0.3);
  };
  // Three enemies at 1.8, 2 and 2.9 make a crowd. Moving the third to 3.3 leaves two close by, and
  // the same blow makes the hero reel.
  EXPECT_FALSE(reels());
  third.Tf().SetPosition({-3.3f, 0, 0});
  EXPECT_TRUE(reels());
}

TEST_F(Tyrants, TheAegisBreaksOneShotForEachHeavyPress) {
  Wear("Item-HeraldKopis");
  AI& archer = Statue("Enemy-SatyrArcher", {0, 0, 8});
  // Returns the health one arrow costs. It starts 3 away at a speed of 20 and without gravity, so
  // it arrives after about 0.15 seconds, well within the step.
  const auto shoot = [&] {
    Projectile& arrow = *Spawn("Projectile-Arrow", Hero().Tf().Position() + Vec3{0, 1, 3}).Find<Projectile>();
    arrow.SetOwner(&archer.Object());
    arrow.Damage = {{DamageType::Pierce, 20}, {DamageType::Fire, 10}};
    arrow.GravityScale = 0;
    const int before = Hero().Health()->Value();
    arrow.Shoot(-Vec3::Forward * 20);
    Step(0.5);
    return before - Hero().Health()->Value();
  };
  Hero().Health()->SetMaxValue(5000);
  Hero().Health()->Restore();
  EXPECT_GT(shoot(), 0);
  StepUntilFree();
  Tap(HeavyAttack);
  Step(0.1);
  EXPECT_EQ(shoot(), 0) << "neither the point nor the flame";
  EXPECT_TRUE(StepUntilFree());
  // No second press came in between, so the next arrow hurts again.
  EXPECT_GT(shoot(), 0);
}

TEST_F(Tyrants, OnlyTwoAttackAndTheOthersAreHandedBack) {
  WearPair("Item-HeraclesClub", "Item-HeraclesSword");
  Hero().Health()->SetImmortal(true);
  std::vector<Ref<AI>> enemies;
  // Six satyrs stand 60 degrees apart on a circle of radius 5, so none starts with an advantage in
  // distance.
  for (int i = 0; i < 6; ++i) {
    const Vec3 place = Quat::Euler(0, float(60 * i), 0) * Vec3{0, 0, 5};
    enemies.push_back(&Strong(Enemy("Enemy-Satyr", place, {{.Name = "target", .PlainObject = Ref<SceneObject>()}})));
    enemies.back()->TargetFinder()->SetTarget(&Hero().Object());
  }
  const auto count = [&](auto test) { return int(std::ranges::count_if(enemies, test)); };
  const auto isRedirected = [](Ref<AI> enemy) { return enemy->TargetFinder()->IsRedirected(); };
  int mostAttackers = 0, mostWaiting = 0, looks = 0, looksOnTheRing = 0;
  std::vector<Ref<AI>> fighters;
  // Looks at the fight every tenth of a second. The highest counts run on over both fights, while
  // a look is counted for each waiting enemy each time, so looks measures waiting time rather than
  // enemies.
  const auto fight = [&](double seconds) {
    for (const double end = Time::Now() + seconds; Time::Now() < end; Step(0.1)) {
      mostAttackers = std::max(mostAttackers, count([](Ref<AI> enemy) { return enemy->IsAttacking(); }));
      mostWaiting = std::max(mostWaiting, count(isRedirected));
      for (const Ref<AI> enemy : enemies) {
        if (enemy->IsAttacking()) AddUnique(fighters, enemy);
        if (!isRedirected(enemy)) continue;
        ++looks;
        looksOnTheRing += Distance(enemy->Tf().Position(), Position()) > 2.5f;
      }
    }
  };
  fight(20);
  ASSERT_GE(fighters.size(), 1u);
  EXPECT_GE(mostWaiting, 3);
  EXPECT_GT(looksOnTheRing, 0.6 * looks) << "they keep away from him";
  const Ref<AI> first = fighters.front();
  // Cleared so that the second fight has to bring its own attackers; the one who dies is copied
  // out beforehand and also leaves the list of enemies.
  fighters.clear();
  first->Health()->Kill();
  std::erase(enemies, first);
  fight(20);
  EXPECT_GE(fighters.size(), 2u) << "the next in line steps up";
  EXPECT_LE(mostAttackers, 2);
  const auto power = Assets::Load<UM_WoodBronze_OneAtATime>("WoodBronze-OneAtATime").Result();
  // The power is loaded before the count is read, so the comparison covers one frame of its
  // tracker and nothing else.
  const long before = OwnAllocations();
  Tracker(*power)->OnFrame();
  EXPECT_EQ(OwnAllocations(), before);

  // Without the left sword the pair is broken, and every survivor must have the hero himself as
  // target again, with no turn still held.
  Hero().Equipment().LeftArm().Equip(nullptr);
  Step(0.1);
  EXPECT_EQ(count(isRedirected), 0);
  EXPECT_TRUE(AI::AttackTurns.IsEmpty());
  for (const Ref<AI> enemy : enemies) EXPECT_EQ(TargetOf(*enemy), &Hero().Object());
}
}  // namespace
