#include "game/world/statues/statue_gates_locks.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(MoveStatueGatesLock);
REGISTER_TYPE(RotateStatueGatesLock);

GatesValidationState StatueGatesLock::State() const {
  return _isOpen || !Enabled() ? GatesValidationState::Unlocked : GatesValidationState::Locking;
}

Task<std::optional<StatueGatesLock::ValidationMetaData>> StatueGatesLock::ValidateInternal(Ref<PlayerInteractor>) {
  co_return ValidationMetaData{_hint};
}

void StatueGatesLock::OnCreated() {
  _isAtImpact.assign(_impactSpots.size(), false);
  if (_unlockVfx) _unlockVfx->Stop();
}

void StatueGatesLock::OnFrame() {
  bool isOpen = IsAt(_spot->Position());
  for (size_t i = 0; i < _impactSpots.size(); ++i) {
    const bool wasThere = _isAtImpact[i];
    _isAtImpact[i] = IsAt(_impactSpots[i]->Position());
    if (!_isAtImpact[i]) continue;
    isOpen = isOpen || UnlockOnAnyImpact;
    if (wasThere) continue;
    SoundManager::PlaySfx(_statue->Position(), _unlockSfx);
    if (_unlockVfx) _unlockVfx->Play();
  }
  if (std::exchange(_isOpen, isOpen) != isOpen) FireUpdatedEvent();
}

void StatueGatesLock::Describe(Fields& f) {
  GatesInteractionValidatorBase::Describe(f);
  f("unlockOnAnyImpact", UnlockOnAnyImpact);
  f("unlockSfx", _unlockSfx);
  f("unlockVfx", _unlockVfx);
}

float MoveStatueGatesLock::ProjectedDistance(Vec3 p, Vec3 q) const {
  return std::abs(Dot(p - q, Normalized(_from->Position() - _to->Position())));
}

bool MoveStatueGatesLock::IsAt(Vec3 spot) const {
  constexpr float Reach = 0.1f;
  return ProjectedDistance(spot, _statue->Position()) <= Reach;
}

void MoveStatueGatesLock::Describe(Fields& f) {
  StatueGatesLock::Describe(f);
  f("move", _statue, Fill::Required);
  f("from", _from, Fill::Required);
  f("to", _to, Fill::Required);
  f("lockAt", _spot, Fill::Required);
  f("impactOnStayAt", _impactSpots);
}

bool RotateStatueGatesLock::IsAt(Vec3 spot) const {
  constexpr float LeastCosine = 0.95f;  // about 18 degrees
  return Dot(Normalized(Flat(spot - _statue->Position())), _statue->Forward()) >= LeastCosine;
}

void RotateStatueGatesLock::Describe(Fields& f) {
  StatueGatesLock::Describe(f);
  f("forward", _statue, Fill::Required);
  f("lookAt", _spot, Fill::Required);
  f("impactOnLookAt", _impactSpots);
}
