// The general in front of the great city's gates, who asks the hero to strike down the leader of the swarm.
#include "game/npcs/armed_npc.hpp"
#include "game/npcs/quest_rewards.hpp"

class Npc_GeneralOfTheCityGuard_Ariston : public ArmedNpc {
 public:
  Npc_GeneralOfTheCityGuard_Ariston() : ArmedNpc({.Name = "Ariston", .Role = "General of the City Guard"}) {}

  void Describe(Fields& f) override {
    ArmedNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static BeforeTheGates& Quest() { return Quests().BeforeTheGates; }
  static bool IsLeaderDead() { return Quest().StrikeDownTheLeader.IsCompletedSuccessfully(); }

  TalkList& NextList() override { return IsLeaderDead() ? _entriesCompleted : _entries; }
  void LineEnded(TalkList&, LineEnd) override { UpdateQuest(); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    ArmedNpc::HeroLeaves(interactor);
    UpdateQuest();
  }

  void UpdateQuest() {
    // If the hero kills the leader before the general asks for it, the general only thanks him. The quest must go on
    // even so.
    const bool isTrusted = _entries.Heard() >= 4 || _entriesCompleted.Heard() >= 1;
    if (!isTrusted) return;
    Complete(Quest().GainTheirTrust);
    Begin(Quest().TheStoneAndTheSwarm);
    Begin(Quests().RoadToTheCity.GainTheGeneralsTrust);
    if (!IsLeaderDead() || _entriesCompleted.Heard() < 1) return;
    const bool isNews = Complete(Quest().ReturnToTheGate);
    Begin(Quest().OpenTheGates);
    if (isNews) GrantQuestRewards(_rewards, "Npc_GeneralOfTheCityGuard_Ariston").Detach();
  }

  std::vector<Reward> _rewards;
  TalkList _entries{_speech, "Ariston-{0}", 5};
  TalkList _entriesCompleted{_speech, "Ariston-end-{0}", 3, "{0}-end"};
};
REGISTER_TYPE(Npc_GeneralOfTheCityGuard_Ariston);
