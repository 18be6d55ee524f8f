// The quest that leads to one ascension, as the log shows it. It isn't saved: its lines follow from the saved step, and
// from what the hero holds.
#pragma once
#include "engine/core/function_ref.hpp"
#include "game/quests/guides/ascension_guide_countdown.hpp"
#include "game/quests/guides/guide_resources.hpp"
#include "game/quests/quest_analytics.hpp"
#include "game/save/schema/quests/quest.hpp"

class AscensionGuideQuestLog : public Quest, public INamedInReports {
 public:
  struct Resource {
    const Ptr<SubQuest> Step;
    const Ptr<ItemData> Item;
    const int Needed;
    LocInt Count;  // as it is shown: never more than is needed
    GuideNote Note = GuideNote::None;
    bool Marked = false;  // on the map of the world

    bool Show(GuideNote note, bool marked);  // returns whether either changed
  };

  static Ptr<AscensionGuideQuestLog> Of(int target, Ptr<AscensionGuide> guide,
                                        const std::vector<GuideResources::RequiredItem>& resources);
  AscensionGuideQuestLog(TreeItem* item, int target, Ptr<AscensionGuide> guide,
                         const std::vector<GuideResources::RequiredItem>& resources);

  const int Target;
  const Ptr<AscensionGuide> Guide;
  const Ptr<AscensionGuideCountdown> Countdown = Make<AscensionGuideCountdown>();
  SubQuest TalkToGuide{this, "TalkToGuide"}, TalkAgain{this, "TalkAgain"}, Ascend{this, "Ascend"};
  std::vector<Resource> Resources;
  Event<> NotesChanged;

  // If `announce` is true, the player is notified of the main changes, as with any quest.
  void Show(GuideStep step, FunctionRef<int(const ItemData&)> held, FunctionRef<bool(const ItemData&)> marked,
            bool announce);
  GuideNote NoteOf(GuideStep step) const { return GuideQuestFlow::StepNote(_step, step); }

  std::string AnalyticsName() const override { return Target < 2 ? "AscensionGuide1" : "AscensionGuide2"; }

 private:
  void ShowStep(SubQuest& line, GuideStep step, bool announce);
  void ShowWhole(bool announce);

  GuideStep _step = GuideStep::None;  // the step that is shown
};
