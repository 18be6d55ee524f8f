// Keeps a dungeon's door shut until its guard is beaten. Whatever belongs to the guard hangs below it, and doesn't come
// back afterwards.
#pragma once
#include <vector>

#include "game/enemies/framework/spawning/encounter_watch.hpp"

class DungeonInteractable;

class DungeonDoorLocker : public Component {
 public:
  void Initialize(DungeonInteractable& door);  // by the door

 protected:
  void Unlock();

 private:
  Ref<DungeonInteractable> _dungeonInteractable;
};

class DungeonDoorLocker_Enemies : public DungeonDoorLocker {  // what these bring must die
 public:
  std::vector<Ref<Health>> Guards() const { return {_guards.Spawned().begin(), _guards.Spawned().end()}; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override { f("spawners", _spawners, Fill::Child); }

 private:
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  EncounterWatch _guards{this};
};
