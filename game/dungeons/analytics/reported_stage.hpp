// The names that reports use for stages, dungeons, rooms and objects.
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
  std::string Seed;  // of an endless run, otherwise empty

  explicit ReportedStage(const DungeonLevelStageSettings& stage);
};

namespace ReportNames {
std::string Of(Ref<DungeonSettings> dungeon);
std::string Of(Ref<DungeonBlock> block);   // the name of the planned room
std::string Clean(std::string_view name);  // an object's name without "(Clone)" at its end
std::string Hex(uint64_t number);
}  // namespace ReportNames
