// A ladder that hangs drawn up until the hero, or a lever, lets it down: a short cut that opens once and for good.
#pragma once
#include "game/player/interaction/interactable.hpp"
#include "game/world/saved_flag.hpp"

class AnimatorEvents;
class Ladder;
class Player;
class Timeline;
class TimelineDirector;

class DropLadder : public SingleInteractable, public SavedFlag {
 public:
  Task<> Drop();  // ends when the ladder can be climbed; at once if it was dropped before

  bool CanInteract() const override { return _canInteract; }
  void SetCanInteract(bool canInteract) { _canInteract = canInteract; }
  void Interact(IInteraction&, PlayerInteractor& interactor) override;

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  Task<> DropByHand(Ref<Player> hero);

  Ref<TimelineDirector> _director;  // its default timeline is the drop, which raises "Opened"
  Ptr<Timeline> _openedState;
  Ref<AnimatorEvents> _events;
  Ref<Ladder> _ladder;
  bool _canInteract = true;
};
