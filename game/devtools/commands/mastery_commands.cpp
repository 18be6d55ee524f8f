// Commands that let the hero learn masteries without earning the points, and choose his active skills.
#include "engine/core/enum_names.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/masteries/mastery_points.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/masteries/window_mastery.hpp"

namespace {
// Commands here name a mastery node by text, and NodeCalled turns that text into the node among
// the loaded assets. Level changes then pass through SetLevel, which writes to the stored skill
// and raises MasteryPoints::Applied. None of them takes anything from FreePoints, which has a
// property of its own. SlotSkill builds on the same two helpers, and TakeBack leaves the work to
// the game's own window.
std::vector<Ptr<MasterySkillData>> AllNodes() { return Assets::LoadAll<MasterySkillData>("masteries").Result(); }

constexpr std::string_view NodePrefix = "Mastery-";

// Cuts the prefix off if it is there, so "Mastery-Warfare-Parry" becomes "Warfare-Parry"; a name
// without it comes back whole. Nodes prints these short names, and NodeCalled accepts them.
std::string ShortName(const MasterySkillData& node) {
  const std::string& name = node.AssetName();
  return name.starts_with(NodePrefix) ? name.substr(NodePrefix.size()) : name;
}

// Finds a node by its name: "Warfare-Parry", or just "Parry" if only one tree has such a node.
MasterySkillData& NodeCalled(const std::string& name) {
  Ref<MasterySkillData> found;
  for (const auto& node : AllNodes()) {
    const std::string full = ShortName(*node);
    // A full match, with or without the prefix, wins at once, even if another node has already
    // matched by its ending.
    if (full == name || node->AssetName() == name) return *node;
    // The hyphen makes the ending match from the start of a part: "Parry" fits "Warfare-Parry",
    // but "arry" doesn't.
    if (!full.ends_with("-" + name)) continue;
    // A second node with the same ending makes the short name ambiguous, so the error offers both
    // full names to choose from.
    if (found) throw std::invalid_argument(fmt::format("{} or {}?", ShortName(*found), full));
    found = node;
  }
  if (!found) throw std::invalid_argument("no node '" + name + "': see mastery.nodes");
  return *found;
}

std::vector<std::string> Nodes() {
  std::vector<std::string> lines;
  for (const auto& node : AllNodes()) lines.push_back(ShortName(*node));
  return lines;
}

int Points() { return MasteryPoints::OfHero().FreePoints; }
void SetPoints(int points) { MasteryPoints::OfHero().FreePoints = points; }
int Trees() { return MasteryPoints::OfHero().AvailableMasteriesCount; }
void SetTrees(int trees) { MasteryPoints::OfHero().AvailableMasteriesCount = trees; }

int LearnedLevel(std::string node) { return NodeCalled(node).CurrentLevel(); }

std::string SetLevel(MasterySkillData& node, int level) {
  // Levels out of range are pulled in, not refused: with a highest level of 5, 9 is stored as 5
  // and -1 as 0.
  node.StoreMasterySkill().Level = std::clamp(level, 0, node.MaxLevel());
  // Raised after the level is stored, so that whoever listens finds the new one.
  MasteryPoints::Applied.Raise();
  return fmt::format("{} is {} of {}", ShortName(node), node.CurrentLevel(), node.MaxLevel());
}
std::string Learn(std::string node, int level) { return SetLevel(NodeCalled(node), level); }

// Goes through SetLevel for each node of the tree, so Applied is raised once per node and not once
// at the end.
void LearnAll(MasteryTree tree) {
  for (const auto& node : AllNodes())
    if (node->Tree() == tree) SetLevel(*node, node->MaxLevel());
}

// Opens the window in which skills can be unlearned, as the priestess does.
Task<> TakeBack(MasteryTree tree) {
  const auto isIt = [&](const Ptr<MasteryData>& one) { return one->Tree() == tree; };
  co_await Window_Mastery::OpenTree(*std::ranges::find_if(Facade::Masteries, isIt), MasteryWindowMode::Downgrade);
}

void SlotSkill(int slot, std::string name) {  // a skill leaves its old slot, as in the window
  auto& slots = MasteryPoints::OfHero().ActiveSkillSlots;
  auto& held = slots[slot];
  // Emptying a slot needs no node, so it returns before NodeCalled could refuse the empty name.
  if (name.empty()) {
    held = "";
    return;
  }
  // Both the lookup and this cast can throw, and they come before the first change: a wrong name
  // leaves levels and slots as they were.
  auto* skill = As<MasteryActiveSkillData>(&NodeCalled(name));
  if (!skill) throw std::invalid_argument(name + " gives no skill");
  // A skill that is already active keeps its level; otherwise it is set to 1.
  if (!skill->IsActive()) SetLevel(*skill, 1);
  // This must run before the new slot is filled. If the skill is already in that very slot, the
  // loop clears it and the last line puts it back; the other way round, the slot would end up
  // empty.
  for (auto& other : slots.Items())
    if (other.Value() == skill->Guid()) other = "";
  held = skill->Guid();
}
}  // namespace

DEBUG_COMMAND(&Nodes, {.Prefix = "mastery", .Description = "Print all nodes of all trees"});
DEBUG_PROPERTY(&Points, &SetPoints, {.Prefix = "mastery", .Description = "Points that he may still spend"});
DEBUG_PROPERTY(&Trees, &SetTrees, {.Prefix = "mastery", .Description = "How many trees he may open"});
DEBUG_COMMAND(&LearnedLevel, {.Prefix = "mastery",
                              .Name = "level",
                              .Description = "Print how far he has learned a <node>",
                              .Options = {{.Name = "node", .DynamicValuesProviderCommandNames = {"mastery.nodes"}}}});
DEBUG_COMMAND(&Learn,
              {.Prefix = "mastery",
               .Description = "Let him know a <node> at a <level>, 0 to forget it",
               .Options = {{.Name = "node", .DynamicValuesProviderCommandNames = {"mastery.nodes"}}, {"level", "1"}}});
DEBUG_COMMAND(&TakeBack, {.Prefix = "mastery",
                          .Description = "Open a <tree> to take points back for gold",
                          .Options = {{"tree"}}});
DEBUG_COMMAND(&LearnAll, {.Prefix = "mastery",
                          .Description = "Let him know every node of a <tree> at its highest level",
                          .Options = {{"tree"}}});
DEBUG_COMMAND(
    &SlotSkill,
    {.Prefix = "skill",
     .Name = "slot",
     .Description = "Put the skill of a <node> into <slot> 1 to 3, which he learns if need be; none empties it",
     .Options = {{"slot"}, {.Name = "node", .Default = "", .DynamicValuesProviderCommandNames = {"mastery.nodes"}}}});
