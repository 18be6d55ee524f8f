// Commands that print and set the states of quests. A <path> is the path of a quest or its step in the save:
// TheFlyingHorror.FindTheRitualBell.
#include <ranges>

#include "game/devtools/debug_command.hpp"
#include "game/quests/quest_data.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
// Finds quests by their path in the save and reads or changes their state. The first piece of the
// path chooses the root: merchant orders if they have such a key, otherwise the general quests.
// The walk then goes down piece by piece, and a missing child or one that can't contain others
// ends it with an error. Changes go through the QuestsManager and not straight into the quest,
// while listing uses the quest data.
Quest& QuestAt(std::string_view path) {
  auto& orders = Facade::Storage->CurrentCharacterStorage().Progress.MerchantOrdersQuests();
  PropertiesContainer* section = &Facade::QuestsManager->Quests();
  // For "TheFlyingHorror.FindTheRitualBell" this looks up "TheFlyingHorror". Without a dot, find
  // gives npos and substr keeps the whole path.
  if (orders.Find(path.substr(0, path.find('.')))) section = &orders;
  for (auto piece : std::views::split(path, '.')) {
    TreeElement* child = section->Find(std::string_view(piece.begin(), piece.end()));
    section = child ? child->AsContainer() : nullptr;
    if (!section) throw std::invalid_argument(fmt::format("no quest '{}'", path));
  }
  // A path can end at a container that is no quest, which gets an error of its own.
  if (auto* quest = As<Quest>(section)) return *quest;
  throw std::invalid_argument(fmt::format("'{}' is no quest", path));
}

Quest::States QuestState(std::string path, std::optional<Quest::States> state) {
  Quest& quest = QuestAt(path);
  if (state) Facade::QuestsManager->UpdateQuest(quest, *state);
  // Read after the update, so it shows the state that the manager left, not merely the one asked
  // for.
  return quest.State;
}

Quest::States SetQuest(std::string path, Quest::States state) { return QuestState(path, state); }

std::vector<std::string> ListQuests(std::string part) {
  std::vector<std::string> lines;
  for (auto& quest : Facade::QuestsManager->QuestsData()) {
    const std::string name(quest->Quest().Key());
    // Both tests look at the quest alone. If it is skipped, so are its steps, and a part that
    // occurs just in a step's name finds nothing.
    if (quest->Status() == QuestStatus::None || !name.contains(part)) continue;
    lines.push_back(fmt::format("{} {}", name, EnumName(quest->Status())));
    for (auto& step : quest->SubQuests())
      if (step->Status() != QuestStatus::None)
        lines.push_back(fmt::format("{}.{} {}", name, step->Quest().Key(), EnumName(step->Status())));
  }
  return lines;
}
}  // namespace

DEBUG_COMMAND(&ListQuests,
              {.Prefix = "quest",
               .Name = "list",
               .Description = "Print the quests and steps that have begun, or those whose quest has this <part>",
               .Options = {{"part", ""}}});
DEBUG_COMMAND(&QuestState, {.Prefix = "quest",
                            .Name = "state",
                            .Description = "Print how far the quest or step at a <path> has come, or set it",
                            .Options = {{"path"}, {"state", ""}}});
DEBUG_COMMAND(&SetQuest, {.Prefix = "quest",
                          .Name = "set",
                          .Description = "Bring the quest or step at a <path> to a <state>, as the story does",
                          .Options = {{"path"}, {"state"}}});
