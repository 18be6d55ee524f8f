// Moves a walker along with the moving platform on which he stands.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class CharacterController;
class MovingPlatform;

// A platform carries the walker from the frame in which he touches it until he touches other ground, or the platform
// is no longer close below him.
class PlatformCarry {
 public:
  static constexpr int CarryGraceFrames = 3;
  static constexpr float CarryProbeDepth = 0.35f;

  void Touch(Ref<MovingPlatform> platform, Vec3 normal);  // call it for each contact; null for other ground
  Vec3 Carry(CharacterController& walker);                // call it once a frame; returns how far it tried to move him
  void LetGo() { *this = {}; }

 private:
  bool StandsOver(const MovingPlatform& carrier, Vec3 feet) const;

  Ref<MovingPlatform> _platform, _carrier;  // touched in this frame, and the one that carries him
  int _carrierFrames = 0;
  bool _otherGroundHit = false;
  Vec3 _pendingCarry;  // kept until it is long enough for the controller to move
};
