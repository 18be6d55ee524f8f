// Whole frames without a window: a crowd that fights the hero, and a world full of enemies that are parked.
#include <benchmark/benchmark.h>

#include "benches/game/field.hpp"
#include "engine/camera/camera.hpp"
#include "engine/camera/camera_brain.hpp"
#include "engine/camera/screen.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/physics/simple_colliders.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "engine/scene/scene.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/enemies/bosses/hydra/hydra_ai.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/footprints/creature_foot_prints.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/stealth/player_crouch.hpp"
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/marks/enemy_marks.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_damage_bonus.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/statuses/enemy_blindness.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/world/birds/ambient_bird_controller.hpp"

namespace {
constexpr std::string_view Kinds[]{"Enemy-Hound", "Enemy-Boar",   "Enemy-Zombie",
                                   "Enemy-Satyr", "Enemy-Archer", "Enemy-SatyrArcher"};

constexpr std::string_view Monsters[]{"Enemy-Spider",   "Enemy-DemonDog",  "Enemy-Bat",      "Enemy-Cobra",
                                      "Enemy-Harpy",    "Enemy-Wasp",      "Enemy-Scorpion", "Enemy-Turtle",
                                      "Enemy-Mushroom", "Enemy-HalfSlider"};
constexpr std::string_view Warbands[]{
    "Enemy-Skeleton",      "Enemy-SkeletonArcher", "Enemy-Soldier", "Enemy-SoldierArcher", "Enemy-Fishman",
    "Enemy-FishmanArcher", "Enemy-Wraith",         "Enemy-Weeper",  "Enemy-MarbleStatue",  "Enemy-Limos"};
using KindList = std::span<const std::string_view>;

void EnemiesInAFight(benchmark::State& state, KindList kinds) {
  Field field;
  Field::Surround(kinds, int(state.range()));
  Field::Run(2);
  MeasureFrames(state);
}

// The hydra's five necks reach for the hero and strike.
void HydraInAFight(benchmark::State& state) {
  Field field;
  SceneObject& hydra = Field::Spawn("Enemy-Hydra", {0, 0, 11});
  hydra.Tf().SetRotation(Quat::Euler(0, 180, 0));
  Field::Run(0.1);
  hydra.Find<HydraAi>()->Arrive();
  Field::Run(8);
  MeasureFrames(state);
}

// The bird is more than half dead, so now and then it takes to the air and bombards the hero.
void OrniskraBombarding(benchmark::State& state) {
  Field field;
  SceneObject& bird = Field::Spawn("Enemy-Orniskra", {0, 0, 12});
  bird.Find<TargetFinder>()->ForceTarget(&Facade::Player->Object());
  bird.Find<Health>()->SetValue(300);
  Field::Run(2);
  MeasureFrames(state);
}

// Satyrs chase the hero over sand. What their prints cost is the difference to the run in which they leave none.
void CreaturesLeavingPrints(benchmark::State& state, FootprintsLevel level) {
  Field field;
  FootPrintsSettings& settings = *FootPrintsSettings::Load();
  auto& underfoot = settings.Surfaces[size_t(settings.SurfaceIndex(FootPrintsSettings::FallbackSurface))];
  underfoot = settings.Surfaces[size_t(settings.SurfaceIndex("sand"))];
  underfoot.Name = FootPrintsSettings::FallbackSurface;
  underfoot.Lifetime = 2;  // so that the buffer is never full: it would take no new prints
  Facade::Storage->SharedStorage->Settings.Footprints = level;
  constexpr std::string_view Satyr[]{"Enemy-Satyr"};
  Field::Surround(Satyr, int(state.range()));
  Field::Run(2);
  MeasureFrames(state);
  state.counters["prints"] = CreatureFootPrints::Instance()->Count().Printed;
}

// Each enemy is under one of the statuses that show on the skin, for the whole run.
void EnemiesUnderStatuses(benchmark::State& state) {
  Field field;
  for (int i = 0; i < state.range(); ++i) {
    const Vec3 place = Quat::Euler(0, float(i * 137), 0) * Vec3{0, 0, 3 + float(i) / 10};
    AI& enemy = *Field::Spawn(Kinds[size_t(i) % std::size(Kinds)], place).Find<AI>();
    enemy.TargetFinder()->ForceTarget(&Facade::Player->Object());
    enemy.Health()->SetImmortal(true);
    enemy.AllDots()[size_t(i % 7)]->TryStart(100, 1, 1000);
  }
  Field::Run(2);
  MeasureFrames(state);
}

// Each enemy carries a mark, and is blind and turned away, and ten rings on the ground run out: what that costs is the
// difference to EnemiesInAFight.
void EnemiesUnderPowers(benchmark::State& state) {
  Field field;
  EnemyMarks marks(*Facade::Player, "bench", Assets::Load<Template>("EnemyMark").WaitNow(), EnemyMark::DefaultColor);
  marks.ViewRange = 50;
  for (const Ref<AI> enemy : Field::Surround(Kinds, int(state.range()))) {
    EnemyBlindness::Blind(enemy, "bench", 1000, {Assets::Load<Template>("vfx-enemy-blind").WaitNow(), 0.1f});
    EnemyFacingLock::Lock(enemy, "bench", EnemyFacingLock::AwayFrom(*enemy, {}));
  }
  std::vector<Ref<GroundRing>> rings;
  for (int i = 0; i < 10; ++i) {
    rings.push_back(&GroundRing::Create("ring", Assets::Load<Material>("power-ring").WaitNow(), Color::White, 0.1f));
    rings.back()->Plant(Quat::Euler(0, float(i * 36), 0) * Vec3{0, 0, 6}, 4, Layers::Mask({"Default"}));
  }
  Field::Run(2);
  FrameTimes frames;
  for (auto _ : state) {
    marks.Refresh([](AI&) { return true; });
    for (const auto ring : rings) {
      ring->ShowFill(1 - float(frames.Count() % 300) / 300);
      ring->Tint(Color::White);
    }
    frames.Step();
  }
  frames.Report(state);
}

struct Bane : PairWeaponDamageBonus {
  Bane() { _mark = MechanicMark::Pip; }
  float DamageScale() const override { return 1.1f; }
  bool OwnWeaponOnly() const override { return false; }
  bool Applies(PairWeaponTracker&, AI& enemy) const override { return EnemyClass::IsBeast(&enemy); }
  std::vector<Name> LocalizationKeys() const override { return {}; }
};

// The argument is the number of the hero's powers, all of which look at his target in every frame.
void HeroWithPowers(benchmark::State& state) {
  Field field;
  std::vector<Ptr<Bane>> powers;
  for (int i = 0; i < state.range(); ++i) {
    powers.push_back(Assets::Create<Bane>("bane-" + std::to_string(i)));
    Facade::Player->UniqueMechanics().Register(*powers.back());
  }
  for (int i = 0; i < 30; ++i) {
    const Vec3 place = Quat::Euler(0, float(i * 12), 0) * Vec3{0, 0, 12};
    Field::Spawn(Kinds[size_t(i) % std::size(Kinds)], place).Find<TargetFinder>()->SetRange(0);
  }
  Field::Run(2);
  MeasureFrames(state);
}

// Fifty enemies who haven't noticed the hero, and thirty arrows that could hurt him. What the Rogue's nodes cost is the
// difference to the hero who has learned none, for whom no enemy bleeds.
void EnemiesAroundARogue(benchmark::State& state, bool isRogue) {
  constexpr int Enemies = 50, Wounded = 20, Arrows = 30;
  Field field;
  for (const auto& node : Assets::LoadAll<MasterySkillData>("masteries").Result())
    if (isRogue && node->Tree() == MasteryTree::Rogue) node->StoreMasterySkill().Level = node->MaxLevel();
  TargetFinder::Ignores.Set("bench", [](TargetFinder&, SceneObject&) { return true; });
  std::vector<Ref<AI>> enemies;
  for (int i = 0; i < Enemies; ++i) {
    const Vec3 place = Quat::Euler(0, float(i * 137), 0) * Vec3{0, 0, 5 + float(i) / 6};
    enemies.push_back(Field::Spawn("Enemy-Satyr", place).Find<AI>());
    enemies.back()->Health()->SetImmortal(true);
  }
  for (int i = 0; i < Arrows; ++i) {
    Projectile& arrow = *Field::Spawn("Projectile-Arrow", {float(i), 3, 0}).Find<Projectile>();
    arrow.GravityScale = 0;
    arrow.Layers = Layers::Mask({"player", "player-controller"});
    arrow.Shoot({0, 0, 20});
  }
  Field::Run(2);

  PlayerBleed& bleed = *Facade::Player->Find<PlayerBleed>();
  const PlayerPerfectDodge& dodge = *Facade::Player->Find<PlayerPerfectDodge>();
  FrameTimes frames;
  for (auto _ : state) {
    if (isRogue && frames.Count() % 60 == 0)
      for (int i = 0; i < Wounded; ++i) bleed.Splash(*enemies[size_t(i)], 40, Facade::Player, 3);
    for (const auto arrow : Projectile::Flying())
      if (arrow->Tf().Position().Z > 20) arrow->Tf().SetPosition(arrow->Tf().Position() - Vec3::Forward * 40);
    frames.Step();
    benchmark::DoNotOptimize(dodge.TryFindStrike());
  }
  frames.Report(state);
  state.counters["crouching"] = Facade::Player->Find<PlayerCrouch>()->IsCrouching();
}

void BirdsAroundTheHero(benchmark::State& state) {
  Field field;
  for (int i = 0; i < 8; ++i) Field::Spawn("BirdGround", Quat::Euler(0, float(i * 45), 0) * Vec3{0, 0, 13});
  for (int i = 0; i < state.range(); i += 6) Field::Spawn("BirdFlock", {});
  Field::Run(1);
  for (const auto flock : AmbientBirdController::Instances()) flock->SpawnAmount(5);
  Field::Run(2);
  MeasureFrames(state);
}

// What sleeping enemies cost is the difference to the run with none.
void EnemiesAsleep(benchmark::State& state, KindList kinds) {
  Field field;
  for (int i = 0; i < state.range(); ++i) {
    Field::Spawn(kinds[size_t(i) % kinds.size()], {float(i % 50 * 4 - 100), 0, float(-40 - i / 50 * 6)});
    if (i % 8 == 0) FrameLoop::Step();  // over several frames, as by spawners, so that not all timers fire at once
  }
  Field::Run(2);
  MeasureFrames(state);
}
}  // namespace

BENCHMARK_CAPTURE(EnemiesInAFight, first, Kinds)->Arg(30)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesInAFight, monsters, Monsters)->Arg(30)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesInAFight, warbands, Warbands)->Arg(30)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(HydraInAFight)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(OrniskraBombarding)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(EnemiesUnderStatuses)->Arg(50)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(EnemiesUnderPowers)->Arg(30)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK(HeroWithPowers)->Arg(0)->Arg(40)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesAroundARogue, untaught, false)->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesAroundARogue, rogue, true)->Iterations(1800)->Unit(benchmark::kMillisecond);
BENCHMARK(BirdsAroundTheHero)->Arg(30)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesAsleep, first, Kinds)->Arg(0)->Arg(500)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesAsleep, monsters, Monsters)->Arg(500)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(EnemiesAsleep, warbands, Warbands)->Arg(500)->Iterations(3600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CreaturesLeavingPrints, none, FootprintsLevel::HeroOnly)
    ->Arg(30)
    ->Iterations(1800)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(CreaturesLeavingPrints, all, FootprintsLevel::All)
    ->Arg(30)
    ->Iterations(1800)
    ->Unit(benchmark::kMillisecond);
