// The physical world: its steps, and questions about what is where.
//
// Moved objects are seen at once: every query and step first takes over what has moved. What can't be answered (a
// direction that is no number, a sphere without size) throws std::invalid_argument.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/physics/collider.hpp"
#include "engine/physics/shape.hpp"
#include "engine/scene/layers.hpp"
#include "engine/scene/project_settings.hpp"

enum class Triggers : uint8_t { Global, Include, Ignore };  // whether a query sees them; Global: as set for all

struct Penetration {
  Vec3 Direction;  // moving the first one so by Depth parts the two
  float Depth = 0;
};

class Physics {
 public:
  // The game calls it once a frame, with at most Time::FixedStep. Bodies move, then trigger and collision callbacks
  // run, before it returns: what began, what goes on, what ended, in an order that depends on nothing but the past.
  static void Step(float seconds);

  static Vec3 Gravity() { return ProjectSettings::Gravity; }

  // The nearest hit. Colliders in which the cast starts, and faces seen from behind, are no hits.
  static std::optional<CastHit> Ray(Vec3 from, Vec3 direction, float length = Infinity,
                                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static std::optional<CastHit> Sweep(const Shape& shape, const Pose& from, Vec3 direction, float length = Infinity,
                                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);

  // One hit for each collider, in the order in which the colliders came into the world, not by distance. A vector is
  // filled with all, a span until it is full; both return how many. What a sweep overlaps at its start has distance 0.
  static int RayAll(Vec3 from, Vec3 direction, float length, std::vector<CastHit>& hits,
                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int RayAll(Vec3 from, Vec3 direction, float length, std::span<CastHit> hits,
                    LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::vector<CastHit>& hits,
                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);
  static int SweepAll(const Shape& shape, const Pose& from, Vec3 direction, float length, std::span<CastHit> hits,
                      LayerMask layers = Layers::DefaultQuery, Triggers triggers = Triggers::Global);

  // The colliders that a shape touches, in the same order.
  static int Overlap(const Shape& shape, const Pose& at, std::vector<Ref<Collider>>& found,
                     LayerMask layers = Layers::All, Triggers triggers = Triggers::Global);
  static int Overlap(const Shape& shape, const Pose& at, std::span<Ref<Collider>> found, LayerMask layers = Layers::All,
                     Triggers triggers = Triggers::Global);
  static bool Touches(const Shape& shape, const Pose& at, LayerMask layers = Layers::All,
                      Triggers triggers = Triggers::Global);

  // What queries with Triggers::Global do; they see triggers at first. Changed for a while by a scope:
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

  // Two colliders that neither touch nor trigger each other, nor stop each other's controllers, until one of them dies.
  // It doesn't matter whether they are enabled.
  static void IgnorePair(Collider& a, Collider& b, bool ignore = true);
  static bool IsIgnored(const Collider& a, const Collider& b);

  // How deep two colliders would be in each other if they stood there. None if they don't touch.
  static std::optional<Penetration> Penetrate(const Collider& a, const Pose& poseOfA, const Collider& b,
                                              const Pose& poseOfB);

 private:
  static inline bool _queriesSeeTriggers = true;
};
