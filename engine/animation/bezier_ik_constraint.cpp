/*
 * Turns a chain of bones so that it follows a Bézier curve. OnCreated collects the chain from Root
 * to Tip and measures its length. Bend first samples the curve into _curve, which
 * GetPointAtDistance reads, and then points the bones along it piece by piece.
 */
#include "engine/animation/bezier_ik_constraint.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(BezierIKConstraint);

void BezierIKConstraint::OnCreated() {
  if (!Root || !Tip || !Tip->IsUnder(*Root)) return;
  for (Transform* bone = Tip.Get(); bone != Root->Parent(); bone = bone->Parent()) {
    if (!_chain.empty()) _maxReach += Distance(bone->Position(), _chain.front()->Position());
    _chain.insert(_chain.begin(), bone);
  }
}

void BezierIKConstraint::Bend() {
  if (Weight <= 0 || Points.size() < 2 || _chain.empty()) return;
  for (int step = 0; step <= Steps; ++step) _curve[size_t(step)] = GetBezierPoint(float(step) / Steps);

  const float links = float(std::max<size_t>(_chain.size() - 1, 1));
  Vec3 from = GetPointAtDistance(0);
  // Goes from root to tip, since turning a bone turns those below it. With three bones and a
  // length of 2, the first points from distance 0 to 1 and the second from 1 to 2.
  for (size_t i = 0; i < _chain.size(); ++i) {
    const Vec3 to = GetPointAtDistance(_maxReach * std::min(float(i + 1) / links, 1.f));
    _chain[i]->SetRotation(Quat::Look(Normalized(to - from)));
    from = to;
  }
}

Vec3 BezierIKConstraint::GetBezierPoint(float t) const {
  const float degree = float(Points.size() - 1);
  Vec3 sum;
  float binomial = 1, k = 0;
  for (const auto point : Points) {
    sum += point->Position() * (binomial * std::pow(1 - t, degree - k) * std::pow(t, k));
    // For four points, this runs through 1, 3, 3, 1.
    binomial *= (degree - k) / (k + 1);
    ++k;
  }
  return sum;
}

Vec3 BezierIKConstraint::GetPointAtDistance(float distance) const {
  for (size_t i = 1; i < _curve.size(); ++i) {
    const float step = Distance(_curve[i - 1], _curve[i]);
    // The test of step avoids 0 / 0 where two samples coincide.
    if (distance <= step) return step > 0 ? Lerp(_curve[i - 1], _curve[i], distance / step) : _curve[i];
    distance -= step;
  }
  return _curve.back();
}

void BezierIKConstraint::Describe(Fields& f) {
  PoseConstraint::Describe(f);
  f("root", Root, Fill::Required);
  f("tip", Tip, Fill::Required);
  f("points", Points);
}

void BezierIKConstraint::Validate(Checker& check) const {
  // A missing root or tip passes here, as Describe marks both as required.
  check.Expect(!Root || !Tip || Tip->IsUnder(*Root), "has a tip that isn't below its root");
}
