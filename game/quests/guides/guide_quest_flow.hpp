// How the quest that leads to the next ascension goes on, and what the log says of it. It knows neither the save nor
// the world: both are told.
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
  DateTime NextCycleChange;  // the first among the resources that are missing
  bool TargetReached = false;
  bool AscensionInTheGame = false;
};

// What is kept of one quest.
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
bool Serves(int minTarget, int maxTarget, int target);  // a guide from one target to another; 0: to the last
std::string_view TitleKeyFor(int target);

bool Refresh(IGuideQuestStore& store, const GuideSituation& situation);  // whether the step changed
GuideTalk Talk(IGuideQuestStore& store, const GuideSituation& situation, bool guideServesQuest);
int NextSmallTalk(int lastPlayed, int lineCount);  // counted from 1, round and round

// The lines of the log.
GuideLine StepLine(GuideStep current, GuideStep step);
GuideNote StepNote(GuideStep current, GuideStep step);
GuideLine ResourceLine(GuideStep current, int held, int needed);
GuideNote ResourceNote(GuideStep current, int held, int needed, bool marked);
int ShownCount(GuideStep current, int held, int needed);

inline bool IsGathering(GuideStep step) { return step == GuideStep::Gather || step == GuideStep::Wait; }
}  // namespace GuideQuestFlow
