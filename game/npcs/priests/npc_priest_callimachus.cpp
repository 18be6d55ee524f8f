// The keeper of the temple on the cape, who sends the hero to the village.
#include "game/npcs/story_npc.hpp"

class Npc_Priest_Callimachus : public StoryNpc {
 public:
  Npc_Priest_Callimachus() : StoryNpc({.Name = "Callimachus", .Role = "Priest", .Idle = "Relax-Idle"}) {}

 private:
  static MainQuest& Quest() { return Quests().MainQuest; }

  TalkList& NextList() override { return _entries; }
  Task<> Converse() override {
    Begin(Quest().SpeakWithThePriest);
    return StoryNpc::Converse();
  }
  void LineEnded(TalkList&, LineEnd how) override {
    if (how != LineEnd::Skipped) SendToTheVillage();  // if skipped, the line that sends the hero there has only begun
  }

  void HeroComes(PlayerInteractor& comer) override { SpeakFirst(comer); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    SendToTheVillage();
  }
  void SendToTheVillage() {
    if (_entries.Heard() < 2) return;
    Complete(Quest().SpeakWithThePriest);
    Begin(Quest().SeekTheVillageElder);
    Complete(Quest().AwakenInTheShadows);
  }

  TalkList _entries{_speech, "Callimachus-{0}", 3};
};
REGISTER_TYPE(Npc_Priest_Callimachus);
