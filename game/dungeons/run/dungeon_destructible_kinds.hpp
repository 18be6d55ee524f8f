// What a breakable prop is, by its name: an urn, a crate or a barrel. Objectives count the urns.
#pragma once
#include <optional>
#include <string>

#include "game/dungeons/logic/layout/block_metadata.hpp"

class Destructible;

namespace DungeonDestructibleKinds {
std::optional<DestructibleKind> Of(const Destructible& prop);  // by its name, otherwise by the names of its meshes
std::optional<DestructibleKind> Of(const std::string& name);
}  // namespace DungeonDestructibleKinds
