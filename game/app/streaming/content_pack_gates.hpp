// Checks before the hero goes somewhere that the packs of that place are on the device, and offers to download missing
// ones.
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

// Returns false if a pack is still missing: then the hero must stay where he is. Once the player refuses a download, he
// isn't asked about the other packs.
Task<bool> EnsureReadyAsync(Keys keys, ContentPackPlace place);
Task<bool> DungeonAsync(Ref<DungeonSettings> dungeon);
Task<bool> TeleportAsync(Vec3 destination);
Task<bool> TeleportToFountainAsync(Guid fountain, Vec3 position);
Task<bool> StartAsync(Guid fountain, Vec3 position);  // only checks, and never asks the player

Keys KeysOf(const Ref<DungeonSettings>& dungeon);  // the generation settings of its stages
Keys TeleportKeys(Vec3 destination);
Keys FountainKeys(Guid fountain, Vec3 position);
Keys ScenesAt(Vec3 position);  // scenes whose streaming triggers contain the position
Keys ScenesOf(const Ref<DebugTeleportPoint>& point);
}  // namespace ContentPackGates
