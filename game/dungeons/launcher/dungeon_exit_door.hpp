// The door at the end of a stage: on to the next one, or out of the dungeon.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/world/gates/gates.hpp"

class DungeonExitDoor : public Component,
                        public IGatesInteractionValidator,
                        public IGatesClosedEachRun,
                        public IBakedPiece {
 public:
  StagePassage Passage() const { return _passage; }
  static Task<> LoadNextLevel();

  GatesValidationState State() const override { return GatesValidationState::Unlocked; }
  using Component::Validate;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void OnCreated() override { _gates->InteractionValidators().Add(this); }
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  Ref<Gates> _gates;
  StagePassage _passage = StagePassage::Door;
};
