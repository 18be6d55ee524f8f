/*
 * Creates an object from a template at the spawner's place, one spawner at a time for the whole
 * game. SpawnAsync decides whether to spawn now, on a trigger or not at all, and QueueSpawn puts
 * the spawner into the shared queue. When its turn comes, InternalSpawn creates the instance,
 * gathers the overrides and runs the initializers, then reports the result through Spawned,
 * _completer and DungeonHooks. A kill is stored under the spawner's guid, by which a later
 * SpawnAsync knows that there is nothing left to spawn.
 */
#include "game/enemies/framework/spawning/async_object_spawner.hpp"

#include <deque>

#include "engine/assets/content_check.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/land/land.hpp"
#include "engine/scene/referrers.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/equipment/spawned_equipment.hpp"
#include "game/enemies/framework/spawning/async_object_spawner_override.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(AsyncObjectSpawner);
REGISTER_TYPE(AsyncObjectSpawnerOverride);

namespace {
struct SpawnQueue {
  // A spawner can be destroyed while it waits; its reference is then null and is passed over.
  std::deque<Ref<AsyncObjectSpawner>> Waiting;
  // The id of the spawner whose turn it is. Its turn lasts until its routine has ended, even if it is destroyed.
  uint64_t InProcess = 0;
  bool IsAdvancing = false;
} queue;
}  // namespace
// An id left in InProcess from an earlier run would keep the new queue from ever advancing.
START_UP(ResetStatics, [] { queue = {}; });

void AsyncObjectSpawner::Describe(Fields& f) {
  f("template", Template);
  f("overrides", _overrides);
  f("typedOverrides", _typedOverrides);
  f("guid", Guid);
  f("persistent", Persistent);
  f("dailyReset", _dailyReset);
  f("spawnOnTrigger", _spawnOnTrigger);
  f("instantiateInAwake", InstantiateInAwake);
}

// Outside of the spawner's square there may be no ground yet when the enemy is spawned, and it would fall.
static void CheckGround(const SceneObject& spawner, Checker& check) {
  constexpr float Wadeable = 1;  // metres of water
  const Ptr<Land> land = Land::Current();
  const AssetInfo* scene = Assets::Find(spawner.InScene()->Name());
  const Vec2 at = FromAbove(spawner.Tf().Position());
  const LandSquare* square = land && scene ? land->SquareOf(*scene, at) : nullptr;
  if (!square) return;  // such as in the room of a dungeon
  // The ground under a spawner is there in time only if it belongs to the square its scene comes
  // with.
  check.Expect(square->IsNear(at), fmt::format("stands outside of {}, with which its scene comes", square->SceneName));
  const auto form = land->Form();
  const LandSample ground = form->At(at);
  // With ground at 10 and water 2 deep the surface is at 12, so the spawner has to stand above 11.
  const float surface = ground.Height + form->WaterDepth(ground);
  if (ground.Beyond >= Landform::Border)
    check.Problem("stands where nobody can go");
  else
    check.Expect(spawner.Tf().Position().Y > surface - Wadeable, "stands under water");
}

void AsyncObjectSpawner::Validate(Checker& check) const {
  if (!Object().InScene()) return;  // a template: the scene that places a copy adds the rest
  // CollectOverrides reads the list and doesn't search the object, so a component that isn't
  // listed would have no effect.
  for (const auto component : FindAll<AsyncObjectSpawnerOverride>())
    check.Expect(std::ranges::count(_typedOverrides, component) > 0,
                 fmt::format("doesn't list its {} in \"typedOverrides\"", component->Class().Name));
  check.Expect(Template.IsSet() || IsReferredTo(*this), "has no template, and nobody who could give it one");
  const Ptr<::Template> model = Template.IsSet() ? Template.Load().Result() : nullptr;
  // The rest concerns enemies only; other templates need no guid and aren't tested for their
  // ground.
  if (!model || !model->Root().Find<AI>()) return;
  if (!Guid) {
    check.Problem("places an enemy without a guid: he is back whenever his square is loaded anew");
    ContentCheck::NoteMissingGuid(*this, "guid");
  }
  CheckGround(Object(), check);
  const auto equipment = model->Root().Find<RandomEquipment>();
  auto has = [this](std::string_view key) { return std::ranges::count(_overrides, key, &Override::Name) > 0; };
  // Overrides without the name "level" pass, whatever their number is.
  for (const Override& one : _overrides)
    check.Expect(one.Name != "level" || one.Int > 0, fmt::format("gives \"int\": {} as its level", one.Int));
  check.Expect(
      !has("level") || has("preset") || (equipment && equipment->HasPreset()),
      fmt::format("gives {} a level, but nothing on it grows with that: it has no EquipmentPreset", Template.Key()));
}

