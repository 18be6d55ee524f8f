#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// The example of game/mechanics/README.md, as it stands there.
class UM_Harvest : public WeaponPower<class HarvestTracker> {
 public:
  float Share = 0.5f, Cooldown = 3;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {"harvest"}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("harvest", Percent(Share), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("share", Share);
    f("cooldown", Cooldown);
  }
};

class HarvestTracker : public PairWeaponTrackerOf<UM_Harvest> {
  void Begin() override {
    _log = CreateDamageLog();
    ListenToWeaponHits({this, &HarvestTracker::OnHit}, Victims::AlsoKilled);
  }
  void OnHit(const Weapon::HitArgs& hit, AI& struck) {  // half of the damage also hits the nearest other enemy
    const Ref<AI> other = EnemyClass::NearestEnemy(struck.Tf().Position(), 3, &struck);
    if (!other || IsCoolingDown()) return;
    const auto blow = BlowFrom(struck.Tf().Position(), {.CorpsePush = Vec3::Up * 5});
    DealShareOfSwing(*_log, hit.Health, other->Health(), Data().Share, {.Extra = {blow}});
    StartCooldown(Data().Cooldown);
  }
  std::unique_ptr<HitDamageLog> _log;
};

// Doubles the damage to an enemy with full health.
struct Greeting : PairWeaponDamageBonus {
  float DamageScale() const override { return 2; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override { return enemy.Health()->CurrentPercent() == 1; }
  Greeting() { _mark = MechanicMark::Sparkle; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

struct Crowd : PairWeaponStateDamageBonus {
  static inline bool IsCrowded;
  float DamageScale() const override { return 2; }
  bool Holds(PairWeaponTracker&, bool) const override { return IsCrowded; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

// Records the double strikes in which only the other blade hits, and kills the victim.
struct Reaper : UM_Harvest {
  struct ReapTracker : PairWeaponTrackerOf<Reaper> {
    void Begin() override {
      ListenToDoubleStrikeFallback({this, [](const DoubleStrikeFallback& told) { Told.push_back(told); }});
    }
  };
  PairWeaponTracker& AddTracker(SceneObject& owner) const override { return owner.Add<ReapTracker>(); }
  static inline std::vector<DoubleStrikeFallback> Told;
};

// Preloads an effect.
struct Flare : UM_Harvest {
  struct FlareTracker : PairWeaponTrackerOf<Flare> {
    void Begin() override {
      Preload(AssetRef<Template>("Power-Burst"), {this, [this](const Ptr<Template>& burst) { Burst = burst; }});
    }
    using PairWeaponTracker::SpawnPreloaded;
    Ptr<Template> Burst;
  };
  PairWeaponTracker& AddTracker(SceneObject& owner) const override { return owner.Add<FlareTracker>(); }
};

using PowerOfAWeapon = PowerTest;

TEST_F(PowerOfAWeapon, ShowsInHandAndKeepsItsCooldownWhileItIsPutAway) {
  const auto harvest = Wield<UM_Harvest>();
  MechanicCounters& counters = Mechanics().Counters;
  EXPECT_EQ(Lit(), 1) << "it is ready";
  Ref<PairWeaponTracker> tracker = Tracker(*harvest);
  tracker->StartCooldown(3);
  EXPECT_EQ(Lit(), 0);
  Step(1);

  const Ptr<IInventoryItem> sword = RightHand().Item();
  RightHand().Equip(nullptr);
  EXPECT_FALSE(tracker) << "it ends at once";
  EXPECT_TRUE(counters.All().IsEmpty());
  RightHand().Equip(sword);
  tracker = Tracker(*harvest);
  ASSERT_TRUE(tracker);
  EXPECT_NEAR(Mechanics().Cooldowns.Progress(harvest), 1 / 3., 0.02) << "as if nothing had been";
  Step(2.1);
  EXPECT_FALSE(Mechanics().Cooldowns.IsActive(harvest));

  RightHand().Deactivator.Activate("stowed");
  Step();
  EXPECT_FALSE(tracker->IsInHand());
  EXPECT_TRUE(counters.All().IsEmpty());
  RightHand().Deactivator.TryDeactivate("stowed");
  Step();
  EXPECT_EQ(Lit(), 1);
}

TEST_F(PowerOfAWeapon, OfASetNeedsNoWeaponInHandUntilAWeaponBringsIt) {
  const auto power = Assets::Create<UM_Harvest>("power");
  const auto set = Assets::Create<EquipmentSetData>("set");
  const auto helmet = Load<EquipmentData>("Item-BronzeHelmet");
  Configure(*set, R"({"mechanics": ["0"], "requiredEquipment": ["1"]})", {power.Get(), helmet.Get()});
  Facade::EquipmentSets = {set};
  Wear("Item-BronzeHelmet");
  Step();
  ASSERT_TRUE(Tracker(*power));
  EXPECT_EQ(Lit(), 1);

  Wield(*power);
  RightHand().Deactivator.Activate("stowed");
  Hero().Equipment().Head().Equip(nullptr);
  Step();
  ASSERT_TRUE(Tracker(*power)) << "the stowed weapon carries it";
  EXPECT_FALSE(Tracker(*power)->IsInHand());
  EXPECT_TRUE(Mechanics().Counters.All().IsEmpty());
}

TEST_F(PowerOfAWeapon, HasItsEffectsAtHand) {
  const auto flare = Wield<Flare>();
  const auto tracker = Tracker(*flare).As<Flare::FlareTracker>();
  ASSERT_TRUE(tracker && tracker->Burst);
  const Ref<SceneObject> shown = tracker->SpawnPreloaded(tracker->Burst, {{0, 1, 3}, {}}, 1, 2);
  ASSERT_TRUE(shown);
  EXPECT_EQ(shown->Tf().LocalScale(), tracker->Burst->Root().Tf().LocalScale() * 2);
  Step(0.5);
  EXPECT_TRUE(shown);
  Step(0.6);
  EXPECT_FALSE(shown);
}

TEST_F(PowerOfAWeapon, PassesAShareOfASwingOnAFrameLater) {
  Wield<UM_Harvest>();
  AI& struck = Statue("Enemy-Satyr", {0, 0, 1.5f});
  AI& neighbour = Statue("Enemy-Satyr", {0, 0, 4.4f});
  neighbour.Health()->SetValue(1);
  uint64_t hitIn = 0, sharedIn = 0;
  int follows = 0;
  struck.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs&) { hitIn = Time::Frame(); });
  neighbour.Health()->DamageTaken.Add(&Hero(), [&](const DamageTakenEventArgs& hit) {
    sharedIn = Time::Frame();
    follows += FollowUpHits::IsFollowUp(hit.CustomData());
  });
  Tap(LightAttack);
  ASSERT_TRUE(StepUntil([&] { return !neighbour.Health()->IsAlive(); }, 2));
  EXPECT_EQ(sharedIn, hitIn + 1);
  EXPECT_EQ(follows, 1);
  Step(0.1);
  float speed = 0;
  for (const Ref<RigidBody> body : neighbour.Bodies()) speed = std::max(speed, Length(body->Velocity()));
  EXPECT_GT(speed, 1) << "the blow throws the body";
}

TEST_F(PowerOfAWeapon, DealsNothingOnceItHasBeenPutAway) {
  const auto harvest = Wield<UM_Harvest>();
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  const Ref<PairWeaponTracker> tracker = Tracker(*harvest);
  const KeptWeaponHit kept(tracker->Blade());
  EXPECT_GT(kept.On(enemy.Health(), 1), 0);
  tracker->DealFollowUp(enemy.Health(), {.Damage = 5});
  kept.DealNextFrame(tracker, enemy.Health(), {});
  RightHand().Equip(nullptr);
  Step(0.2);
  EXPECT_EQ(Lost(enemy), 0);
  EXPECT_EQ(kept.On(enemy.Health(), 1), 0);
  kept.DealNow(tracker, enemy.Health(), {});
}

TEST_F(PowerOfAWeapon, ScalesAllHitsOfOneSwingAlike) {
  Wield<Greeting>();
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  const Ref<Equipment> blade = RightHand().Instance();
  auto strike = [&](Tags tags) {
    return enemy.Health()->TakeDamage(5, {&blade->Object(), &Hero().Object()}, std::move(tags))->ModifiedDamage;
  };
  const int boosted = strike({DamageType::Dark});
  EXPECT_EQ(strike({DamageType::Dark}), boosted) << "though it is no longer unhurt";
  Step();
  const int plain = strike({DamageType::Dark});
  EXPECT_EQ(boosted, 2 * plain);
  enemy.Health()->Restore();
  EXPECT_EQ(strike({DamageType::Dark, FollowUpHitTag{}}), plain);
  EXPECT_EQ(strike({DamageType::Dark, TickDamageType::Dot}), plain);
  EXPECT_EQ(std::pair(PairWeaponDamageBonus::Scale(5, 1.5f), PairWeaponDamageBonus::Scale(3, 1.5f)), std::pair(8, 4));
}

TEST_F(PowerOfAWeapon, AddsDamageWhileItsStateHolds) {
  Crowd::IsCrowded = true;
  const auto crowd = Wield<Crowd>();
  const MechanicScaler& scaler = Hero().Stats().WeaponDamageDealtScaler;
  EXPECT_EQ(std::pair(scaler.Multiplier(), Lit()), std::pair(2.f, 1));
  Crowd::IsCrowded = false;
  Step(0.25);
  EXPECT_EQ(std::pair(scaler.Count(), Lit()), std::pair(0, 0));
  Crowd::IsCrowded = true;
  Step(0.25);
  EXPECT_EQ(scaler.Count(), 1);
  RightHand().Deactivator.Activate("stowed");
  Step();
  EXPECT_EQ(std::pair(scaler.Count(), Lit()), std::pair(0, -1));
  RightHand().Deactivator.TryDeactivate("stowed");
  Step();
  EXPECT_EQ(scaler.Count(), 1);
  RightHand().Equip(nullptr);
  EXPECT_EQ(scaler.Count(), 0);
}

TEST_F(PowerOfAWeapon, MarksTheEnemiesForWhomItHolds) {
  const auto greeting = Assets::Create<Greeting>("greeting");
  const auto look = Load<Template>("EnemyMark");
  Configure(*greeting, R"({"markTemplate": "0"})", {look.Get()});
  AI& well = Statue("Enemy-Satyr", {0, 0, 2});
  AI& hurt = Statue("Enemy-Satyr", {3, 0, 2});
  hurt.Health()->SetValue(5);
  Wield(*greeting);
  auto marked = [] {
    std::vector<Ref<AI>> enemies;
    for (const Ref<EnemyMark> mark : Hero().FindAllBelow<EnemyMark>()) enemies.push_back(mark->Enemy());
    return enemies;
  };
  EXPECT_EQ(marked(), std::vector<Ref<AI>>{&well});
  ASSERT_TRUE(StepUntil([] { return bool(Hero().TargetFinder().CurrentTarget()); }));
  Step(1);
  const MechanicCounter* pip = Mechanics().Counters.Find("greeting-mark");
  ASSERT_TRUE(pip);
  EXPECT_EQ(pip->Current, Hero().TargetFinder().CurrentTarget() == well.Health());

  Configure(*greeting, R"({"mark": "Pip"})");
  Step(1);
  EXPECT_TRUE(marked().empty());
  EnemyMarks::IsPreviewOn = true;
  Step(1);
  EXPECT_EQ(marked(), std::vector<Ref<AI>>{&well});
  EnemyMarks::IsPreviewOn = false;
  Step(1);
  EXPECT_TRUE(marked().empty());
  Configure(*greeting, R"({"mark": "Sparkle"})");

  well.Health()->SetValue(5);
  Step(1);
  EXPECT_TRUE(marked().empty());
  EXPECT_EQ(Mechanics().Counters.Find("greeting-mark")->Current, 0);
  RightHand().Equip(nullptr);
  EXPECT_FALSE(Mechanics().Counters.Find("greeting-mark"));
}

// The test raises the events of a strike with two blades, as the attacker does.
TEST_F(PowerOfAWeapon, CountsADoubleStrikeWhoseVictimTheOtherBladeTook) {
  Reaper::Told.clear();
  const auto reaper = Wield<Reaper>();
  PlayerAttacker& attacker = Hero().Attacker();
  MeleeWeapon& own = *Tracker(*reaper)->Blade();
  MeleeWeapon& other = *attacker.UnarmedWeapon().As<MeleeWeapon>();
  AI& victim = Statue("Enemy-Satyr", {0, 0, 6});
  auto strike = [&] {
    const auto start = Make<PlayerAttackStart>(&Hero(), PlayerAttackStart::Choice{.Kind = PlayerAttackKind::Heavy});
    start->IsDoubleStrike = true;
    start->Transition = Hero().Animator()->Play({.Animation = Name(Playing()), .TransitionToSelf = true});
    attacker.AttackPlayed.Raise(*start);
  };
  auto hit = [&](MeleeWeapon& with) {
    attacker.OnHit.Raise({.Weapon = &with, .Health = victim.Health(), .Damaged = true});
  };
  victim.Health()->Kill();
  strike();
  attacker.HitEventPlayed.Raise(own);
  hit(other);
  EXPECT_TRUE(Reaper::Told.empty());
  attacker.HitEventPlayed.Raise(own);
  ASSERT_EQ(Reaper::Told.size(), 1u);
  EXPECT_EQ(Reaper::Told[0].Struck, &victim);
  EXPECT_FALSE(Reaper::Told[0].IsFirstHitEvent);

  strike();
  hit(other);
  hit(own);
  attacker.HitEventPlayed.Raise(own);
  EXPECT_EQ(Reaper::Told.size(), 1u) << "it has struck somebody itself";
}

TEST(FollowUpShares, RoundHalvesToEvenAndAreNeverLost) {
  const struct {
    float Damage, Share;
    int Expected;
  } cases[] = {{10, 0.25f, 2}, {14, 0.25f, 4}, {9, 0.5f, 4}, {1, 0.3f, 1}, {0, 1, 0}, {5, 0, 0}, {-5, 1, 0}};
  for (const auto& [damage, share, expected] : cases)
    EXPECT_EQ(FollowUpHits::ShareOf(damage, share), expected) << damage << " x " << share;
}

TEST_F(PowerOfAWeapon, RemembersEnemiesUntilTheyAreGone) {
  const auto mechanic = Assets::Create<UM_Harvest>("memory");
  MechanicMemory& memory = PairWeaponMemory::Of(Hero()).For(*mechanic);
  AI& one = Statue("Enemy-Satyr", {0, 0, 6});
  AI& other = Statue("Enemy-Satyr", {3, 0, 6});
  PerEnemyTimer& stun = memory.Timer("stun");
  EXPECT_TRUE(stun.TryStart(&one, 1));
  EXPECT_FALSE(stun.TryStart(&one, 9)) << "and it isn't prolonged";
  EXPECT_TRUE(stun.IsReady(&other));
  Step(1.1);
  EXPECT_TRUE(stun.IsReady(&one));

  PerEnemyFlag& fear = memory.Flag("terror");
  EXPECT_TRUE(fear.TrySet(&one, 2) && fear.TrySet(&other, 2));
  EXPECT_FALSE(fear.TrySet(&one, 2));
  one.Health()->Kill();
  EXPECT_EQ(fear.Count(), 1);
  other.Object().DestroyNow();
  fear.TrySet(&one, 1);
  EXPECT_EQ(fear.Count(), 1) << "one that has gone is swept away";
  EXPECT_EQ(&PairWeaponMemory::Of(Hero()).For(*mechanic), &memory);
}
}  // namespace
