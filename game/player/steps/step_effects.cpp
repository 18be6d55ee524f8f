/*
 * Throws up particles where a foot meets the ground. Emit finds the row of settings for the
 * collider, falls back to Dust without one, and fires the particles by hand, tinted by the light
 * at the point of contact. Two tables spare repeated work: one keeps the row of a collider, the
 * other the cloned emitter of an effect.
 */
#include "game/player/steps/step_effects.hpp"

#include "engine/particles/effect_controller.hpp"
#include "engine/scene/clone.hpp"
#include "game/effects/probe_light.hpp"

void StepEffects::Emit(Vec3 position, const CastHit& ground) {
  const auto* own = StepFxOf(*ground.Collider);
  const Ptr<Template>& effect = own ? own->Prefab : Dust;
  if (!effect) return;

  const float amount = own && own->Amount > 0 ? own->Amount : 1;
  const Color shade = ProbeLight::Tint(ground.Point, ground.Normal);
  const StepEmitter& emitter = EmitterOf(*effect);
  emitter.Root->Tf().SetPosition(position);
  for (const auto system : emitter.Systems) {
    const auto& bursts = system->Emission.Bursts;
    // Just the first burst counts: an amount of 2 and a burst of 5 give 10 particles. A system
    // without bursts counts as 1.
    const int count = RoundToInt(amount * (bursts.empty() ? 1 : bursts.front().Count.At(0, _random.Share())));
    for (int i = 0; i < count; ++i) {
      const Color color = ProbeLight::Apply(system->Main.StartColor.At(0, _random.Share()), shade);
      system->Emit(1, {.Position = position, .Tint = color, .ApplyShape = true});
    }
  }
}

const FootPrintsSettings::StepFx* StepEffects::StepFxOf(Collider& ground) {
  if (!Grounds) return nullptr;
  if (!_stepFxByCollider.Has(&ground)) {
    _stepFxByCollider.Prune();  // drops the colliders of unloaded squares of the world
    // A missing row is stored too, as -1, so plain ground isn't looked up again at the next step.
    _stepFxByCollider[&ground] = Grounds->StepFxIndex(Grounds->SurfaceName(ground));
  }
  const int row = _stepFxByCollider[&ground];
  return row < 0 ? nullptr : &Grounds->StepFxs[size_t(row)];
}

const StepEffects::StepEmitter& StepEffects::EmitterOf(Template& effect) {
  StepEmitter& emitter = _emitters[&effect];
  if (emitter.Root) return emitter;
  emitter.Root = &Clone(effect.Root(), {}, [&](SceneObject& copy) {
    for (const auto ending : copy.FindAllBelow<EffectController>()) ending->SetEnabled(false);
    emitter.Systems = copy.FindAllBelow<ParticleSystem>();
    for (const auto system : emitter.Systems) {
      // In world space, particles already in the air stay put when the next step moves the shared
      // emitter.
      system->Main.Space = ParticleSpace::World;
      system->Main.Loop = true;
      system->Emission.Enabled = false;
    }
  });
  return emitter;
}

void StepEffects::Dispose() {
  for (auto& [effect, emitter] : _emitters)
    if (emitter.Root) emitter.Root->Destroy();
}
