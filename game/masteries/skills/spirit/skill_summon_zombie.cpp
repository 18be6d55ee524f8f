/*
 * Finds a place for a zombie, sets up its spawner and locks mana for the living ones.
 * ValidateInternal() stores the place in _spawnAt, and SummonSuccess() spawns there, so validation
 * has to come first. InitializeSpawnerInternal() passes on what the mastery tree grants and starts
 * WatchForDeath(), which follows the zombie from spawn to death. UpdateLockedPlayerMana() counts
 * anew each time, so it can be called after any change.
 */
#include "game/masteries/skills/spirit/skill_summon_zombie.hpp"

#include "engine/core/random.hpp"
#include "engine/navigation/nav.hpp"
#include "game/arena/arena_spawner.hpp"
#include "game/combat/health/mana.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"

REGISTER_TYPE(Skill_SummonZombie);

namespace {
constexpr Name ManaLockKey = "zombie-summon";
constexpr int LeastManaLocked = 10;  // for each zombie
constexpr float PoisonDamageScale = 5;

SpiritMasteryData& SpiritTree() { return *Facade::GetMasteryData<SpiritMasteryData>(); }
}  // namespace

int Skill_SummonZombie::MaxCount() const { return SpiritTree().MaxZombiesCount(); }

IObservableProperty<bool>& Skill_SummonZombie::RecallHintShown() const {
  return Facade::Storage->SharedStorage->Progress.SummonZombieRecallHintShown;
}

Vec3 Skill_SummonZombie::AimedPoint() const {
  const Vec3 hero = Tf().Position();
  Vec3 point = hero;
  if (const auto target = Facade::Player->TargetFinder().CurrentTarget()) point = target->Tf().Position();
  const PlayerInput& input = Facade::Player->Input();
  // The mouse overrides the target. Without either, the point stays at the hero.
  if (input.IsMouseControl()) point = input.MouseWorldPosition;
  // An aim inside a spawn room falls back to the hero's own position.
  return ArenaSpawner::IsInSpawnRoomArea(point) ? hero : point;
}

std::optional<Vec3> Skill_SummonZombie::GroundOutsideSpawnRooms(Vec3 position) {
  const auto ground = Nav::Nearest(position, GroundSearchRadius);
  // Tested after the search, because the nearest ground to a point outside a spawn room may itself
  // lie inside one.
  return ground && !ArenaSpawner::IsInSpawnRoomArea(*ground) ? std::optional(*ground) : std::nullopt;
}

bool Skill_SummonZombie::ValidateInternal(SceneObject&) {
  const Vec3 aimed = AimedPoint();
  const Quat turn = Quat::AngleAxis(float(Random::Int(0, 360)), Vec3::Up);
  // The hero's forward direction, turned at random about the vertical and scaled to between 0.5
  // and 2, so that zombies raised at the same aim don't all rise on one spot.
  const Vec3 aside = turn * Tf().Forward() * Random::Float(0.5f, 2);
  // From the most wanted place to the last resort: beside the aim, at the aim, at the hero. The
  // first with usable ground wins.
  for (const Vec3 point : {aimed + aside, aimed, Tf().Position()})
    if (const auto ground = GroundOutsideSpawnRooms(point)) {
      _spawnAt = *ground;
      return true;
    }
  Refuse(LocString("Master", "No available place on the ground to Summon"));
  return false;
}

void Skill_SummonZombie::InitializeSpawnerInternal(AsyncObjectSpawner& spawner, const Any&) {
  const SpiritMasteryData& tree = SpiritTree();
  const int heroLevel = Facade::Storage->CurrentCharacterStorage().Progress.Player.Level.Level();
  // A hero of level 20 with a scale of 0.8 gets zombies of level 16. At level 1 and 0.4 this
  // rounds to 0, which the override below raises to 1.
  const int level = RoundToInt(float(heroLevel) * tree.SummonZombie->NpcLevelScale());

  SpawnOverrides& overrides = spawner.Overrides;
  overrides.Set({.Name = "poisoned-zombie", .Bool = tree.PoisonousZombies->IsActive()});
  overrides.Set({.Name = "poison-damage-scale", .Float = PoisonDamageScale});
  overrides.Set({.Name = "level", .Int = std::max(level, 1)});
  if (const auto preset = tree.SummonZombie->EquipmentPreset()) overrides.Set({.Name = "preset", .Object = preset});
  WatchForDeath(&spawner).Detach();
}

Task<> Skill_SummonZombie::WatchForDeath(Ref<AsyncObjectSpawner> spawner) {
  const Ref<SceneObject> zombie = co_await spawner->WhenCompleted();
  const Ref<Health> health = zombie ? zombie->Find<Health>() : nullptr;
  // No lock is due if the spawn failed or the skill ended meanwhile.
  if (!Alive() || !health) co_return;
  auto update = [this] { Scheduler::Schedule(this, &Skill_SummonZombie::UpdateLockedPlayerMana); };
  // Takes a copy of `update`: the handler outlives this coroutine, so a reference to the local
  // would dangle.
  health->Death.Add(this, [update](const DamageTakenEventArgs&) { update(); });
  update();
}

void Skill_SummonZombie::OnCreated() {
  Skill_SummonBase::OnCreated();
  auto lockAgain = [this](HealthBase&) { UpdateLockedPlayerMana(); };
  Find<Player>()->ManaPool().Restored.Add(this, lockAgain);  // restoring clears all locks
}

void Skill_SummonZombie::OnDestroyed() {
  // Without this, the mana would stay locked after the skill is gone. The player may already have
  // been destroyed.
  if (Facade::Player) Facade::Player->ManaPool().LockedMaxValueAdd.Remove(ManaLockKey);
  Skill_SummonBase::OnDestroyed();
}

void Skill_SummonZombie::UpdateLockedPlayerMana() {
  if (!Facade::Player) return;
  Mana& mana = Facade::Player->ManaPool();
  const int zombies = LivingCount();
  const int share =
      RoundToInt(float(zombies) * SpiritMastery_SummonZombie::ZombiesManaLockPercentage * float(mana.MaxValue()));
  // The larger of the two counts. If the percentage were 0.05, two zombies would take 10 of 100
  // mana, so the minimum of 20 applies; of 500 they would take 50. Without zombies the lock is 0.
  mana.LockedMaxValueAdd.Set(ManaLockKey, float(std::max(share, zombies * LeastManaLocked)));
}
