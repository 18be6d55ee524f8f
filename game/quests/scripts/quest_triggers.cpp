// Places that move a quest on when the hero enters them.
#include "game/quests/scripts/quest_scripts.hpp"

struct SearchTheOuterChapelCompleter : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.AVoiceInSilence.SearchTheOuterChapel);
    MarkActive(quests.AVoiceInSilence.FindTeMissingPriestess);
  }
};
REGISTER_TYPE(SearchTheOuterChapelCompleter);

struct StrikeDownTheLeaderQuestActivator : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.BeforeTheGates.TheStoneAndTheSwarm);
    MarkActive(quests.BeforeTheGates.StrikeDownTheLeader);
  }
};
REGISTER_TYPE(StrikeDownTheLeaderQuestActivator);

struct TheMissingScoutsQuestTrigger : QuestTrigger {
  void OnCreated() override {
    const auto& report = HeroQuests().TheMissingSquad.ReportToArkas;
    const bool isOver = report.IsActive() || report.IsCompletedSuccessfully();
    if (isOver)
      Object().SetActive(false);
    else
      QuestTrigger::OnCreated();
  }
  void Advance(Quests& quests) override {
    MarkActive(quests.TheMissingSquad.ContactTheScouts);
    MarkCompleted(quests.TheMissingSquad.FootstepsOfTheScouts);
  }
};
REGISTER_TYPE(TheMissingScoutsQuestTrigger);

// Whether the hero has found the monsters that attacked the convoy in the swamp. He may come upon them before he has
// seen its wreckage.
static bool HasFoundThem(const LostInTheGreen& quest) { return quest.FendOffTheThreat.State != Quest::States::None; }

// The hero looks around for a moment before he draws his conclusions.
struct NoSignOfLifeQuestActivator : QuestTrigger {
  NoSignOfLifeQuestActivator() : QuestTrigger(5) {}
  void Advance(Quests& quests) override {
    auto& quest = quests.LostInTheGreen;
    if (quest.SearchTheWreckage.IsActive()) MarkCompleted(quest.SearchTheWreckage);
    if (!HasFoundThem(quest)) MarkActive(quest.NoSignOfLife);
  }
};
REGISTER_TYPE(NoSignOfLifeQuestActivator);

static bool IsSearching(const LostInTheGreen& quest) {
  return quest.SearchTheWreckage.IsActive() || quest.NoSignOfLife.IsActive() || quest.FollowTheTrail.IsActive();
}

struct FollowTheTrailQuestActivator : QuestTrigger {
  FollowTheTrailQuestActivator() : QuestTrigger(3) {}
  bool IsDue(const Quests& quests) const override { return IsSearching(quests.LostInTheGreen); }
  void Advance(Quests& quests) override {
    MarkCompleted(quests.LostInTheGreen.NoSignOfLife);
    MarkActive(quests.LostInTheGreen.FollowTheTrail);
  }
};
REGISTER_TYPE(FollowTheTrailQuestActivator);

struct SignsInTheMudQuestActivator : QuestTrigger {
  SignsInTheMudQuestActivator() : QuestTrigger(3) {}
  bool IsDue(const Quests& quests) const override { return IsSearching(quests.LostInTheGreen); }
  void Advance(Quests& quests) override {
    MarkCompleted(quests.LostInTheGreen.FollowTheTrail);
    MarkActive(quests.LostInTheGreen.SignsInTheMud);
  }
};
REGISTER_TYPE(SignsInTheMudQuestActivator);

struct FendOffTheThreatQuestActivator : QuestTrigger {
  FendOffTheThreatQuestActivator() : QuestTrigger(5) {}
  void Advance(Quests& quests) override {
    LostInTheGreen& quest = quests.LostInTheGreen;
    // There is nothing left to search for.
    CompleteActive({&quest.SearchTheWreckage, &quest.NoSignOfLife, &quest.FollowTheTrail});
    MarkCompleted(quest.SignsInTheMud);
    MarkActive(quest.FendOffTheThreat);
  }
};
REGISTER_TYPE(FendOffTheThreatQuestActivator);

struct ReclaimLighthouseQuestActivator : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.RestoreTheLighthouse.ReclaimItFromMonsters); }
};
REGISTER_TYPE(ReclaimLighthouseQuestActivator);

struct TheWayUpQuestCompleter : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.RoadToTheCity.TheWayUp);
    MarkCompleted(quests.HelpQuarryWorkerQuest.SearchTheSouth);
  }
};
REGISTER_TYPE(TheWayUpQuestCompleter);

struct TakeBackTheGatesQuestActivator : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.RoadToTheCity.TakeBackTheGates); }
};
REGISTER_TYPE(TakeBackTheGatesQuestActivator);

// For a trigger among the pillars.
struct EchoesInTheStone_InspectThePillars_Activator : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.EchoesInTheStone.SeekTheStoneSentinels);
    MarkActive(quests.EchoesInTheStone.InspectThePillars);
  }
};
REGISTER_TYPE(EchoesInTheStone_InspectThePillars_Activator);

struct AwakenInTheShadowsQuest : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.MainQuest.AwakenInTheShadows); }
};
REGISTER_TYPE(AwakenInTheShadowsQuest);

struct SurviveTheDepthsQuest : QuestTrigger {
  void Advance(Quests& quests) override { MarkActive(quests.MainQuest.SurviveTheDepths); }
};
REGISTER_TYPE(SurviveTheDepthsQuest);

struct ReachTheOuterSanctumQuest : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.MainQuest.SurviveTheDepths);
    MarkCompleted(quests.MainQuest.ReachTheOuterSanctum);
  }
};
REGISTER_TYPE(ReachTheOuterSanctumQuest);

struct TheBypassingPathQuestCompleterTrigger : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.TheMountainCity.TheBypassingPath);
    MarkActive(quests.TheMountainCity.TheBypassingPath2);
  }
};
REGISTER_TYPE(TheBypassingPathQuestCompleterTrigger);

struct FindTheAbandonedTempleQuestTrigger : QuestTrigger {
  void Advance(Quests& quests) override {
    MarkCompleted(quests.TheCanyonThreat.FindTheAbandonedTemple);
    MarkActive(quests.TheCanyonThreat.DiscoverTheSourceOfTheAttacks);
  }
};
REGISTER_TYPE(FindTheAbandonedTempleQuestTrigger);