void AsyncObjectSpawner::OnCreated() {
  // A guid made here is new each time, so it can't match a kill stored under an earlier one.
  if (!Guid) Guid = ::Guid::New();
}

void AsyncObjectSpawner::OnEnabled() {
  // Takes up a spawn that QueueSpawn put off; the flag is cleared first, so it is taken up once.
  if (std::exchange(_waitingForEnable, false)) QueueSpawn();
}

// The daily reset goes before Persistent: a spawner with both uses the daily states.
ObjectStates<>& AsyncObjectSpawner::States() const {
  Progress& progress = Facade::Storage->CurrentCharacterStorage().Progress;
  if (_dailyReset) return progress.DailyObjectStates;
  return Persistent ? progress.ObjectStates : progress.RuntimeObjectStates;
}

bool AsyncObjectSpawner::IsSpawnConsumed() const { return UseCache && States()[Guid].State; }

// Only the first call with a template or an address counts. A call without either leaves
// _spawnCalled unset, so it can be repeated once a template has been given. If the spawn is
// already consumed, those who wait for the result get null at once.
void AsyncObjectSpawner::SpawnAsync() {
  if (!Template.IsSet() && TemplateAddress.empty()) return;
  if (std::exchange(_spawnCalled, true)) return;
  IsCompleted = IsSpawnConsumed();
  if (IsCompleted)
    _completer.TrySet(nullptr);
  else if (_spawnOnTrigger && !_ignoreSpawnTrigger)
    _spawnOnTrigger->Activator.Activated.Add(this, &AsyncObjectSpawner::QueueSpawn);
  else
    QueueSpawn();
}

// Passes over the trigger. If SpawnAsync has already been called it may be waiting for that
// trigger, and calling it again would do nothing, so the spawner is queued directly.
void AsyncObjectSpawner::SpawnImmediately() {
  _ignoreSpawnTrigger = true;
  if (_spawnCalled)
    QueueSpawn();
  else
    SpawnAsync();
}

// In a dungeon an inactive spawner isn't queued but waits for OnEnabled. _queued is set only after
// that test, or OnEnabled would find it set and the spawn would be lost. Afterwards it stops a
// second spawn, such as from a trigger that fires after SpawnImmediately.
void AsyncObjectSpawner::QueueSpawn() {
  if (_queued) return;
  _waitingForEnable = !Object().ActiveInTree() && DungeonHooks::IsDungeonMode();
  if (_waitingForEnable) return;
  _queued = true;
  if (IsCompleted) return;
  queue.Waiting.push_back(this);
  SpawnQueuedAsync();
}

// A loop instead of recursion: spawns that finish at once would nest as deep as the queue is long.
void AsyncObjectSpawner::SpawnQueuedAsync() {
  // A spawn that ends within the loop calls this again through passTurnOn. That call returns here,
  // and the loop below goes on with the next spawner.
  if (std::exchange(queue.IsAdvancing, true)) return;
  Finally done{[] { queue.IsAdvancing = false; }};
  while (!queue.InProcess && !queue.Waiting.empty()) {
    const Ref<AsyncObjectSpawner> next = queue.Waiting.front();
    queue.Waiting.pop_front();
    if (next) next->InternalSpawn().Detach();
  }
}

Task<> AsyncObjectSpawner::WhenSpawned() {
  co_await Wait::Until({}, [] { return queue.Waiting.empty(); });
}

Task<> AsyncObjectSpawner::InternalSpawn() {
  queue.InProcess = Id();
  // Runs however the routine ends, also after an exception; otherwise one failed spawn would block
  // all those behind it.
  Finally passTurnOn{[this] {
    if (queue.InProcess != Id()) return;  // the game has been restarted meanwhile
    queue.InProcess = 0;
    SpawnQueuedAsync();
  }};
  try {
    co_await SpawnAndReport();
  } catch (const std::exception& error) {
    // The routine is detached, so nobody else would learn of the error; those who wait for the
    // instance get null instead.
    Log::Exception(error, this);
    ReportFailure();
  }
}

