// Fights that end a step of the story and begin the next.
#include "game/quests/scripts/encounter_quest.hpp"

struct StrikeDownTheLeaderQuestCompleter : EncounterQuest {
  void Won(Quests& quests) override {
    MarkCompleted(quests.BeforeTheGates.StrikeDownTheLeader);
    MarkActive(quests.BeforeTheGates.ReturnToTheGate);
  }
};
REGISTER_TYPE(StrikeDownTheLeaderQuestCompleter);

enum class AidTheScoutsQuestID : int32_t { Unset, One, Two };

// Two groups of scouts are surrounded. When the hero has freed both, he is to report to their leader.
class AidTheScoutsQuest : public EncounterQuest {
 public:
  void OnFirstFrame() override {
    const SubQuest* step = Step(HeroQuests().TheMissingSquad);
    if (step && step->IsCompletedSuccessfully())
      Object().SetActive(false);
    else
      Watch();
  }
  void Won(Quests& quests) override {
    TheMissingSquad& squad = quests.TheMissingSquad;
    if (SubQuest* step = Step(squad)) MarkCompleted(*step);
    const bool areAllFree =
        squad.AidTheScouts1.IsCompletedSuccessfully() && squad.AidTheScouts2.IsCompletedSuccessfully();
    if (areAllFree) MarkActive(squad.SpeakWithTheScouts);
  }
  void Describe(Fields& f) override {
    EncounterQuest::Describe(f);
    f("id", _id);
  }

 private:
  SubQuest* Step(TheMissingSquad& squad) const {
    if (_id == AidTheScoutsQuestID::One) return &squad.AidTheScouts1;
    return _id == AidTheScoutsQuestID::Two ? &squad.AidTheScouts2 : nullptr;
  }

  AidTheScoutsQuestID _id = AidTheScoutsQuestID::Unset;
};
REGISTER_TYPE(AidTheScoutsQuest);
