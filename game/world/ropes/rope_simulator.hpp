// A rope between two anchors, as a chain of points. If it has many points, worker threads simulate it while the frame
// continues.
#pragma once
#include <span>
#include <vector>

#include "engine/core/jobs.hpp"
#include "engine/scene/scene_object.hpp"

struct RopePoint {
  Vec3 NewPosition, OldPosition;  // now, and before the last step
  Vec3 Velocity;                  // metres a step
  bool IsIntersected = false;     // if true, each round of pulls first undoes the earlier pulls on this point

  static RopePoint At(Vec3 position) { return {.NewPosition = position, .OldPosition = position}; }
};

class RopeSimulator : public Component {
 public:
  static const std::vector<Ref<RopeSimulator>>& Ropes();  // the enabled ones
  static inline Event<> RopesChanged;

  bool AutoInitOnStart = false, AutoSimulate = false;
  int PointsCount = 35;  // a change takes effect at the next step
  float FullLength = 10;
  Vec3 Gravity{0, -9.8f, 0};
  int ConstraintsApplyCount = 50;
  bool ConstraintStartPoint = true, ConstraintEndPoint = true;  // whether each end is tied to its anchor

  float SegmentLength() const { return FullLength / float(PointsCount); }
  Transform& StartPoint() { return Anchor(_start); }
  Transform& EndPoint() { return Anchor(_end); }
  void SetStartPoint(Ref<Transform> anchor) { _start = anchor; }
  void SetEndPoint(Ref<Transform> anchor) { _end = anchor; }

  // Returns a point as it was before the latest step, which may still be running. All zeros if there is no such point.
  RopePoint operator[](int index) const;
  const JobHandle& Dependency() const { return _dependency; }

  // These lay out the rope in a straight line, or through the given positions. If `keepEndPoints` is false, the anchors
  // are moved to the ends of the rope.
  void Initialize();
  void Initialize(Vec3 startPoint, Vec3 endPoint, int segmentsCount, float fullLength, bool keepEndPoints);
  void Initialize(Vec3 startPoint, int segmentsCount, float fullLength);  // hangs straight down; moves the anchors
  void Initialize(std::span<const Vec3> positions, bool keepEndPoints);

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { _dependency.Wait(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Transform& Anchor(Ref<Transform>& anchor);  // creates the anchor if it is null
  void ScheduleSimulation();

  Ref<Transform> _start, _end;
  float _drag = 0.2f;  // the share of its speed that a point loses in each step

  std::vector<RopePoint> _points;  // workers use these two until _dependency has been waited for
  std::vector<Vec3> _pointsCache;
  std::vector<RopePoint> _cachedPointsToAccess;
  JobHandle _dependency;  // the last member, so that it is waited for before the others are destroyed
};
