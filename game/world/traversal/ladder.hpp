// A ladder, and the two ends at which the hero gets onto it. The climbing itself is in game/player/climbing.
#pragma once
#include "game/core/activation_stack.hpp"
#include "game/player/climbing/climbable.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"

class Ladder;

// One end of a ladder, as something to interact with. It holds the two transforms of its end, but
// leaves it to Ladder to pick between top and bottom.
class LadderEntrance : public SingleInteractable, public INeedsHeroAnimationsNearby {
 public:
  using EntranceId = LadderEnd;

  // Public, so that others can close this end. Whoever activates it must pass the same key to
  // release it, as DropLadder does with itself.
  ActivationStack InteractionsDisabler;

  EntranceId End() const { return _id; }
  Transform& Entrance() const { return *_entrance; }
  Transform& Exit() const { return *_exit; }

  bool CanInteract() const override;
  LocString Name() const override { return {"Master", "Climb"}; }
  Task<Ptr<Sprite>> IconProvider() override;
  int SortingOrder() const override { return -10; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;
  std::string_view HeroAnimationLabel() const override { return "interactions-ladder"; }

  void Describe(Fields& f) override;

 private:
  Ref<Ladder> _ladder;
  // Interact passes this to the climber. It has to agree with the slot that the entrance fills in
  // Ladder, since Ladder looks up its ends by slot and not by this value.
  EntranceId _id = EntranceId::Top;
  Ref<Transform> _exit, _entrance;
};

class Ladder : public Component, public ILadder {
 public:
  LadderEntrance& Top() const { return *_top; }
  LadderEntrance& Bot() const { return *_bot; }

  Transform& EntranceAt(LadderEnd end) const override { return At(end).Entrance(); }
  Transform& ExitAt(LadderEnd end) const override { return At(end).Exit(); }
  const AssetRef<AudioEffect>& StepSoundRef() const override { return _stepSoundRef; }

  void Describe(Fields& f) override;

 private:
  // Anything but Top gives the bottom end.
  LadderEntrance& At(LadderEnd end) const { return end == LadderEnd::Top ? Top() : Bot(); }

  Ref<LadderEntrance> _top, _bot;
  AssetRef<AudioEffect> _stepSoundRef;
};
