// A lock on gates that takes one of the stage's keys. Only as many locks are used as the stage has keys.
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class Gates;

class DungeonKeyLock : public Component, public IDungeonBlockInitializable, public IGatesInteractionValidator {
 public:
  using Component::Validate;

  void Initialize(const PlacedDungeonBlock& block) override;
  GatesValidationState State() const override;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor>) override;
  void Describe(Fields& f) override;

 private:
  void RememberOpening();
  void ShowLook();
  Task<> Attach();

  Ref<Gates> _gates;
  int _order = 0;          // its position among the locks that the stage may have
  Ref<SceneObject> _look;  // shown while it needs a key

  std::string _lockId;
};
