#include "engine/animation/reaching_chain.hpp"

#include <array>

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/math/bezier.hpp"

REGISTER_TYPE(ReachingChain);

namespace {
constexpr size_t CurvePieces = 32;  // pieces in which the length of the curve is measured
}

void ReachingChain::OnCreated() {
  if (!Root || !Tip || !Tip->IsUnder(*Root)) return;
  for (Transform* bone = Tip.Get(); bone != Root->Parent(); bone = bone->Parent())
    _links.insert(_links.begin(), {.Bone = bone, .Share = 0, .At = bone->Position(), .Turn = {}});
  float length = 0;
  for (size_t i = 1; i < _links.size(); ++i) {
    length += Distance(_links[i - 1].At, _links[i].At);
    _links[i].Share = length;
  }
  if (length > 0)
    for (Link& link : _links) link.Share /= length;
}

void ReachingChain::Bend() {
  if (Weight <= 0 || _links.size() < 2 || !Middle || !Goal || !_links[0].Bone) return;
  SpreadAlong(_links[0].Bone->Position(), Middle->Position(), Goal->Position());
  TurnLinks();
  for (Link& link : _links)
    if (link.Bone) link.Bone->SetPose(link.At, link.Turn);
}

// Places the links on a parabola that passes exactly through `middle`.
void ReachingChain::SpreadAlong(Vec3 start, Vec3 middle, Vec3 end) {
  const Vec3 control = middle * 2 - (start + end) / 2;
  std::array<float, CurvePieces + 1> lengths{};
  Vec3 last = start;
  for (size_t i = 1; i <= CurvePieces; ++i) {
    const Vec3 next = Bezier(start, control, end, float(i) / CurvePieces);
    lengths[i] = lengths[i - 1] + Distance(last, next);
    last = next;
  }
  size_t piece = 1;
  for (Link& link : _links) {
    const float way = link.Share * lengths.back();
    while (piece < CurvePieces && lengths[piece] < way) ++piece;
    const float part = InverseLerp(lengths[piece - 1], lengths[piece], way);
    link.At = Bezier(start, control, end, (float(piece - 1) + part) / CurvePieces);
  }
}

void ReachingChain::TurnLinks() {
  const Transform* base = _links[0].Bone->Parent();
  Quat turn = base ? base->Rotation() : Quat::Identity;
  Vec3 along = turn * Vec3::Forward;
  for (size_t i = 0; i + 1 < _links.size(); ++i) {
    const Vec3 way = Normalized(_links[i + 1].At - _links[i].At);
    if (way != Vec3::Zero) {
      turn = Quat::FromTo(along, way) * turn;
      along = way;
    }
    _links[i].Turn = turn;
  }
  const Quat end = Goal->Rotation();
  const float twist = SignedAngle(turn * Vec3::Up, ProjectOnPlane(end * Vec3::Up, along), along);
  for (Link& link : _links) link.Turn = link.Turn * Quat::AngleAxis(twist * link.Share, Vec3::Forward);
  _links.back().Turn = end;
}

void ReachingChain::Describe(Fields& f) {
  PoseConstraint::Describe(f);
  f("root", Root, Fill::Required);
  f("tip", Tip, Fill::Required);
  f("middle", Middle, Fill::Required);
  f("goal", Goal, Fill::Required);
}

void ReachingChain::Validate(Checker& check) const {
  check.Expect(!Root || !Tip || Tip->IsUnder(*Root), "has a tip that isn't below its root");
}
