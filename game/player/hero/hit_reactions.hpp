// How the hero answers a hit that gets through: a sound, a shake, a flinch, or a fall.
#pragma once
#include "game/player/player.hpp"

class Player::HitReactions : public Entity {
 public:
  explicit HitReactions(Player& player);

  bool WouldFlinch(const DamageTakenEventArgs& hit) const;  // ignores OrdinaryHitImmunity and the pause between hits

 private:
  void React(const DamageTakenEventArgs& hit);
  bool IsFelt(const DamageTakenEventArgs& hit) const;
  bool KeepsStill(bool isHeavyStrike) const;
  bool IsHeavyStrikeKnockdownGuarded(const DamageTakenEventArgs& hit) const;
  bool ReactsToOrdinary(const DamageTakenEventArgs& hit) const;
  Vec3 AttackDirection(const DamageTakenEventArgs& hit) const;
  void Flinch(Vec3 attackDirection) const;

  Player& _player;
  double _lastDamageAt = -Infinity;
};
