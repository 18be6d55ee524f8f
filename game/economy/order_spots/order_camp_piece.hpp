// A thing of a camp that settles on the land where it stands, or is switched off if it doesn't fit there. Pieces
// below it in the tree of objects are placed after it.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"
#include "engine/scene/layers.hpp"

class NavObstacle;

// Everything random follows from the place: the same camp at the same spot looks the same.
class OrderCampPiece : public Component {
 public:
  bool Placed() const { return _placed; }  // true even if it was switched off: pieces below it needn't wait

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
  Ref<NavObstacle> _obstacle;  // off until the piece is placed
  float _jitter = 0, _yawJitter = 0;
  bool _placed = false;
};
