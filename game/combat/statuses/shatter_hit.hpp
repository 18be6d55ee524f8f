// Which blows break a shell of ice or stone, how much more they hurt, and how small the chips are.
#pragma once
#include "engine/particles/particle_curve.hpp"
#include "game/combat/health/health_base.hpp"

namespace ShatterHit {
inline constexpr float StrikeDamageScale = 2, OtherDamageScale = 1.5f;
inline constexpr float ChipsSizeScale = 0.5f, ChipsCountScale = 0.4f, ChipsSpeedScale = 0.7f;
inline constexpr float ChipsVolumeScale = 0.7f, ChipsLifetime = 8;

bool IsHit(DamageType damageType);  // physical or magical, but no element and not the stone itself
bool Cracks(const Tags& hit);       // such a hit, unless a status dealt it
float DamageScaleOf(DamageType damageType);

void Shrink(SceneObject& chips);  // all particle systems on and below it
ParticleCurve Fewer(ParticleCurve count);
}  // namespace ShatterHit
