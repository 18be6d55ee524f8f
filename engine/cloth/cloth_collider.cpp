#include "engine/cloth/cloth_collider.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(ClothCollider);
REGISTER_TYPE(ClothCapsule);
REGISTER_TYPE(ClothPlane);

Vec3 ClothBody::Outside(Vec3 point, float radius) const {
  if (IsPlane) return point + Way * std::max(radius - Dot(point - Start, Way), 0.f);
  const float length = LengthSquared(Way), part = length > 0 ? Clamp01(Dot(point - Start, Way) / length) : 0;
  const Vec3 middle = Start + Way * part, out = point - middle;
  const float wanted = radius + LerpUnclamped(StartRadius, EndRadius, part), distance = ::Length(out);
  return distance >= wanted || distance < 1e-5f ? point : middle + out * (wanted / distance);
}

ClothBody ClothCapsule::Body() const {
  const Vec3 scale = Tf().Scale(), up = Tf().Up();
  const float width = std::max(std::abs(scale.X), std::abs(scale.Z));
  const float start = StartRadius * width, end = EndRadius * width;
  const float length = std::max(Length * std::abs(scale.Y), start + end);
  const Vec3 bottom = Tf().Position() - up * (IsCentered ? length / 2 : 0);
  return {.Start = bottom + up * start, .Way = up * (length - start - end), .StartRadius = start, .EndRadius = end};
}

void ClothCapsule::Describe(Fields& f) {
  f("startRadius", StartRadius);
  f("endRadius", EndRadius);
  f("length", Length);
  f("isCentered", IsCentered);
}
