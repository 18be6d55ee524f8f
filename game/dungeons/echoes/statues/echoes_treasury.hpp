// Statues guard a chest. They wake together when the hero strikes one of them or tries the chest, which stays locked
// until they have all fallen.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class DungeonChestSpawner;
class EchoesPlinthStatue;

class EchoesTreasury : public Component, public IDungeonBlockInitializable, public IGatesInteractionValidator {
 public:
  using Component::Validate;

  bool AllDown() const;
  bool AnyDormant() const;
  bool IsLocked() const;  // until all guards are down; never if an earlier visit has emptied the chest
  void WakeAll();

  GatesValidationState State() const override {
    return IsLocked() ? GatesValidationState::Locking : GatesValidationState::Unlocked;
  }
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> LockChest();
  void OnGuardSlain();
  void ShowSeals() const;

  Ref<DungeonChestSpawner> _chest;
  std::vector<Ref<EchoesPlinthStatue>> _guards;
  std::vector<Ref<SceneObject>> _seals;  // shown while the chest is locked
};
