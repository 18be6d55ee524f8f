/*
 * Checks when a turret fires, how floors strengthen it, who answers for its fire and how long it
 * stays broken. Enter replaces the turret with a fresh copy 6 m from the hero, as a reloaded room
 * would, so whatever outlasts a copy must be kept by the run. Played.Enter begins a new run, which
 * forgets it.
 */
#include "game/combat/damage/damage_origin.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/traps/turret/dungeon_turret.hpp"
#include "game/player/movement/player_mover.hpp"
#include "tests/game/dungeons/placed_block.hpp"
#include "tests/game/dungeons/played_stage.hpp"

namespace {
struct Turrets : DungeonHeroTest {
  static constexpr Vec3 Near{0, 0, 6};
  PlayedStage Played;
  Ref<DungeonTurret> Turret;

  void SetUp() override {
    DungeonHeroTest::SetUp();
    Spawn("SoundManager");
    Played.Enter();
  }
  Health& Enter() {  // as when its room is loaded
    if (Turret) Turret->Object().DestroyNow();
    const auto setUp = [&](SceneObject& copy) { Initialize(copy, PlaceBlock()); };
    Turret = Clone(Load<Template>("Crypt-Turret")->Root(), Place::At(Near), setUp).Find<DungeonTurret>();
    Step();
    return *Turret->Find<Health>();
  }
};
}  // namespace

TEST_F(Turrets, FireInTheirRhythmWhileTheHeroIsNear) {
  Enter();
  // The times add up to 1.5, 1.7, 4.3 and 4.5 s, so the first volley falls between 1.5 and 1.7 s
  // and the second between 4.3 and 4.5 s.
  const std::pair<double, int> moments[] = {{1.5, 0}, {0.2, 1}, {2.6, 1}, {0.2, 2}};  // seconds later, volleys
  for (const auto& [later, volleys] : moments) {
    Step(later);
    EXPECT_EQ(Turret->Volleys(), volleys);
  }
  // 26 m from the turret, which puts it to sleep. It keeps its count of two volleys but not its
  // place in the rhythm: once he is back, the whole first delay runs again, with nothing after 1.5
  // s and the third volley by 1.8 s.
  Hero().Mover().Warp({0, 0, -20});
  Step(3);
  EXPECT_FALSE(Turret->IsAwake());
  EXPECT_EQ(Turret->Volleys(), 2);
  Hero().Mover().Warp({});
  Step(1.5);
  EXPECT_EQ(Turret->Volleys(), 2) << "it begins anew";
  Step(0.3);
  EXPECT_EQ(Turret->Volleys(), 3);
}

TEST_F(Turrets, HitHarderAndLastLongerDeepDown) {
  // Floor, damage, hit points. The numbers fit a gain of 15 % of the first floor's value per
  // floor: 45 * 1.9 = 85.5 gives 86 on floor 7. Halves go to the even number, as 90 * 2.05 = 184.5
  // gives 184, and floor 9 adds nothing to floor 8.
  const std::tuple<int, int, int> floors[] = {{1, 45, 90}, {2, 52, 104}, {7, 86, 171}, {8, 92, 184}, {9, 92, 184}};
  for (const auto& [floor, damage, hitPoints] : floors) {
    Played.Enter({.Key = {floor, 1}});
    EXPECT_EQ(Enter().Value(), hitPoints) << floor;
    // The dummy stands 3 m out in the direction of the first volley, so that a bolt is sure to
    // meet it.
    const Vec3 aim = Quat::Euler(0, float(Turret->Plan().VolleyYaw(0)), 0) * Vec3::Forward;
    Health& victim = Dummy(Near + aim * 3);
    const int before = victim.Value();
    // The steps end at the first loss of health, so the difference below is one hit and not the
    // sum of several.
    EXPECT_TRUE(StepUntil([&] { return victim.Value() < before; }, 3)) << floor;
    EXPECT_EQ(before - victim.Value(), damage) << floor;
    victim.Object().DestroyNow();
  }
}

TEST_F(Turrets, AnswerForWhatTheirBoltsSetOnFire) {
  Enter();
  ASSERT_TRUE(StepUntil([] { return !Projectile::Flying().empty(); }));
  const IDamager& bolt = *Projectile::Flying().front();
  // Fire burns on after the bolt that lit it, so the damage carries the bolt as its cause. By that
  // the kill can still be put down to a trap.
  const auto burn = Dummy({0, 0, -9}).TakeDamage(1, bolt, {DamageType::Burn, DamageOrigin::CauseOf(&bolt)});
  EXPECT_TRUE(DungeonKillAttribution::IsTrapHit(*burn));
}

TEST_F(Turrets, StayBrokenUntilTheRunEnds) {
  struct Sink : IDungeonRunEventSink {
    void OnDestructibleBroken(const DestructibleBroken& e) override {
      Mechanisms += e.Kind == DestructibleKind::Mechanism;
    }
    int Mechanisms = 0;
  };
  const auto heard = std::make_shared<Sink>();
  DungeonRunEvents::Bus().Subscribe(heard);

  Health& health = Enter();
  SceneObject& enemy = Spawn("Enemy-Satyr", {20, 0, 20});
  // 500 is far more than the 90 hit points of the first floor, so only the source decides whether
  // the turret breaks.
  health.TakeDamage(500, DamageSource(&enemy, &enemy), {DamageType::Slash});
  EXPECT_FALSE(Turret->IsDestroyed()) << "only the hero breaks it";
  health.TakeDamage(500, DamageSource(&Hero().Object(), &Hero().Object()), {DamageType::Slash});
  EXPECT_TRUE(Turret->IsDestroyed());
  // The new copy must come up broken: in 3 s a whole one would have fired once. Nor may it report
  // its breaking again, so the sink still counts one.
  Enter();
  Step(3);
  EXPECT_TRUE(Turret->IsDestroyed());
  EXPECT_EQ(Turret->Volleys(), 0);
  EXPECT_EQ(heard->Mechanisms, 1);
  Played.Enter();
  Enter();
  EXPECT_FALSE(Turret->IsDestroyed());
}
