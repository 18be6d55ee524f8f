/*
 * Rolls the modifiers of a floor for the current cycle and applies those of the played stage.
 * ForFloor picks them from a seed and the cached week plan; BeginStageAsync passes them to Play,
 * which condenses them into _effects. StrengthenHero and StrengthenEnemy then attach scalers and
 * damage rules to the hero and the enemies, and those rules read _effects at each hit. Clear
 * empties the effects and undoes what was attached to the hero.
 */
#include "game/dungeons/modifiers/dungeon_run_modifiers.hpp"

#include "engine/core/enum_names.hpp"
#include "engine/core/start_up.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/core/nearly_equal.hpp"
#include "game/dungeons/hooks/dungeon_elements.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/logic/dungeon_seeds.hpp"
#include "game/dungeons/meta/dungeon_plans.hpp"
#include "game/dungeons/modifiers/dungeon_floor_modifier_pool.hpp"
#include "game/dungeons/run/enemies/dungeon_enemy_scaling.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr auto Rule = DamageValidationId::DungeonModifiers;
std::unique_ptr<DungeonRunModifiers> theModifiers;

// Works on ModifiedDamage, so changes made to the hit before are kept. With factor 1.2 a hit of 11
// becomes 13.2, rounded to 13; a factor of about 1 leaves the number untouched.
void Scale(DamageValidationEventArgs& hit, float factor) {
  if (!NearlyEqual(factor, 1)) hit.ModifiedDamage = RoundToInt(factor * float(hit.ModifiedDamage));
}
}  // namespace

START_UP(ResetStatics, [] { theModifiers.reset(); });
START_UP(Services, &DungeonRunModifiers::Boot);

void DungeonRunModifiers::Boot() {
  // theModifiers owns the object; Instance, the service entry and the three hooks just point to
  // it.
  theModifiers = std::make_unique<DungeonRunModifiers>();
  Instance = theModifiers.get();
  DungeonServices::Modifiers = theModifiers.get();
  DungeonHooks::RunBegins.Add(theModifiers.get(), &DungeonRunModifiers::OnRunStarted);
  DungeonHooks::RunEnded.Add(theModifiers.get(), &DungeonRunModifiers::OnRunEnded);
  DungeonHooks::EnemySpawned.Add(theModifiers.get(), &DungeonRunModifiers::OnEnemySpawned);
}

// Which modifiers a floor has

Task<> DungeonRunModifiers::PrepareAsync(Ref<DungeonSettings> dungeon) {
  // ForFloor needs the plan for its count of traps. A dungeon without a pool has nothing to roll,
  // so no plan is requested for it.
  if (dungeon && dungeon->Modifiers)
    co_await DungeonServices::Plans->GetDayPlanAsync(dungeon, DungeonPlans::CurrentDate());
}

const std::vector<PickedModifier>& DungeonRunModifiers::ForFloor(Ref<DungeonSettings> dungeon, int floor) {
  static const std::vector<PickedModifier> none;
  if (!dungeon) return none;
  const DungeonDate date = DungeonPlans::CurrentDate();
  const std::string guid = dungeon->Guid.ToString();
  // The date is part of the key, so a new cycle rolls anew while the game is running.
  const std::string key = fmt::format("{}/{}/{}", guid, date.Key(), floor);
  if (const auto* known = _rolls.Find(key)) return *known;

  // Without the plan the number of traps is unknown, and a guess would stay cached until the game restarts.
  const Ptr<DungeonFloorModifierPool>& pool = dungeon->Modifiers;
  const auto week = pool ? DungeonServices::Plans->TryGetCached(dungeon, date) : nullptr;
  if (!week) {
    // Nobody waits for this load. The caller gets an empty list now, which isn't cached, and a
    // later call can roll once the plan is there.
    PrepareAsync(dungeon).Detach();
    return none;
  }
  // The seed depends on dungeon, cycle and floor alone, so with the same pool and plan a floor
  // gets the same modifiers after a restart.
  const uint64_t seed = DungeonSeeds::Floor(DungeonSeeds::Root(guid, date), floor);
  return _rolls[key] = ModifierPicker::PickFloor(floor, seed, TrapDevicesOnFloor(*week, floor), pool->ToPool());
}

int DungeonRunModifiers::TrapDevicesOnFloor(const DayPlan& week, int floor) {
  // A floor that the plan doesn't have counts as one without traps.
  const FloorPlan* plan = week.GetFloor(floor);
  int count = 0;
  if (plan)
    for (const StagePlan& stage : plan->Stages) count += stage.Facts().TrapDevicesNearEnemies;
  return count;
}

