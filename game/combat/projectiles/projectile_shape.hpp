// The body of a projectile that is large or spins, and its sweep through one step.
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
    Ref<::Collider> Collider;  // from which this part was made
    Shape Solid;
    Pose Offset;  // relative to the root's position and rotation, in metres
  };
  struct Motion {  // in one step: the centre of the spin moves in a straight line, and the body turns about it
    Vec3 FromCenter, ToCenter;
    Vec3 Pivot;  // from the root to the centre of the spin, in the root's axes
    Quat FromRotation;
    float Turn = 0;  // degrees
    Vec3 Axis = Vec3::Up;

    Pose PoseAt(float t) const;
  };
  struct Contact {
    CastHit Hit;
    Pose Root;  // where the projectile is at the contact
    Ref<Collider> Own;
  };

  void Set(const Transform& root, std::span<const Ref<Collider>> colliders);  // only boxes, spheres and capsules
  bool IsEmpty() const { return _parts.empty(); }
  std::span<const ShapePart> Parts() const { return _parts; }

  void RememberLaunchOverlaps(const Transform& root, LayerMask layers);  // so that it doesn't hit what it starts inside
  std::optional<Contact> FindHit(const Motion& motion, LayerMask layers,
                                 FunctionRef<Verdict(const CastHit&)> judge) const;

 private:
  struct ShapeHit;
  void CastPart(const ShapePart& part, const Pose& start, const Pose& end, LayerMask layers,
                std::vector<ShapeHit>& found) const;

  std::vector<ShapePart> _parts;
  std::vector<Ref<Collider>> _launchOverlaps;
};

// A stable sort, nearest first.
void SortByDistance(std::span<CastHit> hits);
