#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_state_damage_bonus.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/enemies/enemy_test.hpp"

namespace {
// Half of what a swing does to one enemy befalls its neighbours too, every few seconds.
struct Cleaver : PairWeaponMechanic {
  struct CleaveTracker : PairWeaponTrackerOf<Cleaver> {
    void Begin() override {
      _log = CreateDamageLog();
      ListenToWeaponHits({this, &CleaveTracker::OnHit}, Victims::AlsoKilled);
      ShowState(true);
    }
    void OnHit(const Weapon::HitArgs& hit, AI& struck) {
      ++HitsHeard;
      if (IsCoolingDown()) return;
      for (const Ref<AI> other : AI::Instances()) {
        if (other == &struck || !EnemyClass::IsEnemy(other)) continue;
        const FollowUpHit share{.Extra = {BlowFrom(struck.Tf().Position(), {.CorpsePush = Vec3::Up * 5})}};
        DealShareOfSwing(*_log, hit.Health, other->Health(), 0.5f, share);
      }
      StartCooldown(3);
    }
    std::unique_ptr<HitDamageLog> _log;
  };
  static inline int HitsHeard;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
  PairWeaponTracker& AddTracker(SceneObject& owner) const override { return owner.Add<CleaveTracker>(); }
};

// The first blow against somebody who is well hurts twice as much.
struct Greeting : PairWeaponDamageBonus {
  float DamageScale() const override { return 2; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override { return enemy.Health()->CurrentPercent() == 1; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

struct Crowd : PairWeaponStateDamageBonus {
  static inline bool IsCrowded;
  float DamageScale() const override { return 2; }
  bool Holds(PairWeaponTracker&, bool) const override { return IsCrowded; }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

class PowerOfAWeapon : public EnemyTest {
 protected:
  template <class Mechanic> Ptr<Mechanic> Wield(std::string_view item = "Item-Xiphos") {
    const auto mechanic = Assets::Create<Mechanic>("power");
    _weapon = Load<WeaponData>(item);
    Configure(*_weapon, R"({"uniqueMechanics": ["0"]})", {mechanic.Get()});
    Wear(item);
    Step(0.3);
    return mechanic;
  }
  void TearDown() override {
    if (_weapon) Configure(*_weapon, R"({"uniqueMechanics": []})");
    EnemyTest::TearDown();
  }
  static PlayerUniqueMechanics& Mechanics() { return Hero().UniqueMechanics(); }
  static PlayerEquipmentSlot& Hand() { return Hero().Equipment().RightArm(); }
  static int Lost(const AI& enemy) { return enemy.Health()->MaxValue() - enemy.Health()->Value(); }
  static Ref<PairWeaponTracker> Tracker(const UniqueMechanic& mechanic) {
    return MechanicTracker::FindRunning<PairWeaponTracker>(Hero().Object(), &mechanic);
  }
  static int Lit() {  // of the first counter; none gives -1
    for (const auto& [key, counter] : Mechanics().Counters.All()) return counter.Current;
    return -1;
  }
  Ptr<WeaponData> _weapon;
};

TEST_F(PowerOfAWeapon, ShowsInHandAndKeepsItsCooldownWhileItIsPutAway) {
  const auto cleaver = Wield<Cleaver>();
  MechanicCounters& counters = Mechanics().Counters;
  EXPECT_EQ(counters.All().Count(), 2) << "ready, and a state that holds";
  Ref<PairWeaponTracker> tracker = Tracker(*cleaver);
  tracker->StartCooldown(3);
  EXPECT_EQ(Lit(), 0);
  Step(1);

  const Ptr<IInventoryItem> sword = Hand().Item();
  Hand().Equip(nullptr);
  EXPECT_FALSE(tracker) << "it ends at once";
  EXPECT_TRUE(counters.All().IsEmpty());
  Hand().Equip(sword);
  tracker = Tracker(*cleaver);
  ASSERT_TRUE(tracker);
  EXPECT_NEAR(Mechanics().Cooldowns.Progress(cleaver), 1 / 3., 0.02) << "as if nothing had been";
  Step(2.1);
  EXPECT_FALSE(Mechanics().Cooldowns.IsActive(cleaver));

  Hand().Deactivator.Activate("stowed");
  Step();
  EXPECT_FALSE(tracker->IsInHand());
  EXPECT_TRUE(counters.All().IsEmpty());
  Hand().Deactivator.TryDeactivate("stowed");
  Step();
  EXPECT_EQ(counters.All().Count(), 2);
}

TEST_F(PowerOfAWeapon, PassesAShareOfASwingOnAFrameLater) {
  Wield<Cleaver>();
  AI& struck = Statue("Enemy-Satyr", {0, 0, 1.5f});
  AI& neighbour = Statue("Enemy-Satyr", {6, 0, 0});
  neighbour.Health()->SetValue(1);
  Cleaver::HitsHeard = 0;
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
  EXPECT_EQ(std::pair(follows, Cleaver::HitsHeard), std::pair(1, 1)) << "no power answers it";
  Step(0.1);
  float speed = 0;
  for (const Ref<RigidBody> body : neighbour.Bodies()) speed = std::max(speed, Length(body->Velocity()));
  EXPECT_GT(speed, 1) << "the blow throws the body";
}

TEST_F(PowerOfAWeapon, DealsNothingOnceItHasBeenPutAway) {
  const auto cleaver = Wield<Cleaver>();
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  const Ref<PairWeaponTracker> tracker = Tracker(*cleaver);
  const KeptWeaponHit kept(tracker->Blade());
  EXPECT_GT(kept.On(enemy.Health(), 1), 0);
  tracker->DealFollowUp(enemy.Health(), {.Damage = 5});
  kept.DealNextFrame(tracker, enemy.Health(), {});
  Hand().Equip(nullptr);
  Step(0.2);
  EXPECT_EQ(Lost(enemy), 0);
  EXPECT_EQ(kept.On(enemy.Health(), 1), 0);
  kept.DealNow(tracker, enemy.Health(), {});
}

TEST_F(PowerOfAWeapon, ScalesAllHitsOfOneSwingAlike) {
  Wield<Greeting>();
  AI& enemy = Statue("Enemy-Satyr", {0, 0, 6});
  const Ref<Equipment> blade = Hand().Instance();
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
  Hand().Deactivator.Activate("stowed");
  Step();
  EXPECT_EQ(std::pair(scaler.Count(), Lit()), std::pair(0, -1));
  Hand().Deactivator.TryDeactivate("stowed");
  Step();
  EXPECT_EQ(scaler.Count(), 1);
  Hand().Equip(nullptr);
  EXPECT_EQ(scaler.Count(), 0);
}

TEST(FollowUpShares, RoundHalvesToEvenAndAreNeverLost) {
  const struct {
    float Damage, Share;
    int Expected;
  } cases[] = {{10, 0.25f, 2}, {14, 0.25f, 4}, {9, 0.5f, 4}, {1, 0.3f, 1}, {0, 1, 0}, {5, 0, 0}, {-5, 1, 0}};
  for (const auto& [damage, share, expected] : cases)
    EXPECT_EQ(FollowUpHits::ShareOf(damage, share), expected) << damage << " x " << share;
}

// What powers remember of enemies.
TEST_F(PowerOfAWeapon, RemembersEnemiesUntilTheyAreGone) {
  const auto mechanic = Assets::Create<Cleaver>("memory");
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
