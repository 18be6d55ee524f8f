// Shakes: sources send impulses, and virtual cameras with a listener on their object tremble.
#pragma once
#include <array>
#include <optional>

#include "engine/assets/asset.hpp"
#include "engine/math/curve.hpp"
#include "engine/math/pose.hpp"
#include "engine/scene/scene_object.hpp"

// A movement that was drawn or recorded, for impulses that follow no simple shape.
class ImpulseSignal : public Asset {
 public:
  std::array<Curve, 3> Position, Rotation;  // x, y and z over a time from 0 to 1; Rotation in degrees
  Pose At(float t) const;
  void Describe(Fields& f) override;
};

enum class ImpulseShape : uint8_t { Custom, Recoil, Bump, Explosion, Rumble };

enum class ImpulseReach : uint8_t {
  Uniform,      // the same everywhere
  Dissipating,  // weaker with the distance
  Propagating,  // weaker and later with the distance
};

struct ImpulseDefinition {
  uint32_t Channels = 1;  // bits
  ImpulseShape Shape = ImpulseShape::Bump;
  Curve CustomShape;
  Ptr<ImpulseSignal> Signal;  // instead of a shape; its position is multiplied by the velocity, axis by axis
  float Duration = 0.2f;
  float AmplitudeGain = 1;
  ImpulseReach Reach = ImpulseReach::Uniform;
  float DissipationRate = 0.25f;  // 0: constant up to DissipationDistance; 0.25: linear; 1: strong only near the source
  float DissipationDistance = 100;
  float PropagationSpeed = 343;

  const Curve& Course() const;               // the shape as a curve, from 0 to the time of its last key
  Pose At(float part, Vec3 velocity) const;  // `part` is the share of its time that has passed
  void Describe(Fields& f);
};

// An impulse that was sent. Code that keeps it may still stretch, move or stop it.
class ImpulseEvent : public Shared {
 public:
  ImpulseDefinition Definition;
  Vec3 Position, Velocity;
  double StartTime = 0;                      // on the clock of Impulses::Now
  float Attack = 0, Sustain = 0, Decay = 0;  // seconds of swelling, of full strength and of fading
  bool HoldsForever = false;                 // it repeats until it is stopped
  float Length() const { return Attack + Sustain + Decay; }
  void Stop();
};

class ImpulseListener : public Component {
 public:
  enum class Mode : uint8_t { Sum, Strongest };
  uint32_t Channels = 1;
  Mode Combines = Mode::Sum;
  float Gain = 1;
  bool IgnoresHeight = false;  // only horizontal distances count
  void Describe(Fields& f) override;
};

class ImpulseSource : public Component {
 public:
  std::optional<ImpulseDefinition> Definition = ImpulseDefinition();
  Vec3 DefaultVelocity{0, -1, 0};

  // The Fire functions do nothing without a Definition.
  void Fire() { Fire(1); }
  void Fire(float force) { FireAt(Tf().Position(), DefaultVelocity * force); }
  void FireAt(Vec3 point, Vec3 velocity);
  void Describe(Fields& f) override;
};

namespace Impulses {
double Now();
Ptr<ImpulseEvent> Start(const ImpulseDefinition& definition, Vec3 position, Vec3 velocity);
Pose At(Vec3 position, const ImpulseListener& listener);  // in the camera's space; without the listener's gain
}  // namespace Impulses
