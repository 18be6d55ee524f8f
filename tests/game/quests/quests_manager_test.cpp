/*
 * Drives the quests manager through UpdateQuest and watches what follows from it. An accepted
 * change alters the saved quest and raises QuestUpdated, and pins on the map show or hide to
 * match. Presenters come from a cache that answers to a quest's key or its path. ClearCache
 * rebuilds it, and several cases call it midway to check that pins and lists survive this.
 */
#include "game/quests/quests_manager.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/quests/quest_analytics.hpp"
#include "game/quests/story_quest_data.hpp"
#include "game/services/time/date_time_provider.hpp"
#include "tests/game/support/hero_test.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
using enum Quest::States;

class QuestsManagerTest : public GameTest {
 protected:
  static QuestsManager& Manager() { return *Facade::QuestsManager; }
  static Quests& Saved() { return HeroSave().Progress.Quests; }
  // Gives null for an unknown key. Most callers use the result at once, so a missing row ends the
  // test run rather than failing softly.
  static Ptr<IQuestData> Presenter(const std::string& keyOrPath) {
    const auto* found = Manager().QuestsPerStoreCache().Find(keyOrPath);
    return found ? *found : nullptr;
  }
  static GenericMapIndicatorPoint& MakePin(std::string name) {
    SceneObject& pin = Spawn("QuestPin");
    // The pin is switched off to be renamed and then on again, so that it wakes under the name by
    // which steps look for it. The two frames let it settle before it is checked.
    pin.SetActive(false);
    pin.Name = std::move(name);
    pin.SetActive(true);
    Step(2 * Frame);
    return *pin.Find<GenericMapIndicatorPoint>();
  }
};
}  // namespace

TEST_F(QuestsManagerTest, AQuestBeginsOnceAndEndsOnce) {
  const struct {
    // A quest can leave None for any other state and Active only for an end. Ended quests stay as
    // they are, and setting the same state again is refused.
    Quest::States From, To;
    bool IsAccepted;
  } cases[] = {{None, Active, true},     {None, Completed, true},    {None, Failed, true},  {Active, Completed, true},
               {Active, Failed, true},   {Active, Active, false},    {Active, None, false}, {Completed, Failed, false},
               {Completed, None, false}, {Failed, Completed, false}, {None, None, false}};
  int heard = 0;
  Manager().QuestUpdated.Add([&] { return Facade::Storage.Get(); }(), [&](Quest&) { ++heard; });
  for (const auto& [from, to, isAccepted] : cases) {
    Quest& quest = Saved().BeforeTheGates;
    quest.State = from;
    // Starts as seen, so that an accepted change can be told by the flag it clears, while a
    // refused one leaves it set.
    quest.Seen = true;
    // Reset after the state is set by hand, so that only a report from UpdateQuest is counted.
    heard = 0;
    EXPECT_EQ(Manager().UpdateQuest(quest, to), isAccepted) << int(from) << " to " << int(to);
    EXPECT_EQ(quest.State, isAccepted ? to : from);
    EXPECT_EQ(quest.Seen, !isAccepted);
    EXPECT_EQ(heard, isAccepted);
  }
}

TEST_F(QuestsManagerTest, ATouchedStepBeginsItsQuestAndTheReportsNameBoth) {
  auto& quest = Saved().DungeonDoorEchoes;
  std::vector<Quest*> heard;
  Manager().QuestUpdated.Add(Facade::Storage.Get(), [&](Quest& changed) { heard.push_back(&changed); });
  Manager().UpdateQuest(quest.ReceiveTheKey, Completed);
  // The quest is reported before its step, so a listener hears of the beginning first.
  EXPECT_EQ(heard, (std::vector<Quest*>{&quest, &quest.ReceiveTheKey}));
  EXPECT_TRUE(quest.IsActive());

  quest.State = None;  // even a refused change of a step begins its quest
  // The step is still Completed from above and can't go back to Active, which makes this the
  // refused change.
  EXPECT_FALSE(Manager().UpdateQuest(quest.ReceiveTheKey, Active));
  EXPECT_TRUE(quest.IsActive());

  // A step is reported with its quest's name in front, but one of the main quest stands alone. The
  // names are spelled out because they differ from the paths.
  EXPECT_EQ(QuestAnalytics::AnalyticsName(quest.ReceiveTheKey), "DungeonDoorEchoes_Key");
  EXPECT_EQ(QuestAnalytics::AnalyticsName(Saved().MainQuest.GreatCity), "GreatCity");
  auto& daily = HeroSave().Progress.DungeonDailyQuests["a"];
  EXPECT_EQ(QuestAnalytics::AnalyticsName(daily), "DungeonDailyQuest");
  EXPECT_EQ(QuestAnalytics::AnalyticsName(daily.ClearStage), "DungeonDaily_ClearStage");
  EXPECT_EQ(QuestAnalytics::AnalyticsName(HeroSave().Progress.MerchantOrdersQuests()["b"].FindItem), "FindItem");
}

