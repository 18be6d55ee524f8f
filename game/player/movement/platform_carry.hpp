// Lets a walker go with the moving platform on which he stands.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class CharacterController;
class MovingPlatform;

// A platform carries from the frame in which it is touched until other ground is, or until he is no longer over it.
class PlatformCarry {
 public:
  static constexpr int CarryGraceFrames = 3;
  static constexpr float CarryProbeDepth = 0.35f;

  void Touch(Ref<MovingPlatform> platform, Vec3 normal);  // for all that he runs into; none if it is no platform
  Vec3 Carry(CharacterController& walker);                // once a frame; how far it took him
  void LetGo() { *this = {}; }

 private:
  bool StandsOver(const MovingPlatform& carrier, Vec3 feet) const;

  Ref<MovingPlatform> _platform, _carrier;  // touched in this frame; that which carries
  int _carrierFrames = 0;
  bool _otherGroundHit = false;
  Vec3 _pendingCarry;  // too short for the controller so far
};
