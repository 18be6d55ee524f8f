// How the spirit of a hoplite departs: nothing can hurt him, and when his time is over he kneels and fades.
#include "engine/particles/particle_system.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/mechanics/effects/ghost_paint.hpp"

class SpiritHopliteDeparture : public Component {
 public:
  void OnCreated() override {
    _ai->DeathDelayer.Activate(this);
    _ai->Health()->DamageValidation.Add(DamageValidationId::LastSelf, this,
                                        [](DamageValidationEventArgs& hit) { FixedDamageTag::Limit(hit, 0); });
    _ai->Health()->Death.Add(this, [this](const DamageTakenEventArgs&) { Depart().Detach(); });
  }
  void Describe(Fields& f) override {
    f("ai", _ai, Fill::Self);
    f("kneelState", _kneelState);
    f("kneelStartOffset", _kneelStartOffset);
    f("kneelCrossFade", _kneelCrossFade);
    f("kneelDuration", _kneelDuration);
    f("ghostMaterial", _ghostMaterial, Fill::Required);
    f("fadeDuration", _fadeDuration);
    f("particles", _particles, Fill::Required);
  }

 private:
  Task<> Depart() {
    co_await Wait::NextFrame(this);  // after all that usually happens at a death
    Kneel();
    co_await Wait::Seconds(_kneelDuration, this);
    Fade();
    co_await Wait::Seconds(_fadeDuration, this);
    for (const Ref<ParticleSystem>& particles : _streaming)
      if (particles) LeaveBehind(*particles);
    Object().Destroy();
  }

  void Kneel() {
    CharacterAnimator& animator = *_ai->Animator();
    animator.Play({.Layer = 1, .Animation = "None", .IgnoreLocked = true});
    animator.Play({.Animation = _kneelState,
                   .LockLayer = true,
                   .CrossFade = _kneelCrossFade,
                   .EnterFixedTimeOffset = _kneelStartOffset,
                   .IgnoreLocked = true,
                   .Uninterruptible = true});
  }

  void Fade() {
    for (const Ref<Renderer>& renderer : FindAllBelow<Renderer>()) {
      if (!Contains(renderer->Materials(), _ghostMaterial)) continue;
      renderer->Shadows = ShadowCasting::Off;
      _fading.push_back(renderer);
      _streaming.push_back(&StreamFrom(*renderer));
    }
    const Material& ghost = *_ghostMaterial;
    Tweens::Value(this, 1.f, 0.f, _fadeDuration,
                  [this, body = ghost.Get<Color>("_BaseColor"), rim = ghost.Get<Color>("_RimColor"),
                   emission = ghost.Get<Color>("_GhostEmission")](float opacity) {
                    _paint.Apply(_fading, body, rim, emission, opacity);
                  });
  }
  ParticleSystem& StreamFrom(Renderer& renderer) const {
    auto outOfHim = [&](ParticleSystem& particles) { ParticleEmitterShape::EmitFrom(&particles, &renderer); };
    return Clone(*_particles->Get<ParticleSystem>(), Place::Under(renderer.Tf()), outOfHim);
  }
  static void LeaveBehind(ParticleSystem& particles) {
    particles.Tf().SetParent(nullptr);
    particles.Stop();
    particles.Object().Destroy(particles.Main.StartLifetime.Max / particles.Main.SimulationSpeed);
  }

  Ref<AI> _ai;
  Name _kneelState = "Kneel";
  float _kneelStartOffset = 1, _kneelCrossFade = 0.25f, _kneelDuration = 1.2f, _fadeDuration = 1.2f;
  Ptr<Material> _ghostMaterial;
  Ptr<Template> _particles;

  std::vector<Ref<Renderer>> _fading;
  std::vector<Ref<ParticleSystem>> _streaming;
  GhostPaint _paint;
};
REGISTER_TYPE(SpiritHopliteDeparture);
