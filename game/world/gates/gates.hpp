// Gates and doors that the hero can open, in the world and in dungeons. Their locks and puzzles can open them too.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/block_scoped_guid.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/save/schema/world/object_states.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"

class AchievementIdData;
class AnimatorEvents;
class AudioEffect;
class ItemData;
class ParticleSystem;
class Player;
class Timeline;
class TimelineDirector;

enum class GatesType : uint8_t { GatesLight, GatesHeavy, Door };  // a door is pushed or pulled open, gates are pushed

// A component with this interface makes the gates on its object closed again whenever their scene is loaded.
class IGatesClosedEachRun {
 public:
  virtual ~IGatesClosedEachRun() = default;
};

// When the hero tries to open the gates, they check, in this order: on which side he stands, whether he has the key,
// and their locks. Open() checks none of this.
class Gates : public SingleInteractable, public ILockable, public IBlockScopedGuid, public IDungeonEndTrial {
 public:
  static constexpr float ClosingSpeed = 2;

  Event<> Interacted;  // when the hero tries to open them, even if they stay closed

  ObjectState<>& State();
  bool IsOpened() { return _openedFromStart || State().State; }
  bool IsPersistent() { return _persistent && !ClosedEachRun(); }
  bool ClosedEachRun();
  Ref<Transform> PushPoint() const { return _startPontOutside_Push; }

  Task<> Open();      // IsOpened() becomes true, which is saved if IsPersistent()
  Task<> Close();     // undoes ShowOpened(), not Open(): IsOpened() doesn't change; the hero can use them again
  void ShowOpened();  // at once; IsOpened() doesn't change, and the hero can't use them until Close()
  void UpdateValidation();

  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void SetName(LocString name) { _name = std::move(name); }
  bool CanInteract() const override { return _canInteractInternal && _canInteract; }
  LocString Name() const override { return _name; }
  Task<Ptr<Sprite>> IconProvider() override;
  void Interact(IInteraction&, PlayerInteractor& interactor) override;

  Locks& InteractionValidators() override { return _validators; }
  Guid SceneGuid() const override { return _guid; }
  void UseScopedGuid(Guid guid) override { _guid = guid; }
  void StartSolved() override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> Try(Ref<PlayerInteractor> interactor);
  std::optional<LocString> Objection(Vec3 hero) const;
  bool OnSameSide(Vec3 a, Vec3 b) const;
  Task<> OpenByHand(Ref<Player> hero);
  void Release(Player& hero);
  bool ShowLocks();

  Guid _guid;
  bool _persistent = true, _canInteractInternal = true, _autoOpen = false;
  GatesType _gatesType = GatesType::GatesLight;
  Ref<TimelineDirector> _director;
  Ptr<Timeline> _opening, _openedState;
  Ref<AnimatorEvents> _events;
  Ref<Transform> _oneWayOpen;  // a point on the only side from which they open; null: any side
  Ptr<const ItemData> _lockItem;
  Ref<Transform> _startPontOutside_Push, _startPontInside_Pull;
  Ptr<AudioEffect> _locked, _open;
  Ptr<AchievementIdData> _achievement;  // counts the gates that a player has opened
  std::vector<Ref<SceneObject>> _lockedVfx;
  std::vector<Ref<ParticleSystem>> _lockedParticles;

  LocString _name{"Master", "Open"};
  Locks _validators{this};
  std::optional<bool> _closedEachRun;
  Ptr<ObjectState<>> _runState;
  bool _canInteract = true, _started = false, _openedFromStart = false, _holdsHero = false;
};
