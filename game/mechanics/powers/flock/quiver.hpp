// How many feathers each enemy carries. All of its feathers fall out together, some time after the newest.
#pragma once
#include "game/mechanics/memory/per_enemy_memory.hpp"

struct FeatherStack {
  int Count = 0;
  double FallsAt = 0;
};

class Quiver : public PerEnemyMemory<FeatherStack> {
 public:
  using PerEnemyMemory::PerEnemyMemory;

  int CountIn(Ref<AI> enemy) const {
    const FeatherStack* stack = Recall(enemy);
    return stack && !IsStale(*stack) ? stack->Count : 0;
  }
  void Add(Ref<AI> enemy, double lifetime) { Remember(enemy, {CountIn(enemy) + 1, Time::Now() + lifetime}); }

 protected:
  bool IsStale(const FeatherStack& stack) const override { return stack.FallsAt <= Time::Now(); }
};
