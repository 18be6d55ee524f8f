// The base of the tasks that keep the gates of their room shut until they are done.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/tablets/dungeon_task_source.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class GenericPlayerTrigger;

// It locks nothing until its room has set it up.
class DungeonPuzzle : public Component,
                      public IDungeonBlockInitializable,
                      public IGatesInteractionValidator,
                      public IDungeonTaskSource {
 public:
  using Component::Validate;

  bool HasTask() const final { return _isPlaced && !IsSolved(); }
  GatesValidationState State() const final {
    return HasTask() ? GatesValidationState::Locking : GatesValidationState::Unlocked;
  }
  Task<GatesValidationState> Validate(Ref<PlayerInteractor>) override;

  void Initialize(const PlacedDungeonBlock& block) final;
  void Describe(Fields& f) override;

 protected:
  virtual void SetUp(const PlacedDungeonBlock& block) = 0;  // called before the room wakes
  virtual bool IsSolved() const = 0;
  virtual bool WasTouched() const { return false; }  // by the hero, perhaps before the room was loaded again
  virtual void OnAttached() {}                       // called when the room is awake and its gates know of the task

  const PlacedDungeonBlock& Placed() const { return _placed; }
  bool IsAttached() const { return _isAttached; }
  bool HasExit() const { return bool(_exit); }
  void WakeRisen();  // wakes the dead of the room

 private:
  Task<> Attach();

  Ref<ILockable> _exit;
  Ref<GenericPlayerTrigger> _risen;
  PlacedDungeonBlock _placed;
  bool _isPlaced = false, _isAttached = false;
};
