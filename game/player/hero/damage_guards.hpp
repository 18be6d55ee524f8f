// The hero's own rules in the chains of his pools.
#pragma once
#include "game/player/player.hpp"

class Player::DamageGuards : public Entity {
 public:
  explicit DamageGuards(Player& player);

 private:
  void GuardInvulnerable(DamageValidationEventArgs& hit) const;
  void AskLethalGuards(DamageValidationEventArgs& hit) const;
  void LastSelfDamageValidation(DamageValidationEventArgs& hit) const;
  void SelfValidateManaDamage(DamageValidationEventArgs& price) const;

  Player& _player;
};
