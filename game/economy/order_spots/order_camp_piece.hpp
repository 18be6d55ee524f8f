// A thing of a camp that finds its own place on the land, or does without one. What stands on it comes after it.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"
#include "engine/scene/layers.hpp"

class NavObstacle;

// Nothing is random but by the place: the same camp at the same spot looks the same.
class OrderCampPiece : public Component {
 public:
  bool Placed() const { return _placed; }  // or gone: those on it need not wait any more

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Heights {
    float Lowest, Highest;
  };

  Task<> Settle();
  bool FitsAt(const Transform& root, Heights ground) const;
  float PlaceUnit(int salt) const;
  const Transform& CampRoot() const;
  void ApplyJitter();
  Vec3 FootprintPoint(Vec2 sample) const;
  std::optional<float> GroundHeight(const Transform& root, Vec3 point) const;
  std::optional<Heights> MeasureGround(const Transform& root) const;
  bool IsBlocked(const Transform& root) const;
  bool StandsOnNavMesh() const;
  bool StandsInWater() const;

  LayerMask _ground{1};  // what it may stand on, and must not stand in
  float _maxUnevenness = 0.3f;
  float _maxStep = 1.2f;           // from the height of the camp
  float _navMeshDistance = 0.75f;  // 0: it may stand where nobody walks
  Vec3 _footprint = Vec3::One, _footprintOffset;
  float _chance = 1;
  Ref<NavObstacle> _obstacle;  // off until it stands
  float _jitter = 0, _yawJitter = 0;
  bool _placed = false;
};
