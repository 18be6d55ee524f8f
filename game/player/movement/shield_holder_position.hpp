// Moves the transform that holds a large shield to fit what the hero does: standing, walking or blocking.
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
