// The worker Nikos, as two classes: one at the broken bridge east of the village, one in the valley of echoes. Each
// counts its own lines.
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

namespace {
constexpr StoryNpc::Profile NikosProfile{
    .Name = "Nikos", .Role = "Worker", .TurnsToHero = false, .Idle = "None", .IdleLayer = 1, .Gestures = {.Layer = 1}};
}

class Npc_BridgeWorker_Nikos : public StoryNpc {
 public:
  Npc_BridgeWorker_Nikos() : StoryNpc(NikosProfile) {}
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static bool IsFarBankSafe() { return Quests().Bridgeworks.ThreatFromTheOtherSide.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return IsFarBankSafe() ? _entriesCompleted : _entries; }
  void LineEnded(TalkList&, LineEnd) override { ActivateQuest(); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    if (_entries.Heard() >= 2) ActivateQuest();
  }

  void ActivateQuest() {
    Bridgeworks& quest = Quests().Bridgeworks;
    if (IsFarBankSafe()) {
      Complete(quest.ReportBackToWorker);
      if (Complete(quest)) GrantQuestRewardsAndAskForReview(_rewards, "Npc_BridgeWorker_Nikos").Detach();
    } else {
      Begin(quest.ThreatFromTheOtherSide);
      Begin(Quests().RoadToTheCity.AnotherWayThrough);
    }
  }

  TalkList _entries{_speech, "Nikos-{0}", 4};
  TalkList _entriesCompleted{_speech, "Nikos-end-{0}", 2, "{0}-end"};
  std::vector<Reward> _rewards;
};
REGISTER_TYPE(Npc_BridgeWorker_Nikos);

class Npc_BridgeWorker_Nikos_EchoesValley : public StoryNpc {
 public:
  Npc_BridgeWorker_Nikos_EchoesValley() : StoryNpc(NikosProfile) {}

 private:
  TalkList& NextList() override { return _entries; }
  TalkList _entries{_speech, "nikos-valley-{0}", 4};
};
REGISTER_TYPE(Npc_BridgeWorker_Nikos_EchoesValley);
