#include "game/world/light_rays/light_gem_lock.hpp"

#include "engine/data/types.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(LightGemLock);
REGISTER_TYPE(LightGemLockStorage);

GatesValidationState LightGemLock::State() const {
  return Object().ActiveInTree() ? GatesValidationState::Locking : GatesValidationState::Unlocked;
}

Task<std::optional<LightGemLock::ValidationMetaData>> LightGemLock::ValidateInternal(Ref<PlayerInteractor>) {
  if (State() == GatesValidationState::Unlocked) co_return std::nullopt;
  co_return ValidationMetaData{{"Master", "Charge Crystal with the Light"}};
}

void LightGemLock::OnFirstFrame() {
  GatesInteractionValidatorBase::OnFirstFrame();
  _chargingVfx->Emission.RateOverTime = 0;
  _materialCopy = _emissionRenderer->Materials().at(0)->Copy();
  _emissionRenderer->SetMaterial(_materialCopy);
  if (!_isUnlocked) _activateWhenCharged->SetActive(false);
}

void LightGemLock::OnFrame() {
  _charge = std::max(0.f, _charge - float(Time::Delta()) * _loseChargePerSecond);
  const float share = _charge / _chargeToUnlock;
  _chargingVfx->Emission.RateOverTime = _particlesEmissionPerCharge(share);
  _materialCopy->Set("_EmissionColor", _colorEmissionPerCharge.At(share));
  if (_charge < _chargeToUnlock) return;

  InitializeUnlocked();
  SoundManager::PlaySfx(Tf().Position(), _sfxWhenCharged);
  FireUpdatedEvent();
}

void LightGemLock::HitBy(ReflectingLightRay&, const CastHit& hit) {
  if (Facade::Player && Distance(Facade::Player->Tf().Position(), hit.Point) <= _playerChargeRadius)
    _charge += float(Time::Delta()) * _chargePerSecond;
  SoundManager::PlaySfx(hit.Point, _hitByRaySfx);
}

void LightGemLock::InitializeUnlocked() {
  _isUnlocked = true;
  _charge = _chargeToUnlock + 1;
  _activateWhenCharged->SetActive(true);
  _activateWhenCharged->Tf().SetParent(nullptr);
  Object().SetActive(false);
  for (const auto object : _toDeactivate) object->SetActive(false);
  for (const auto particles : _toStop) particles->Stop();
}

void LightGemLock::Describe(Fields& f) {
  GatesInteractionValidatorBase::Describe(f);
  f("playerChargeRadius", _playerChargeRadius);
  f("chargePerSecond", _chargePerSecond);
  f("loseChargePerSecond", _loseChargePerSecond);
  f("chargeToUnlock", _chargeToUnlock);
  f("chargingVfx", _chargingVfx, Fill::Required);
  f("particlesEmissionPerCharge", _particlesEmissionPerCharge);
  f("colorEmissionPerCharge", _colorEmissionPerCharge);
  f("emissionRenderer", _emissionRenderer, Fill::Child);
  f("sfxWhenCharged", _sfxWhenCharged);
  f("activateWhenCharged", _activateWhenCharged, Fill::Required);
  f("toDeactivate", _toDeactivate);
  f("toStop", _toStop);
  f("hitByRaySfx", _hitByRaySfx);
}

void LightGemLockStorage::OnFirstFrame() {
  if (Flag()) {
    _lightGemLock->InitializeUnlocked();
    return;
  }
  _lightGemLock->Updated.Add(this, [this] {
    if (_lightGemLock->State() == GatesValidationState::Unlocked) Flag() = true;
  });
}

void LightGemLockStorage::Describe(Fields& f) {
  DescribeFlag(f);
  f("lightGemLock", _lightGemLock, Fill::Child);
}
