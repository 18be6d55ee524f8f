/*
 * Strikes the hero with prepared damage and checks what his guard lets through, what it costs in
 * stamina and how he behaves once the pool is empty. The blocking fixture gives him a sword and
 * puts a foe in front who counts how often he was blocked; its helpers raise the shield and
 * deliver blows or shots, and they return the validated hit for inspection. The exhaustion fixture
 * works the other way round: the hero strikes a fresh dummy, and damage and time to the hit are
 * compared between states. Handlers set on the blocker and on the exhaustion state play the
 * mechanics that may rescue, stop, deflect or veto.
 */
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/defence/stamina_consumption_tags.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/support/fight_test.hpp"

namespace {
// Stands in for an enemy that can be thrown back by a guard; the counter shows how often the
// blocker told it so.
struct Foe : Component, IBlockableAttacker {
  int TimesBlocked = 0;
  void Blocked(DamageValidationEventArgs&) override { ++TimesBlocked; }
};

class Blocking : public FightTest {
 protected:
  static constexpr int Damage = 20;

  void SetUp() override {
    FightTest::SetUp();
    GiveStaminaOf105();
    Wear("Item-Xiphos");
    _foe = &Create("foe").Add<Foe>();
    _foe->Tf().SetPosition({0, 0, 2});
  }
  void RaiseShield() {
    _shield = Wear("Item-WickerShield");
    // The button stays down for the rest of the test, so the guard can come up again after a blow
    // without another press.
    Hold(Block);
    Step(0.3);
  }
  static PlayerBlocker& Blocker() { return Hero().Blocker(); }
  static int Price(bool ofShot = false) { return Blocker().BlockStaminaPrice(Blocker().ActiveShieldSlot(), ofShot); }
  // Works from the hero's present Block stat, so call it with the shield on: a stat of 0.7 lets
  // 0.3 * 20 = 6 points through.
  static int ThroughShield() { return RoundToInt((1 - Hero().Stats().HeroStatValue(HeroStat::Block)) * Damage); }

