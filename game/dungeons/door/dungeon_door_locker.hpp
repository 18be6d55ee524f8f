// Keeps a dungeon's door shut until its guard is beaten. All that belongs to the guard lies below this object, which
// is inactive on later visits if the guard was beaten.
#pragma once
#include <vector>

#include "game/enemies/framework/spawning/encounter_watch.hpp"

class DungeonInteractable;

class DungeonDoorLocker : public Component {
 public:
  void Initialize(DungeonInteractable& door);  // called by the door

 protected:
  void Unlock();

 private:
  Ref<DungeonInteractable> _dungeonInteractable;
};

class DungeonDoorLocker_Enemies : public DungeonDoorLocker {  // all enemies of its spawners must die
 public:
  std::vector<Ref<Health>> Guards() const { return {_guards.Spawned().begin(), _guards.Spawned().end()}; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override { f("spawners", _spawners, Fill::Child); }

 private:
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  EncounterWatch _guards{this};
};
