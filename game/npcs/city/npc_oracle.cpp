// The Oracle, who sends the hero to the Acropolis of the gods. Her voice has a sound source of its own.
#include "engine/data/types.hpp"
#include "engine/sound/sound_source.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Oracle : public StoryNpc {
 public:
  Npc_Oracle() : StoryNpc({.Name = "Meneissa", .Role = "Oracle", .TurnsToHero = false, .Gestures = {.States = ""}}) {}

  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("voice", _voice);
  }

 private:
  TalkList& NextList() override { return _lines; }

  Task<> Converse() override {
    const Conversation::Line line(_speech, _lines.Next(), {.Source = _voice});
    co_await line.Ended();
    ActivateQuest();
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    ActivateQuest();
  }
  void ActivateQuest() {
    if (_lines.Heard() < _lines.Count()) return;
    Complete(Quests().MainQuest.TalkToTheOracle);
    Begin(Quests().MainQuest.FindTheAcropolisOfTheGods);
    Begin(Quests().AcropolisOfGods.LocateTheAcropolis);
  }

  Ref<SoundSource> _voice;
  TalkList _lines{_speech, "Oracle-{0}", 5};
};
REGISTER_TYPE(Npc_Oracle);
