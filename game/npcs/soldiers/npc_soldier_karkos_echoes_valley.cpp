// The last guard at the bridge in the valley of echoes. He speaks first when a hero comes for the first time, and asks
// him to hold the bridge against the dead.
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Soldier_Karkos_EchoesValley : public StoryNpc {
 public:
  Npc_Soldier_Karkos_EchoesValley() : StoryNpc({.Name = "Karkos", .Role = "City Guard", .TalkIsFirst = true}) {}

  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static TheBoneTide& Quest() { return Quests().TheBoneTide; }
  static bool Completed() { return Quest().HoldTheBridge.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return Completed() ? _entriesEnd : _entries; }
  void LineEnded(TalkList& said, LineEnd) override {
    const bool isThanks = &said == &_entriesEnd;  // an earlier line may last until the bridge is held
    if (_entries.Heard() >= 3 || isThanks) Begin(Quest().ClearTheCrypt);  // in both cases he has said where it lies
    if (isThanks && Complete(Quest().BridgeConversation))
      GrantQuestRewards(_rewards, "Npc_Soldier_Karkos_EchoesValley").Detach();
  }

  void HeroComes(PlayerInteractor& interactor) override { SpeakFirst(interactor); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    if (_entries.Heard() > 0) Begin(Quest().HoldTheBridge);
  }

  std::vector<Reward> _rewards;
  // The two lists have each other's counters, "-end" and "-start", which existing saves rely on.
  TalkList _entries{_speech, "Karkos-{0}", 3, "{0}-end"};
  TalkList _entriesEnd{_speech, "Karkos-end-{0}", 1, "{0}-start"};
};
REGISTER_TYPE(Npc_Soldier_Karkos_EchoesValley);
