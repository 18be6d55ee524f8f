/*
 * Joins a block's GUID without dashes and a spot key.
 */
#include "game/dungeons/logic/plan/key_spot.hpp"

#include <algorithm>

std::string KeySpot::Id() const {
  std::string id = BlockGuid.ToString();
  std::erase(id, '-');
  return id + ':' + SpotKey;
}
