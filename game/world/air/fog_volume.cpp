/*
 * Measures how strongly a box affects a point, and keeps each volume registered with the fog
 * system while it is enabled.
 */
#include "game/world/air/fog_volume.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "game/world/air/fog_volume_system.hpp"

REGISTER_TYPE(FogVolumeData);
REGISTER_TYPE(FogSystemSettings);
REGISTER_TYPE(FogVolume);
REGISTER_TYPE(FogVolumeEvaluator);

void FogVolumeData::Describe(Fields& f) {
  f("color", Color);
  f("startDistance", StartDistance);
  f("endDistance", EndDistance);
}

void FogVolumeData::Validate(Checker& check) const {
  check.Expect(StartDistance < EndDistance, "ends before it starts: see its distances");
}

float FogVolume::EvaluateBlendFactor(Vec3 position) const {
  // The offset is turned into the box's axes. The depth is the distance to the nearest face, and
  // is negative outside.
  const Vec3 local = Tf().DirectionToLocal(position - Tf().Position()), half = Tf().Scale() / 2;
  const float depth = std::min({half.X - std::abs(local.X), half.Y - std::abs(local.Y), half.Z - std::abs(local.Z)});
  if (depth < 0) return 0;
  // In a box scaled to 40 on each axis, with a BlendDistance of 10, a point 15 from the centre
  // along one axis is 5 deep and gets 0.5. A BlendDistance of 0 gives 1 without a division.
  return depth >= BlendDistance ? 1 : depth / BlendDistance;
}

void FogVolume::OnEnabled() { FogVolumeSystem::Register(*this); }
void FogVolume::OnDisabled() { FogVolumeSystem::Unregister(*this); }

void FogVolume::Describe(Fields& f) {
  f("fogVolumeData", FogVolumeData);
  f("blendDistance", BlendDistance);
  f("priority", Priority);
}
