/*
 * Offers a heavy press to the registered moves in order until one accepts it; an exhausted hero is
 * offered a single move.
 */
#include "game/player/attack/player_heavy_actions.hpp"

#include "game/player/attack/player_attack_start.hpp"

REGISTER_TYPE(PlayerHeavyActions);

void PlayerHeavyActions::Decide(PlayerAttackStart& start) {
  if (start.IsCancelled || start.Kind != PlayerAttackKind::Heavy) return;
  if (start.IsExhausted) {
    Moves(HeavyMove::PolliceVerso).Any(start);
    return;
  }
  for (size_t place = 0; place < size_t(HeavyMove::DoubleHeavy); ++place)
    if (_moves[place].Any(start)) return;
  // The result isn't looked at, so ChargedSwingArm is asked even after DoubleHeavy has accepted.
  Moves(HeavyMove::DoubleHeavy).Any(start);
  Moves(HeavyMove::ChargedSwingArm).Any(start);
}
