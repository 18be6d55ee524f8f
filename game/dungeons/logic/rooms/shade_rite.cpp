/*
 * Deals shades to distinct spots and keeps the caught ones in a set, so that catching one again
 * counts nothing.
 */
#include "game/dungeons/logic/rooms/shade_rite.hpp"

#include <numeric>

#include "game/dungeons/logic/dungeon_rolls.hpp"

std::vector<int> ShadeRite::StartSpots(const Guid& blockGuid, std::string_view key, int spots, int count) {
  std::vector<int> order(size_t(std::max(spots, 0)));
  std::iota(order.begin(), order.end(), 0);
  DungeonRolls::Stream(blockGuid, key, "shade-rite").Shuffle(order);
  // Without the upper limit, resize would append zeros and send several shades to spot 0.
  order.resize(size_t(std::clamp(count, 0, int(order.size()))));
  return order;
}

bool ShadeRite::Catch(int shade) { return shade >= 0 && shade < _count && _home.insert(shade).second; }

void ShadeRite::Solve() {
  for (int shade = 0; shade < _count; ++shade) _home.insert(shade);
}
