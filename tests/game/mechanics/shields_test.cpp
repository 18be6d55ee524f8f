// The powers of shields, each on the shield that carries it.
#include "engine/sound/sound_source.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/combat/weapons/elemental/weapon_elemental_damage.hpp"
#include "game/combat/weapons/weapon_tags.hpp"
#include "game/mechanics/statuses/enemy_petrification.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/allocations.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Raises real shields against blows, arrows and enemies in the way, and reads stamina, counters,
// projectiles and positions. The first fixture strikes from a bare object and hands shots straight
// to the deflectors, so the moment and the damage are exact. The second holds the guard up and
// walks into satyrs, who give way or don't. A power belongs to the shield in hand, so several
// tests also take it off and expect the effect to end.
class PowersOfShields : public PowerTest {
 protected:
  static constexpr Vec3 Ahead{0, 0, 8};

  void SetUp() override {
    PowerTest::SetUp();
    Wear("Item-Xiphos");
    _foe = &Create("foe");
    _foe->Tf().SetPosition({0, 0, 2});
  }
  static Stamina& Breath() { return Hero().Stamina(); }
  // While blocking is free, a scaler lies on its stamina price; otherwise there is none.
  static bool IsFree() { return Hero().Stats().StaminaPriceScaler(StaminaAction::Block).Count() > 0; }

  // Waits for the guard before it sets the stamina, so that the blow meets exactly this much. It
  // returns nothing, as ASSERT_TRUE requires, and a failure there leaves only this method, not the
  // test.
  void Strike(int breath) {
    Step(2 * Frame);
    ASSERT_TRUE(StepUntil([] { return Hero().Blocker().IsBlocking(); }));
    Breath().SetValue(breath);
    Hero().Health()->TakeDamage(5, {_foe, _foe}, {DamageType::Fire});
  }
  void Raise() {
    Release(Block);
    Step(2 * Frame);
    Hold(Block);
    Step(2 * Frame);
  }
  static bool IsOpen() {
    // The counter is absent without the shield, which counts as closed.
    const MechanicCounter* counter = Mechanics().Counters.Find("dipylon-deflection");
    return counter && counter->IsHighlighted;
  }

  // A shot that has just reached the hero's shield.
  static Projectile& Shot(Ref<SceneObject> archer, std::vector<DamagePair> damage, Ref<Weapon> bow = nullptr) {
    // Placed just in front of the shield and flying at it. Nothing has to be simulated before
    // SentBack asks for the deflection.
    auto& arrow = *Spawn("Projectile-Arrow", {0, 1.2f, 0.6f}).Find<Projectile>();
    arrow.SetOwner(archer);
    arrow.Weapon = bow;
    arrow.Damage = std::move(damage);
    arrow.Velocity = {0, 0, -4};
    return arrow;
  }
  // The projectile that flies back, or null.
  static Ref<Projectile> SentBack(Projectile& arrow) {
    const Ref<WeaponData> shield = Hero().Equipment().LeftArm().HeldWeaponData();
    const HitInfo hit{.Point = arrow.Tf().Position(), .Normal = Vec3::Forward};
    if (!Hero().Blocker().ProjectileDeflectors.Any({nullptr, arrow, hit, shield})) return nullptr;
    // Relies on the returned shot being the newest of those in flight, hence the last in the list.
    return Projectile::Flying().back();
  }
  Ref<SceneObject> _foe;
};

