// The pairs of the bound titan, the beaks, doom and night, and the duet, against real enemies.
#include "engine/scene/scene.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/statuses/enemy_stand.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Takes the pairs one by one and sets them off by rolls, kicks, swings, blows dealt straight to
// health or events raised by hand. Hunters have the hero as their target from the start, while
// plain statues must first notice him, and several powers turn on that difference. Cooldowns serve
// as evidence that a power has or hasn't been used, and where a test repeats a power it ends the
// cooldown itself. Several tests also take a weapon away and check that targets and weakened
// damage return to normal.
class WeaponPairs : public PowerTest {
 protected:
  static AI& Sturdy(Vec3 position, std::string_view kind = "Enemy-Satyr") {
    AI& enemy = Statue(kind, position);
    enemy.Health()->SetMaxValue(1000);
    enemy.Health()->Restore();
    return enemy;
  }
  static AI& Hunter(Vec3 position, std::string_view kind = "Enemy-Satyr") {
    AI& enemy = Sturdy(position, kind);
    enemy.TargetFinder()->SetTarget(&Hero().Object());
    return enemy;
  }
  // Returns the damage after all bonuses. Tests that must keep the blade's power out name the hero
  // himself as the source instead.
  static int Strike(AI& enemy, int damage, Tags tags = {DamageType::Dark}) {  // with the blade in the right hand
    SceneObject& blade = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&blade, &Hero().Object()}, std::move(tags))->ModifiedDamage;
  }
  static bool IsCoolingDown(std::string_view power) { return Tracker(*Load<UniqueMechanic>(power))->IsCoolingDown(); }
  static bool Stands(AI& enemy) { return EnemyStand::IsStanding(&enemy); }

  // Keeps the stick pushed while the roll begins, then lets go so that he doesn't walk on.
  void Roll() {
    Push({1, 0});
    Tap(Dodge);
    Step(0.2);
    Push({});
  }
  void Kick() {
    Hero().Attacker().Kick();
    Step(0.6);
  }
  // Passes over a shadow that is still among the roots but switched off, and returns null when
  // there is none.
  static Ref<SceneObject> Shadow() {
    for (const Ref<SceneObject>& root : Hero().Object().InScene()->Roots())
      if (root->Name == "eidolon-shadow" && root->ActiveSelf()) return root;
    return nullptr;
  }
};

TEST_F(WeaponPairs, HuntersFallUponTheShadowUntilItBursts) {
  Wear("Item-ZazarsFetter");
  Wear("Item-ZazarsPinion");
  AI& first = Hunter({0, 0, 1});
  Roll();
  EXPECT_FALSE(Shadow()) << "one hunter is none";
  FightTest::StepUntilFree();

  // The roll has carried the hero off, and the places below are meant from the origin.
  Hero().Tf().SetPosition({});
  AI &second = Hunter({1, 0, 0}), &idle = Sturdy({-1, 0, 0});
  // With no range he can't find the hero by himself, so he stays out of the hunt until the test
  // sends him in.
  idle.TargetFinder()->SetRange(0);
  Roll();
  const Ref<SceneObject> shadow = Shadow();
  ASSERT_TRUE(shadow);
  for (AI* hunter : {&first, &second}) EXPECT_EQ(TargetOf(*hunter), shadow.Get());
  EXPECT_EQ(TargetOf(idle), nullptr);
  idle.TargetFinder()->SetTarget(&Hero().Object());
  // The shadow draws in latecomers as well, not just those who hunted when it appeared.
  Step(0.25);
  EXPECT_EQ(TargetOf(idle), shadow.Get()) << "it has joined the hunt";

  const Ref<Health> body = shadow->Find<Health>();
  const int before = body->Value();
  // Blows from the hunters do nothing to the shadow, so it must end by its own time.
  EXPECT_EQ(body->TakeDamage(500, {&first.Object(), &first.Object()}, {DamageType::Slash})->ModifiedDamage, 0);
  EXPECT_EQ(body->Value(), before);

  ASSERT_TRUE(StepUntil([&] { return !Shadow(); }, 2.5));
  // The late one goes back to the hero too, like those who were fooled from the start.
  for (AI* hunter : {&first, &second, &idle}) EXPECT_EQ(TargetOf(*hunter), &Hero().Object());
  Step(0.5);
  EXPECT_GT(Lost(first) + Lost(second) + Lost(idle), 0) << "twelve feathers, and three who stand next to it";
}

