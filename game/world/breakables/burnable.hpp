// A thing that only fire can destroy, such as straw.
#pragma once
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/combat/over_time/status_dots.hpp"
#include "game/props/non_health_killable.hpp"

class Burnable : public Component, public IDotCompatibleProvider<IFlammable>, public INonHealthKillable {
 public:
  // The first call creates the status and later ones return the same, so its start handler is
  // attached only once.
  ADot& Implementation(IFlammable = {}) override;
  void Ignite();

  void Describe(Fields& f) override;

 private:
  Task<> StopFireBeforeTheEnd();
  Task<> BurnOut();
  void ShowFlames() const;
  ParticleSystem& Spawn(const Template& effect, FunctionRef<void(ParticleSystem&)> setUp) const;

  Ref<Renderer> _renderer;
  Ptr<Material> _burningMaterial;  // must have the property "_dissolve"
  // Either may be null, and its effect is then left out.
  Ptr<Template> _burnParticlesTemplate, _burnedOutParticlesTemplate;
  // In seconds. The dissolve, the flames and the fire status all take their length from it.
  float _burnDuration = 5;

  std::unique_ptr<Flammable> _flammable;
  // Never cleared, so BurnOut does its work only once.
  bool _isBurning = false;
};
