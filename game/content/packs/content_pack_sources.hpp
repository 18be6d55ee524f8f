// Finds what belongs to each pack in the content folder of a developer, before anything is packed.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/asset_index.hpp"
#include "game/content/packs/content_pack.hpp"
#include "game/content/packs/content_pack_manifest.hpp"

namespace ContentPackSources {
std::vector<const AssetInfo*> ScenesOf(const ContentPack& pack);
ContentPackManifestEntry EntryOf(const ContentPack& pack);  // without its files
std::optional<std::string> PackOfKey(std::string_view key);
std::vector<ContentPackFountain> FountainsIn(const AssetInfo& scene);  // empty if its file isn't installed

void UseForSimulation();
}  // namespace ContentPackSources
