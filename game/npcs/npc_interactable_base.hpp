// The base class of people whom the hero can talk to, except shopkeepers: the list of interactions, the pin on the map,
// and turning to face the hero.
#pragma once
#include "engine/tween/tween.hpp"
#include "game/combat/damage/target_traits.hpp"
#include "game/core/activation_stack.hpp"
#include "game/npcs/additional_interaction.hpp"
#include "game/ui/kit/map_indicator.hpp"

class CharacterAnimator;

class NpcInteractableBase : public Component,
                            public IInteractable,
                            public IInteractableNotifyDetected,
                            public IInteractableNotifyLost,
                            public ISparedByWeapons,
                            public IMapIndicator {
 public:
  ActivationStack InteractionDisabler;  // while active, the hero can't interact with this person
  bool RotateToTargetOnInteract = true;
  Event<PlayerInteractor&> PlayerDetected, PlayerLost;

  Ref<CharacterAnimator> Animator() const { return _animator; }

  void SetInteractionVisible(IAdditionalInteraction& interaction, bool visible);
  Tween RotateToTarget(Ref<Transform> target);
  Tween RotateToTarget(Vec3 position);

  // Plays gestures until the token is cancelled, for lines that another component shows.
  virtual void Talk(CancelToken /*token*/) {}

  bool CanInteract() const override { return !InteractionDisabler.IsActive(); }
  std::span<const Ref<IInteraction>> Interactions() override { return _interactions; }
  void Interact(IInteraction& interaction, PlayerInteractor& interactor) override;

  // Each calls HeroComes or HeroLeaves first, and then raises PlayerDetected or PlayerLost.
  void Detected(PlayerInteractor& playerInteractor) final;
  void Lost(PlayerInteractor& playerInteractor) final;

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Npc; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override;
  bool IsOverlay() const override { return true; }
  LocString Title() const override;
  LocString Description() const override;

  void OnCreated() override { MapPins::Add(this); }
  void OnDestroyed() override { MapPins::Remove(this); }
  void Describe(Fields& f) override;

 protected:
  virtual void HeroComes(PlayerInteractor&) {}
  virtual void HeroLeaves(PlayerInteractor&) {}

  // Ignores presses for `seconds`. The person stays in the hero's list, so that a press doesn't reach somebody else
  // instead.
  Task<> BeBusy(double seconds);

  std::vector<Ref<IInteraction>> _interactions;

 private:
  Ref<CharacterAnimator> _animator;
  int _busy = 0;
};
