// The enemies of the current wave that still live.
#pragma once
#include <vector>

#include "engine/core/core.hpp"

class Health;

class ArenaWaveEnemies {
 public:
  explicit ArenaWaveEnemies(Entity* whole) : _whole(whole) {}  // of which this is a member

  const std::vector<Ref<Health>>& Alive() const;  // in the order of their coming
  int Count() const { return int(Alive().size()); }
  bool Any() const { return Count() > 0; }

  // Calls `killed` once: when he dies, or now if he is dead. Never for one who is destroyed, or cleared away before.
  void Track(Ref<Health> enemy, Callback<void()> killed);
  void Clear() { _alive.clear(); }

 private:
  Entity* _whole;
  mutable std::vector<Ref<Health>> _alive;
};
