// Raises Cleared when the last enemy of an encounter has died.
//
//   EncounterWatch _guards{this};
//   void OnCreated() override { _guards.Cleared.Add(this, [this] { Unlock(); }); }
//   void OnFirstFrame() override { _guards.Begin(_spawners).Detach(); }
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"

class AsyncObjectSpawner;
class Health;
class SceneObject;

// A member of the component that has the spawners.
class EncounterWatch : public Entity {
 public:
  using Entity::Entity;

  Event<> Counted;  // raised at the end of Begin, and then after each death
  Event<> Cleared;  // raised after every count if IsCleared(), so perhaps more than once

  // Gives the spawners three frames to look up who was killed on an earlier visit. Completes after the first count.
  Task<> Begin(std::vector<Ref<AsyncObjectSpawner>> spawners);
  void Watch(std::vector<Ref<AsyncObjectSpawner>> spawners);  // starts at once, but first counts when an enemy dies
  bool IsCleared() const;  // no spawn is pending or has failed, and nothing spawned is alive
  void Count();

  std::span<const Ref<Health>> Spawned() const { return _health; }

 private:
  void OnSpawned(SceneObject& spawned);
  bool Track(SceneObject& spawned);  // returns whether it is alive

  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  std::vector<Ref<Health>> _health;
};
