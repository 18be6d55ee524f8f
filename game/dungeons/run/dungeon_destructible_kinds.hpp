// What a breakable prop is, by its name: the objectives of a run ask for urns, crates and barrels.
#pragma once
#include <optional>
#include <string>

#include "game/dungeons/logic/layout/block_metadata.hpp"

class Destructible;

namespace DungeonDestructibleKinds {
std::optional<DestructibleKind> Of(const Destructible& prop);  // by the object's name, else by those of its meshes
std::optional<DestructibleKind> Of(const std::string& name);
}  // namespace DungeonDestructibleKinds
