/*
 * Reduces block names to room names, then counts or collects the rooms of a layout. Dead ends only
 * lose a copy number, while walk-through rooms first go through a table of exceptions and two
 * renamings. The counts and sets compare these room names, so a change to the naming changes which
 * blocks pass as repeats.
 */
#include "game/dungeons/logic/layout/room_repeats.hpp"

#include <algorithm>
#include <map>
#include <utility>

namespace {
// The room of which each of these blocks is a copy. The number at the end of other blocks' names counts the copies
// ("Hall-2"); in these names it often doesn't. Today's content has no blocks of these names.
constexpr std::pair<std::string_view, std::string_view> CryptRooms[] = {
    {"Block-5", "Block-5"},     {"Block-6", "Block-6"},     {"Block-7", "Block-7"},
    {"Block-8", "Block-8"},     {"Block-8-2", "Block-8"},   {"Block-14", "Block-6"},
    {"Block-x-1", "Block-x-1"}, {"Block-x-2", "Block-x-2"}, {"Block-x-2-traps", "Block-x-2"},
};

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  // Continues after the inserted text, so a replacement that contains `from` isn't replaced again.
  // `from` must not be empty, or the loop would never end.
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}
}  // namespace

std::string_view DeadEndRepeats::RoomOf(std::string_view blockName) {
  size_t lastOther = blockName.find_last_not_of("0123456789");
  // Needs a hyphen followed by digits up to the end: "Hall2" and "Hall-" stay whole, and
  // "Hall-2-3" loses only "-3".
  bool numbered = lastOther != blockName.npos && blockName[lastOther] == '-' && lastOther + 1 < blockName.size();
  return numbered ? blockName.substr(0, lastOther) : blockName;
}

int DeadEndRepeats::MostRepeats(const Layout& layout) {
  // The keys are views into the names of the placed blocks, which must outlive the map.
  std::map<std::string_view, int> repeats;
  int most = 0;
  for (const PlacedBlock& placed : layout.Blocks)
    if (placed.Role == BlockRole::DeadEnd && placed.Block && !placed.Block->IsCap)
      most = std::max(most, ++repeats[RoomOf(placed.Block->Name)]);
  return most;
}

std::string WalkThroughRepeats::RoomOf(std::string_view blockName) {
  // Exact names come first, since cutting the number would turn both "Block-5" and "Block-7" into
  // "Block".
  for (auto [block, room] : CryptRooms)
    if (block == blockName) return std::string(room);
  std::string name(blockName);
  // Renaming comes before the cut: "NaveAmbush-3" becomes "Nave-3", then "Nave".
  ReplaceAll(name, "NaveAmbush", "Nave");
  ReplaceAll(name, "OssuarySpears", "Ossuary");
  return std::string(DeadEndRepeats::RoomOf(name));
}

RoomNames WalkThroughRepeats::RoomsOf(const Layout& layout) {
  RoomNames rooms;
  for (const PlacedBlock& placed : layout.Blocks)
    if (placed.Role == BlockRole::WalkThrough && placed.Block) rooms.insert(RoomOf(placed.Block->Name));
  return rooms;
}

std::optional<RoomNames> WalkThroughRepeats::RoomsBefore(StageKey stage, const Layout* stageBefore) {
  if (!stageBefore || stageBefore->Stage.Floor != stage.Floor || stage.IsEndless()) return std::nullopt;
  return RoomsOf(*stageBefore);
}
