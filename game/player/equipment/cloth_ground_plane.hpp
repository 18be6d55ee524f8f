// Keeps a collision plane on the ground below the tip of the hero's cloth, so that the cloth doesn't sink in.
#pragma once
#include <array>

#include "engine/cloth/cloth_collider.hpp"
#include "engine/physics/collider.hpp"

class Player;

class ClothGroundPlane : public Component {
 public:
  void Bind(Player& player);  // called in the first frame if a Player is on this object or above it
  std::optional<CastHit> TryGetGround();

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  static float Smoothing(float smoothTime);  // the share of the remaining distance that is covered in this frame

  Ref<ClothPlane> _plane;
  Ref<Transform> _tip;
  float _probeAbove = 1.5f, _probeBelow = 5;                   // metres above and below the hero's feet
  float _fallTime = 0.1f, _riseTime = 0.5f, _tiltTime = 0.1f;  // seconds
  float _snapHeight = 2;                                       // metres: if the height differs by more, the plane jumps

  std::array<CastHit, 8> _hits;
  Ref<Player> _player;
  LayerMask _groundLayers;
  std::optional<Pose> _placed;  // the plane's last pose; the plane itself may be moved along with the hero
};
