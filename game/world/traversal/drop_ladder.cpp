/*
 * Lets a ladder down once and keeps that in the saved flag. Until then the object holds a block on
 * both ladder ends, which Drop lifts when the animation raises its event. The hero's own
 * interaction goes through DropByHand and ends in the same Drop that other code can call.
 */
#include "game/world/traversal/drop_ladder.hpp"

#include "engine/animation/timeline_director.hpp"
#include "game/core/animator_events.hpp"
#include "game/player/interaction/hero_at_work.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"
#include "game/world/traversal/ladder.hpp"

REGISTER_TYPE(DropLadder);

void DropLadder::OnFirstFrame() {
  // Dropped earlier: the end pose is shown at once, and the ladder's ends are never blocked.
  if (Flag()) {
    _canInteract = false;
    _director->Play(_openedState, WrapMode::Hold);
    return;
  }
  _ladder->Bot().InteractionsDisabler.Activate(this);
  _ladder->Top().InteractionsDisabler.Activate(this);
}

void DropLadder::Interact(IInteraction&, PlayerInteractor& interactor) { DropByHand(&interactor.Player()).Detach(); }

Task<> DropLadder::DropByHand(Ref<Player> hero) {
  const HeroAtWork work(*hero, "drop-ladder");
  if (co_await work.PlayUntil("OpenChest", "Hit", &Tf())) co_await Drop();
}

Task<> DropLadder::Drop() {
  if (Flag()) co_return;
  _canInteract = false;
  _director->Play();
  // Set before the wait, so that a second call during the animation returns above instead of
  // playing the drop again.
  Flag() = true;
  co_await _events->WaitForEvent("Opened");
  _ladder->Bot().InteractionsDisabler.TryDeactivate(this);
  _ladder->Top().InteractionsDisabler.TryDeactivate(this);
}

void DropLadder::Describe(Fields& f) {
  DescribeGuid(f);
  f("director", _director, Fill::Parent);
  f("openedState", _openedState, Fill::Required);
  f("events", _events, Fill::Parent);
  f("ladder", _ladder, Fill::Parent);
}
