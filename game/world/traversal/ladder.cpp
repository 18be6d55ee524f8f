/*
 * Decides when an end of a ladder can be used and hands the hero over to the climber, together
 * with the ladder and the end he chose. The rest only describes fields.
 */
#include "game/world/traversal/ladder.hpp"

#include "engine/render/sprite.hpp"
#include "game/animation/character_animator.hpp"
#include "game/audio/audio_effect.hpp"
#include "game/player/climbing/player_climber.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/movement/player_mover.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(Ladder);
REGISTER_TYPE(LadderEntrance);

bool LadderEntrance::CanInteract() const {
  const Ref<Player> hero = Facade::Player;
  // One active entry in the disabler is enough to close this end; DropLadder closes both this way.
  if (InteractionsDisabler.IsActive() || !hero) return false;
  // Refused if the climber already has this very ladder, or while the hero's animator is still in
  // its ladder state.
  return hero->Mover().Climber().Ladder().Id() != _ladder.Id() && hero->Animator()->IsNot("ladder");
}

Task<Ptr<Sprite>> LadderEntrance::IconProvider() { return AssetRef<Sprite>("LadderIcon").LoadSafe(); }

void LadderEntrance::Interact(IInteraction&, PlayerInteractor& interactor) {
  interactor.Player().Mover().Climber().EnterLadder(_ladder, _id);
}

void LadderEntrance::Describe(Fields& f) {
  f("ladder", _ladder, Fill::Parent);
  f("end", _id);
  f("exit", _exit, Fill::Required);
  f("entrance", _entrance, Fill::Required);
}

void Ladder::Describe(Fields& f) {
  f("top", _top, Fill::Required);
  f("bot", _bot, Fill::Required);
  f("stepSound", _stepSoundRef);
}
