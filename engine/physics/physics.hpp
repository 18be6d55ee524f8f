// The physics world: its steps, and queries about what is where.
//
// Moved objects are seen at once: every query and step first takes over what has moved. Queries with invalid values (a
// direction that is no number, a sphere without size) throw std::invalid_argument.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/physics/collider.hpp"
#include "engine/physics/shape.hpp"
#include "engine/scene/layers.hpp"
#include "engine/scene/project_settings.hpp"

enum class Triggers : uint8_t { Global, Include, Ignore };  // Global: as QueriesSeeTriggers() says

struct Penetration {
  Vec3 Direction;  // moving the first collider by Depth in this direction separates the two, if both are convex
  float Depth = 0;
};

class Physics {
 public:
  // The game calls it once a frame, with at most Time::FixedStep. Moves the bodies, then runs the trigger and collision
  // callbacks: for touches that began, that go on and that ended. Their order is deterministic.
  static void Step(float seconds);

  static Vec3 Gravity() { return ProjectSettings::Gravity; }

  // Return the nearest hit, or nullopt. Colliders in which the cast starts, and faces seen from behind, aren't hit.
  static std::optional<CastHit> Ray(Vec3 from, Vec3 direction, float length = Infinity,
                                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static std::optional<CastHit> Sweep(const Shape& shape, const Pose& from, Vec3 direction, float length = Infinity,
                                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);

  // Find one hit for each collider, in the order in which the colliders were enabled, not by distance. A vector gets
  // all hits, a span as many as it has room for; both functions return how many. Colliders that a sweep overlaps at its
  // start have distance 0.
  static int RayAll(Vec3 from, Vec3 direction, float length, std::vector<CastHit>& hits,
                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int RayAll(Vec3 from, Vec3 direction, float length, std::span<CastHit> hits,
                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::vector<CastHit>& hits,
                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::span<CastHit> hits,
                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);

  // Find the colliders that a shape touches, in the order in which they were enabled.
  static int Overlap(const Shape& shape, const Pose& at, std::vector<Ref<Collider>>& found,
                     LayerMask layers = Layers::All, Triggers triggers = Triggers::Global);
  static int Overlap(const Shape& shape, const Pose& at, std::span<Ref<Collider>> found, LayerMask layers = Layers::All,
                     Triggers triggers = Triggers::Global);
  static bool Touches(const Shape& shape, const Pose& at, LayerMask layers = Layers::All,
                      Triggers triggers = Triggers::Global);

  // Whether queries with Triggers::Global see triggers. They do, unless a TriggerQueries says otherwise while it
  // exists:
  //   Physics::TriggerQueries ignored(false);
  static bool QueriesSeeTriggers() { return _queriesSeeTriggers; }
  class TriggerQueries {
   public:
    explicit TriggerQueries(bool see) : _before(std::exchange(_queriesSeeTriggers, see)) {}
    TriggerQueries(const TriggerQueries&) = delete;
    ~TriggerQueries() { _queriesSeeTriggers = _before; }

   private:
    bool _before;
  };

  // Makes two colliders ignore each other until one of them is destroyed: they neither touch nor trigger each other,
  // and a CharacterController moves through the other one. They may be disabled when it is called.
  static void IgnorePair(Collider& a, Collider& b, bool ignore = true);
  static bool IsIgnored(const Collider& a, const Collider& b);

  // How deep two colliders would overlap in these poses; nullopt if they wouldn't touch.
  static std::optional<Penetration> Penetrate(const Collider& a, const Pose& poseOfA, const Collider& b,
                                              const Pose& poseOfB);

 private:
  static inline bool _queriesSeeTriggers = true;
};
