// A place inside a placed block where something is to be found: a key, a fragment, a relic, a shrine, an inscription.
#pragma once
#include <string>

#include "engine/core/guid.hpp"

struct KeySpot {
  int BlockIndex = 0;  // in the layout
  Guid BlockGuid;
  std::string SpotKey;  // the GUID text of the chest or slot inside the block; for a door on the map, its name

  std::string Id() const;  // identifies the spot within a run

  friend bool operator==(const KeySpot&, const KeySpot&) = default;
};