Task<> AsyncObjectSpawner::SpawnAndReport() {
  const Ref<SceneObject> instance = co_await CreateInstance();
  // The spawner may have been destroyed while the template was loading.
  if (!Alive()) co_return;
  instance->Tf().SetLocalScale(Vec3::One);
  CollectOverrides();
  // Comes before the initializers, because one of them may already kill the enemy.
  RememberKillOf(*instance);

  const Callback<bool()> isAlive(this, [] { return true; });  // a dead owner's callback returns false
  if (!co_await InitializeSpawned(instance, Overrides, !InstantiateInAwake, isAlive)) co_return;
  // The instance can be destroyed in the frames between its initializers, which InitializeSpawned
  // doesn't treat as a reason to return false.
  if (!instance) {
    ReportFailure();
    co_return;
  }

  // Set before Spawned is raised, so that its handlers find the spawner completed and the instance
  // in place.
  IsCompleted = true;
  SpawnedInstance = instance;
  Spawned.RaiseGuarded(*instance);
  _completer.TrySet(instance);
  // A handler of Spawned may have destroyed the instance.
  if (instance) DungeonHooks::RaiseEnemySpawned(*this, *instance);
}

Task<Ref<SceneObject>> AsyncObjectSpawner::CreateInstance() {
  // An address set on the spawner goes before its template.
  const std::string& address = TemplateAddress.empty() ? Template.Key() : TemplateAddress;
  return Assets::Spawn(address, Place::At(Tf().Position(), Tf().Rotation(), &Tf()));
}

void AsyncObjectSpawner::CollectOverrides() {
  // The plain overrides are set first, then those of the typed components in the order of their
  // list, and the guid comes last.
  for (const Override& one : _overrides) Overrides.Set(one);
  for (auto component : _typedOverrides)
    if (component)
      for (const Override& one : component->Overrides()) Overrides.Set(one);
  Overrides.Add("guid", {.Name = "guid", .String = Guid.ToString()});
}

void AsyncObjectSpawner::RememberKillOf(SceneObject& instance) {
  const Ref<Health> health = instance.Find<Health>();
  if (!UseCache || !health) return;
  // The handler belongs to the enemy's Health and captures the states and the guid instead of the
  // spawner, so a kill is recorded even if the spawner is gone by then. The states are those
  // chosen at the time of the spawn.
  health->Death.Add(health.Get(), [states = Ref<ObjectStates<>>(&States()), guid = Guid](const DamageTakenEventArgs&) {
    if (states) (*states)[guid].State = true;
  });
}

void AsyncObjectSpawner::ReportFailure() {
  if (!Alive()) return;
  _completer.TrySet(nullptr);
  DungeonHooks::RaiseEnemySpawnFailed(*this);
}

// Returns false only if keepSpawning says no; a dead or destroyed instance ends the loop with
// true, and the caller has to check it. The overrides are taken by value because the routine
// outlives the call when it waits for a frame.
Task<bool> AsyncObjectSpawner::InitializeSpawned(Ref<SceneObject> instance, SpawnOverrides overrides, bool yieldBetween,
                                                 Callback<bool()> keepSpawning) {
  if (!instance) co_return true;
  const Ref<Health> health = instance->Find<Health>();
  // An enemy that is to rise from the ground would be seen standing there if a frame passed before its AI knows that.
  bool mayBeSeen = !overrides.Has("skeleton-appear-from-ground");
  for (Ref<ISpawnedInitializer> initializer : instance->FindAll<ISpawnedInitializer>()) {
    if (!instance || (health && !health->IsAlive())) break;
    if (initializer) initializer->Initialize(overrides);
    mayBeSeen |= bool(initializer.As<AI>());
    // With "skeleton-appear-from-ground" and three initializers of which the second is the AI, no
    // frame passes after the first, but one after the second and one after the third. Without that
    // override one passes after each.
    if (yieldBetween && mayBeSeen) co_await Wait::NextFrame();
    if (!keepSpawning()) co_return false;
  }
  co_return true;
}
