/*
 * Simulates a rope by its positions: a point's speed is the way it went in the last step, and
 * repeated pulls bring neighbours back to the segment length. ScheduleSimulation waits for the
 * previous step, copies its result for readers, and then runs the next one at once or gives it to
 * workers. Whoever changes _points must therefore wait for _dependency first. The enabled ropes
 * are kept in a static list, and an event tells when it changes.
 */
#include "game/world/ropes/rope_simulator.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(RopeSimulator);

namespace {
std::vector<Ref<RopeSimulator>> enabledRopes;

void ForgetRopes() {
  enabledRopes.clear();
  RopeSimulator::RopesChanged.Clear();
}

// Each call touches only the point with its index, so batches can run side by side.
struct ApplyVelocityJob {
  std::span<RopePoint> Points;
  Vec3 Acceleration;
  float Drag;

  void operator()(int index) const {
    RopePoint& point = Points[size_t(index)];
    // The difference of positions includes what the pulls did in the last step. A point that moved
    // 0.1 m goes on by 0.08 m with a drag of 0.2 and no gravity.
    point.Velocity = (point.NewPosition - point.OldPosition + Acceleration) * (1 - Drag);
    point.OldPosition = point.NewPosition;
    point.NewPosition += point.Velocity;
  }
};

// Runs as a single call, because each pull starts from the result of the one before.
struct ApplyConstraintJob {
  std::span<RopePoint> Points;
  std::span<Vec3> PointsCache;
  float SegmentLength;
  int ConstraintsApplyCount;
  Vec3 StartPoint, EndPoint;
  bool HasStartPoint, HasEndPoint;

  void operator()(int) const {
    // Remembers where the points were before any pull, so that intersected points can be put back
    // there in each round.
    std::ranges::transform(Points, PointsCache.begin(), &RopePoint::NewPosition);
    for (int round = 0; round < ConstraintsApplyCount; ++round) {
      Pin();
      for (size_t i = 0; i < Points.size(); ++i)
        if (Points[i].IsIntersected) Points[i].NewPosition = PointsCache[i];
      for (size_t i = 0; i + 1 < Points.size(); ++i) Pull(Points[i].NewPosition, Points[i + 1].NewPosition, i == 0);
    }
    // The last round may have moved the tied ends, so they are put back once more.
    Pin();
  }

  void Pin() const {
    if (HasStartPoint) Points.front().NewPosition = StartPoint;
    if (HasEndPoint) Points.back().NewPosition = EndPoint;
  }

  // Moves both points half of the error, also when they are too close. At 0 and 2 with a segment
  // length of 1, they go to 0.5 and 1.5; in the first pair a stays at 0 and b goes to 1.
  void Pull(Vec3& a, Vec3& b, bool isFirst) const {
    const float distance = Distance(a, b);
    // Points in the same place have no direction to be pushed in, and the division below would
    // fail.
    if (distance == 0) return;
    const Vec3 change = (a - b) * (1 - SegmentLength / distance);
    if (!isFirst) a -= change / 2;
    b += isFirst ? change : change / 2;
  }
};
}  // namespace

START_UP(ResetStatics, &ForgetRopes);

const std::vector<Ref<RopeSimulator>>& RopeSimulator::Ropes() { return enabledRopes; }

RopePoint RopeSimulator::operator[](int index) const {
  // A negative index becomes a huge size_t, so this one test rejects it too.
  return size_t(index) < _cachedPointsToAccess.size() ? _cachedPointsToAccess[size_t(index)] : RopePoint{};
}

Transform& RopeSimulator::Anchor(Ref<Transform>& anchor) {
  if (!anchor) anchor = &Object().InScene()->Create("Rope anchor").Tf();
  return *anchor;
}

void RopeSimulator::Initialize() {
  Initialize(StartPoint().Position(), EndPoint().Position(), PointsCount, FullLength, true);
}

