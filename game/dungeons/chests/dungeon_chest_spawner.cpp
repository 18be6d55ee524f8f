#include "game/dungeons/chests/dungeon_chest_spawner.hpp"

#include "engine/core/start_up.hpp"
#include "engine/navigation/nav.hpp"
#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/dungeon_nav_areas.hpp"
#include "game/dungeons/keys/dungeon_fragments.hpp"
#include "game/dungeons/keys/dungeon_keys.hpp"
#include "game/dungeons/run/dungeon_end_trial.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(DungeonChestSpawner);
START_UP(ResetStatics, [] { GuardedChests::DebugForce = std::nullopt; });

// The stage's plan may also put a key or a fragment (DungeonFragments) on the spot, whether there is a chest or not.
void DungeonChestSpawner::Initialize(const PlacedDungeonBlock& placed) {
  const std::string key = _guid.ToString();
  DungeonKeys::SpawnAt(Tf(), placed.BlockGuid, key);
  DungeonFragments::SpawnAt(Tf(), placed.BlockGuid, key);
  if (_settings && DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid))
    Guarded(this, [&] { PlaceChest(placed); });
}

void DungeonChestSpawner::PlaceChest(const PlacedDungeonBlock& placed) {
  const GuardedChestOdds odds = DungeonEndless::ChestOdds(placed.Block->DungeonLevelStage, _settings->Odds());
  _tier = GuardedChests::Tier(placed.BlockGuid, _guid.ToString(), odds);
  const auto model = _settings->ChestFor(_tier);
  if (!model) return;

  auto setUp = [&](SceneObject& instance) {
    DungeonEndTrial::Apply(instance, placed.Block);
    PlacedDungeonBlock onSpot = placed;
    onSpot.InstanceGuid = _guid;
    for (auto piece : instance.FindAllBelow<IDungeonBlockInitializable>(true)) piece->Initialize(onSpot);
  };
  SceneObject& instance = Clone(model->Root(), Place::At(Tf().Position(), Tf().Rotation(), &Tf()), setUp);
  _chest = instance.FindBelow<LootChest>(true);
  if (_chest && !IsEmptied()) LockChest(placed);
}

bool DungeonChestSpawner::IsEmptied() const { return _chest && _chest->IsOpened(); }

void DungeonChestSpawner::LockChest(const PlacedDungeonBlock& placed) {
  const int count =
      GuardedChests::GuardCount(placed.BlockGuid, _guid.ToString(), _settings->MinGuards, _settings->MaxGuards);
  _lock = std::make_unique<ChestGuardLock>(count);
  _lock->Unlocked = Callback<void()>(this, &DungeonChestSpawner::OnUnlocked);
  _chest->InteractionValidators().Add(this);
  if (_lock->IsLocked()) SpawnGuards(placed.Block, count).Detach();
}

// Waits for the room, which may still sleep: it needs its ground before guards can stand on it.
Task<> DungeonChestSpawner::SpawnGuards(Ref<DungeonBlock> placedIn, int count) {
  _chestIndicator = co_await Assets::Spawn("vfx-quest-item", Place::Under(_chest->Tf()));
  co_await RoomAwakes(*this);

  const Ref<DungeonEnemyGroupSettings> group = _settings->EnemyGroup ? _settings->EnemyGroup : placedIn->EnemyGroup();
  if (!group) {
    _lock->ForceUnlock();
    co_return;
  }
  const float phase = 360 * float(DungeonRolls::Unit(placedIn->Guid, _guid.ToString(), "chest-guard"));
  for (int i = 0; i < count; ++i) SpawnGuard(placedIn, group, i, phase + float(i) * 360 / float(count)).Detach();
}

