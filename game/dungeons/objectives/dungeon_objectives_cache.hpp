// Caches on this device which objectives were picked for the floors of a dungeon, so that windows needn't wait for a
// plan of the whole dungeon after each start of the game. Each dungeon has one entry, for one week and one state of the
// content.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/dungeons/logic/dungeon_date.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

namespace DungeonObjectivesCache {
inline constexpr int FormatVersion = 6;
inline constexpr std::string_view Prefix = "dungeon.objectives.";
using FloorObjectives = std::vector<StageObjectives>;  // by stage

// These structs are stored as JSON with exactly these members, in this order. Enumerators are stored as numbers.
struct Pick {
  std::string Id;  // empty when nothing was picked
  int Slot = 0, Kind = 0;
  std::string Group;
  int Target = 0, Second = 0, Element = 0;
  bool CanFail = false;
  int WinsAt = 0;
  bool IsFallback = false;
  void Describe(Fields& f);
};
struct Stage {
  int Floor = 0, Number = 0;
  Pick Clear, Exploration, Trial;
  void Describe(Fields& f);
};
struct Floor {
  int Number = 0;
  std::vector<Stage> Stages;
  void Describe(Fields& f);
};
struct Entry {
  int Version = 0;
  std::string AppVersion;
  int Date = 0;  // the first day of the week, for example 20240304
  std::string Hash;
  std::vector<Floor> Floors;
  void Describe(Fields& f);

  std::optional<FloorObjectives> TryGetFloor(int floor) const;
};

// The dungeon is named by its GUID without hyphens.
std::string KeyOf(std::string_view dungeon);
std::optional<Entry> Read(std::string_view dungeon);  // nullopt without an entry of the current format

// For use while the hash of the content isn't known yet. Finds only what this version of the game has stored.
struct Unverified {
  FloorObjectives Objectives;
  std::string Hash;
};
std::optional<Unverified> TryLoadUnverified(std::string_view dungeon, DungeonDate date, int floor);
std::optional<std::string> TryPeek(std::string_view dungeon, DungeonDate date, int floor);  // returns only the hash

std::optional<FloorObjectives> TryLoad(std::string_view dungeon, DungeonDate date, std::string_view hash, int floor);
void Save(std::string_view dungeon, DungeonDate date, std::string_view hash, int floor,
          std::span<const StageObjectives> objectives);
void Clear(std::string_view dungeon);
}  // namespace DungeonObjectivesCache
