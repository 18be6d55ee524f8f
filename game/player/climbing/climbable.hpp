// The interfaces of the ladders and ledges that the hero can climb.
#pragma once
#include "engine/assets/asset_ref.hpp"

class AudioEffect;
class Transform;

enum class LadderEnd : uint8_t { Top, Bottom };

class ILadder {
 public:
  virtual ~ILadder() = default;
  virtual Transform& EntranceAt(LadderEnd end) const = 0;         // position and rotation of the hero before he gets on
  virtual Transform& ExitAt(LadderEnd end) const = 0;             // where he stands when he has got off
  virtual const AssetRef<AudioEffect>& StepSoundRef() const = 0;  // empty: his usual one
};

class ILedge {
 public:
  virtual ~ILedge() = default;
  virtual Transform& Line() const = 0;  // he jumps up from a point on its x axis, with its rotation

  // Positions along the x axis of Line().
  virtual float LocalProjectedLeft() const = 0;
  virtual float LocalProjectedRight() const = 0;
  virtual float LocalProjectedPosition(Vec3 worldPosition) const = 0;
};
