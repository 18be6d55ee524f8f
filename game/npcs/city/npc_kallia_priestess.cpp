// The priestess of the Oracle's temple, who misses a sister.
#include "engine/data/types.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Kallia_Priestess : public StoryNpc {
 public:
  Npc_Kallia_Priestess()
      : StoryNpc({.Name = "Kallia", .Role = "Priestess of the Oracle's temple", .Idle = "Standing_Idle_2"}) {}

 private:
  TalkList& NextList() override {
    return Quests().AVoiceInSilence.FindTeMissingPriestess.IsCompletedSuccessfully() ? _closing : _opening;
  }
  void LineEnded(TalkList&, LineEnd) override { BeginQuest(); }
  // Leaving is a second chance to begin the quest, for a hero who has heard the whole opening.
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    BeginQuest();
  }
  void BeginQuest() {
    // A count of 2 fails and 3 passes, as the opening has 3 lines. It still passes during the
    // closing talk, so Begin is then asked for again.
    if (_opening.Heard() >= _opening.Count()) Begin(Quests().AVoiceInSilence.SearchTheOuterChapel);
  }

  TalkList _opening{_speech, "Kallia-{0}", 3, "{0}-initial"};
  TalkList _closing{_speech, "Kallia-end-{0}", 1, "{0}-completed"};
};
REGISTER_TYPE(Npc_Kallia_Priestess);
