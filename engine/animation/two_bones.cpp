#include "engine/animation/two_bones.hpp"

namespace {
// Returns the rotation of a bone that points along its z axis and bends about its y axis, the hinge.
Quat Along(Vec3 direction, Vec3 hinge) { return Quat::Look(direction, hinge); }
}  // namespace

TwoBones::TwoBones(Vec3 upper, Vec3 lower) : _upperLength(::Length(upper)), _lowerLength(::Length(lower)) {
  const Vec3 whole = upper + lower, bend = ProjectOnPlane(upper, whole);
  _pole = ::Length(bend) > 0.001f ? Normalized(bend) : Vec3::Forward;
  const Vec3 hinge = Cross(whole, _pole);
  _upperRest = Inverse(Along(upper, hinge));
  _lowerRest = Inverse(Along(lower, hinge));
}

TwoBones::Turns TwoBones::Reach(Vec3 way, Vec3 pole) const {
  const float a = _upperLength, b = _lowerLength;
  const float reach = std::clamp(::Length(way), std::abs(a - b) + 0.01f * std::min(a, b), (a + b) * 0.999f);
  const Vec3 straight = way == Vec3::Zero ? Vec3{0, -1, 0} : Normalized(way);
  Vec3 side = Normalized(ProjectOnPlane(pole, straight));
  if (side == Vec3::Zero) side = Normalized(ProjectOnPlane(Vec3::Forward, straight));
  const float along = (a * a + reach * reach - b * b) / (2 * reach);
  const Vec3 middle = straight * along + side * std::sqrt(std::max(a * a - along * along, 0.f));
  const Vec3 hinge = Cross(straight, side);
  return {Along(middle, hinge) * _upperRest, Along(straight * reach - middle, hinge) * _lowerRest};
}
