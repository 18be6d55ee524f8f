// The enemies of the current wave that still live.
#pragma once
#include <vector>

#include "engine/core/core.hpp"

class Health;

class ArenaWaveEnemies {
 public:
  explicit ArenaWaveEnemies(Entity* whole) : _whole(whole) {}  // the object that has this as a member

  const std::vector<Ref<Health>>& Alive() const;  // in the order in which they appeared
  int Count() const { return int(Alive().size()); }
  bool Any() const { return Count() > 0; }

  // Calls `killed` once: when the enemy dies, or at once if it is dead already. Never if the enemy is destroyed without
  // dying, or if Clear is called first.
  void Track(Ref<Health> enemy, Callback<void()> killed);
  void Clear() { _alive.clear(); }

 private:
  Entity* _whole;
  mutable std::vector<Ref<Health>> _alive;
};