TEST_F(PowersOfShields, CloseRanksSavesABrokenGuardOnce) {
  Wear("Item-CommanderShield");
  Hold(Block);
  Strike(Breath().MaxValue());
  EXPECT_EQ(Mechanics().Cooldowns.Progress(Load<UniqueMechanic>("Commander-CloseRanks")), 1) << "he could pay for it";

  // Rounded up: of 100 stamina, 40 come back, and the hero ends with 41. The blow itself has cost
  // nothing.
  const int restored = CeilToInt(0.4 * Breath().MaxValue());
  Strike(1);
  EXPECT_EQ(Breath().Value(), 1 + restored);
  EXPECT_FALSE(Hero().Exhaustion().IsExhausted());
  EXPECT_TRUE(IsFree());
  Step(0.6);
  EXPECT_FALSE(IsFree());

  Strike(1);
  EXPECT_LT(Breath().Value(), restored) << "it rests";

  // Giving him another shield starts without the rest of the first. Taking it off also ends the
  // free blocking at once.
  Hero().Equipment().LeftArm().Equip(nullptr);
  Wear("Item-CommanderShield");
  Strike(1);
  EXPECT_TRUE(IsFree()) << "fresh on the arm, it is ready";
  Hero().Equipment().LeftArm().Equip(nullptr);
  EXPECT_FALSE(IsFree());
}

TEST_F(PowersOfShields, CloseRanksNeedsItsOwnShieldInHand) {
  Wear("Item-WickerShield");
  // In the second slot the shield is carried but not held, so its power must stay idle.
  Hero().Equipment().LeftArm2().Equip(Give("Item-CommanderShield"));
  Step(0.3);
  Hold(Block);
  Strike(1);
  EXPECT_FALSE(IsFree());
  EXPECT_LE(Breath().Value(), 1);
}

TEST_F(PowersOfShields, DeflectionOpensWithARaiseAfterARest) {
  EXPECT_EQ(Mechanics().Counters.Find("dipylon-deflection"), nullptr);
  Wear("Item-DipylonShield");
  Step(0.3);
  // The two pauses of 0.4 add up to more than the 0.7 that is enough, yet the second fails too.
  // The rest is therefore counted from the last raise, even from one that opened nothing.
  const struct {
    double Pause;
    bool Opens;
  } raises[] = {{0, true}, {0.4, false}, {0.4, false}, {0.7, true}};
  for (const auto& [pause, opens] : raises) {
    Step(pause);
    Raise();
    EXPECT_EQ(IsOpen(), opens) << pause;
  }
  Step(0.35);
  EXPECT_FALSE(IsOpen());
}

TEST_F(PowersOfShields, DeflectionReturnsAtLeastTheHerosOwnDamage) {
  Wear("Item-DipylonShield");
  AI& archer = Statue("Enemy-Archer", Ahead, {{.Name = "health", .Int = 1000}});
  const Ref<Weapon> bow = archer.Find<NpcEquipment>()->LeftArm().Model<Weapon>();
  auto& fire = bow->Object().Add<WeaponFireDamage>();
  fire.SingleDamage = 2;
  Raise();
  Projectile& arrow = Shot(&archer.Object(), {{DamageType::Pierce, 4}}, bow);
  const Ref<Projectile> weak = SentBack(arrow);
  ASSERT_TRUE(weak);
  EXPECT_FALSE(SentBack(arrow)) << "each once";
  EXPECT_FALSE(SentBack(*weak)) << "and never again";

  const float average = Hero().Stats().CalculateAverageDamage(DamageType::Any);
  // Above 9, the share of fire to be added is more than 1, so it can't round away to nothing.
  ASSERT_GT(average, 9);
  // The shot does 4 and the bow's fire 2, so both grow by average / 6. The bow still adds its own
  // 2, which is taken off the fire. With an average of 12, this gives 8 pierce and 2 fire, and 12
  // in all with the bow's part.
  const std::vector<DamagePair> raised{{DamageType::Pierce, RoundToInt(4 * average / 6)},
                                       {DamageType::Fire, RoundToInt(2 * average / 6 - 2)}};
  EXPECT_EQ(weak->Damage, raised);

  // A strong shot keeps its own damage. Its fire belongs to the hero now, and outlives the bow.
  fire.SingleDamage = 100;
  const Ref<Projectile> strong = SentBack(Shot(&archer.Object(), {{DamageType::Pierce, 4}}, bow));
  ASSERT_TRUE(strong);
  EXPECT_EQ(strong->Damage, std::vector<DamagePair>({{DamageType::Pierce, 4}}));
  // Destroyed while the shot is still in the air, so the fire can't be read from the bow on
  // impact.
  bow->Object().Destroy();
  const ADot& burning = archer.Implementation(IFlammable{});
  EXPECT_TRUE(StepUntil([&] { return burning.IsActive(); }, 3));
  // With bow and shot both gone, the burning must still name the hero as its owner.
  strong->Object().Destroy();
  EXPECT_EQ(DamageSource(burning.Damager()).Owner, &Hero().Object());
}

