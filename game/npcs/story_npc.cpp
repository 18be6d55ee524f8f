#include "game/npcs/story_npc.hpp"

#include "engine/data/checker.hpp"
#include "game/animation/character_animator.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/player/player.hpp"

void StoryNpc::Describe(Fields& f) {
  SpeakingNpc::Describe(f);
  f("guid", _speech.Id, Fill::Required);
}

void StoryNpc::Validate(Checker& check) const { _speech.Validate(check); }

void StoryNpc::OnCreated() {
  SpeakingNpc::OnCreated();
  RotateToTargetOnInteract = _profile.TurnsToHero;
  if (_profile.TalkIsFirst) std::ranges::rotate(_interactions, _interactions.end() - 1);
}

void StoryNpc::OnFrame() {
  if (_profile.Idle) PlayIdle(_profile.Idle, _profile.IdleLayer);
}

static bool IsUnderAttack(const PlayerInteractor& hero) {
  constexpr float BowShot = 16;
  return EnemyClass::IsHunted(hero.Player(), BowShot);
}

void StoryNpc::SpeakFirst(PlayerInteractor& comer) {
  constexpr double UntilHeroStands = 2;  // otherwise a press on arrival would skip the first words
  if (_speech.HeroComes() || _speech.HasSpoken()) return;
  if (IsUnderAttack(comer)) {
    WaitForCalm(&comer).Detach();
    return;
  }
  if (RotateToTargetOnInteract) RotateToTarget(&comer.Player().Tf());
  BeBusy(UntilHeroStands).Detach();
  Converse().Detach();
}

Task<> StoryNpc::WaitForCalm(Ref<PlayerInteractor> comer) {
  const auto isHere = [&] { return comer && Contains(comer->DetectedInteractables(), Ref<IInteractable>(this)); };
  co_await Wait::Until(this, [&] { return !isHere() || !IsUnderAttack(*comer); });
  if (isHere()) HeroComes(*comer);
}

void StoryNpc::PlayIdle(::Name state, int layer) { Animator()->Play(state, layer); }

void StoryNpc::Talk(CancelToken token) {
  if (_profile.GesticulatesForOthers) _speech.Gesticulate(token).Detach();
}

Task<> StoryNpc::Converse() {
  TalkList& said = NextList();
  const Conversation::Line line(_speech, said.Next());
  co_await line.Ended();
  LineEnded(said, line.HowItEnded());
}
