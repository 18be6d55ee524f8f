// Moves the holder of a large shield, so that the shield isn't in the way of what the hero does.
#pragma once
#include "game/player/movement/mover_extensions.hpp"

class PlayerMoverExtension_ScutumShieldPosition : public PlayerMoverExtension {
 public:
  void UpdateWith(PlayerMover& mover) override;
  void Describe(Fields& f) override;

 private:
  float _speed = 20;
  Ref<Transform> _idlePosition, _idlePositionMovement, _idleOneHandUpPosition, _blockPosition;
};
