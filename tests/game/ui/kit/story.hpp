// A quest of two steps, for tests of what shows quests.
#pragma once
#include "game/quests/quest_data.hpp"
#include "tests/game/support/game_test.hpp"

struct Story : QuestData {
  LocString Title() const override { return LocString("Master", "quest-log-world"); }
  MainQuest& Store() const override { return GameTest::HeroSave().Progress.Quests.MainQuest; }
  std::vector<Ptr<SubQuestData>> InternalSubQuests() override {
    return {Make<SubQuestData>(Store().AwakenInTheShadows, LocString("Master", "yes")),
            Make<SubQuestData>(Store().SurviveTheDepths, LocString("Master", "no"))};
  }
};
