#include "game/world/statues/movable_statue_locker.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/tween/transform_tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/interaction/player_pull_interactor.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

REGISTER_TYPE(MovableStatueLocker);
REGISTER_TYPE(IGatesInteractionValidator);

namespace {
template <class T> bool IsHeldByHero(Ref<T> thing) {
  return thing && Facade::Player && Facade::Player->Interactor().Pull().CurrentMovable().Id() == thing.Id();
}
}  // namespace

void MovableStatueLocker::OnFrame() {
  if (!AutoLock || !Facade::Player || IsHeldByHero(_pullInteractable)) return;
  auto isShut = [](auto lock) { return lock->State() == GatesValidationState::Locking; };
  if (std::ranges::none_of(_validators, isShut)) Lock();
}

void MovableStatueLocker::Lock() {
  if (std::exchange(_locked, true)) return;
  for (auto part : _interactableDisabler) {
    part->Disabler().Activate(this);
    if (IsHeldByHero(part)) Facade::Player->Interactor().Pull().Drop();
  }
  SetEnabled(false);

  const float seconds = Random::Float(0.4f, 0.7f);
  Tweens::Move(*_move, _lockedPlace->Position(), seconds)
      .Ease(Ease::OutBack)
      .Delay(Random::Float(0, 0.5f))
      .OnDone(this, [this] { Locked.Raise(); });
  SoundManager::PlaySfx(_move->Position(), _lockInPlaceSfx);
  if (_lockInPlaceVfx) _lockInPlaceVfx->Play();
}

void MovableStatueLocker::Describe(Fields& f) {
  f("validators", _validators, Fill::Child);
  f("interactableDisabler", _interactableDisabler, Fill::Child);
  f("pullInteractable", _pullInteractable, Fill::Child);
  f("move", _move, Fill::Required);
  f("lockedPlace", _lockedPlace, Fill::Required);
  f("lockInPlaceSfx", _lockInPlaceSfx);
  f("lockInPlaceVfx", _lockInPlaceVfx);
  f("autoLock", AutoLock);
}
