// The farmer Kostas, who is afraid of his own field.
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Farmer_Kostas : public StoryNpc {
 public:
  Npc_Farmer_Kostas() : StoryNpc({.Name = "Kostas", .Role = "Farmer"}) {}

  void OnFrame() override { PlayIdle(::Name(IsCleansed() ? "Relax-Idle" : "Fear")); }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static CursedStrawField& Curse() { return Quests().CursedStrawField; }
  static bool IsCleansed() {
    return Curse().BurnTheCursedStraw.IsCompletedSuccessfully() &&
           Curse().DefeatAllRaisedCorpses.IsCompletedSuccessfully();
  }

  TalkList& NextList() override { return IsCleansed() ? _entriesEnd : _entriesStart; }
  void LineEnded(TalkList& said, LineEnd) override {
    if (&said == &_entriesEnd) {
      if (_entriesEnd.Heard() > 2) Thank();
      return;
    }
    Begin(Curse().FixTheFieldsIssue);
    Begin(Curse().AskBlacksmithForSickle);
  }
  void Thank() {
    Complete(Curse().TalkToTheFarmer);
    if (Complete(Curse())) GrantQuestRewards(_rewards, "Npc_Farmer_Kostas").Detach();
  }

  TalkList _entriesStart{_speech, "Kostas-farmer-{0}", 6, "{0}-start"};
  TalkList _entriesEnd{_speech, "Kostas-farmer-end-{0}", 3, "{0}-end"};
  std::vector<Reward> _rewards;
};
REGISTER_TYPE(Npc_Farmer_Kostas);