void RopeSimulator::Initialize(Vec3 startPoint, int segmentsCount, float fullLength) {
  Initialize(startPoint, startPoint - Vec3::Up * fullLength, segmentsCount, fullLength, false);
}

void RopeSimulator::Initialize(Vec3 startPoint, Vec3 endPoint, int segmentsCount, float fullLength,
                               bool keepEndPoints) {
  FullLength = fullLength;
  std::vector<Vec3> positions;
  for (int i = 0; i < segmentsCount; ++i)
    positions.push_back(Lerp(startPoint, endPoint, float(i) / float(segmentsCount)));
  Initialize(positions, keepEndPoints);
}

void RopeSimulator::Initialize(std::span<const Vec3> positions, bool keepEndPoints) {
  // A worker may still be using the points that are cleared here.
  _dependency.Wait();
  _points.clear();
  for (Vec3 position : positions) _points.push_back(RopePoint::At(position));
  PointsCount = int(positions.size());
  if (!keepEndPoints && !positions.empty()) {
    StartPoint().SetPosition(positions.front());
    EndPoint().SetPosition(positions.back());
  }
  // Also fills the copy for readers, so the new layout can be read at once.
  ScheduleSimulation();
}

void RopeSimulator::ScheduleSimulation() {
  constexpr int Batch = 30;
  constexpr int PullsWorthAWorker = 1000;  // with fewer pulls, waking a worker takes longer than the work
  // The anchors are read here, before the jobs start, and the jobs get plain positions.
  const Vec3 start = StartPoint().Position(), end = EndPoint().Position();
  _dependency.Wait();
  // If PointsCount has grown, the new points start at the end anchor; if it has shrunk, the last
  // points are dropped.
  _points.resize(size_t(std::max(PointsCount, 0)), RopePoint::At(end));
  _pointsCache.resize(_points.size());
  _cachedPointsToAccess = _points;
  if (_points.empty()) return;

  // The jobs hold spans of the two vectors, which must not be resized until the step is done.
  const ApplyVelocityJob fall{_points, Gravity * float(Time::Delta()), _drag};
  const ApplyConstraintJob tie{_points, _pointsCache, SegmentLength(),      ConstraintsApplyCount,
                               start,   end,          ConstraintStartPoint, ConstraintEndPoint};
  // The default 35 points with 50 rounds make 1750 pulls and go to a worker; 19 points make 950
  // and are done here.
  if (PointsCount * ConstraintsApplyCount >= PullsWorthAWorker) {
    // The pulls depend on the job that moves the points, and start after it.
    _dependency = Jobs::For(1, 1, tie, Jobs::For(PointsCount, Batch, fall));
    return;
  }
  for (int i = 0; i < PointsCount; ++i) fall(i);
  tie(0);
}

void RopeSimulator::OnFirstFrame() {
  if (AutoInitOnStart) Initialize();
}

void RopeSimulator::OnFrame() {
  if (AutoSimulate && Time::Delta() > 0) ScheduleSimulation();
}

void RopeSimulator::OnEnabled() {
  enabledRopes.push_back(this);
  RopesChanged.Raise();
}

void RopeSimulator::OnDisabled() {
  std::erase(enabledRopes, Ref<RopeSimulator>(this));
  RopesChanged.Raise();
}

void RopeSimulator::Describe(Fields& f) {
  f("autoInitOnStart", AutoInitOnStart);
  f("autoSimulate", AutoSimulate);
  f("start", _start);
  f("end", _end);
  f("pointsCount", PointsCount);
  f("fullLength", FullLength);
  f("drag", _drag);
  f("gravity", Gravity);
  f("constraintsApplyCount", ConstraintsApplyCount);
  f("constraintStartPoint", ConstraintStartPoint);
  f("constraintEndPoint", ConstraintEndPoint);
}

// SegmentLength divides by this count.
void RopeSimulator::Validate(Checker& check) const { check.Expect(PointsCount >= 1, "has no points"); }
