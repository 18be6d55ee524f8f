#include "game/npcs/story_npc.hpp"

#include "engine/data/checker.hpp"
#include "game/animation/character_animator.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/interaction/player_interactor.hpp"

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

bool StoryNpc::SpeaksFirst(const TalkList& opening, const PlayerInteractor& comer) {
  constexpr float BowShot = 16;
  return !_speech.HeroComes() && opening.Heard() == 0 && !EnemyClass::IsHunted(comer.Player(), BowShot);
}

void StoryNpc::PlayIdle(::Name state, int layer) { Animator()->Play(state, layer); }

void StoryNpc::Talk(CancelToken token) {
  if (_profile.GesticulatesForOthers) _speech.Gesticulate(token).Detach();
}

Task<> StoryNpc::Converse() {
  if (Facade::DialogueOverlay->FinishReveal(*this)) co_return;
  TalkList& said = NextList();
  const Conversation::Line line(_speech, said.Next());
  co_await line.Ended();
  LineEnded(said, line.HowItEnded());
}
