// Which special move a heavy press becomes: they are asked in one fixed order, and the first that takes it wins.
#pragma once
#include <array>

#include "engine/scene/component.hpp"

class PlayerAttackStart;

// A move puts itself at its place, `Moves(HeavyMove::Backstab).Set(this, &PlayerBackstab::TryBackstab)`, and says
// whether it took the press: it has then cancelled or deferred the record, or changed it into its own strike.
enum class HeavyMove {
  Parry,
  AnswerFromTheShadow,
  Backstab,
  CoupDeGrace,
  PolliceVerso,  // the only one that an exhausted hero may make
  RiposteExecution,
  CounterStrike,
  WeaponThrow,
  ChargedSwingWait,

  // If none of those took it, both of these may change the ordinary heavy attack.
  DoubleHeavy,
  ChargedSwingArm,
};

class PlayerHeavyActions : public Component {
 public:
  using MoveHooks = Hooks<bool(PlayerAttackStart&)>;
  MoveHooks& Moves(HeavyMove place) { return _moves[size_t(place)]; }
  MoveHooks& WeaponThrows() { return Moves(HeavyMove::WeaponThrow); }

  // Asked at every press, before there is a record, with whether it is one that may parry. A yes ends the press.
  Hooks<bool(bool)> RiposteParries;

  void Decide(PlayerAttackStart& start);

 private:
  std::array<MoveHooks, size_t(HeavyMove::ChargedSwingArm) + 1> _moves;
};
