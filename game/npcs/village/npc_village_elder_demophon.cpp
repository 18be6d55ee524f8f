// The elder of the village. He sends the hero to the lighthouse, pays for the port, and knows the road to the great
// city.
#include "game/animation/character_animator.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/topics_npc.hpp"
#include "game/quests/mark_quests.hpp"

class Npc_VillageElder_Demophon : public TopicsNpc {
 public:
  Npc_VillageElder_Demophon() : TopicsNpc("Demophon", "Village Elder") {}

  void OnFrame() override { Animator()->Play("Relax-Idle"); }
  void Describe(Fields& f) override {
    TopicsNpc::Describe(f);
    f("talkReward", _talkReward, Fill::Required);
    f("clearPortRewards", _clearPortRewards);
  }

 private:
  static constexpr const char* Giver = "Npc_VillageElder_Demophon";
  static bool IsBeaconRebuilt() { return HeroQuests().RestoreTheLighthouse.RebuildTheBeacon.IsCompletedSuccessfully(); }

  struct BaseInteraction : Topic {
    BaseInteraction(Npc_VillageElder_Demophon& elder, ::Name name, std::string_view lines, int count,
                    std::string_view counter)
        : Topic(elder, name), Lines(elder._speech, lines, count, counter) {}
    bool IsOver() const override { return Lines.IsOver(); }
    DialogueEntry NextLine() override { return Lines.Next(); }

    TalkList Lines;
  };

  // Offered once the port is free, until he has said all that he has to say about it.
  struct PortInteraction : BaseInteraction {
    explicit PortInteraction(Npc_VillageElder_Demophon& elder)
        : BaseInteraction(elder, "Port", "clear-port-elder-reward-{0}", 3, "{0}-PortInteraction") {}
    bool IsOffered() const override {
      return HeroQuests().ClearThePort.ReclaimThePort.IsCompletedSuccessfully() && !Lines.IsOver();
    }
  };

  struct LighthouseInteraction : BaseInteraction {
    explicit LighthouseInteraction(Npc_VillageElder_Demophon& elder)
        : BaseInteraction(elder, "Talk", "Demophon-{0}", 4, "{0}-LighthouseInteraction") {}
    bool IsOffered() const override { return !IsBeaconRebuilt(); }
  };

  // Offered once the light is burning again: he owes the hero an answer.
  struct CityInteraction : BaseInteraction {
    explicit CityInteraction(Npc_VillageElder_Demophon& elder)
        : BaseInteraction(elder, "Talk", "Elder-{0}", 2, "{0}-CityInteraction") {}
    bool IsOffered() const override { return IsBeaconRebuilt(); }
    Task<> LineEnded(LineEnd) override {
      Quests& quests = HeroQuests();
      MarkCompleted(quests.RestoreTheLighthouse.WordsOfTheElder);
      MarkCompleted(quests.RestoreTheLighthouse);
      MarkCompleted(quests.MainQuest.AidTheElder);
      MarkActive(quests.MainQuest.GreatCity);
      MarkActive(quests.RoadToTheCity.GreatCity);
      MarkActive(quests.AGiftForTheOracle.FindOffering);
      if (!quests.TheForgottenTemple.IsCompletedSuccessfully()) MarkActive(quests.TheForgottenTemple.ReturnToTheTemple);
      co_return;
    }
  };

  void SettleDebts() override {
    if (!_speech.HasSpoken()) return;
    Welcome(HeroQuests());
    if (_port.Lines.IsOver()) PayForPort(HeroQuests().ClearThePort);
  }

  // Works even if the hero has lit the beacon before they meet.
  void Welcome(Quests& quests) {
    const bool isFirstMeeting = MarkCompleted(quests.MainQuest.SeekTheVillageElder);
    MarkCompleted(quests.MainQuest.AwakenInTheShadows);
    if (!IsBeaconRebuilt()) {
      MarkActive(quests.MainQuest.AidTheElder);
      MarkActive(quests.RestoreTheLighthouse.Investigate);
    }
    if (!isFirstMeeting) return;
    Reward gift(_talkReward);
    gift.ForceModifiersRating = ModifierRating::Positive;
    GrantQuestRewards({gift}, Giver).Detach();
  }

  void PayForPort(ClearThePort& quest) {
    MarkCompleted(quest.SpeakWithTheVillageElder);
    if (MarkCompleted(quest)) GrantQuestRewardsAndAskForReview(_clearPortRewards, Giver).Detach();
  }

  Ptr<ItemData> _talkReward;
  std::vector<Reward> _clearPortRewards;
  PortInteraction _port{*this};
  LighthouseInteraction _lighthouse{*this};
  CityInteraction _city{*this};
};
REGISTER_TYPE(Npc_VillageElder_Demophon);
