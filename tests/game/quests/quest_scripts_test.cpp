// The scripts that tie the story to places.
#include "engine/data/types.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/quests/mark_quests.hpp"
#include "tests/game/combat/combat_test.hpp"
#include "tests/game/support/hero_test.hpp"

namespace {
using enum Quest::States;

struct QuestScripts : HeroTest {
  // A volume with a script, whose fields are set before it wakes, as in a scene.
  static SceneObject& Place(std::string_view script) {
    SceneObject& place = Create(std::string(script));
    place.SetActive(false);
    auto& trigger = place.Add<GenericPlayerTrigger>();
    Configure(place.Add(*TypeInfo::Find(script)->Component), R"({"trigger": "it"})", {{"it", &trigger}});
    place.SetActive(true);
    return place;
  }
  static void ComeTo(SceneObject& place) { place.Find<GenericPlayerTrigger>()->Activator.Activate(); }
};
}  // namespace

TEST_F(QuestScripts, WhatTheHeroFindsIsNotedAFewSecondsLaterThoughThePlaceHasGone) {
  LostInTheGreen& quest = HeroQuests().LostInTheGreen;
  SceneObject& wreck = Place("NoSignOfLifeQuestActivator");
  ComeTo(Place("FollowTheTrailQuestActivator"));  // too early: the quest hasn't begun
  ComeTo(wreck);
  wreck.Destroy();

  Step(4.5);
  EXPECT_EQ(quest.NoSignOfLife.State, None);
  Step(1);
  EXPECT_EQ(quest.NoSignOfLife.State, Active);
  EXPECT_EQ(quest.State, Active);
  EXPECT_EQ(quest.FollowTheTrail.State, None);
  EXPECT_EQ(quest.SearchTheWreckage.State, None) << "nobody had asked him to search it";
}