TEST_F(QuestsManagerTest, EveryRowOfTheStoryHasItsQuestAndIsFoundByKeyAndPath) {
  size_t steps = 0;
  for (auto& quest : Manager().QuestsData()) steps += quest->SubQuests().size();
  // A lower bound, so that new steps pass and lost rows fail.
  EXPECT_GE(steps, 139u);
  EXPECT_EQ(&Presenter("GreatCity")->Quest(), &Saved().MainQuest.GreatCity);  // the first of the steps with this key
  // The key GreatCity belongs to two quests' steps, so only the path can reach the second.
  EXPECT_EQ(&Presenter(Saved().RoadToTheCity.GreatCity.Path())->Quest(), &Saved().RoadToTheCity.GreatCity);

  // A listener may rebuild the list while it is iterated.
  const auto list = Manager().QuestsData();
  for (auto& quest : list) {
    Manager().ClearCache();
    EXPECT_TRUE(quest->Title().IsSet());
  }
}

TEST_F(QuestsManagerTest, APinShowsWhileAStepOfItsNameIsActiveAndFollowsItThroughReloads) {
  Manager().ClearCache();
  auto& step = Saved().TheForgottenTemple.ReturnToTheTemple;
  auto& next = Saved().TheForgottenTemple.DefeatTheCreature;
  auto presenter = Presenter(step.Path()).As<SubQuestData>();
  GenericMapIndicatorPoint& pin = MakePin("quest-minotaur");
  EXPECT_FALSE(pin.IsVisible());
  Manager().UpdateQuest(step, Active);
  Manager().UpdateQuest(next, Active);
  // Both steps belong to this pin. Ending the first leaves it visible for the second, whose title
  // it now bears.
  Manager().UpdateQuest(step, Completed);
  EXPECT_TRUE(pin.IsVisible());
  EXPECT_EQ(pin.Title().Resolve(), Presenter(next.Path())->Title().Resolve());
  EXPECT_FALSE(presenter->CanLocateOnMap());

  pin.Object().DestroyNow();
  Step(2 * Frame);
  presenter = Presenter(next.Path()).As<SubQuestData>();
  EXPECT_FALSE(presenter->CanLocateOnMap());
  // A new pin under the old name is enough for the step to be found on the map again; the quest
  // itself hasn't changed.
  GenericMapIndicatorPoint& again = MakePin("quest-minotaur");
  EXPECT_TRUE(presenter->CanLocateOnMap());
  Manager().ClearCache();
  // Rebuilding the cache must replace the pin's entry. Were the old one kept there would be two,
  // and the pin would stay visible after the step ends.
  EXPECT_EQ(again.InfoDataList.size(), 1u);
  EXPECT_TRUE(again.IsVisible());
  Manager().UpdateQuest(next, Completed);
  EXPECT_FALSE(again.IsVisible());
  EXPECT_TRUE(again.InfoDataList.empty());
}

TEST_F(QuestsManagerTest, AnOrderLeavesTheMapWithItsDay) {
  auto& order = HeroSave().Progress.MerchantOrdersQuests()["a"];
  order.LastUpdatedAd = MerchantOrdersQuests::NowProvider();
  order.MerchantOrderCache.OrderLocationOnMap() = "order-Fields";
  const GenericMapIndicatorPoint& pin = MakePin("order-Fields");
  Manager().UpdateQuest(order.FindItem, Active);
  EXPECT_TRUE(pin.IsVisible());

  // The order was stamped with today's date, so one day later it is out of date, though its step
  // is still Active.
  Facade::DateTimeProvider.As<IDateTimeProviderDebug>()->AdditionalDays += 1;
  Manager().ClearCache();
  EXPECT_FALSE(pin.IsVisible());
}
