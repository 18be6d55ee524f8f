// Ends a step of a quest when the last enemy of an encounter is dead. Each derived class says what happens then.
#pragma once
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/spawning/encounter_watch.hpp"
#include "game/quests/scripts/quest_scripts.hpp"

class EncounterQuest : public Component {
 public:
  void OnCreated() override {
    _attackers.Cleared.Add(this, [this] { Won(HeroQuests()); });
  }
  void OnFirstFrame() override { Watch(); }
  void Describe(Fields& f) override { f("spawners", _spawners); }

 protected:
  virtual void Won(Quests& quests) = 0;  // called on later visits too, since the dead stay dead

  void Watch() {
    if (!std::exchange(_isWatching, true)) _attackers.Begin(_spawners).Detach();
  }

 private:
  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  EncounterWatch _attackers{this};
  bool _isWatching = false;
};
