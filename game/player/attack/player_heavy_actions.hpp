// Decides which special move a heavy press becomes: the moves are tried in a fixed order, and the first that accepts it
// wins.
#pragma once
#include <array>

#include "engine/scene/component.hpp"

class PlayerAttackStart;

// The moves, in the order in which they are tried. A component registers its move with
// `Moves(HeavyMove::Backstab).Set(this, &PlayerBackstab::TryBackstab)`. The function returns whether it accepts the
// press; it has then cancelled or deferred the PlayerAttackStart, or changed it into its own strike.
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

  // If none of the moves above accepts the press, both of these may change the ordinary heavy attack.
  DoubleHeavy,
  ChargedSwingArm,
};

class PlayerHeavyActions : public Component {
 public:
  using MoveHooks = Hooks<bool(PlayerAttackStart&)>;
  MoveHooks& Moves(HeavyMove place) { return _moves[size_t(place)]; }
  MoveHooks& WeaponThrows() { return Moves(HeavyMove::WeaponThrow); }

  // Called for light and heavy presses, before there is a PlayerAttackStart. The argument is whether the press may
  // parry. If a handler returns true, nothing more happens with the press.
  Hooks<bool(bool)> RiposteParries;

  void Decide(PlayerAttackStart& start);

 private:
  std::array<MoveHooks, size_t(HeavyMove::ChargedSwingArm) + 1> _moves;
};