  Ptr<DamageValidationEventArgs> Strike(Tags tags = {}, Ref<SceneObject> damager = nullptr) {
    // Makes up for earlier hits, so a row of blows doesn't wear his health down.
    Hero().Health()->Heal(Damage);
    tags.Add(DamageType::Fire);  // which the hero's armour here doesn't reduce
    // The damager may be an arrow, but the attacker behind it remains the foe.
    return Hero().Health()->TakeDamage(Damage, {damager ? damager : &_foe->Object(), &_foe->Object()}, tags);
  }
  Ptr<DamageValidationEventArgs> Shoot() {
    SceneObject& arrow = Scenes::Active().Create("arrow", nullptr, false);
    arrow.Add<Projectile>();
    return Strike({HitInfo{}}, &arrow);
  }
  Ref<Foe> _foe;
  Ptr<IInventoryItem> _shield;
};

TEST_F(Blocking, OneBlowIsPaidOnceHoweverManyHitsItBrings) {
  int raised = 0;
  Blocker().BlockRaised.Add(_foe.Get(), [&] { ++raised; });
  RaiseShield();
  const auto first = Strike();
  // No time passes between the two hits, so they count as one blow: both are reduced, while the
  // price, the raised event and the foe's throwback come once.
  const auto second = Strike();

  for (const auto& hit : {first, second}) {
    EXPECT_EQ(hit->ModifiedDamage, ThroughShield());
    EXPECT_TRUE(hit->CustomData.Has<AttackBlockedEventTag>() && hit->CustomData.Has<AttackBlockedWithShieldTag>());
  }
  EXPECT_LT(ThroughShield(), Damage / 2);
  EXPECT_EQ(StaminaSpent(), Price());
  EXPECT_LT(_shield->Durability()->Value(), 1);
  EXPECT_EQ(std::pair(raised, _foe->TimesBlocked), std::pair(1, 1));
  EXPECT_EQ(Playing(), PlayerBlocker::ShieldGuard.Mid.Text());
}

TEST_F(Blocking, SomeBlowsGetPastTheGuard) {
  RaiseShield();
  const struct {
    const char* What;
    Vec3 From;
    Tags Marks;
  } blows[] = {{"from behind", {0.5f, 0, -2}, {}},
               {"from above", {0, 2, 0}, {}},
               {"unblockable", {0, 0, 2}, {UnblockableTag{}}},
               {"fatal", {0, 0, 2}, {FatalAttackTag{}}},
               {"a kick", {0, 0, 2}, {Make<KickAttackTag>(-Vec3::Forward)}}};
  for (const auto& [what, from, marks] : blows) {
    // An unblocked hit can bring the guard down, and the next row would prove nothing against a
    // lowered one.
    ASSERT_TRUE(StepUntil([] { return Blocker().IsBlocking(); }));
    // Placed relative to the hero, who may have been moved by the hits before.
    _foe->Tf().SetPosition(Position() + from);
    const auto hit = Strike(marks);
    EXPECT_EQ(hit->ModifiedDamage, Damage) << what;
    // Just the kick is marked as having broken the guard; the other rows pass it without that tag.
    EXPECT_EQ(hit->CustomData.Has<KickAttackBlockBreakTag>(), marks.Has<KickAttackTag>()) << what;
    Step(0.8);
  }
  EXPECT_EQ(StaminaSpent(), 0);
}

TEST_F(Blocking, ABlockOpensACounterAttackThatCutsInForFree) {
  RaiseShield();
  Strike();
  // Takes the price of the block out of the count, so the 0 at the end speaks for the counter
  // attack alone.
  Hero().Stamina().Restore();
  std::optional<PlayerAttackKind> kind;
  Hero().Attacker().AttackPlayed.Add(_foe.Get(), [&](PlayerAttackStart& start) { kind = start.Kind; });
  Step(0.1);
  Tap(LightAttack);
  EXPECT_EQ(kind, PlayerAttackKind::Counter);
  Step(0.6);
  EXPECT_EQ(StaminaSpent(), 0);
}

TEST_F(Blocking, TheLastOfHisStaminaBreaksTheGuardUnlessAMechanicSavesIt) {
  RaiseShield();
  // Leaves 1 point of 105, less than a block costs.
  Hero().Stamina().TakeDamage(104);
  // Steps in for a block that would break the guard and for no other; the last point of stamina is
  // then kept.
  Blocker().LowStaminaBlockRescues.Set(_foe.Get(), [](const LowStaminaBlock& block) { return block.BreaksGuard; });
  Strike();
  EXPECT_EQ(Hero().Stamina().Value(), 1);

  Blocker().LowStaminaBlockRescues.Remove(_foe.Get());
  Step(0.9);
  // The blow that breaks the guard is itself still reduced; the price of the break is the
  // exhaustion that follows.
  EXPECT_EQ(Strike()->ModifiedDamage, ThroughShield());
  EXPECT_TRUE(Hero().Exhaustion().IsExhausted());
  EXPECT_EQ(Playing(), CharacterBase::ShieldGuardBreakState.Text());
  EXPECT_EQ(_foe->TimesBlocked, 1) << "only a guard that holds throws him back";
}

TEST_F(Blocking, ShotsNeedAShieldOrAMechanic) {
  Hold(Block);
  Step(0.3);
  EXPECT_LT(Strike()->ModifiedDamage, Damage) << "a blade blocks blows";
  Step(0.9);
  EXPECT_EQ(Shoot()->ModifiedDamage, Damage);

  Step(0.9);
  Hero().Stamina().Restore();
  Blocker().ProjectileStops.Set(_foe.Get(), [](const DamageValidationEventArgs&, Projectile&, ProjectileStop& stop) {
    // A quarter of the 20 points gives the 5 expected below, and no stamina is asked for it.
    stop = {.DamageScale = 0.25f};
    return true;
  });
  const auto stopped = Shoot();
  EXPECT_EQ(std::pair(stopped->ModifiedDamage, StaminaSpent()), std::pair(5, 0));
  EXPECT_TRUE(stopped->CustomData.Has<ProjectileStoppedTag>());

  Blocker().ProjectileStops.Remove(_foe.Get());
  RaiseShield();
  EXPECT_EQ(Shoot()->ModifiedDamage, ThroughShield());
  // A shot costs a third of a blow: a price of 10 would give 3.33, rounded to 3.
  EXPECT_EQ(StaminaSpent(), RoundToInt(Price() / 3.));

  // Takes over just when a shield is up; the shot then does no damage at all instead of the
  // reduced amount.
  Blocker().ProjectileDeflectors.Set(_foe.Get(), [](const ProjectileDeflection& shot) { return bool(shot.Shield); });
  EXPECT_EQ(Shoot()->ModifiedDamage, 0);
  EXPECT_EQ(StaminaSpent(), Price(true));
}

TEST_F(Blocking, AKickThatMeetsNoGuardPushesHimBack) {
  Hero().OrdinaryHitImmunity.Activate();  // so that only the kick moves the hero, and no flinch
  // The kick points along X while the foe stands along Z, so the push must follow the direction in
  // the tag, not the foe's place.
  Strike({Make<KickAttackTag>(Vec3{2, 0, 0})});
  Step(1);
  EXPECT_NEAR(Position().X, 1.25, 0.1);
}

class Exhaustion : public FightTest {
 protected:
  static PlayerExhaustion& State() { return Hero().Exhaustion(); }

