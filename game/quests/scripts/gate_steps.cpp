// Gates on the hero's way that are a step of a quest.
#include "game/quests/scripts/quest_scripts.hpp"
#include "game/world/gates/gates.hpp"

// The harvest comes home by the village's north gate.
struct PathToSafetyCompleter : WhenGatesOpen {
  void OnOpened() override {
    TheSavedHarvest& quest = HeroQuests().TheSavedHarvest;
    if (!quest.IsActive()) return;
    MarkCompleted(quest.PathToSafety);
    const bool isLoaded =
        quest.MissingWheels.IsCompletedSuccessfully() && quest.GoldenSheaves.IsCompletedSuccessfully();
    if (isLoaded) MarkActive(quest.DefendTheHarvest);
  }
};
REGISTER_TYPE(PathToSafetyCompleter);

struct AnotherWayThroughQuestCompleter : WhenGatesOpen {
  void OnOpened() override { MarkCompleted(HeroQuests().RoadToTheCity.AnotherWayThrough); }
};
REGISTER_TYPE(AnotherWayThroughQuestCompleter);