TEST_F(PowersOfShields, DeflectionWithoutAnArcherSendsShotsBackTheirWay) {
  Wear("Item-DipylonShield");
  Raise();
  // A shot without any damage entry stays without one; there is nothing to raise.
  const Ref<Projectile> empty = SentBack(Shot(nullptr, {}));
  ASSERT_TRUE(empty);
  EXPECT_TRUE(empty->Damage.empty());
  // It came with a speed of 4 towards negative Z and goes back the opposite way at 10.
  EXPECT_LT(Distance(empty->Velocity, Vec3{0, 0, 10}), 0.01f);

  // A total of 0 can't be scaled up in proportion, so the single entry receives the whole average.
  const Ref<Projectile> spent = SentBack(Shot(nullptr, {{DamageType::Pierce, 0}}));
  ASSERT_TRUE(spent);
  EXPECT_EQ(spent->Damage[0].Value, RoundToInt(Hero().Stats().CalculateAverageDamage(DamageType::Any)));
}

// The shove of the Laconian hoplon. The hero walks north behind it.
class ShieldShove : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    Wear("Item-LaconianHoplon");
    // Plenty of stamina, so that the cost of shoving doesn't bring the guard down.
    Hero().Stamina().SetMaxValue(1000);
    Hero().Stamina().Restore();
    Hold(Block);
  }
  static AI& Satyr(Vec3 place) { return Statue("Enemy-Satyr", place); }
  // Lets go of the stick at the end, so that he stands still for whatever is checked next.
  void Walk(Vec2 stick = {0, 1}, double seconds = 1) {
    Push(stick);
    Step(seconds);
    Push({});
  }
};

TEST_F(ShieldShove, MovesThreeRowsAndNoMore) {
  std::vector<Ref<AI>> rows;
  for (int row = 0; row < 4; ++row) rows.push_back(&Satyr({0, 0, 1.5f + float(row)}));
  AI& aside = Satyr({1.6f, 0, 1.5f});
  rows[3]->Tf().SetPosition({0, 0, 6});  // out of reach of the others
  Walk();
  // The rows began at 1.5, 2.5 and 3.5, so each must have moved by more than 1.
  for (int row = 0; row < 3; ++row) EXPECT_GT(rows[size_t(row)]->Tf().Position().Z, 2.5f + float(row)) << row;
  EXPECT_NEAR(rows[3]->Tf().Position().Z, 6, 0.1);
  EXPECT_NEAR(aside.Tf().Position().Z, 1.5f, 0.1);
}

TEST_F(ShieldShove, SomeDoNotGiveWay) {
  const struct {
    const char* Who;
    void (*Prepare)(AI&);
    bool GivesWay;
  } enemies[] = {{"a satyr", [](AI&) {}, true},
                 {"summoned", [](AI& enemy) { enemy.IsSummoned = true; }, false},
                 {"rooted", [](AI& enemy) { enemy.RootHold().Activate("test"); }, false},
                 {"a friend", [](AI& enemy) { enemy.SetFaction(Faction::Humans); }, false},
                 {"petrified", [](AI& enemy) { EnemyPetrification::TryPetrify(&enemy, "test", 10, nullptr); }, false}};
  for (const auto& [who, prepare, givesWay] : enemies) {
    SCOPED_TRACE(who);
    Hero().Tf().SetPosition({});
    AI& enemy = Satyr({0, 0, 1.2f});
    AI& behind = Satyr({0, 0, 2.1f});
    prepare(enemy);
    Walk({0, 1}, 0.6);
    // The one behind began at 2.1 and passes 2.5 only if the push goes through the one in front.
    // Whoever doesn't give way also shields those behind him.
    EXPECT_EQ(behind.Tf().Position().Z > 2.5f, givesWay);
    enemy.Object().Destroy();
    behind.Object().Destroy();
    Step();
  }
}

