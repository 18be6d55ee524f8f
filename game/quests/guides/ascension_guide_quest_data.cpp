// What the quest log shows of the quests that lead to ascensions.
#include "game/quests/guides/ascension_guide_tracker.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/quests/ui/window_quests.hpp"
#include "game/ui/kit/windows/window_manager.hpp"
#include "game/ui/kit/windows/window_of.hpp"
#include "game/ui/windows/map/window_map.hpp"
#include "game/ui/windows/progression/ascension/window_ascending.hpp"

namespace {
void CloseLog() {
  if (auto log = WindowManager::FindOpen(WindowOf<Window_Quests>)) log->Close();
}

Task<> OpenTheMapAt(Ptr<ItemData> item) {
  const GuideCircles& circles = AscensionGuideTracker::Instance().Circles();
  const auto busiest = circles.BusiestCircleOf(*item);
  if (!busiest) co_return;
  const auto holding = circles.CirclesHolding(*item);
  CloseLog();
  co_await Window_Map::OpenAt(busiest, {holding.begin(), holding.end()});
}

Task<> OpenTheAscension() {
  CloseLog();
  co_await WindowManager::OpenWindowAsync(WindowOf<Window_Ascending>);
}

class AscensionGuideQuestData : public QuestData {
 public:
  explicit AscensionGuideQuestData(Ptr<AscensionGuideQuestLog> log) : _log(std::move(log)) {
    _log->NotesChanged.Add(this, [this] { NotesChanged.Raise(); });
  }

  static std::vector<Ptr<QuestData>> Collect() {
    std::vector<Ptr<QuestData>> all;
    for (auto& [target, log] : AscensionGuideTracker::Instance().Logs())
      all.push_back(Make<AscensionGuideQuestData>(log));
    return all;
  }

  LocString Title() const override { return {"Master", Name(GuideQuestFlow::TitleKeyFor(_log->Target))}; }
  bool KeepsStepOrder() const override { return true; }

 protected:
  ::Quest& Store() const override { return *_log; }

  std::vector<Ptr<SubQuestData>> InternalSubQuests() override {
    std::vector steps{TalkLine(_log->TalkToGuide, GuideStep::TalkToGuide, Guide().TalkStep),
                      TalkLine(_log->TalkAgain, GuideStep::TalkAgain, Guide().TalkAgainStep)};
    for (size_t i = 0; i < _log->Resources.size(); ++i) steps.push_back(ResourceLine(i));
    steps.push_back(AscendLine());
    return steps;
  }

 private:
  const AscensionGuide& Guide() const { return *_log->Guide; }

  LocString Note(GuideNote note) const {
    LocString text = Guide().NoteKey(note);
    return note == GuideNote::HintGiven && text.IsSet() ? text.With("0", _log->Countdown) : text;
  }

  Ptr<SubQuestData> Line(SubQuest& step, const LocString& title) const {
    return Make<SubQuestData>(step, title, Guide().Description);
  }

  Ptr<SubQuestData> TalkLine(SubQuest& step, GuideStep of, const LocString& title) {
    const auto line = Line(step, title);
    line->CurrentDescription = {this, [this, of] { return Note(_log->NoteOf(of)); }};
    line->IndicatorName = Guide().MapPoint;
    return line;
  }

  Ptr<SubQuestData> ResourceLine(size_t place) {
    const AscensionGuideQuestLog::Resource& resource = _log->Resources[place];
    LocString title = Guide().CollectStep;
    title.With("0", resource.Item->Name()).With("1", resource.Count).With("2", resource.Needed);
    const auto line = Line(*resource.Step, title);
    line->CurrentDescription = {this, [this, place] { return Note(_log->Resources[place].Note); }};
    line->Locate = {this, [item = resource.Item] { return OpenTheMapAt(item); }};
    line->CanLocate = {this, [this, place] {
                         return _log->Resources[place].Marked && AscensionGuideTracker::Instance().IsTracking();
                       }};
    return line;
  }

  // Beyond the second ascension there is nothing to open yet.
  Ptr<SubQuestData> AscendLine() {
    const auto line = Line(_log->Ascend, Guide().AscendStep);
    line->CurrentDescription = {this, [] { return LocString(); }};
    if (_log->Target >= 3) return line;
    line->CurrentDescription = {this, [this] { return Note(_log->NoteOf(GuideStep::Ascend)); }};
    line->Locate = {this, [] { return OpenTheAscension(); }};
    return line;
  }

  const Ptr<AscensionGuideQuestLog> _log;
};

const QuestSource ascensionGuides{QuestSource::AscensionGuides, &AscensionGuideQuestData::Collect};
}  // namespace