  struct Blow {
    int Damage = 0;
    double Seconds = 0;  // until the blow lands
  };
  // Sets up a new dummy at full health before the hero and removes it afterwards, so blows can be
  // compared with each other. The time runs from before the tap to the frame in which health
  // drops.
  Blow StrikeDummy() {
    Health& dummy = Dummy(Position() + Vec3::Forward * 1.4f);
    const double start = Time::Now();
    Tap(LightAttack);
    StepUntil([&] { return dummy.Value() < dummy.MaxValue(); });
    const Blow blow{dummy.MaxValue() - dummy.Value(), Time::Now() - start};
    StepUntilFree();
    dummy.Object().DestroyNow();
    Step(0.25);
    return blow;
  }
};

TEST_F(Exhaustion, BeginsWithAnEmptyPoolAndEndsAtTwoFifths) {
  // Sprinting empties the pool of 25 without exhausting him; the same amount without the tag does
  // so further down.
  Hero().Stamina().TakeDamage(25, nullptr, {SprintStaminaConsumptionTag{}});
  EXPECT_FALSE(State().IsExhausted());

  Hero().Stamina().Restore();
  // With a veto he isn't exhausted, but the state still reports that it was refused at an empty
  // pool.
  State().Vetoes.Set(&Hero(), [](PlayerExhaustion&) { return true; });
  Hero().Stamina().TakeDamage(25);
  EXPECT_TRUE(!State().IsExhaustedFor(5) && State().IsRefusedAtEmpty());

  Hero().Stamina().Restore();
  State().Vetoes.Remove(&Hero());
  Hero().Stamina().TakeDamage(25);
  Step(1);
  EXPECT_TRUE(State().IsExhausted() && Hero().Mover().SprintDisabler.IsActive());
  EXPECT_FLOAT_EQ(State().LimitMovementSpeed(1.1f), 0.9f);

  ASSERT_TRUE(StepUntil([] { return !State().IsExhausted(); }));
  // Two fifths of 25.
  EXPECT_EQ(Hero().Stamina().Value(), 10);
  // The ban on sprinting and the effect on the screen outlast the exhaustion itself, so they are
  // checked a little later.
  Step(0.6);
  EXPECT_FALSE(Hero().Mover().SprintDisabler.IsActive());
  EXPECT_EQ(State().ScreenWeight(), 0);
}

TEST_F(Exhaustion, TheLastBlowIsAFullOneAndTheNextAreSlowAndWeak) {
  Wear("Item-Xiphos");
  const Blow fresh = StrikeDummy();

  // With 1 point left the blow costs more than he has, yet it must land at full strength and
  // speed; the weakness begins after it.
  Hero().Stamina().TakeDamage(Hero().Stamina().Value() - 1);
  Step();
  EXPECT_TRUE(State().IsOnLastUse());
  const Blow last = StrikeDummy();
  EXPECT_EQ(last.Damage, fresh.Damage);
  EXPECT_NEAR(last.Seconds, fresh.Seconds, 0.04);
  ASSERT_TRUE(State().IsFeelingExhausted());

  const Blow tired = StrikeDummy();
  EXPECT_NEAR(tired.Damage, 0.7 * fresh.Damage, 1);
  EXPECT_GT(tired.Seconds, 1.3 * fresh.Seconds);
  // Slowness and weakness are lent to a single blow and taken back at its end, or they would pile
  // up.
  EXPECT_EQ(Hero().Animator()->SpeedScaler.Count() + Hero().Stats().OutgoingDamageScaler.Count(), 0);

  Wear("Item-RingSisyphus");
  State().Exhaust();
  const Blow stubborn = StrikeDummy();
  EXPECT_EQ(stubborn.Damage, tired.Damage);
  // With this ring the blow is as weak as before but as quick as a fresh one.
  EXPECT_NEAR(stubborn.Seconds, fresh.Seconds, 0.04);
}
}  // namespace
