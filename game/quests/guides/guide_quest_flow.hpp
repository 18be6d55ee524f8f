// The rules for the steps of the quest that leads to the next ascension, and for what the log says of it. These
// functions know neither the save nor the world: callers pass in what they need.
#pragma once
#include "engine/core/date_time.hpp"

enum class GuideStep {  // saved as numbers
  None,
  TalkToGuide,
  Gather,  // what the guide has marked, until his hint runs out
  Wait,    // in older saves; the same as `Gather`
  TalkAgain,
  Completed,
  Ascend,
};
enum class GuideTalk { SmallTalk, Intro, NewGifts, NothingLeft };
enum class GuideLine { Hidden, Current, Done };
enum class GuideNote { None, WhyTalk, HintGiven, WhyTalkAgain, Marked, NoneLeft, AskTheGuide, WhyAscend };

struct GuideSituation {
  DateTime UtcNow;
  bool AtLevelCap = false;
  bool HasAllResources = false;
  int AvailableSpotsOfMissing = 0;
  DateTime NextCycleChange;  // the earliest among the resources that are missing
  bool TargetReached = false;
  bool AscensionInTheGame = false;
};

// What the save keeps of one quest.
class IGuideQuestStore {
 public:
  virtual ~IGuideQuestStore() = default;
  virtual GuideStep Step() const = 0;
  virtual void SetStep(GuideStep step) = 0;
  virtual DateTime HintUntil() const = 0;
  virtual void SetHintUntil(DateTime moment) = 0;
};

// A target is the number of the ascension that a quest leads to.
namespace GuideQuestFlow {
bool Serves(int minTarget, int maxTarget, int target);  // whether target is in the range; maxTarget 0: no limit
std::string_view TitleKeyFor(int target);

bool Refresh(IGuideQuestStore& store, const GuideSituation& situation);  // returns whether the step changed
GuideTalk Talk(IGuideQuestStore& store, const GuideSituation& situation, bool guideServesQuest);
int NextSmallTalk(int lastPlayed, int lineCount);  // counted from 1; after the last line comes the first

// The lines of the log.
GuideLine StepLine(GuideStep current, GuideStep step);
GuideNote StepNote(GuideStep current, GuideStep step);
GuideLine ResourceLine(GuideStep current, int held, int needed);
GuideNote ResourceNote(GuideStep current, int held, int needed, bool marked);
int ShownCount(GuideStep current, int held, int needed);

inline bool IsGathering(GuideStep step) { return step == GuideStep::Gather || step == GuideStep::Wait; }
}  // namespace GuideQuestFlow
