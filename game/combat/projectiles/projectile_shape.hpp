// The body of a projectile that is large or spins, and the sweep of it through one step.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/physics/collider.hpp"

class ProjectileShape {
 public:
  static constexpr float MaxShapeTurnPerCast = 6;  // degrees
  static constexpr int MaxShapeCastsPerStep = 64;

  enum class Verdict { Skip, Take, StopHere };

  struct ShapePart {
    Ref<::Collider> Collider;  // that it was made from
    Shape Solid;
    Pose Offset;  // from the root, turned with it, in metres
  };
  struct Motion {  // of one step: the centre of the spin goes straight while the body turns about it
    Vec3 FromCenter, ToCenter;
    Vec3 Pivot;  // from the root to that centre, turned with the root
    Quat FromRotation;
    float Turn = 0;  // degrees
    Vec3 Axis = Vec3::Up;

    Pose PoseAt(float t) const;
  };
  struct Contact {
    CastHit Hit;
    Pose Root;  // where the projectile is at that moment
    Ref<Collider> Own;
  };

  void Set(const Transform& root, std::span<const Ref<Collider>> colliders);  // boxes, spheres and capsules count
  bool IsEmpty() const { return _parts.empty(); }
  std::span<const ShapePart> Parts() const { return _parts; }

  void RememberLaunchOverlaps(const Transform& root, LayerMask layers);  // what it starts in isn't hit from inside
  std::optional<Contact> FindHit(const Motion& motion, LayerMask layers,
                                 FunctionRef<Verdict(const CastHit&)> judge) const;

 private:
  struct ShapeHit;
  void CastPart(const ShapePart& part, const Pose& start, const Pose& end, LayerMask layers,
                std::vector<ShapeHit>& found) const;

  std::vector<ShapePart> _parts;
  std::vector<Ref<Collider>> _launchOverlaps;
};

// Nearest first; equal ones keep their order.
void SortByDistance(std::span<CastHit> hits);
