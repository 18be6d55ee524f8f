// Before the hero goes somewhere: the packs that the place needs are made ready, which may ask the player.
#pragma once
#include "engine/core/guid.hpp"
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"
#include "game/content/content_pack_needs.hpp"
#include "game/content/content_pack_status.hpp"

class DebugTeleportPoint;
class DungeonSettings;

namespace ContentPackGates {
using Keys = std::vector<std::string>;  // of scenes and other assets

// False if a pack is still missing: then the hero stays where he is. After a refusal the player is asked for no other.
Task<bool> EnsureReadyAsync(Keys keys, ContentPackPlace place);
Task<bool> DungeonAsync(Ref<DungeonSettings> dungeon);
Task<bool> TeleportAsync(Vec3 destination);
Task<bool> TeleportToFountainAsync(Guid fountain, Vec3 position);
Task<bool> StartAsync(Guid fountain, Vec3 position);  // asks nobody

Keys KeysOf(const Ref<DungeonSettings>& dungeon);  // what its stages are generated from
Keys TeleportKeys(Vec3 destination);
Keys FountainKeys(Guid fountain, Vec3 position);
Keys ScenesAt(Vec3 position);  // that are streamed around it
Keys ScenesOf(const Ref<DebugTeleportPoint>& point);
}  // namespace ContentPackGates
