/*
 * Starts the editable fields from the attacker's choice, while ChosenWeapon and the circumstances
 * stay const for handlers to compare with.
 */
#include "game/player/attack/player_attack_start.hpp"

#include "game/animation/transition_result.hpp"

PlayerAttackStart::PlayerAttackStart(Ref<::Player> player, const Choice& choice)
    : Player(player),
      Kind(choice.Kind),
      ChosenWeapon(choice.Weapon),
      ComboIndex(choice.ComboIndex),
      ComboLength(choice.ComboLength),
      IsCounterAttack(choice.IsCounterAttack),
      IsAfterDodge(choice.IsAfterDodge),
      IsSprinting(choice.IsSprinting),
      IsExhausted(choice.IsExhausted),
      Weapon(choice.Weapon),
      Hand(choice.Hand),
      AttackType(choice.AttackType),
      Animation(choice.Animation) {}

void PlayerAttackStart::ContinueIn(const Ptr<ITransitionResult>& next, float exitTime) {
  // A null state leaves Transition as it was; Swing::Track ignores it as well.
  if (next) Transition = next;
  Continuation(next, exitTime);
}
