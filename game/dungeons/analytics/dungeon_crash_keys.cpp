/*
 * Keeps crash keys that describe the dungeon stage being loaded or played, and writes a line to
 * the crash log whenever the phase changes. Loading fills the keys without a layout, RunStarted
 * fills them again with one, and BlockEntered changes the block alone. LoadingEndedWithoutRun and
 * RunEnded write their line and then clear the keys. Without an analytics provider nothing is
 * written.
 */
#include "game/dungeons/analytics/dungeon_crash_keys.hpp"

#include <fmt/format.h>

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/logic/run/run_events.hpp"
#include "game/services/facade.hpp"

namespace {
void SetKey(std::string_view key, std::string_view value) {
  if (Facade::AnalyticsProvider) Facade::AnalyticsProvider->SetCrashKey(key, value);
}
void Write(const std::string& line) {
  if (Facade::AnalyticsProvider) Facade::AnalyticsProvider->CrashLog(line);
}

// Empties the block too, so that a room of an earlier stage is not reported with this one. A block
// must therefore be set after this call, not before it.
void SetStageKeys(std::string_view phase, const ReportedStage& stage, DungeonDate date, std::string_view layout) {
  SetKey("dungeon", stage.Dungeon);
  SetKey("dungeon_date", std::to_string(date.Key()));
  SetKey("dungeon_floor", std::to_string(stage.Floor));
  SetKey("dungeon_stage", std::to_string(stage.Stage));
  SetKey("dungeon_seed", stage.Seed);
  SetKey("dungeon_layout", layout);
  SetKey("dungeon_block", "");
  SetKey("dungeon_phase", phase);
}

// Has to name each key that SetStageKeys fills, or an old value would stay in later crash reports.
void ClearStageKeys() {
  for (auto key :
       {"dungeon", "dungeon_date", "dungeon_floor", "dungeon_stage", "dungeon_seed", "dungeon_layout", "dungeon_block"})
    SetKey(key, "");
  SetKey("dungeon_phase", "none");
}
}  // namespace

void DungeonCrashKeys::Loading(const ReportedStage& stage, DungeonDate date) {
  SetStageKeys("loading", stage, date, "");
  Write(fmt::format("dungeon loading {} F{}S{} date {} seed {}", stage.Dungeon, stage.Floor, stage.Stage, date.Key(),
                    stage.Seed));
}

void DungeonCrashKeys::LoadingEndedWithoutRun() {
  Write("dungeon loading ended without a run");
  ClearStageKeys();
}

void DungeonCrashKeys::RunStarted(const ReportedStage& stage, DungeonDate date, std::string_view layout) {
  SetStageKeys("run", stage, date, layout);
  Write(fmt::format("dungeon run {} F{}S{} date {} layout {}", stage.Dungeon, stage.Floor, stage.Stage, date.Key(),
                    layout));
}

void DungeonCrashKeys::BlockEntered(const Guid& guid) {
  const auto& blocks = DungeonBlock::Instances();
  const auto block = std::ranges::find_if(blocks, [&](const auto& placed) { return placed && placed->Guid == guid; });
  // The value is the index among the placed blocks and the name, such as "3 Hall". An unknown guid
  // leaves the key as it was.
  if (block != blocks.end())
    SetKey("dungeon_block", fmt::format("{} {}", block - blocks.begin(), ReportNames::Of(*block)));
}

void DungeonCrashKeys::RunEnded(const ReportedStage& stage, RunEndReason reason) {
  Write(fmt::format("dungeon end {} F{}S{} {}", stage.Dungeon, stage.Floor, stage.Stage, EnumName(reason)));
  ClearStageKeys();
}
