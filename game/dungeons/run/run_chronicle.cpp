// Turns events of the game during a run into the run's own events.
#include "engine/core/start_up.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_objectives.hpp"
#include "game/dungeons/rooms/dungeon_ambush.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/run/dungeon_run_runner.hpp"
#include "game/dungeons/run/enemies/dungeon_enemy_guard.hpp"
#include "game/dungeons/run/enemies/dungeon_water_rules.hpp"
#include "game/dungeons/run/evidence/dungeon_kill_attribution.hpp"
#include "game/dungeons/run/run_state.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr bool AlsoInactive = true;

// The run itself

void OnRunStarted(DungeonLevelStageSettings& stage) {
  // Begin comes first, as it forgets the previous run. Capture follows, because the event's stage
  // key and the search for the hero's block below read the layout.
  RunState& run = RunState::Now();
  run.Begin();
  DungeonEnemyGuard::Clear();
  run.Layout.Capture(&stage);
  DungeonRunRunner::Ensure();
  // The objectives begin before RunStarted is raised, and OnRunEnds ends them only after RunEnded,
  // so both events fall within their run.
  if (DungeonServices::Objectives) Guarded([&] { DungeonServices::Objectives->BeginRun(&stage); });

  const Ref<Player> hero = Facade::Player;
  run.Bus.Raise(RunStarted{.Stage = run.Layout.Key,
                           .Time = DungeonHooks::RunStartTime,
                           .PlayerMaxHp = hero ? float(hero->Health()->MaxValue()) : 0});
  // The hero may already stand in a block when the run starts. It is reported after RunStarted, so
  // that listeners hear of the run before its first block.
  if (const auto block = hero ? run.Layout.FindBlockAt(hero->Tf().Position()) : nullptr)
    DungeonRunEvents::BlockEntered(*block);
}

void OnClearReached(Ref<DungeonLevelStageSettings>) {
  DungeonRunEvents::Bus().Raise(ClearReached{.Time = Time::Now(), .ElapsedSeconds = DungeonHooks::RunElapsedSeconds()});
}

void OnRunEnds(Ref<DungeonLevelStageSettings>, RunEndReason reason) {
  // Raised before End, while listeners can still read the state of the run.
  DungeonRunEvents::Bus().Raise(
      RunEnded{.Time = Time::Now(), .ElapsedSeconds = DungeonHooks::RunElapsedSeconds(), .Reason = reason});
  if (DungeonServices::Objectives) Guarded([] { DungeonServices::Objectives->EndRun(); });
  RunState::Now().End();
  DungeonEnemyGuard::Clear();
}

// Enemies

EnemyOrigin OriginOf(const AsyncObjectSpawner& spawner) {
  // The chest is looked for first, so a spawner below both kinds of parent counts as a chest's
  // guard.
  if (spawner.FindAbove<DungeonChestSpawner>(AlsoInactive)) return EnemyOrigin::ChestGuard;
  return spawner.FindAbove<DungeonAmbush>(AlsoInactive) ? EnemyOrigin::Ambush : EnemyOrigin::Other;
}

void OnEnemySpawned(AsyncObjectSpawner& spawner, SceneObject& enemy) {
  // An enemy without Health on its own object is treated as alive.
  if (const auto health = enemy.Find<Health>(); health && !health->IsAlive()) {
    // The enemy was killed in the frames that it took to spawn. Held slots are left out, since their enemies may rise
    // again.
    if (spawner.UseCache && !DungeonRunEvents::HeldSlots().contains(spawner.Guid))
      DungeonRunEvents::SlotResolved(spawner.Guid, SlotResolveReason::Killed);
    return;
  }
  (*RunState::Now().Slots)[&enemy] = {spawner.Guid, OriginOf(spawner)};
  DungeonWaterRules::ApplyAreaMask(enemy);  // CheckSpawn looks for ground where the enemy may walk
  if (const auto ai = enemy.Find<AI>()) DungeonEnemyGuard::CheckSpawn(*ai);
}

void OnEnemySpawnFailed(AsyncObjectSpawner& spawner) {
  DungeonRunEvents::SlotResolved(spawner.Guid, SlotResolveReason::SpawnFailed);
}

