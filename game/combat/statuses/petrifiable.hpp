// The status that turns a character to stone while it lasts. A character who is dead when it begins or ends falls to
// pieces.
#pragma once
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/statuses/shell.hpp"

class Petrifiable : public ElementalDot<PetrificationHealth> {
 public:
  Petrifiable(SceneObject& target, DotMultipleActivationType rule, const Entity* whole);

 private:
  void Petrify();
  void Release();

  Ref<HealthBase> _hitPoints;
  Shell _stone;
};
