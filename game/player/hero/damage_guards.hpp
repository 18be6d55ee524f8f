// The hero's own rules for damage to his health, and for mana that he spends.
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