void OnEnemyKilled(AI& enemy, const DamageTakenEventArgs& death, int statusMask) {
  // Has to run before ForgetHitsOf below, since ClassifyKiller may need the recent hits of this
  // enemy.
  const auto [killer, byEndChallenge] = DungeonKillAttribution::ClassifyKiller(death);
  auto& slots = *RunState::Now().Slots;
  const auto spawned = slots.find(&enemy.Object());
  // A copy, so that it doesn't depend on the entry once ForgetEnemy has been called. An enemy that
  // isn't in Slots gets a default slot with the origin Other, and its death is still reported.
  const SpawnedSlot slot = spawned == slots.end() ? SpawnedSlot() : spawned->second;
  DungeonRunEvents::ForgetEnemy(&enemy.Object());
  DungeonRunEvents::ForgetHitsOf(enemy.Health());

  const Vec3 place = enemy.Tf().Position();
  DungeonRunEvents::Bus().Raise(EnemyKilled{.Time = Time::Now(),
                                            .SlotGuid = slot.Slot,
                                            .BlockGuid = DungeonRunEvents::BlockAt(place),
                                            .Killer = killer,
                                            .Element = DungeonKillAttribution::ElementOf(death),
                                            .StatusElementsMask = statusMask,
                                            .ByEndChallenge = byEndChallenge,
                                            .X = place.X,
                                            .Y = place.Y,
                                            .Z = place.Z,
                                            .Origin = slot.Origin});
}

// Hits

void TellOfPlayerDamage(const DamageTakenEventArgs& hit) {
  const PlayerDamageSource source = DungeonKillAttribution::ResolvePlayerDamage(hit);
  const Tags& tags = hit.CustomData();
  const auto* tick = tags.Get<TickDamageType>();
  // The health that remains after the hit: at 0 the event says that the hero died, at 1 it
  // doesn't. The loss is kept from going below zero, so a damage of -5 is reported as 0.
  const int left = hit.Sender->Value();
  DungeonRunEvents::Bus().Raise(
      PlayerDamaged{.Time = Time::Now(),
                    .HpLost = std::max(hit.Damage, 0.f),
                    .HpAfter = float(left),
                    .MaxHp = float(hit.Sender->MaxValue()),
                    .Source = source.Class,
                    .IsDot = tick && *tick == TickDamageType::Dot,
                    .WasBlocked = tags.Has<AttackBlockedEventTag>() || tags.Has<ProjectileBlockedEventTag>(),
                    .ByEndChallenge = source.ByEndChallenge,
                    .Died = left < 1});
}

void OnAnyDamageTaken(const DamageTakenEventArgs& hit) {
  if (!DungeonHooks::IsRunActive() || !Facade::Player || !hit.Sender) return;
  // Hits on the hero become events at once, while his hits on others are only noted as evidence
  // for ClassifyKiller. A fatal blow isn't noted: it is classified by itself, and an entry made
  // after OnEnemyKilled has forgotten the target would linger.
  if (hit.Sender == Facade::Player->Health())
    TellOfPlayerDamage(hit);
  else if (hit.Sender->IsAlive() && DungeonKillAttribution::IsPlayerHit(hit))
    DungeonRunEvents::NotePlayerHit(*hit.Sender);
}

// Chests

ChestKind KindOf(const DungeonLootChest& chest) {
  // The order matters: a trap makes the chest a coffin even below a spawner, and a chest without a
  // spawner above it is Placed even if it stands in a vault.
  if (chest.FindBelow<DungeonLootChestTrap>(AlsoInactive)) return ChestKind::Coffin;
  if (!chest.FindAbove<DungeonChestSpawner>(AlsoInactive)) return ChestKind::Placed;
  const DungeonRunLayout& layout = DungeonRunEvents::Layout();
  const auto block = layout.FindBlockAt(chest.Tf().Position());
  // A chest that stands in no known block counts as Guarded.
  return block && layout.RoleOf(block) == BlockRole::Vault ? ChestKind::Vault : ChestKind::Guarded;
}

void OnChestOpened(DungeonLootChest& chest, Guid chestGuid) {
  // A chest that is opened while no run is active isn't reported.
  if (!DungeonHooks::IsRunActive()) return;
  DungeonRunEvents::Bus().Raise(ChestOpened{.Time = Time::Now(),
                                            .ChestGuid = chestGuid,
                                            .BlockGuid = DungeonRunEvents::BlockAt(chest.Tf().Position()),
                                            .Kind = KindOf(chest)});
}

void ListenToGame() {
  // All of these are added before the first scene, because the first rooms spawn enemies before
  // RunStarted, and OnEnemySpawned has to enter those in Slots too.
  DungeonHooks::RunStarted.Add(&OnRunStarted);
  DungeonHooks::ClearReached.Add(&OnClearReached);
  DungeonHooks::RunEnds.Add(&OnRunEnds);
  DungeonHooks::EnemySpawned.Add(&OnEnemySpawned);
  DungeonHooks::EnemySpawnFailed.Add(&OnEnemySpawnFailed);
  DungeonHooks::EnemyKilled.Add(&OnEnemyKilled);
  DungeonHooks::ChestOpened.Add(&OnChestOpened);
  DungeonBlock::HeroEntered.Add(&DungeonRunEvents::BlockEntered);
  Health::S_DamageTaken.Add(&OnAnyDamageTaken);
}
START_UP(BeforeFirstScene, &ListenToGame);
}  // namespace
