/*
 * Checks two pieces of quest logic that need no scene. GuideQuestFlow gets a store, here a plain
 * struct in memory, and a description of the hero's situation; it moves the stored step and the
 * time until which a hint holds. GuideCircleGroups gathers spots into circles, and its result is
 * turned into text and compared to the ninth decimal. Time is fixed at Noon, so no result hangs on
 * the real clock.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "game/quests/guides/guide_circle_groups.hpp"
#include "game/quests/guides/guide_quest_flow.hpp"

namespace {
const DateTime Noon(2026, 3, 4, 12, 0, 0, 0, DateTimeKind::Utc), NextCycle = Noon + TimeSpan(12, 0, 0);

struct Kept : IGuideQuestStore {
  GuideStep At = GuideStep::None;
  DateTime Until;
  GuideStep Step() const override { return At; }
  void SetStep(GuideStep step) override { At = step; }
  DateTime HintUntil() const override { return Until; }
  void SetHintUntil(DateTime moment) override { Until = moment; }
};

// Looks for words inside the text, so their order is free, but a new word must not contain
// another. "withdrawn" works the other way round: the ascension is in the game unless it is named.
GuideSituation Situation(std::string_view facts) {
  return {.UtcNow = Noon,
          .AtLevelCap = facts.contains("cap"),
          .HasAllResources = facts.contains("all"),
          .AvailableSpotsOfMissing = facts.contains("spots") ? 2 : 0,
          .NextCycleChange = NextCycle,
          .TargetReached = facts.contains("reached"),
          .AscensionInTheGame = !facts.contains("withdrawn")};
}

TEST(GuideQuest, FollowsWhatTheHeroHasDone) {
  using enum GuideStep;
  const struct {
    GuideStep From;
    std::string_view Facts;
    GuideStep To;
    // By default the hint ends just after Noon and still holds. TimeSpan() ends it exactly at
    // Noon, which counts as over: Gather then turns into TalkAgain.
    TimeSpan HintLeft = TimeSpan(1);
  } cases[]{
      {None, "", None},
      {None, "cap", TalkToGuide},
      {None, "cap all", Ascend},
      {None, "cap withdrawn", None},
      {None, "cap reached", None},
      {TalkToGuide, "cap", TalkToGuide},
      {TalkToGuide, "all", Ascend},
      {Gather, "", Gather},
      {Gather, "", TalkAgain, TimeSpan()},
      {Wait, "", Gather},
      {Wait, "", TalkAgain, TimeSpan()},
      {TalkAgain, "reached", Completed},
      {Ascend, "all", Ascend},
      {Ascend, "", TalkAgain},
      {Ascend, "all reached", Completed},
      {Gather, "all reached withdrawn", None},
      {Completed, "withdrawn", Completed},
  };
  for (auto& [from, facts, to, hintLeft] : cases) {
    Kept quest;
    quest.At = from;
    quest.Until = Noon + hintLeft;
    // Refresh reports whether it changed the step, so rows whose two steps are equal expect false.
    EXPECT_EQ(GuideQuestFlow::Refresh(quest, Situation(facts)), from != to) << int(from) << " " << facts;
    EXPECT_EQ(quest.At, to) << int(from) << " " << facts;
    // Dropping a quest under way also clears its hint, so that a later start doesn't inherit it.
    if (from != None && to == None) EXPECT_EQ(quest.Until, DateTime::Min());
  }
}

TEST(GuideQuest, AHintLastsToTheNextCycle) {
  Kept quest;
  EXPECT_EQ(GuideQuestFlow::Talk(quest, Situation("cap spots"), false), GuideTalk::SmallTalk);
  EXPECT_EQ(quest.At, GuideStep::None);  // this guide doesn't serve the quest
  EXPECT_EQ(GuideQuestFlow::Talk(quest, Situation("cap spots"), true), GuideTalk::Intro);
  EXPECT_EQ(quest.Until, NextCycle);

  // While a hint still holds, another talk repeats the gifts and leaves the end where it is.
  quest.Until = Noon + TimeSpan(1);
  EXPECT_EQ(GuideQuestFlow::Talk(quest, Situation("cap spots"), true), GuideTalk::NewGifts);
  EXPECT_EQ(quest.Until, Noon + TimeSpan(1));
  // A hint that ends now is over. With no spots left the guide has nothing to show, yet the wait
  // for the next cycle begins.
  quest.Until = Noon;
  EXPECT_EQ(GuideQuestFlow::Talk(quest, Situation("cap"), true), GuideTalk::NothingLeft);
  EXPECT_EQ(quest.Until, NextCycle);
  EXPECT_EQ(GuideQuestFlow::Talk(quest, Situation("cap all"), true), GuideTalk::SmallTalk);
}

constexpr GuideCircleLimits Limits{20, 50, 5, 0.3, 0.75};

std::vector<GuideCircleSpot> TwelveSpots() {
  std::vector<GuideCircleSpot> spots;
  // The product wraps at 32 bits and scatters the first digits of the ids, so sorting by id
  // differs from the order of creation. The last byte keeps i, by which Text names a spot. Spot 3
  // lies at 111 % 101 = 10 and 159 % 89 = 70.
  for (uint32_t i = 0; i < 12; ++i)
    spots.push_back({*Guid::Parse(fmt::format("{:08x}-0506-0708-090a-0b0c0d0e0f{:02x}", i * 2654435761u, i)), "Fields",
                     double(i * 37 % 101), double(i * 53 % 89)});
  return spots;
}

std::string Text(const std::vector<GuideCircleGroup>& groups) {
  std::string text;
  for (auto& group : groups) {
    text += fmt::format("{} {:.9f} {:.9f} {:.9f}:", group.Scene, group.X, group.Z, group.Radius);
    for (const Guid& spot : group.Members) text += fmt::format(" {}", spot.Bytes()[15]);
    text += "\n";
  }
  return text;
}

// All devices have to agree, in every version.
TEST(GuideCircles, AreTheSameForTheSameSpots) {
  std::vector<GuideCircleSpot> spots = TwelveSpots();
  const std::string expected =
      "Fields 11.110169492 34.127118644 40.890055629: 0 4 9 1 6 11 3\n"
      "Fields 70.500000000 51.000000000 43.448016854: 5 10 2 7 8\n";
  EXPECT_EQ(Text(GuideCircleGroups::Group(spots, Limits, -3)), expected);

  // Neither the order of the spots nor one given twice may change the circles.
  std::ranges::reverse(spots);
  spots.push_back(spots.front());
  EXPECT_EQ(Text(GuideCircleGroups::Group(spots, Limits, -3)), expected);

  const GuideCircleSpot alone{*Guid::Parse("01020304-0506-0708-090a-0b0c0d0e0f10"), "fields", 10, -4};
  spots.push_back(alone);  // of another scene, whose name differs in one letter's case
  // Position 0 means that the earlier circles come first and unchanged; the other scene only adds
  // text after them.
  EXPECT_EQ(Text(GuideCircleGroups::Group(spots, Limits, -3)).find(expected), 0);
  // A single spot gets the smallest radius, 20, and a centre about 6.2 away from it. Its id ends
  // in hex 10, hence member 16.
  EXPECT_EQ(Text(GuideCircleGroups::Group({alone}, Limits, 7)), "fields 4.841043031 -0.469952386 20.000000000: 16\n");
}

TEST(GuideCircles, TheBusiestIsTheNearestOfTheFullest) {
  using Entry = GuideCircleGroups::Entry;
  // An entry holds a count and then a distance. Three have the top count of 2, two of these are at
  // 4, and the earlier, index 2, wins. Where no count is above 0 the answer is -1, as below.
  EXPECT_EQ(GuideCircleGroups::Busiest(std::vector<Entry>{{0, 1}, {2, 9}, {2, 4}, {2, 4}}), 2);
  EXPECT_EQ(GuideCircleGroups::Busiest(std::vector<Entry>{{0, 1}}), -1);
}
}  // namespace
