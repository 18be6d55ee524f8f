// A lock that opens when the enemies of some spawners are dead.
#pragma once
#include <vector>

#include "game/enemies/framework/spawning/encounter_watch.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"

// Ties the state of a lock to a single flag, which starts as false and which only
// NotifyCompleted() sets, so the lock never shuts again once it's open. The watch on the spawners
// calls that method, and since it's public, other code can open the lock too.
class GatesInteractionValidator_DefeatNearbyEnemiesFirst : public GatesInteractionValidatorBase {
 public:
  const std::vector<Ref<AsyncObjectSpawner>>& Spawners() const { return _spawners; }
  void NotifyCompleted();

  GatesValidationState State() const override {
    return _allDefeated ? GatesValidationState::Unlocked : GatesValidationState::Locking;
  }
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override {
    GatesInteractionValidatorBase::Describe(f);
    f("spawners", _spawners);
  }

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor> interactor) override;

  std::vector<Ref<AsyncObjectSpawner>> _spawners;
  EncounterWatch _enemies{this};
  bool _allDefeated = false;
};
