#include "game/quests/guides/ascension_guide_quest_log.hpp"

#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

namespace {
Quest::States StateOf(GuideLine line) {
  switch (line) {
    case GuideLine::Hidden: return Quest::States::None;
    case GuideLine::Current: return Quest::States::Active;
    case GuideLine::Done: return Quest::States::Completed;
  }
  return Quest::States::None;
}

// Lines of a guide may go back to an earlier state. QuestsManager refuses that, so it isn't announced.
void Set(SubQuest& line, GuideLine to, bool announce) {
  const Quest::States wanted = StateOf(to);
  if (line.State == wanted) return;
  if (!announce || !Facade::QuestsManager->UpdateQuest(line, wanted)) line.State = wanted;
}
}  // namespace

bool AscensionGuideQuestLog::Resource::Show(GuideNote note, bool marked) {
  const bool changes = note != Note || marked != Marked;
  Note = note;
  Marked = marked;
  return changes;
}

Ptr<AscensionGuideQuestLog> AscensionGuideQuestLog::Of(int target, Ptr<AscensionGuide> guide,
                                                       const std::vector<GuideResources::RequiredItem>& resources) {
  return Make<AscensionGuideQuestLog>(fmt::format("AscensionGuide-{}", target), target, guide, resources);
}

AscensionGuideQuestLog::AscensionGuideQuestLog(TreeItem* item, int target, Ptr<AscensionGuide> guide,
                                               const std::vector<GuideResources::RequiredItem>& resources)
    : Quest(item), Target(target), Guide(std::move(guide)) {
  for (auto& [data, count] : resources) {
    const auto step = Make<SubQuest>(fmt::format("Collect{}", Resources.size()));
    AddWithoutNotify(step);
    Resources.push_back({step, data, count});
  }
}

void AscensionGuideQuestLog::Show(GuideStep step, FunctionRef<int(const ItemData&)> held,
                                  FunctionRef<bool(const ItemData&)> marked, bool announce) {
  bool notesChanged = false;
  for (Resource& resource : Resources) {
    const int has = held(*resource.Item);
    const bool isMarked = marked(*resource.Item);
    resource.Count = GuideQuestFlow::ShownCount(step, has, resource.Needed);
    notesChanged |= resource.Show(GuideQuestFlow::ResourceNote(step, has, resource.Needed, isMarked), isMarked);

    const GuideLine line = GuideQuestFlow::ResourceLine(step, has, resource.Needed);
    Set(*resource.Step, line, announce && line == GuideLine::Done && resource.Step->IsActive());
  }

  const GuideStep before = std::exchange(_step, step);
  for (const GuideStep line : {GuideStep::TalkToGuide, GuideStep::TalkAgain, GuideStep::Ascend})
    notesChanged |= NoteOf(line) != GuideQuestFlow::StepNote(before, line);
  ShowStep(TalkToGuide, GuideStep::TalkToGuide, announce);
  ShowStep(TalkAgain, GuideStep::TalkAgain, announce);
  ShowStep(Ascend, GuideStep::Ascend, announce);

  if (notesChanged) NotesChanged.RaiseLogged();
  ShowWhole(announce);
}

void AscensionGuideQuestLog::ShowStep(SubQuest& child, GuideStep step, bool announce) {
  const GuideLine line = GuideQuestFlow::StepLine(_step, step);
  const bool isHeardOut = step == GuideStep::TalkToGuide && line == GuideLine::Done && child.IsActive();
  Set(child, line, announce && (line == GuideLine::Current || isHeardOut));
}

void AscensionGuideQuestLog::ShowWhole(bool announce) {
  if (_step == GuideStep::None) {
    State = States::None;
  } else if (_step == GuideStep::Completed) {
    if (IsCompletedSuccessfully() || (announce && Facade::QuestsManager->UpdateQuest(*this, States::Completed))) return;
    State = States::Completed;
    Seen = true;
  } else if (!IsActive()) {
    if (State == States::None) Seen = true;
    State = States::Active;
  }
}
