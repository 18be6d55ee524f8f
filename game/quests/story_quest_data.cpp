#include "game/quests/story_quest_data.hpp"

#include "engine/data/checker.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(StoryQuestPins);

namespace {
std::vector<Ptr<QuestData>> CollectStory() {
  std::vector<Ptr<QuestData>> all;
  for (auto& row : StoryQuests()) all.push_back(Make<StoryQuestData>(row));
  return all;
}
const QuestSource story{QuestSource::Story, &CollectStory};

Quest* FindIn(const PropertiesContainer& parent, std::string_view key) {
  auto* child = parent.Find(key);
  return child ? As<Quest>(child->AsContainer()) : nullptr;
}
Quest& ChildOf(const PropertiesContainer& parent, std::string_view key) {
  if (Quest* quest = FindIn(parent, key)) return *quest;
  throw std::logic_error(fmt::format("the save has no quest '{}.{}'", parent.Path(), key));
}
}  // namespace

LocString StoryStep::TextOr(std::string_view key, std::string_view ending) const {
  return LocString("Master", Name(key.empty() ? fmt::format("{}-{}", Key, ending) : std::string(key)));
}

Quest& StoryQuestData::Store() const { return ChildOf(Facade::QuestsManager->Quests(), _row->Key); }

std::vector<Ptr<SubQuestData>> StoryQuestData::InternalSubQuests() {
  std::vector<Ptr<SubQuestData>> steps;
  for (const StoryStep& row : _row->Steps) {
    const auto step = Make<SubQuestData>(ChildOf(Store(), row.Key), row.Title(), row.Description());
    step->IndicatorName = row.MapPoint;
    step->IsUnfinished = row.IsUnfinished;
    steps.push_back(step);
  }
  return steps;
}

void StoryQuestPins::Validate(Checker& check) const {
  auto expectText = [&](const LocString& text) {
    check.Expect(Localisation::Text(text.Table, text.Entry).has_value(),
                 fmt::format("names the text {}/{}, which nobody wrote", text.Table.Text(), text.Entry.Text()));
  };
  const auto hero = Make<CharacterStorage>(CharacterStorage::IdOf(0));
  for (const StoryQuest& quest : StoryQuests()) {
    expectText(LocString("Master", Name(quest.TitleKey)));
    const Quest* saved = FindIn(hero->Progress.Quests, quest.Key);
    for (const StoryStep& step : quest.Steps) {
      check.Expect(saved && FindIn(*saved, step.Key),
                   fmt::format("shows {}.{}, which no save has: see story_quests.hpp", quest.Key, step.Key));
      expectText(step.Title());
      expectText(step.Description());
      check.Expect(step.MapPoint.empty() || GenericMapIndicatorPoint::IsIn(*Object().InScene(), step.MapPoint),
                   fmt::format("misses the pin \"{}\" of {}.{}", step.MapPoint, quest.Key, step.Key));
    }
  }
}