// A guard who can't be spawned, for whatever reason, doesn't keep the chest shut.
Task<> DungeonChestSpawner::SpawnGuard(Ref<DungeonBlock> placedIn, Ref<DungeonEnemyGroupSettings> group, int index,
                                       float angle) {
  DungeonBlock& block = *placedIn;
  const std::string key = _guid.ToString();
  SplitMix64 rolls = GuardedChests::GuardStream(block.Guid, key, index);
  const double slotUnit = rolls.NextDouble(), enemyUnit = rolls.NextDouble(), levelUnit = rolls.NextDouble();
  const Vec3 position = GuardPosition(angle), outwards = Flat(position - _chest->Tf().Position());
  constexpr float LeastSqrDistance = 0.01f;
  const Quat facing = LengthSquared(outwards) > LeastSqrDistance ? Quat::Look(outwards) : Tf().Rotation();
  const auto spawner = BlockSpawn::Ready(Tf(), placedIn,
                                         {.Name = fmt::format("[chest guard {}]", index),
                                          .Key = GuardedChests::GuardKey(key, index),
                                          .Enemy = group->Pick(_settings->SlotFor(slotUnit), enemyUnit, &block.Cast),
                                          .Place = Pose{position, facing},
                                          .Level = BlockSpawn::LevelFor(block, levelUnit)},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) {
    _lock->GuardSpawned(false);
    co_return;
  }
  spawner->Overrides.Set({.Name = "quest"});  // the guard glints until he dies
  spawner->SpawnAsync();

  const Ref<SceneObject> body = co_await spawner->WhenCompleted();
  const auto guard = body ? body->Find<Health>() : nullptr;
  if (guard && guard->IsAlive()) Watch(*guard);
  _lock->GuardSpawned(guard && guard->IsAlive());
}

void DungeonChestSpawner::Watch(Health& guard) {
  _guards.push_back(&guard);
  guard.Death.Add(this, [this, dead = Ref<Health>(&guard)](const DamageTakenEventArgs&) {
    if (_deadGuards.insert(dead).second) _lock->GuardDied();
  });
}

// Returns a position around the chest where a guard can stand, nearer to the chest if there is a wall.
Vec3 DungeonChestSpawner::GuardPosition(float angle) const {
  constexpr float MaxGuardHeightOffset = 1.5f;
  const Vec3 chest = _chest->Tf().Position(), direction = Quat::Euler(0, angle, 0) * Vec3::Forward;
  const float radius = _settings->GuardRadius;
  const AreaMask areas = DungeonNavAreas::Ground();
  for (float share : {1.f, 0.75f, 0.5f})
    if (const auto ground = Nav::Nearest(chest + direction * (radius * share), radius / 2, areas))
      if (std::abs(ground->Y - chest.Y) < MaxGuardHeightOffset) return *ground;
  return Nav::Nearest(chest, radius, areas).value_or(chest + direction * radius);
}

void DungeonChestSpawner::KillGuards() {
  for (auto guard : std::vector(_guards))
    if (guard && guard->IsAlive()) guard->Kill();
}

void DungeonChestSpawner::OnUnlocked() {
  if (_chestIndicator) _chestIndicator->Destroy();
  if (_chest) SoundManager::PlaySfx(std::string("AudioEffect-quest-updated"), _chest->Tf().Position()).Detach();
  Updated.RaiseGuarded();
}

GatesValidationState DungeonChestSpawner::State() const {
  return _lock && _lock->IsLocked() ? GatesValidationState::Locking : GatesValidationState::Unlocked;
}

Task<GatesValidationState> DungeonChestSpawner::Validate(Ref<PlayerInteractor>) {
  if (State() == GatesValidationState::Locking)
    Refuse(LocString("Master", "Defeat Nearby Enemies First"), Tf().Position());
  co_return State();
}

void DungeonChestSpawner::AddTo(BlockMetadata& block, const BakedPlace& place) const {
  block.Chests.push_back({.Guid = _guid.ToString(),
                          .Kind = ChestKind::Guarded,
                          .KeepChain = place.KeepChain,
                          .WoodenChance = _settings ? _settings->WoodenChance : 0,
                          .SilverChance = _settings ? _settings->SilverChance : 0,
                          .LocalPosition = place.LocalPosition,
                          .PickupPosition = place.LocalPosition});
}

void DungeonChestSpawner::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("settings", _settings);
}

[[maybe_unused]] static void ForceChestTier(std::optional<GuardedChestTier> tier) { GuardedChests::DebugForce = tier; }
DEBUG_COMMAND(&ForceChestTier, {.Name = "dungeon.chest-tier",
                                .Description = "Every spot of guarded chests has a Wooden or Silver one, or None",
                                .Options = {{"tier", ""}}});
DEBUG_COMMAND(&DungeonChestSpawner::KillGuards, {.Prefix = "dungeon", .Description = "Kill the guards of the chests"});
