/*
 * Burns an object away once its fire status starts. The status is created on first request, and
 * its start runs two tasks side by side: BurnOut dissolves the material, leaves ashes and destroys
 * the object, while StopFireBeforeTheEnd ends the status a little earlier. Ignite starts the same
 * status, so it takes the same path.
 */
#include "game/world/breakables/burnable.hpp"

#include "engine/data/types.hpp"
#include "game/effects/particle_emitter_shape.hpp"

REGISTER_TYPE(Burnable);

ADot& Burnable::Implementation(IFlammable) {
  if (_flammable) return *_flammable;
  _flammable = std::make_unique<Flammable>(Object(), DotMultipleActivationType::MaxDuration, this);
  _flammable->Starts.Add(this, [this](ADot::StartArgs) {
    BurnOut().Detach();
    return StopFireBeforeTheEnd();
  });
  return *_flammable;
}

void Burnable::Ignite() {
  constexpr float Damage = 10;
  Implementation().TryStart(Damage, Damage, _burnDuration);
}

Task<> Burnable::StopFireBeforeTheEnd() {
  // With a duration of 5 seconds the status stops after 4, while the object goes on dissolving for
  // the last one.
  co_await Wait::Seconds(_burnDuration - 1, this);
  if (_flammable->IsActive()) _flammable->Stop();
}

Task<> Burnable::BurnOut() {
  constexpr double AshesSeconds = 10;
  constexpr bool AlsoInactive = true;
  // A second start during the burn must not copy the material or spawn the flames again.
  if (std::exchange(_isBurning, true)) co_return;
  // The copy keeps other objects that use the same material from dissolving too.
  const Ptr<Material> burning = _burningMaterial->Copy();
  _renderer->SetMaterial(burning);
  if (_burnParticlesTemplate) ShowFlames();

  for (float burnt = 0; burnt < _burnDuration;) {
    burnt += float(Time::Delta());
    burning->Set("_dissolve", burnt / _burnDuration);
    co_await Wait::NextFrame(this);
  }
  // The status may have been started again after StopFireBeforeTheEnd stopped it.
  if (_flammable->IsActive()) _flammable->Stop();
  if (Dying()) co_return;

  if (_burnedOutParticlesTemplate) {
    auto fromItsShape = [this](ParticleSystem& ashes) {
      for (const auto system : ashes.FindAllBelow<ParticleSystem>(AlsoInactive))
        if (system->Shape.Kind == ParticleShapeKind::Surface) ParticleEmitterShape::EmitFrom(system, _renderer);
    };
    Spawn(*_burnedOutParticlesTemplate, fromItsShape).Object().Destroy(AshesSeconds);
    co_await Wait::NextFrame(this);  // the ashes need this object's mesh for their burst
  }
  // Raised before the object is destroyed, so that listeners can still use it.
  Killed.Raise(*this);
  Object().Destroy();
}

void Burnable::ShowFlames() const {
  ParticleSystem& flames = Spawn(*_burnParticlesTemplate, [this](ParticleSystem& copy) {
    ParticleEmitterShape::EmitFrom(&copy, _renderer);
    copy.Main.Duration = _burnDuration;
  });
  // Particles born at the very end still live out their time: 5 seconds of burning and a longest
  // lifetime of 2 keep the flames for 7.
  flames.Object().Destroy(_burnDuration + flames.Main.StartLifetime.Highest());
}

// Creates the effect under this object's parent, since the effect outlives the object.
ParticleSystem& Burnable::Spawn(const Template& effect, FunctionRef<void(ParticleSystem&)> setUp) const {
  const Place place = Place::At(Tf().Position(), Tf().Rotation(), Tf().Parent());
  ParticleSystem& copy = Clone(*effect.Get<ParticleSystem>(), place, setUp);
  copy.Play();
  return copy;
}

void Burnable::Describe(Fields& f) {
  f("renderer", _renderer, Fill::Child);
  f("burningMaterial", _burningMaterial, Fill::Required);
  f("burnParticlesTemplate", _burnParticlesTemplate);
  f("burnedOutParticlesTemplate", _burnedOutParticlesTemplate);
  f("burnDuration", _burnDuration);
}
