/*
 * Sorts blows by whether they break a shell, weighs their damage, and thins out the particles of
 * the chips. Nothing here keeps state: Cracks builds on IsHit, and Shrink sends the count of each
 * burst through Fewer.
 */
#include "game/combat/statuses/shatter_hit.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/combat/damage/hit_tags.hpp"

bool ShatterHit::IsHit(DamageType damageType) {
  return damageType.Is(DamageType::Physical) ||
         (damageType.Is(DamageType::Magical) && damageType.IsNot(DamageType::Petrification));
}

bool ShatterHit::Cracks(const Tags& hit) {
  const DamageType* type = hit.Get<DamageType>();
  // A hit that carries no damage type cracks nothing.
  return type && IsHit(*type) && !hit.Has<TickDamageType>();
}

float ShatterHit::DamageScaleOf(DamageType damageType) {
  return damageType.Is(DamageType::Strike) ? StrikeDamageScale : OtherDamageScale;
}

void ShatterHit::Shrink(SceneObject& chips) {
  for (const auto particles : chips.FindAllBelow<ParticleSystem>(true)) {
    particles->Main.StartSize *= ChipsSizeScale;
    particles->Main.StartSpeed *= ChipsSpeedScale;
    particles->Emission.RateOverTime *= ChipsCountScale;
    for (ParticleBurst& burst : particles->Emission.Bursts) burst.Count = Fewer(burst.Count);
  }
}

ParticleCurve ShatterHit::Fewer(ParticleCurve count) {
  count *= ChipsCountScale;
  // A burst never shrinks to nothing: 10 particles become 4, but 1 * 0.4 would round to 0 and is
  // raised to 1.
  count.Min = float(std::max(1, RoundToInt(count.Min)));
  count.Max = float(std::max(1, RoundToInt(count.Max)));
  return count;
}
