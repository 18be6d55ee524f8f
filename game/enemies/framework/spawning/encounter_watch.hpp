// Tells when the last enemy of an encounter has died.
//
//   EncounterWatch _attackers{this};
//   void OnCreated() override { _attackers.Cleared.Add(this, &SquadRescue::Reward); }
//   void OnFirstFrame() override { _attackers.Begin(_spawners).Detach(); }
#pragma once
#include <span>
#include <vector>

#include "engine/core/event.hpp"

class AsyncObjectSpawner;
class Health;
class SceneObject;

// A part of the component that has the spawners.
class EncounterWatch : public Entity {
 public:
  using Entity::Entity;

  Event<> Counted;  // once at the beginning, and then whenever one has died
  Event<> Cleared;  // after a count that found nobody alive; later spawns may make that happen again

  // Gives the spawners three frames to look up who was killed on an earlier visit. Ends after the first count.
  Task<> Begin(std::vector<Ref<AsyncObjectSpawner>> spawners);
  void Watch(std::vector<Ref<AsyncObjectSpawner>> spawners);  // at once, and the first count comes with a death
  bool IsCleared() const;                                     // all have spawned what they will, and none of it lives
  void Count();

  std::span<const Ref<Health>> Spawned() const { return _health; }

 private:
  void OnSpawned(SceneObject& spawned);
  bool Track(SceneObject& spawned);  // whether it lives, and so can die

  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  std::vector<Ref<Health>> _health;
};
