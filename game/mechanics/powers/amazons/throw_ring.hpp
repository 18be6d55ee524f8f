// The ring on the ground around the hero while he can throw an axe. An enemy inside it prevents the throw.
#pragma once
#include "game/mechanics/effects/ground_ring.hpp"

class UM_AmazonSagarides_AmazonsThrow;

class ThrowRing {
 public:
  void Follow(const UM_AmazonSagarides_AmazonsThrow& power, Vec3 hero, LayerMask ground, bool isShown);  // each frame
  void Remove();

 private:
  void Place(Vec3 hero, float radius, LayerMask ground);

  Ref<GroundRing> _ring;
  Vec3 _at, _plantedAt;
  double _plantedTime = 0;
  float _opacity = 0;
};
