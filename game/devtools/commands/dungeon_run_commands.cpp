// Commands that enter a dungeon's stages and print what they are made of.
#include <fmt/ranges.h>

#include "engine/core/enum_names.hpp"
#include "engine/scene/scene.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/launcher/dungeon_generator.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"

namespace {
// Enters stages, ends runs and describes the blocks that the present stage is built from. Entering
// goes from a dungeon's name to its settings, then to the settings of one stage, and then to the
// launcher; a name or number that leads nowhere throws before the launcher is called. The queries
// about blocks walk DungeonBlock::Instances(), so they tell of the blocks that exist at that
// moment. The names that they print are those of the scene objects.
Task<> EnterStage(std::string dungeon, int floor, int stage) {
  // The caller leaves out the prefix: "Crypt" finds the asset "Dungeon-Crypt". The comparison is
  // exact, so "crypt" isn't found.
  const auto wanted =
      std::ranges::find(Facade::Dungeons, "Dungeon-" + dungeon, [](auto& one) { return one->AssetName(); });
  if (wanted == Facade::Dungeons.end()) throw std::invalid_argument("no dungeon '" + dungeon + "'");
  const auto settings = DungeonServices::Plans->SettingsOf(*wanted, {floor, stage});
  if (!settings) throw std::invalid_argument(fmt::format("{} has no stage {} on floor {}", dungeon, stage, floor));
  // Returns the launcher's task instead of awaiting it. This function is thus no coroutine, and
  // its errors are thrown by the call itself.
  return Facade::DungeonMode->Enter(settings);
}

// Needs both a selected stage and a hero who is in a dungeon; if either is missing, the answer is
// "none". Whether a run is on is told separately, as a stage can be present without one.
std::string PresentStage() {
  const auto stage = Facade::DungeonMode->SelectedDungeonLevelStage();
  if (!Facade::InDungeon() || !stage) return "none";
  return fmt::format("{}, {}", stage->AssetName(), DungeonHooks::IsRunActive() ? "a run is on" : "no run");
}

// A cap with the role End that is 12.4 m away and not loaded reads "(End, a cap), 12 m, asleep"
// after its name. "asleep" only means that the block has no loaded scene; the block itself still
// exists and is listed.
std::vector<std::string> BlocksOfStage() {
  std::vector<std::string> lines;
  for (const auto& block : DungeonBlock::Instances())
    lines.push_back(fmt::format("{} ({}{}), {:.0f} m, {}", block->Object().Name,
                                EnumName(DungeonRunLayout::ResolveRole(*block)), block->IsCap ? ", a cap" : "",
                                Finding::DistanceFromHero(block->Tf()), block->LoadedScene() ? "loaded" : "asleep"));
  return lines;
}

// Takes whole millimetres, so that a place copied from an error needs no decimals: 1500 becomes
// 1.5 m. The list is empty if no block holds the place and has several names where blocks overlap.
std::vector<std::string> BlocksAt(Int3 millimetres) {
  const Vec3 place{float(millimetres.XMetres()), float(millimetres.YMetres()), float(millimetres.ZMetres())};
  std::vector<std::string> names;
  for (const auto& block : DungeonBlock::Instances()) {
    // The place is relative to the parent of the blocks, while the bounds below are in world
    // space, so it has to be converted before they are compared.
    const Vec3 point = block->Tf().Parent()->ToWorld(place);
    // One collider is enough. Its bounds are tested and not its exact shape, so a point just
    // outside a block may still count as inside.
    if (std::ranges::any_of(block->Colliders(), [&](auto& box) { return box->WorldBounds().Contains(point); }))
      names.push_back(block->Object().Name);
  }
  return names;
}

// Several blocks can share a role; the first in the order of Instances() is named. If there is
// none it throws, so a caller never gets an empty name to pass on.
std::string BlockWithRole(BlockRole role) {
  for (const auto& block : DungeonBlock::Instances())
    if (DungeonRunLayout::ResolveRole(*block) == role) return block->Object().Name;
  throw std::invalid_argument("no such block in this stage");
}

// Uses the same test as the word "loaded" in BlocksOfStage, so the number agrees with that list.
int CountLoadedBlocks() {
  return int(std::ranges::count_if(DungeonBlock::Instances(), [](auto& block) { return bool(block->LoadedScene()); }));
}

Task<> FailRun() { return Facade::DungeonMode->Fail(); }
void ForceFamily(std::string part) { DungeonGenerator::ForcedBranchFamily = part; }
}  // namespace

DEBUG_COMMAND(&EnterStage, {.Name = "dungeon.enter",
                            .Description = "Enter a <stage> of a <floor> of a <dungeon>, such as 'Crypt'",
                            .Options = {{"dungeon", "Crypt"}, {"floor", "1"}, {"stage", "1"}}});
DEBUG_COMMAND(&FailRun, {.Name = "dungeon.fail-run", .Description = "End the run as if the hero had given up dead"});
DEBUG_COMMAND(&PresentStage, {.Name = "dungeon.stage", .Description = "Print the stage that is played"});
DEBUG_COMMAND(&BlocksOfStage,
              {.Name = "dungeon.blocks", .Description = "List the blocks of the stage; 'go-to' finds the way to each"});
DEBUG_COMMAND(&BlocksAt,
              {.Name = "dungeon.at",
               .Description = "Print the blocks that hold a <place> of the stage: in millimetres, as errors tell it",
               .Options = {{"place"}}});
DEBUG_COMMAND(&BlockWithRole, {.Name = "dungeon.block",
                               .Description = "Print the name of the first block with a <role>, such as End",
                               .Options = {{"role"}}});
DEBUG_COMMAND(&CountLoadedBlocks, {.Name = "dungeon.loaded", .Description = "Print how many of them are loaded"});
DEBUG_COMMAND(&ForceFamily,
              {.Name = "dungeon.force-family",
               .Description = "Give all side branches the enemy group with this <part> of its name; none ends it",
               .Options = {{"part", ""}}});
