// A soldier fights nobody while he talks.
//
//   const auto peace = _truce.Hold();
//   co_await StoryNpc::Converse();
#pragma once
#include "game/combat/health/health.hpp"
#include "game/enemies/framework/ai.hpp"

// A member of the soldier's class. Lines may overlap: his AI is enabled again after the last one, unless he is dead.
class Truce {
 public:
  Ref<AI> Soldier;

  [[nodiscard]] auto Hold() {
    ++_held;
    if (Soldier) Soldier->SetEnabled(false);
    return Finally{[this] {
      if (--_held == 0 && Soldier && Soldier->Health()->IsAlive()) Soldier->SetEnabled(true);
    }};
  }

 private:
  int _held = 0;
};
