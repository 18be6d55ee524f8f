// A side room of the arena in which the enemies of a wave appear.
#pragma once
#include <vector>

#include "engine/physics/collider.hpp"

class CharacterBase;

// Beside a trigger that covers the room.
class ArenaSpawner : public Component {
 public:
  static bool IsInSpawnRoom(Ref<CharacterBase> character);  // of those that are enabled

  void OnEnabled() override;
  void OnDisabled() override;
  void OnTriggerEnter(Collider& other) override { _inside.push_back(&other); }
  void OnTriggerExit(Collider& other) override;

 private:
  bool Holds(const CharacterBase& character) const;

  std::vector<Ref<Collider>> _inside;
};
