// A lock that takes one of the stage's keys. How many of a room's gates are locked follows from how many keys there
// are.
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
  Task<> Attach();

  Ref<Gates> _gates;
  int _order = 0;  // among the gates that may be locked

  std::string _lockId;
};
