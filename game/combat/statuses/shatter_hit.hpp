// Which blows break a shell of ice or stone, how much more they hurt, and how small the chips are.
#pragma once
#include "engine/particles/particle_curve.hpp"
#include "game/combat/health/health_base.hpp"

namespace ShatterHit {
inline constexpr float StrikeDamageScale = 2, OtherDamageScale = 1.5f;
inline constexpr float ChipsSizeScale = 0.5f, ChipsCountScale = 0.4f, ChipsSpeedScale = 0.7f;
inline constexpr float ChipsVolumeScale = 0.7f, ChipsLifetime = 8;

bool IsHit(DamageType damageType);  // true for physical and magical damage, but not for elements or petrification
bool Cracks(const Tags& hit);       // true if IsHit, and the damage isn't that of a status
float DamageScaleOf(DamageType damageType);

void Shrink(SceneObject& chips);  // changes all particle systems of the object
ParticleCurve Fewer(ParticleCurve count);
}  // namespace ShatterHit
