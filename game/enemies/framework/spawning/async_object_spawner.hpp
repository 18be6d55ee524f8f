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

// All these spawners take turns in one queue, which spreads their cost over frames. A spawner whose object was killed
// remembers that for the hero who is played, and spawns nothing the next time. `Persistent` decides for how long.
class AsyncObjectSpawner : public Component {
 public:
  using Override = SpawnOverride;

  AssetRef<::Template> Template;
  std::string TemplateAddress;      // replaces Template unless it is empty
  SpawnOverrides Overrides;         // set by code; values of the file, then of override components, replace them
  ::Guid Guid;                      // under which the kill is remembered
  bool Persistent = false;          // the kill is saved; if not, it counts until Gameplay::RespawnPlayerAsync is called
  bool UseCache = true;             // off: kills are neither remembered nor looked up
  bool InstantiateInAwake = false;  // all initializers run at once, before the object's first frame; if not, 1 a frame

  bool IsCompleted = true;  // false while a spawn is pending, and after it has failed
  Ref<SceneObject> SpawnedInstance;
  Event<SceneObject&> Spawned;
  // Returns the spawned object; null if it was killed on an earlier visit, or failed to spawn. Cancelled if the spawner
  // is destroyed.
  Task<Ref<SceneObject>> WhenCompleted() const { return _completer.Task(); }

  void SpawnAsync();        // called by OnFirstFrame; waits for the trigger, if there is one
  void SpawnImmediately();  // doesn't wait for the trigger
  void QueueSpawn();

  bool IsSpawnConsumed() const;
  ObjectStates<>& States() const;  // where the current hero's kill is remembered

  static Task<> WhenSpawned();  // done when the queue is empty; the last spawn may still be running

  // Passes the overrides to the initializers on the spawned object, and stops if it dies. Returns false if
  // `keepSpawning` did.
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
  bool _dailyReset = false;  // the kill is saved, but only until the next day
  std::vector<Override> _overrides;
  std::vector<Ref<AsyncObjectSpawnerOverride>> _typedOverrides;

  CompletionSource<Ref<SceneObject>> _completer{this};
  bool _queued = false, _spawnCalled = false, _ignoreSpawnTrigger = false, _waitingForEnable = false;
};