TEST_F(WeaponPairs, TheShadowLeavesNobodyFooledWhenItEndsEarly) {
  for (const bool dies : {false, true}) {
    SCOPED_TRACE(dies ? "he dies" : "he puts a blade away");
    Wear("Item-ZazarsFetter");
    Wear("Item-ZazarsPinion");
    // The hero remembers the cooldown from the round before, which would keep the second shadow
    // from appearing.
    PairWeaponMemory::Of(Hero()).For(*Load<UniqueMechanic>("BoundZazar-Eidolon")).EndCooldown();
    AI &first = Hunter(Position() + Vec3(0, 0, 2)), &second = Hunter(Position() + Vec3(0, 0, -2));
    // The shadow comes in two ways, and each round tries one: asked for in place of an afterimage,
    // or called by a roll.
    if (dies)
      EXPECT_TRUE(Hero().Find<PlayerPerfectDodge>()->AfterimageStandIns.Any()) << "it stands in for his afterimage";
    else
      Roll();
    ASSERT_TRUE(Shadow());
    if (dies)
      Hero().Health()->Kill();
    else
      RightHand().Equip(nullptr);
    // One frame must be enough, and the shadow goes without its burst, as nobody has lost any
    // health.
    Step();
    EXPECT_FALSE(Shadow());
    for (AI* hunter : {&first, &second}) {
      EXPECT_FALSE(hunter->TargetFinder()->IsRedirected());
      EXPECT_EQ(Lost(*hunter), 0);
      hunter->Object().Destroy();
    }
    // This belongs to TargetFinder as a whole and not to one enemy, so an entry left behind would
    // outlast the shadow.
    EXPECT_TRUE(TargetFinder::Ignores.IsEmpty());
    Step(1);
  }
}

TEST_F(WeaponPairs, WhoNoticesTheHeroHesitatesOnce) {
  Wear("Item-ZazarsPinion");
  AI& enemy = Sturdy({0, 0, 5});
  ASSERT_TRUE(StepUntil([&] { return Stands(enemy); }, 2));
  EXPECT_EQ(TargetOf(enemy), nullptr);
  // He still stands at 1.3 s and has gone on to hunt the hero by 1.6 s.
  Step(1.3);
  EXPECT_TRUE(Stands(enemy));
  Step(0.3);
  EXPECT_FALSE(Stands(enemy));
  EXPECT_EQ(TargetOf(enemy), &Hero().Object());

  // Taking the blade off and on again must not let the same enemy be fooled a second time.
  Hero().Equipment().LeftArm().Equip(nullptr);
  Step();
  Wear("Item-ZazarsPinion");
  enemy.TargetFinder()->SetTarget(nullptr);
  ASSERT_TRUE(StepUntil([&] { return TargetOf(enemy) != nullptr; }, 2));
  EXPECT_FALSE(Stands(enemy)) << "so soon he isn't fooled again";

  // Three newcomers, each with his own way out: one is struck, one loses sight of the hero, and
  // the champion never hesitates.
  AI &struck = Sturdy({0, 0, -5}), &lost = Sturdy({5, 0, 0}), &champion = Sturdy({-5, 0, 0});
  champion.IsChampion = true;
  ASSERT_TRUE(StepUntil([&] { return Stands(struck) && Stands(lost); }, 2));
  EXPECT_FALSE(Stands(champion));
  struck.Health()->TakeDamage(1, {&Hero().Object(), &Hero().Object()}, {DamageType::Dark});
  EXPECT_FALSE(Stands(struck));
  // Far from the hero, his hesitation ends with nobody to hunt.
  lost.Tf().SetPosition({40, 0, 0});
  Step(1.6);
  EXPECT_FALSE(Stands(lost));
  EXPECT_EQ(TargetOf(lost), nullptr);
}

