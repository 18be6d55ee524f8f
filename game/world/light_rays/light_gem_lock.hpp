// A crystal that opens once a ray of light has rested on it for long enough, with the hero near.
#pragma once
#include "engine/math/curve.hpp"
#include "engine/math/gradient.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"
#include "game/world/light_rays/reflecting_light_ray.hpp"
#include "game/world/saved_flag.hpp"

class AudioEffect;
class Material;
class ParticleSystem;
class Renderer;

// The lock is open when its object is inactive.
class LightGemLock : public GatesInteractionValidatorBase, public IReflectLightRayCallback {
 public:
  GatesValidationState State() const override;
  void HitBy(ReflectingLightRay& ray, const CastHit& hit) override;
  void InitializeUnlocked();  // without a sound, and without raising Updated

  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) override;

  float _playerChargeRadius = 20;
  float _chargePerSecond = 1, _loseChargePerSecond = 0.5f, _chargeToUnlock = 5;
  Ref<ParticleSystem> _chargingVfx;
  // Over the crystal's charge: 0 is none, 1 is full.
  Curve _particlesEmissionPerCharge;
  Gradient _colorEmissionPerCharge;
  Ref<Renderer> _emissionRenderer;
  Ptr<AudioEffect> _sfxWhenCharged, _hitByRaySfx;
  Ref<SceneObject> _activateWhenCharged;
  std::vector<Ref<SceneObject>> _toDeactivate;
  std::vector<Ref<ParticleSystem>> _toStop;

  float _charge = 0;
  Ptr<Material> _materialCopy;
  bool _isUnlocked = false;
};

// Saves that the crystal was charged.
class LightGemLockStorage : public Component, public SavedFlag {
 public:
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<LightGemLock> _lightGemLock;
};