std::string DungeonRunModifiers::Describe(std::span<const PickedModifier> picks) {
  // Two picks read like "first 10, second 5", with the element's name after the value where there
  // is one.
  std::string text;
  for (const PickedModifier& pick : picks) {
    text += fmt::format("{}{} {}", text.empty() ? "" : ", ", pick.Id, pick.Value);
    if (pick.Element != DungeonElement::None) text += fmt::format(" {}", EnumName(pick.Element));
  }
  return text.empty() ? "none" : text;
}

// Applying the modifiers

Task<> DungeonRunModifiers::BeginStageAsync(Ref<DungeonLevelStageSettings> stage) {
  // Comes before the wait, so the last stage's effects don't linger while the plan loads, and a
  // missing or endless stage is left without modifiers.
  Clear();
  if (!stage || stage->IsEndless()) co_return;
  const Ref<DungeonSettings> dungeon = stage->Level->Dungeon;
  co_await PrepareAsync(dungeon);
  // If there is still no plan, ForFloor returns an empty list and the stage is played without
  // modifiers.
  Play(ForFloor(dungeon, stage->Level->Level), dungeon->Modifiers.Get());
}

// Takes the list by value, so moving it into _active leaves the cached roll in _rolls intact.
// Nothing is attached to the hero or the enemies here.
void DungeonRunModifiers::Play(std::vector<PickedModifier> modifiers, const DungeonFloorModifierPool* pool) {
  _active = std::move(modifiers);
  _effects = FloorEffects::Of(_active, pool);
  _effects.ShowInStats();
}

void DungeonRunModifiers::Clear() {
  Play({}, nullptr);
  // The subscription ends before the hero is forgotten, because CurseBlow uses _appliedPlayer
  // without a check.
  _blows = nullptr;
  // Undoes the changes on the hero who received them, who need not be Facade::Player any more. A
  // second Clear finds null and stops here.
  const Ref<Player> hero = std::exchange(_appliedPlayer, nullptr);
  if (!hero) return;
  hero->Stats().SetRunModifications();
  hero->Mover().MaxSpeedScaler.Remove(ScalerKey);
  hero->Health()->DamageValidation.Remove(Rule);
}

void DungeonRunModifiers::Try(std::string_view id) {
  const Ref<DungeonLevelStageSettings> stage = DungeonHooks::CurrentStage;
  const auto pool = stage ? stage->Level->Dungeon->Modifiers : nullptr;
  const auto* definition = pool ? pool->Find(id) : nullptr;
  // Thrown before Clear, so a mistyped id leaves the present modifiers in place.
  if (!definition) throw std::invalid_argument(fmt::format("no modifier '{}' in this dungeon", id));

  const ModifierSpec& spec = definition->Spec;
  const int floor = stage->Level->Level;
  Clear();
  // Values are worked out for the current floor as given by ValueFor, but the element isn't
  // rolled: the first one listed is taken.
  Play({{spec.Id, spec.Effect, spec.Polarity, ModifierPicker::ValueFor(spec.Value, floor),
         ModifierPicker::ValueFor(spec.SecondValue, floor),
         spec.Elements.empty() ? DungeonElement::None : spec.Elements.front()}},
       pool.Get());
  // The stage is already being played, so the hero and the enemies present are changed at once
  // instead of through the hooks.
  StrengthenHero();
  for (const auto& enemy : AI::Instances())
    if (enemy->Faction() != Faction::Humans) StrengthenEnemy(*enemy, false);
}

void DungeonRunModifiers::StrengthenHero() {
  const Ref<Player> hero = Facade::Player;
  // Without modifiers nothing is attached and _appliedPlayer stays null, so Clear has nothing to
  // undo.
  if (!hero || _active.empty()) return;
  _appliedPlayer = hero;
  hero->Stats().SetRunModifications(_effects.HeroStats);
  Health& health = *hero->Health();
  // Filled after the stats were set, since they may have changed the maximum.
  health.SetValue(health.MaxValue());
  if (!NearlyEqual(_effects.HeroSpeed, 1)) hero->Mover().MaxSpeedScaler.Set(ScalerKey, _effects.HeroSpeed);
  health.DamageValidation.Set(Rule, this, &DungeonRunModifiers::ValidatePlayerDamage);
  _blows = health.DamageTaken.Subscribe(this, &DungeonRunModifiers::CurseBlow);
}