TEST_F(WeaponPairs, HuntersStareAtTheFallenUntilTheyAreStruck) {
  Wear("Item-ZazarsFetter");
  Wear("Item-ZazarsPinion");
  // Measured from the victim, these two stand about 2.2 away, while the far one is 7 away.
  AI &victim = Hunter({0, 0, 2}), &near = Hunter({1, 0, 4}), &struck = Hunter({-1, 0, 4});
  AI &far = Hunter({0, 0, 9}), &big = Hunter({2, 0, 2}, "Enemy-SatyrBrute");
  Strike(victim, 5000);
  Step();
  EXPECT_TRUE(Stands(near));
  EXPECT_TRUE(Stands(struck));
  EXPECT_FALSE(Stands(far));
  // Whether a brute stares depends on its class, so the expectation asks the same question instead
  // of fixing the answer.
  EXPECT_EQ(Stands(big), EnemyClass::IsRegular(&big));
  // A tick of burning doesn't wake him, but the plain blow after it does.
  Strike(struck, 1, {DamageType::Fire, TickDamageType::Dot});
  EXPECT_TRUE(Stands(struck));
  Strike(struck, 1);
  EXPECT_FALSE(Stands(struck));
  EXPECT_TRUE(Stands(near));
  Step(2);
  EXPECT_FALSE(Stands(near));
  EXPECT_TRUE(IsCoolingDown("BoundZazar-WingsOfTheKeres"));
}

TEST_F(WeaponPairs, AKickFellsWhoFacesTheHero) {
  Wear("Item-ZazarsFetter");
  AI& enemy = Sturdy({0, 0, 1.3f});
  // Without rotation he looks along positive Z, away from the hero, so the kick hurts him but
  // fells nobody and leaves the power ready.
  enemy.Tf().SetRotation({});
  Kick();
  EXPECT_GT(Lost(enemy), 0);
  EXPECT_FALSE(IsCoolingDown("BoundZazar-FallOfTheTitans")) << "it shows him its back";
  FightTest::StepUntilFree();
  // Set relative to the hero, who may have moved with the first kick, and turned round to face
  // him.
  enemy.Tf().SetPose(Position() + Vec3(0, 0, 1.3f), Quat::Euler(0, FacingHero, 0));
  Kick();
  EXPECT_EQ(Shows(enemy), "HeavyHit-SlamDown");
  EXPECT_TRUE(IsCoolingDown("BoundZazar-FallOfTheTitans"));
}

TEST_F(WeaponPairs, TheTitansBreathRefusesExhaustionOnce) {
  Wear("Item-ZazarsFetter");
  Stamina& stamina = Hero().Stamina();
  // The order matters: the first time he gets half his stamina back, and the second time the power
  // is used up and he stays at 0.
  for (const bool isRefused : {true, false}) {
    stamina.SetValue(0);
    EXPECT_EQ(Hero().Exhaustion().IsExhaustedFor(5), !isRefused);
    EXPECT_EQ(stamina.Value(), isRefused ? RoundToInt(float(stamina.MaxValue()) / 2) : 0);
  }
}

TEST_F(WeaponPairs, BloodSplashesFromWoundToWoundAndNeverBack) {
  Wear("Item-HawksBeak");
  Wear("Item-SparrowsBeak");
  PlayerBleed& bleed = *Hero().Find<PlayerBleed>();
  // The gaps are 2.5 and 3, so the last one is 5.5 from the first wound and can be reached just by
  // way of the middle one.
  AI &wounded = Sturdy({0, 0, 2}), &next = Sturdy({0, 0, 4.5f}), &last = Sturdy({0, 0, 7.5f});
  // Raised by hand, with no blow struck, so any filling seen here has come from the splash.
  bleed.WoundOpened.Raise(wounded);
  EXPECT_GT(bleed.FillOf(next), 0);
  EXPECT_EQ(bleed.FillOf(last), 0);
  EXPECT_EQ(bleed.FillOf(wounded), 0);
  bleed.WoundOpened.Raise(next);
  EXPECT_GT(bleed.FillOf(last), 0);
  EXPECT_EQ(bleed.FillOf(wounded), 0) << "it is in the same chain";
  // Long enough for the chain to end, after which the same wound may splash back to the first.
  Step(1.2);
  bleed.WoundOpened.Raise(next);
  EXPECT_GT(bleed.FillOf(wounded), 0) << "this is another one";
}

