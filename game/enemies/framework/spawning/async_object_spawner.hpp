// Stands where an enemy, a chest or any other object is to appear, and makes it there once.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/asset_ref.hpp"
#include "engine/core/completion_source.hpp"
#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/save/schema/world/object_states.hpp"

class AsyncObjectSpawnerOverride;
class GenericPlayerTrigger;

// All spawns of the game take turns in one queue, which spreads their cost over frames. A spawner whose object was
// killed remembers so in the hero's save, and spawns nothing the next time.
class AsyncObjectSpawner : public Component {
 public:
  using Override = SpawnOverride;

  AssetRef<::Template> Template;
  std::string TemplateAddress;      // used instead, unless it is empty
  SpawnOverrides Overrides;         // those of the file, then those of override components, replace what code puts here
  ::Guid Guid;                      // under which the kill is remembered
  bool Persistent = false;          // the kill is saved; else it lasts until the game is closed
  bool UseCache = true;             // off: kills are neither remembered nor looked up
  bool InstantiateInAwake = false;  // all initializers run at once, before the first frame; else one a frame

  bool IsCompleted = true;  // nothing is pending: not asked yet, consumed or spawned
  Ref<SceneObject> SpawnedInstance;
  Event<SceneObject&> Spawned;
  // None if the spawn was consumed or has failed; cancelled with the spawner.
  Task<Ref<SceneObject>> WhenCompleted() const { return _completer.Task(); }

  void SpawnAsync();        // called by itself before the first frame; waits for the trigger, if there is one
  void SpawnImmediately();  // doesn't wait for the trigger
  void QueueSpawn();

  bool IsSpawnConsumed() const;
  ObjectStates<>& States() const;  // of the current hero, in which the kill is remembered

  static Task<> WhenSpawned();  // until nobody waits in the queue; the last spawn may still be running

  // Hands the overrides to the initializers on the root, until it dies. False if `keepSpawning` has said no.
  static Task<bool> InitializeSpawned(Ref<SceneObject> instance, SpawnOverrides overrides, bool yieldBetween,
                                      Callback<bool()> keepSpawning);

  void OnCreated() override;
  void OnEnabled() override;
  void OnFirstFrame() override { SpawnAsync(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  static void SpawnQueuedAsync();
  Task<> InternalSpawn();
  Task<> SpawnAndReport();
  Task<Ref<SceneObject>> CreateInstance();
  void CollectOverrides();
  void RememberKillOf(SceneObject& instance);
  void ReportFailure();

  Ref<GenericPlayerTrigger> _spawnOnTrigger;
  bool _dailyReset = false;  // the kill is saved, and forgotten with the day
  std::vector<Override> _overrides;
  std::vector<Ref<AsyncObjectSpawnerOverride>> _typedOverrides;

  CompletionSource<Ref<SceneObject>> _completer{this};
  bool _queued = false, _spawnCalled = false, _ignoreSpawnTrigger = false, _waitingForEnable = false;
};
