// The fight in the outer chapel. When it is won the priestess appears, and does so again on every later visit.
#include "engine/animation/animation_event.hpp"
#include "engine/animation/timeline_director.hpp"
#include "game/npcs/priests/npc_philesta_priestess.hpp"
#include "game/quests/scripts/encounter_quest.hpp"

class FindTeMissingPriestessCompleter : public EncounterQuest, public AnimationReceiver {
 public:
  void OnFirstFrame() override {
    _priestess->CanInteractInternal = false;
    EncounterQuest::OnFirstFrame();
  }
  void Won(Quests& quests) override {
    MarkCompleted(quests.AVoiceInSilence.FindTeMissingPriestess);
    MarkActive(quests.AVoiceInSilence.SpeakWithThePriestess);
    _director->Play(_appear, WrapMode::Hold);
  }

  bool OnAnimationEvent(Name function, const AnimationEvent&) override {  // comes when the priestess has appeared
    if (function != "PhilestaAppeared") return false;
    PhilestaAppeared();
    return true;
  }
  void PhilestaAppeared() {
    _director->SetEnabled(false);
    _priestess->CanInteractInternal = true;
    _priestess->AppearedFromHiding();
  }

  void Describe(Fields& f) override {
    EncounterQuest::Describe(f);
    f("director", _director, Fill::Self);
    f("priestess", _priestess, Fill::Child);
    f("appear", _appear, Fill::Required);
  }

 private:
  Ref<TimelineDirector> _director;
  Ref<Npc_Philesta_Priestess> _priestess;
  Ptr<Timeline> _appear;
};
REGISTER_TYPE(FindTeMissingPriestessCompleter);
