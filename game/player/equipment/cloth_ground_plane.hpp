// Keeps a plane under the end of something that hangs from the hero, so that it lies on the ground and not in it.
#pragma once
#include <array>

#include "engine/cloth/cloth_collider.hpp"
#include "engine/physics/collider.hpp"

class Player;

class ClothGroundPlane : public Component {
 public:
  void Bind(Player& player);  // by itself, if it starts below him
  std::optional<CastHit> TryGetGround();

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void Describe(Fields& f) override;

 private:
  static float Smoothing(float smoothTime);  // the share of its way that it goes in this frame

  Ref<ClothPlane> _plane;
  Ref<Transform> _tip;
  float _probeAbove = 1.5f, _probeBelow = 5;                   // metres from his feet
  float _fallTime = 0.1f, _riseTime = 0.5f, _tiltTime = 0.1f;  // seconds
  float _snapHeight = 2;                                       // farther than this it jumps

  std::array<CastHit, 8> _hits;
  Ref<Player> _player;
  LayerMask _groundLayers;
  std::optional<Pose> _placed;  // kept here, since the plane may be carried along by the hero
};