void DungeonRunModifiers::OnEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& enemy) {
  const auto ai = enemy.Find<AI>();
  if (ai && !_active.empty()) StrengthenEnemy(*ai, DungeonEnemyScaling::HasFixedHealth(&spawner));
}

void DungeonRunModifiers::StrengthenEnemy(AI& enemy, bool keepsHealth) {
  // Set before the check for health, so an enemy without any still gets its gold scaled.
  if (!NearlyEqual(_effects.EnemyGold, 1)) enemy.GoldScale.Set(ScalerKey, _effects.EnemyGold);
  if (!enemy.Health()) return;
  Health& health = *enemy.Health();
  // The current health is raised along with the maximum: with a factor of 1.5 an enemy of 200
  // starts at 300 of 300, not at 200 of 300. Enemies whose spawner fixes their health skip this
  // but still get the damage rule.
  if (!NearlyEqual(_effects.EnemyHealth, 1) && !keepsHealth) {
    health.MaxValueScaler.Set(ScalerKey, _effects.EnemyHealth);
    health.SetValue(health.MaxValue());
  }
  health.DamageValidation.Set(Rule, this, &DungeonRunModifiers::ValidateEnemyDamage);
}

// An enemy's hit and a trap's are scaled in separate branches, so a hit owned by an enemy never
// gets the trap factor. Below half health the enemy's two factors multiply: 1.2 and 1.5 turn a hit
// of 10 into 18.
void DungeonRunModifiers::ValidatePlayerDamage(DamageValidationEventArgs& hit) const {
  const auto enemy = hit.Owner ? hit.Owner->Find<AI>() : nullptr;
  if (enemy) {
    const bool isWounded = enemy->Health() && enemy->Health()->NormalizedValue() < 0.5f;
    Scale(hit, _effects.EnemyDamage * (isWounded ? _effects.WoundedEnemyDamage : 1));
  } else if (!NearlyEqual(_effects.TrapDamageToHero, 1) && DungeonKillAttribution::IsTrapHit(hit)) {
    Scale(hit, _effects.TrapDamageToHero);
  }
}

void DungeonRunModifiers::ValidateEnemyDamage(DamageValidationEventArgs& hit) const {
  // Clear doesn't take this rule off enemies that are still alive, so it must do nothing once no
  // modifier is active.
  if (_active.empty()) return;
  // The factors are multiplied first and rounded once. Two of 1.1 make 4 into 4.84, thus 5;
  // rounding after each would leave it at 4.
  float factor = 1;
  if (const auto* type = hit.CustomData.Get<DamageType>())
    factor *= _effects.DamageTakenByElement.at(size_t(DungeonElements::Of(*type)));
  if (hit.Owner && hit.Owner->Find<Player>()) factor *= _effects.HeroDamage;
  // The comparison comes first, so the trap test is skipped when its result wouldn't matter.
  if (!NearlyEqual(_effects.TrapDamageToEnemies, 1) && DungeonKillAttribution::IsTrapHit(hit))
    factor *= _effects.TrapDamageToEnemies;
  Scale(hit, factor);
}

void DungeonRunModifiers::CurseBlow(const DamageTakenEventArgs& hit) const {
  constexpr float PoisonSeconds = 6;
  const Tags& tags = hit.CustomData();
  const bool isBlocked = tags.Has<AttackBlockedEventTag>() || tags.Has<ProjectileBlockedEventTag>();
  // Ticks of damage over time are left out; otherwise the poison's own ticks could drain mana and
  // start the poison again. Blocked hits, hits without damage and those not owned by an enemy
  // don't curse either.
  if (hit.Damage <= 0 || isBlocked || tags.Has<TickDamageType>() || !hit.Owner || !hit.Owner->Find<AI>()) return;

  // The loss is a share of the damage dealt: with 0.1 a hit of 30 costs 3 mana, while one of 4
  // rounds to 0 and costs nothing.
  if (const int mana = RoundToInt(_effects.ManaLoss * hit.Damage); mana > 0)
    _appliedPlayer->ManaPool().TakeDamage(mana);
  if (_effects.Poison <= 0) return;
  if (const auto body = _appliedPlayer->Find<IDotCompatibleProvider<IPoisonable>>()) {
    ADot& poison = body->Implementation();
    // Set before the start, so the poison already carries the damager and owner of this blow when
    // it begins.
    poison.SetDamager(Make<DamagerWrapper>(hit.Damager, hit.Owner).Get());
    poison.TryStart(_effects.Poison, _effects.PoisonPerSecond, PoisonSeconds);
  }
}
