// Pressure plates as locks of gates, and rooms in which only some plates are locks and the others are traps.
#pragma once
#include <vector>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/world/gates/gates_interaction_validator_base.hpp"

class PressurePlate;

// A lock that is open while its plate is pressed.
class PressurePlateAsGatesLocker : public GatesInteractionValidatorBase {
 public:
  PressurePlate& Plate() const { return *_plate; }

  GatesValidationState State() const override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<std::optional<ValidationMetaData>> ValidateInternal(Ref<PlayerInteractor>) override;

  Ref<PressurePlate> _plate;
};

// Keeps some plates as locks and makes traps of the others, the same ones at each visit of a block.
class RandomizePressurePlatesTraps : public Component, public IDungeonBlockInitializable {
 public:
  void Initialize(const PlacedDungeonBlock& block) override;
  void Describe(Fields& f) override;

 private:
  std::vector<Ref<PressurePlateAsGatesLocker>> _lockers;
  int _nonTrapsCount = 3;
};