TEST_F(ShieldShove, CostsBreathOnlyWhileSomebodyIsPushed) {
  const Stamina& breath = Hero().Stamina();
  Walk();
  EXPECT_EQ(breath.Value(), breath.MaxValue());
  // Close enough to be pushed, but as long as the hero doesn't walk, it costs nothing.
  AI& enemy = Satyr(Position() + Vec3{0, 0, 0.9f});
  const Vec3 place = enemy.Tf().Position();
  Step(0.5);
  EXPECT_EQ(breath.Value(), breath.MaxValue()) << "he stands still";

  int spent = 0;
  // Adds up the costs themselves, because the stamina value could also change by recovering. Two
  // seconds of pushing cost about 6, or 3 a second.
  Hero().Stamina().DamageTaken.Add(&enemy, [&](const DamageTakenEventArgs& cost) { spent += int(cost.Damage); });
  Walk({0, 1}, 2);
  EXPECT_GT(Distance(enemy.Tf().Position(), place), 2);
  EXPECT_NEAR(spent, 6, 1);
}

TEST_F(ShieldShove, KnocksWhoeverReelsDownOnceAStun) {
  AI& enemy = Satyr({0, 0, 1});
  int falls = 0;
  CharacterBase::S_KnockedDown.Add(&enemy, [&](CharacterBase&, const DamageTakenEventArgs&) { ++falls; });
  enemy.BreakBlockAnimations();
  ASSERT_TRUE(enemy.IsBlockStunned());
  // Half a second of contact lasts many frames, but the stun allows just one fall, and the fall
  // does no damage.
  Walk({0, 1}, 0.5);
  EXPECT_EQ(falls, 1);
  EXPECT_EQ(Lost(enemy), 0);
}

TEST_F(ShieldShove, ScrapesForAsLongAsItGoesOn) {
  // An existing manager is used as it is, since a second one isn't needed.
  if (!SoundManager::Instance) Spawn("SoundManager", {});
  auto isHeard = [] {
    return std::ranges::any_of(SoundManager::Instance->FindAllBelow<SoundSource>(), [](auto source) {
      return source->IsPlaying() && source->Clip->AssetName() == "clip-othismos-scrape";
    });
  };
  Satyr({0, 0, 1.2f});
  Push({0, 1});
  Step(0.5);
  EXPECT_TRUE(isHeard());
  Push({});
  Step(0.4);
  EXPECT_FALSE(isHeard());
  Push({0, 1});
  Step(0.3);
  EXPECT_TRUE(isHeard());
  Hero().Equipment().LeftArm().Equip(nullptr);
  // Taking the shield off silences the scraping within two frames, sooner than the 0.4 seconds
  // granted after stopping.
  Step(2 * Frame);
  EXPECT_FALSE(isHeard());
}

TEST_F(ShieldShove, AsksForNoMemoryWhileItGoesOn) {
  for (const float row : {1.2f, 2.1f, 3.f}) Satyr({0, 0, row});
  Push({0, 1});
  // The first frames of the shove may still allocate, so counting begins after them.
  Step(0.3);
  int steadyFrames = 0;
  for (int frame = 0; frame < 40; ++frame) {
    const long before = Allocations();
    Step();
    if (Allocations() == before) ++steadyFrames;
  }
  // Half of the frames are enough, since the count covers the whole step and not the shove alone.
  // A shove that allocated in every frame would leave none.
  EXPECT_GE(steadyFrames, 20);
}
}  // namespace
