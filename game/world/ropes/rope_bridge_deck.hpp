// The spring model of a rope bridge: a node between each two planks and a fixed one at each end. It doesn't depend on a
// scene: all positions are in the bridge's local space.
#pragma once
#include <span>
#include <vector>

#include "engine/math/pose.hpp"
#include "game/world/ropes/rope_bridge_settings.hpp"

// Offsets, speeds and kicks are (aside, up, roll): metres, metres and degrees. `u` goes from 0 to 1 along the span.
class RopeBridgeDeck {
 public:
  static constexpr float Step = 1.f / 120, RestEpsilon = 0.0005f;

  struct Load {
    float U = 0.5f, Side = 0;  // Side from -1 to 1
    float Weight = 0;
  };
  struct Point {
    Vec3 Position;
    float Roll = 0;
  };

  RopeBridgeDeck(const RopeBridgeSettings& settings, std::vector<Pose> planksAtRest, Vec3 up);  // at least two planks

  float SpanLength() const { return _spanLength; }
  float LengthScale() const { return _lengthScale; }
  float Frequency() const;
  Vec3 Up() const { return _up; }
  Vec3 Side() const { return _side; }

  float SpanU(Vec3 local) const;  // below 0 or above 1 beyond the ends
  float DistanceToSpan(Vec3 local) const;
  Point DeckPoint(float u) const;
  Pose PlankPose(size_t plank) const;
  // How far a load at `loadAt` pulls the deck down at `u`. 1 is right under a load in the middle.
  static float Deflection(float u, float loadAt);

  void Push(float u, Vec3 kick);
  void Simulate(std::span<const Load> loads, float wind);  // advances the deck by one Step
  bool IsStill() const;
  void Reset();

 private:
  struct Node {
    Vec3 Rest;
    float U = 0;
    Vec3 Offset, Velocity;
  };
  Vec3 ToLocal(Vec3 offset) const { return _side * offset.X + _up * offset.Y; }
  float RollOf(Vec3 offset) const { return offset.Z + offset.X * _settings.RollPerMeter; }
  Vec3 TargetAt(float u, std::span<const Load> loads, float wind) const;

  const RopeBridgeSettings& _settings;
  std::vector<Pose> _planks;
  std::vector<Node> _nodes;
  Vec3 _up, _side, _spanDirection;
  float _spanLength = 0, _lengthScale = 1;
  float _windTime = 0;
};