TEST_F(WeaponPairs, TheSparrowDrinksFromWhoBleedsAndFromTheGreat) {
  Wear("Item-SparrowsBeak");
  Wear("Item-HawksBeak");
  Hero().Equipment().RightArm().Equip(nullptr);  // breaks up the set, which is complete again below
  Step();
  Wear("Item-HawksBeak");
  Stamina& stamina = Hero().Stamina();
  stamina.SetMaxValue(1000);
  SceneObject& sparrow = Hero().Equipment().LeftArm().Instance()->Object();
  const Ref<Weapon> blade = sparrow.Find<Weapon>();
  // Sets 100 of 1000 stamina, so the gain isn't cut off by the maximum, then deals the damage
  // before raising the hit. The short step keeps one gain apart from the next.
  auto gains = [&](AI& enemy) {
    Step(0.1);
    stamina.SetValue(100);
    enemy.Health()->TakeDamage(5, {&sparrow, &Hero().Object()}, {DamageType::Pierce});
    Hero().Attacker().OnHit.Raise({.Weapon = blade, .Health = enemy.Health(), .Damaged = true});
    return stamina.Value() - 100;
  };
  AI &satyr = Sturdy({0, 0, 2}), &champion = Sturdy({0, 0, -6});
  champion.IsChampion = true;
  EXPECT_EQ(gains(satyr), 0) << "this hit only makes it bleed";
  EXPECT_EQ(gains(satyr), 100);
  // A champion pays on the first hit, without having to bleed beforehand.
  EXPECT_EQ(gains(champion), 100);
  EXPECT_EQ(gains(champion), 100) << "the feast adds nothing to what the sparrow has given";
}

TEST_F(WeaponPairs, DoomTakesWhoeverIsStruckNext) {
  Wear("Item-BladeOfMoros");
  Wear("Item-BladeOfNyx");
  struct Case {
    bool IsChampion;
    int Loses;
  };
  // An ordinary enemy loses all of his 1000 health, a champion 150, which is 15 percent of it.
  for (const auto& [isChampion, loses] : {Case{false, 1000}, Case{true, 150}}) {
    PairWeaponMemory::Of(Hero()).For(*Load<UniqueMechanic>("DoomNight-DoomChooses")).EndCooldown();
    AI& enemy = Hunter({0, 0, 3});
    enemy.IsChampion = isChampion;
    // The cooldown tells that doom has made its choice, so the next real blow will be the one that
    // counts.
    ASSERT_TRUE(StepUntil([] { return IsCoolingDown("DoomNight-DoomChooses"); }, 1));
    // Neither a tick of burning nor a blocked blow counts as being struck, so doom must still be
    // waiting after both.
    const Tags harmless[] = {{DamageType::Fire, TickDamageType::Dot}, {DamageType::Dark, AttackBlockedEventTag{}}};
    for (const Tags& tags : harmless) enemy.Health()->TakeDamage(1, {&Hero().Object(), &Hero().Object()}, tags);
    Step(0.1);
    EXPECT_LT(Lost(enemy), 10);
    const int before = Lost(enemy);
    const int blow =
        enemy.Health()->TakeDamage(2, {&Hero().Object(), &Hero().Object()}, {DamageType::Dark})->ModifiedDamage;
    Step(0.1);
    // A dead enemy can't lose more than his 1000. A champion survives, so the small hits and the
    // blow itself add to the 150.
    EXPECT_EQ(Lost(enemy), isChampion ? before + blow + loses : loses);
    enemy.Object().Destroy();
    Step();
  }
}

