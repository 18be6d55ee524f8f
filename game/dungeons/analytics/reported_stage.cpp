/*
 * Builds the names and numbers by which crash keys and analytics events refer to stages, dungeons
 * and rooms, so that both use the same ones. A missing dungeon or block gives an empty name.
 */
#include "game/dungeons/analytics/reported_stage.hpp"

#include <fmt/format.h>

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/hooks/services/dungeon_services.hpp"
#include "game/dungeons/hooks/services/i_dungeon_plans.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"

// A stage without a level keeps an empty dungeon name and floor 0.
ReportedStage::ReportedStage(const DungeonLevelStageSettings& stage) : Stage(stage.Stage) {
  if (stage.Level) {
    Dungeon = ReportNames::Of(stage.Level->Dungeon);
    Floor = stage.Level->Level;
  }
  if (stage.IsEndless() && DungeonEndless::Run) Seed = ReportNames::Hex(DungeonEndless::Run->RunSeed());
}

std::string ReportNames::Of(Ref<DungeonSettings> dungeon) { return dungeon ? dungeon->AssetName() : ""; }

std::string ReportNames::Of(Ref<DungeonBlock> block) {
  if (!block) return {};
  const PlacedBlock* placed = DungeonServices::Plans ? DungeonServices::Plans->TryGetPlaced(block) : nullptr;
  // Falls back on the object's own name if the block has no plan or its plan has no name.
  return placed && placed->Block && !placed->Block->Name.empty() ? placed->Block->Name : Clean(block->Object().Name);
}

// Both "Rat(Clone)" and "Rat (Clone)" become "Rat". Spaces are cut only after the suffix was
// removed.
std::string ReportNames::Clean(std::string_view name) {
  constexpr std::string_view CloneSuffix = "(Clone)";
  if (!name.ends_with(CloneSuffix)) return std::string(name);
  name.remove_suffix(CloneSuffix.size());
  return std::string(name.substr(0, name.find_last_not_of(" \t\n") + 1));
}

// Padded to 16 digits: 255 becomes "00000000000000ff".
std::string ReportNames::Hex(uint64_t number) { return fmt::format("{:016x}", number); }
