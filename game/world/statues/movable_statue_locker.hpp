// Fixes a statue in its final place once the hero has put it right. He can't move it afterwards.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class AudioEffect;
class IGatesInteractionValidator;
class IInteractableDisabler;
class IPullIntractable;
class ParticleSystem;

class MovableStatueLocker : public Component {
 public:
  bool AutoLock = false;  // locks when all _validators are open and the hero has let go
  Event<> Locked;         // when the statue has arrived

  void Lock();  // only the first call has an effect
  bool IsLocked() const { return _locked; }
  Transform& Move() const { return *_move; }
  Transform& LockedPlace() const { return *_lockedPlace; }

  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<IGatesInteractionValidator>> _validators;
  std::vector<Ref<IInteractableDisabler>> _interactableDisabler;
  Ref<IPullIntractable> _pullInteractable;
  Ref<Transform> _move, _lockedPlace;
  Ptr<AudioEffect> _lockInPlaceSfx;
  Ref<ParticleSystem> _lockInPlaceVfx;
  bool _locked = false;
};
