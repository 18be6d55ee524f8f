// Commands that print the objectives of the present stage, and replace them.
#include "engine/core/enum_names.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/connector.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/logic/plan/day_plan.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"
#include "game/dungeons/objectives/dungeon_objectives_service.hpp"
#include "game/services/facade.hpp"

namespace {
// Reads and replaces the objectives that DungeonObjectivesService keeps for the stage being
// played, and finds rooms where one can still be advanced. Commands about the present stage throw
// if there is no run or plan, while the list for a floor needs only the first dungeon and the
// floor's number. Picks are put into words by one helper, so both lists read alike. The order of
// the slots here is the order of the lines printed for a run.
constexpr std::array AllSlots{ObjectiveSlot::Clear, ObjectiveSlot::Exploration, ObjectiveSlot::Trial};

// An empty pick becomes "none". Otherwise the text is the kind and the target, and the element
// follows only if there is one: a target of 5 without an element ends in "5", and with one in "5
// by" and its name.
std::string Told(const PickedObjective& pick) {
  if (!pick) return "none";
  const std::string element = pick.Element == DungeonElement::None ? "" : " by " + std::string(EnumName(pick.Element));
  return fmt::format("{} {}{}", EnumName(pick.Kind), pick.Target, element);
}

// Gives one line for each slot, even for a slot without a pick, which reads "none" but still shows
// its progress and state.
std::vector<std::string> ObjectivesOfRun() {
  const auto run = DungeonObjectivesService::Instance->CurrentRun();
  if (!run) throw std::invalid_argument("no stage is played");
  std::vector<std::string> lines;
  for (const ObjectiveSlot slot : AllSlots) {
    const ObjectiveProgress progress = run->GetProgress(slot);
    lines.push_back(fmt::format("{}: {}, at {}, {}", EnumName(slot), Told(run->GetPick(slot)), progress.Current,
                                EnumName(progress.State)));
  }
  return lines;
}

// Asks for the floor of the first dungeon in Facade::Dungeons, whichever dungeon the hero is in.
// The service answers asynchronously, so this is a coroutine, and the stages are joined into one
// text with a line each.
Task<std::string> ObjectivesOfFloor(int floor) {
  std::vector<std::string> lines;
  for (const StageObjectives& stage :
       co_await DungeonObjectivesService::Instance->GetFloorAsync(Facade::Dungeons.front(), floor))
    lines.push_back(fmt::format("{}: {}; {}; {}", stage.Stage.ToString(), Told(stage.Clear), Told(stage.Exploration),
                                Told(stage.Trial)));
  co_return fmt::format("{}", fmt::join(lines, "\n"));
}

// Builds a pick from the first definition of this kind in the run's pool and puts it into the
// slot. The target, slot and element come from the caller and aren't compared with the definition;
// the group, the second value and the rules for failing and winning come from its spec. A kind
// that the pool lacks throws and leaves the slots as they were.
void ForceObjective(ObjectiveKind kind, int target, ObjectiveSlot slot, DungeonElement element) {
  auto& service = *DungeonObjectivesService::Instance;
  const auto pool = service.RunPool();
  if (!service.CurrentRun() || !pool) throw std::invalid_argument("no stage is played");
  for (const std::string& id : pool->Ids()) {
    const auto definition = pool->Find(id);
    if (definition->Kind() != kind) continue;
    const ObjectiveSpec spec = definition->ToSpec();
    // A spec may list several second values or none: the first is used, or 0 if the list is empty.
    service.Force(slot, {.Id = id,
                         .Slot = slot,
                         .Kind = kind,
                         .Group = spec.Group,
                         .Target = target,
                         .Second = spec.Second.empty() ? 0 : spec.Second.front(),
                         .Element = element,
                         .CanFail = spec.CanFail,
                         .WinsAt = spec.WinsAt});
    // Stops at the first match, so further definitions of the same kind in the pool are never
    // used.
    return;
  }
  throw std::invalid_argument("this dungeon has no such objective");
}

// Returns the doorway of a room with a relic, shrine or inscription that the hero has yet to find for an objective.
Vec3 RoomWithFind() {
  using namespace DungeonObjectiveContent;
  const auto plan = Plan();
  if (!plan) throw std::invalid_argument("no stage is played");
  // True if at least one spot lies in this block and isn't found yet. The check for "found" is
  // passed in, because relics, shrines and inscriptions each have their own.
  auto waits = [](const Guid& block, const std::vector<KeySpot>& spots, bool (*isFound)(const KeySpot&)) {
    return std::ranges::any_of(spots, [&](const KeySpot& spot) { return spot.BlockGuid == block && !isFound(spot); });
  };
  // Blocks are tried in the order of Instances(), so the answer is the first that fits and not the
  // nearest. The place returned is that of the block's first connector, so a block with a find
  // must have one.
  for (const auto& block : DungeonBlock::Instances())
    if (waits(block->Guid, plan->Relics, &IsRelicTaken) || waits(block->Guid, plan->Shrines, &IsShrineLit) ||
        waits(block->Guid, plan->Inscriptions, &IsInscriptionRead))
      return block->Connectors().front()->Tf().Position();
  throw std::invalid_argument("nothing is left to find");
}

void ShowAllSlots(bool on) { DungeonObjectiveContent::SetShowAll(on); }
}  // namespace

DEBUG_COMMAND(&ObjectivesOfRun,
              {.Name = "dungeon.objectives", .Description = "Print how the objectives of the stage stand"});
DEBUG_COMMAND(&ObjectivesOfFloor, {.Name = "dungeon.floor-objectives",
                                   .Description = "Print what the stages of a <floor> ask for this week",
                                   .Options = {{"floor", "1"}}});
DEBUG_COMMAND(&ForceObjective,
              {.Name = "dungeon.force-objective",
               .Description = "Give the stage an objective of this <kind>, in place of that in a <slot>",
               .Options = {{"kind"}, {"target", "1"}, {"slot", "Exploration"}, {"element", "None"}}});
DEBUG_COMMAND(&RoomWithFind,
              {.Name = "dungeon.find-room",
               .Description = "Where a room is in which an objective's relic, shrine or inscription waits"});
DEBUG_COMMAND(&ShowAllSlots, {.Name = "dungeon.show-all-slots",
                              .Description = "Fill all slots of objectives, or only those that are needed",
                              .Options = {{"on", "true"}}});
