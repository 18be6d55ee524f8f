// How reports name a stage and what belongs to it.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/ref.hpp"

class DungeonBlock;
class DungeonLevelStageSettings;
class DungeonSettings;

struct ReportedStage {
  std::string Dungeon;
  int Floor = 0, Stage = 0;
  std::string Seed;  // of an endless run; else empty

  explicit ReportedStage(const DungeonLevelStageSettings& stage);
};

namespace ReportNames {
std::string Of(Ref<DungeonSettings> dungeon);
std::string Of(Ref<DungeonBlock> block);   // the room's, as it was planned
std::string Clean(std::string_view name);  // of an object, without the mark of copies
std::string Hex(uint64_t number);
}  // namespace ReportNames
