// The door by which the hero came into a stage. It is shut behind him. Opened again, it leads out of the dungeon, if
// the player confirms that.
#pragma once
#include "engine/math/pose.hpp"
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/world/gates/gates.hpp"

class DungeonEntranceDoor : public Component, public IGatesInteractionValidator, public IGatesClosedEachRun {
 public:
  static constexpr float ClearOfTheGates = 1.5f;  // metres into the room, where the door closes behind the hero

  StagePassage Passage() const { return _passage; }
  Vec3 IntoTheRoom() const;
  Pose Arrival() const;  // where the hero stands when he enters the stage

  GatesValidationState State() const override { return GatesValidationState::Unlocked; }
  using Component::Validate;
  Task<GatesValidationState> Validate(Ref<PlayerInteractor> interactor) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Gates> _gates;
  StagePassage _passage = StagePassage::Door;
  float _arrival = 2;  // metres into the room; negative: the hero comes from outside, through open gates
  bool _standsOpen = false;
};