TEST_F(WeaponPairs, DoomAndNightHitHarderWhomTheyHaveAlmostOrAlone) {
  AI &enemy = Sturdy({0, 0, 2}), &other = Sturdy({0, 0, 20});
  struct Case {
    const char* Blade;
    int Health;
    float Apart;
    int Scale;
  };
  // Each blade is tried on both sides of its limit: 350 of 1000 health is not yet low enough and
  // 349 is; company at 5.9 still counts and at 6.1 doesn't.
  for (const auto& [blade, health, apart, scale] :
       {Case{"Item-BladeOfMoros", 350, 20, 1}, Case{"Item-BladeOfMoros", 349, 20, 2},
        Case{"Item-BladeOfNyx", 1000, 5.9f, 1}, Case{"Item-BladeOfNyx", 1000, 6.1f, 2}}) {
    SCOPED_TRACE(testing::Message() << blade << " " << health << " " << apart);
    RightHand().Equip(Give(blade));
    Step(0.3);
    enemy.Health()->SetValue(health);
    other.Tf().SetPosition(enemy.Tf().Position() + Vec3(0, 0, apart));
    SceneObject& hand = Hero().Object();
    const int plain = enemy.Health()->TakeDamage(10, {&hand, &hand}, {DamageType::Dark})->ModifiedDamage;
    // Must be set again, since the plain blow of 10 would turn 350 into 340 and take the enemy
    // below the limit.
    enemy.Health()->SetValue(health);
    EXPECT_EQ(Strike(enemy, 10), scale * plain);
  }
}

TEST_F(WeaponPairs, TheSongIsHeardInACone) {
  Wear("Item-Strophe");
  Wear("Item-Antistrophe");
  // With nobody to hear it the song isn't spent, so the second kick can still sing.
  Kick();
  EXPECT_FALSE(IsCoolingDown("FatalDuet-DuetsSong")) << "nobody hears it";
  FightTest::StepUntilFree();
  // The places below are meant from the origin with the hero looking along positive Z.
  Hero().Tf().SetPose({}, {});
  // One is about 28 degrees off his line and inside the cone, the other about 67 degrees and
  // outside it.
  AI &ahead = Sturdy({0, 0, 1.6f}), &atTheEdge = Sturdy({1.6f, 0, 3}), &beside = Sturdy({3.5f, 0, 1.5f});
  AI &far = Sturdy({0, 0, 7}), &hidden = Sturdy({-1.5f, 0, 4});
  // Stands across the line to the hidden one, which passes X -1 at this depth. He is near enough
  // and within the angle, so the wall alone keeps him from hearing.
  Box({-1, 1, 2.7f}, {0.8f, 3, 0.1f});
  Kick();
  EXPECT_GT(Lost(atTheEdge), 0) << "it reaches into the cone";
  EXPECT_GT(Lost(ahead), Lost(atTheEdge)) << "the kick hurts too";
  for (AI* deaf : {&beside, &far, &hidden}) EXPECT_EQ(Lost(*deaf), 0);
}

TEST_F(WeaponPairs, DiscordWeakensAndNeverAddsUp) {
  Wear("Item-Strophe");
  AI& enemy = Sturdy({0, 0, 1.5f});
  auto swing = [&] {
    Tap(LightAttack);
    EXPECT_TRUE(FightTest::StepUntilFree());
    return enemy.OutgoingDamageScaler.Multiplier();
  };
  EXPECT_FLOAT_EQ(swing(), 0.7f);
  Step(8);
  // A second hit leaves 0.7 and not 0.49, but starts the time again: the weakness still holds 8 s
  // later and has gone after 2.1 s more.
  EXPECT_FLOAT_EQ(swing(), 0.7f);
  Step(8);
  EXPECT_FLOAT_EQ(enemy.OutgoingDamageScaler.Multiplier(), 0.7f);
  Step(2.1);
  EXPECT_FLOAT_EQ(enemy.OutgoingDamageScaler.Multiplier(), 1);
  // Weakens him once more, so that putting the blade away has something to undo.
  swing();
  RightHand().Equip(nullptr);
  Step();
  EXPECT_FLOAT_EQ(enemy.OutgoingDamageScaler.Multiplier(), 1);
}
}  // namespace
