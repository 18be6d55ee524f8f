// The watch commander of the village, who pays for each side of it that the hero has held.
#include "game/combat/health/health.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/topics_npc.hpp"
#include "game/npcs/truce.hpp"
#include "game/quests/mark_quests.hpp"

class Npc_GuardsLeader_Cassius : public TopicsNpc {
 public:
  Npc_GuardsLeader_Cassius() : TopicsNpc("Cassius", "Watch Commander") {}

  bool CanInteract() const override {
    return TopicsNpc::CanInteract() && _health->Value() >= 1 && !_interactions.empty();
  }
  void Describe(Fields& f) override {
    TopicsNpc::Describe(f);
    f("ai", _truce.Soldier, Fill::Self);
    f("health", _health, Fill::Self);
    f("rewardsWest", _west.Rewards);
    f("rewardsNorth", _north.Rewards);
    f("rewardsEast", _east.Rewards);
  }

 private:
  using Steps = DefendTheVillageQuest;

  struct DefenceInteraction : Topic {
    DefenceInteraction(Npc_GuardsLeader_Cassius& cassius, ::Name name, std::string_view line,
                       SubQuest Steps::*speakQuest)
        : Topic(cassius, name), Cassius(cassius), Line(line), SpeakQuest(speakQuest) {}

    bool IsOffered() const override { return (HeroQuests().DefendTheVillage.*SpeakQuest).IsActive(); }
    bool IsOver() const override { return true; }  // there is only this one line
    DialogueEntry NextLine() override { return TalkList::Entry(Line); }
    Task<> LineEnded(LineEnd) override {
      const bool isNews = MarkCompleted(HeroQuests().DefendTheVillage.*SpeakQuest);
      if (IsWholeVillageSafe()) MarkCompleted(HeroQuests().DefendTheVillage);
      Cassius.UpdateInteractions();
      if (isNews) co_await GrantQuestRewards(Rewards, "Npc_GuardsLeader_Cassius");
    }

    Npc_GuardsLeader_Cassius& Cassius;
    const std::string_view Line;
    SubQuest Steps::*const SpeakQuest;
    std::vector<Reward> Rewards;
  };

  static bool IsWholeVillageSafe() {
    const Steps& steps = HeroQuests().DefendTheVillage;
    const auto isSettled = [](const SubQuest& report, const SubQuest& defence) {
      return report.IsEnded() || defence.IsFailed();
    };
    return isSettled(steps.SpeakToWatchCommanderEast, steps.DefendEast) &&
           isSettled(steps.SpeakToWatchCommanderWest, steps.DefendWest) &&
           isSettled(steps.SpeakToWatchCommanderNorth, steps.DefendNorth);
  }

  Task<> Discuss(Topic& topic) override {
    const auto peace = _truce.Hold();
    co_await TopicsNpc::Discuss(topic);
  }

  Truce _truce;
  Ref<::Health> _health;
  DefenceInteraction _west{*this, "DefendTheVillage-end-title-1", "Cassius-1", &Steps::SpeakToWatchCommanderWest};
  DefenceInteraction _north{*this, "DefendTheVillage-end-title-2", "Cassius-2", &Steps::SpeakToWatchCommanderNorth};
  DefenceInteraction _east{*this, "DefendTheVillage-end-title-3", "Cassius-3", &Steps::SpeakToWatchCommanderEast};
};
REGISTER_TYPE(Npc_GuardsLeader_Cassius);
