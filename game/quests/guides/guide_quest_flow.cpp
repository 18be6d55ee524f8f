/*
 * Holds the rules of the guide quest, without access to the game: the caller passes in the
 * situation and a store for the step and the hint's end. Refresh moves the step as the situation
 * demands, and Talk does so first and then may give a hint. A hint leads to Gather, and when it
 * runs out the hero has to talk again. The functions at the end derive from the current step what
 * the log shows for each step and resource.
 */
#include "game/quests/guides/guide_quest_flow.hpp"

#include <algorithm>

#include "game/core/as_utc.hpp"

namespace {
// A quest begins only at the level cap. A hero who already has all the resources skips the guide
// and goes straight to Ascend.
GuideStep FirstStep(const GuideSituation& now) {
  const bool begins = now.AtLevelCap && !now.TargetReached && now.AscensionInTheGame;
  if (!begins) return GuideStep::None;
  return now.HasAllResources ? GuideStep::Ascend : GuideStep::TalkToGuide;
}

// The order of the tests matters. Completed is final, a withdrawn ascension resets even a quest
// whose target is reached, and full resources lead to Ascend from any step in between.
GuideStep StepAfter(GuideStep step, DateTime hintUntil, const GuideSituation& now) {
  if (step == GuideStep::Completed) return step;
  if (step == GuideStep::None) return FirstStep(now);
  if (!now.AscensionInTheGame) return GuideStep::None;
  if (now.TargetReached) return GuideStep::Completed;
  if (now.HasAllResources) return GuideStep::Ascend;
  if (step == GuideStep::Ascend) return GuideStep::TalkAgain;  // the hero has sold or lost a resource
  if (!GuideQuestFlow::IsGathering(step)) return step;
  // The hint is over at the very moment of its end, not just after it.
  return AsUtc(now.UtcNow) >= AsUtc(hintUntil) ? GuideStep::TalkAgain : GuideStep::Gather;
}

// A hint lasts until the next change of cycle among the missing resources, when other spots may be
// available.
void GiveTheHint(IGuideQuestStore& store, const GuideSituation& now) {
  store.SetStep(GuideStep::Gather);
  store.SetHintUntil(AsUtc(now.NextCycleChange));
}

GuideTalk WhatIsThere(const GuideSituation& now) {
  return now.AvailableSpotsOfMissing >= 1 ? GuideTalk::NewGifts : GuideTalk::NothingLeft;
}
}  // namespace

bool GuideQuestFlow::Serves(int minTarget, int maxTarget, int target) {
  // A maxTarget below 1 means no upper limit: 2 and 0 serve target 5, while 2 and 3 don't.
  return target >= minTarget && (maxTarget < 1 || maxTarget >= target);
}

std::string_view GuideQuestFlow::TitleKeyFor(int target) {
  return target < 2 ? "Quest-AscensionGuide-1" : "Quest-AscensionGuide-2";
}

bool GuideQuestFlow::Refresh(IGuideQuestStore& store, const GuideSituation& situation) {
  const GuideStep before = store.Step(), next = StepAfter(before, store.HintUntil(), situation);
  if (next == before) return false;
  store.SetStep(next);
  // Clears the end of the old hint, so that none is left over if the quest begins again.
  if (next == GuideStep::None) store.SetHintUntil(DateTime::Min());
  return true;
}

GuideTalk GuideQuestFlow::Talk(IGuideQuestStore& store, const GuideSituation& situation, bool guideServesQuest) {
  if (!guideServesQuest) return GuideTalk::SmallTalk;
  // Comes first, so that the guide answers to the present situation and not to the step saved
  // last.
  Refresh(store, situation);
  switch (store.Step()) {
    case GuideStep::TalkToGuide: GiveTheHint(store, situation); return GuideTalk::Intro;
    case GuideStep::TalkAgain: GiveTheHint(store, situation); return WhatIsThere(situation);
    // The hint still holds here, so talking again neither renews nor extends it.
    case GuideStep::Gather: return WhatIsThere(situation);
    default: return GuideTalk::SmallTalk;
  }
}

int GuideQuestFlow::NextSmallTalk(int lastPlayed, int lineCount) {
  // Lines count from 1. With three lines, 0 leads to 1, 1 to 2, and 3 back to 1, as does a saved
  // number that is too large.
  return 0 < lastPlayed && lastPlayed < lineCount ? lastPlayed + 1 : 1;
}

GuideLine GuideQuestFlow::StepLine(GuideStep current, GuideStep step) {
  const bool isOver = current == GuideStep::Completed;
  switch (step) {
    case GuideStep::TalkToGuide:
      if (current == step) return GuideLine::Current;
      // Reaching Ascend marks the talk as done even if the hero had all the resources from the
      // start and never needed it.
      return IsGathering(current) || current == GuideStep::Ascend || isOver ? GuideLine::Done : GuideLine::Hidden;
    case GuideStep::TalkAgain: return current == step ? GuideLine::Current : GuideLine::Hidden;
    case GuideStep::Ascend:
      if (current == step) return GuideLine::Current;
      return isOver ? GuideLine::Done : GuideLine::Hidden;
    default: return GuideLine::Hidden;
  }
}

GuideNote GuideQuestFlow::StepNote(GuideStep current, GuideStep step) {
  // This line keeps a note after its step has passed, so it has to be tested before the comparison
  // below.
  if (step == GuideStep::TalkToGuide && IsGathering(current)) return GuideNote::HintGiven;
  if (step != current) return GuideNote::None;
  switch (step) {
    case GuideStep::TalkToGuide: return GuideNote::WhyTalk;
    case GuideStep::TalkAgain: return GuideNote::WhyTalkAgain;
    case GuideStep::Ascend: return GuideNote::WhyAscend;
    default: return GuideNote::None;
  }
}

GuideLine GuideQuestFlow::ResourceLine(GuideStep current, int held, int needed) {
  if (current == GuideStep::None || current == GuideStep::TalkToGuide) return GuideLine::Hidden;
  // Completed counts as done whatever the hero still holds.
  return current == GuideStep::Completed || held >= needed ? GuideLine::Done : GuideLine::Current;
}

GuideNote GuideQuestFlow::ResourceNote(GuideStep current, int held, int needed, bool marked) {
  if (held >= needed) return GuideNote::None;
  // While he gathers, the note depends on whether the item is still marked. Once he has to talk
  // again, it sends him to the guide.
  if (IsGathering(current)) return marked ? GuideNote::Marked : GuideNote::NoneLeft;
  return current == GuideStep::TalkAgain ? GuideNote::AskTheGuide : GuideNote::None;
}

int GuideQuestFlow::ShownCount(GuideStep current, int held, int needed) {
  // Holding 12 of 10 shows 10. A completed quest shows the full number even if the resources are
  // gone.
  return current == GuideStep::Completed ? needed : std::max(0, std::min(held, needed));
}
