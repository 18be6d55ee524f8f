// A base for locks: it finds what it locks, and shows in a popup why it refuses.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class GatesInteractionValidatorBase : public Component, public IGatesInteractionValidator {
 public:
  struct ValidationMetaData {
    LocString LockedMessage;
  };

  void Validate(Checker& check) const override;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void SetGates(Ref<ILockable> gates) { _gates = gates; }  // call it before the first frame

  void OnFirstFrame() override;  // adds this lock to what it locks
  void Describe(Fields& f) override;

 protected:
  // Returns what to show the player if the lock refuses. May wait. An open lock may return nullopt.
  virtual Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor> interactor) = 0;

  void FireUpdatedEvent() { Updated.Raise(); }
  void ShowLockedPopup(const LocString& lockedMessage);

 private:
  Ref<ILockable> _gates, _chest, _fountain;
  Ref<SceneObject> _searchInside;  // if all three are null, this locks the first thing of each kind in there
};
