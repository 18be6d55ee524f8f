// What most locks share: they find what they hold, and say in a popup why they refuse.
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

  void SetGates(Ref<ILockable> gates) { _gates = gates; }  // before its first frame

  void OnFirstFrame() override;  // joins the locks of what it holds
  void Describe(Fields& f) override;

 protected:
  // May take its time. An open lock need not give anything.
  virtual Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor> interactor) = 0;

  void FireUpdatedEvent() { Updated.Raise(); }
  void ShowLockedPopup(const LocString& lockedMessage);

 private:
  Ref<ILockable> _gates, _chest, _fountain;
  Ref<SceneObject> _searchInside;  // without any of the three, it holds the first of each kind in there
};
