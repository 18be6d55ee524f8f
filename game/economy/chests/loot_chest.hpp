// The chest of the world and of the dungeons: it may be guarded or locked, and remembers that it was opened.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "game/economy/chests/chest_loot.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/save/schema/dungeons/chest_contents.hpp"
#include "game/world/gates/gates_interaction_validator.hpp"
#include "game/world/saved_flag.hpp"

class AchievementIdData;
class AnimatorEvents;
class AudioEffect;
class Health;
class ParticleSystem;
class SoundSource;
class Timeline;
class TimelineDirector;

// Dungeons and orders give it another GUID and other containers after it is made, so it looks its flag up each time.
class LootChest : public SingleInteractable, public SavedFlag, public ILockable, public ISpawnedInitializer {
 public:
  static inline Event<LootChest&> AnyOpened;
  Event<> Interacted;  // even if the chest then refuses to open
  Event<> Opened;      // the lid is up, and any loot begins to come; not raised by Open
  Event<InteractablePickUp&> ItemDropped;
  Callback<bool()> DropItemsValidation;  // false: nothing drops, as from a trap

  std::vector<Ptr<ItemDataAsInventoryItem>> AdditionalItemsToDrop;
  Ref<ChestsContents> Contents;  // of a dungeon's chests; null for other chests
  Ref<Transform> ThrowTarget;    // the loot is thrown to here
  float ThrowSpread = 0.65f;

  const IObservableProperty<bool>& IsOpened() const { return Flag(); }
  Vec3 ThrowOrigin() const { return Tf().Position() + Vec3::Up * _throwLaunchHeight; }

  Task<> OpenWithAnimation();  // with the chest's animation, but none of the hero
  void Open();                 // without animation and sound: the caller shows it open
  void ReInitializeOpenedState();

  bool CanInteract() const override { return _canInteractInternal && _canInteract; }
  void SetCanInteract(bool canInteract) { _canInteractInternal = canInteract; }
  LocString Name() const override { return _interactionName; }
  Task<Ptr<Sprite>> IconProvider() override { return _interactionIcon.LoadSafe(); }
  void Interact(IInteraction&, PlayerInteractor& interactor) override { OpenByHand(&interactor).Detach(); }
  Locks& InteractionValidators() override { return _validators; }
  void Initialize(const SpawnOverrides& overrides) override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override { _loot.Validate(check); }

 private:
  Task<> OpenByHand(Ref<PlayerInteractor> interactor);
  Task<bool> Admits(Ref<PlayerInteractor> interactor);
  Task<> PlayOpening();
  void MarkOpened();
  Task<> FadeClosedVfx();
  void GrantOnceItems() const;
  void DropItems();
  void Drop(bool onlyUnclaimed);
  void CountForAchievement() const;

  ChestLoot _loot;
  LocString _interactionName{"Master", "Open Chest"};
  AssetRef<Sprite> _interactionIcon;
  Ref<TimelineDirector> _director;
  Ptr<Timeline> _openedState;
  Ref<AnimatorEvents> _events;  // raises "Opened"
  Ptr<AudioEffect> _openingSfx;
  Ref<ParticleSystem> _closedVfx;
  Ref<SoundSource> _closedSfx;
  Ref<Health> _guardian;
  Ptr<AchievementIdData> _achievement;
  Ref<Transform> _dropPosition;
  float _throwLaunchHeight = 1.5f;
  std::vector<Ref<SceneObject>> _locks;  // all locks in these objects keep it shut
  bool _canInteract = true;

  Locks _validators{this};
  bool _canInteractInternal = true;
  bool _opensNow = false;  // it was opened since it was loaded
};
