/*
 * Answers questions about packs straight from the asset index and the JSON files of scenes.
 * UseForSimulation hooks these answers into ContentPackSimulation as functions, which its Manifest
 * and PackOfKey then call. For fountains the path leads from a pack to its scenes, from each scene
 * to its file, and through the whole JSON tree of that scene.
 */
#include "game/content/packs/content_pack_sources.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/json_node.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"

namespace {
// Goes down into lists and objects alike, also below a node that matched, so nesting depth doesn't
// matter. A fountain without a guid is skipped.
void CollectFountains(const JsonNode& node, const std::string& scene, std::vector<ContentPackFountain>& all) {
  if (node["$type"].Text() == "ReviveFountain")
    if (const auto guid = node["guid"].Text()) all.push_back({std::string(*guid), scene});
  node.Items([&](const JsonNode& item) { CollectFountains(item, scene, all); });
  node.Members([&](std::string_view, const JsonNode& value) { CollectFountains(value, scene, all); });
}
}  // namespace

// The pointers refer to entries that Assets::All() owns, so they must not outlive them.
std::vector<const AssetInfo*> ContentPackSources::ScenesOf(const ContentPack& pack) {
  std::vector<const AssetInfo*> scenes;
  for (const auto& entry : Assets::All())
    if (entry->Type == "Scene" && pack.Holds(*entry)) scenes.push_back(entry.get());
  return scenes;
}

ContentPackManifestEntry ContentPackSources::EntryOf(const ContentPack& pack) {
  return {.Id = pack.Id(),
          .KindNumber = int32_t(pack.Kind()),
          .Order = pack.DownloadOrder(),
          .NameTable = std::string(pack.DisplayName().Table.Text()),
          .NameEntry = std::string(pack.DisplayName().Entry.Text())};
}

std::optional<std::string> ContentPackSources::PackOfKey(std::string_view key) {
  const AssetInfo* asset = Assets::Find(key);
  if (!asset) return std::nullopt;
  // If several packs match, the first in the order of All() wins.
  for (const auto& pack : ContentPack::All())
    if (pack->IsNeededBy(asset->Address) || (asset->Type == "Scene" && pack->Holds(*asset))) return pack->Id();
  return std::nullopt;
}

std::vector<ContentPackFountain> ContentPackSources::FountainsIn(const AssetInfo& scene) {
  std::vector<ContentPackFountain> fountains;
  const std::filesystem::path file = Assets::PathOf(scene.File);
  if (!exists(file)) return fountains;
  const JsonDocument document = JsonDocument::Load(file);
  size_t index = 0;
  if (document.Root().Kind() != JsonKind::List) CollectFountains(document.Root(), scene.Address, fountains);
  if (document.Root().Kind() == JsonKind::List)
    document.Root().Items([&](const JsonNode& record) {
      // A file whose root is a list holds several records, and only the one at IndexInFile belongs
      // to this scene: with 2, the third is searched. The index must advance for each record,
      // matching or not.
      if (index++ == scene.IndexInFile) CollectFountains(record, scene.Address, fountains);
    });
  return fountains;
}

// Stores functions instead of results, so each manifest reads the scene files anew.
// ContentPackSimulation::Reset clears them, after which this has to be called again.
void ContentPackSources::UseForSimulation() {
  ContentPackSimulation::EditorPacks = [] {
    std::vector<ContentPackManifestEntry> packs;
    for (const auto& pack : ContentPack::All()) packs.push_back(EntryOf(*pack));
    return packs;
  };
  ContentPackSimulation::EditorPackOfKey = [](const std::string& key) { return PackOfKey(key); };
  ContentPackSimulation::EditorFountains = [] {
    std::vector<ContentPackFountain> fountains;
    for (const auto& pack : ContentPack::All())
      for (const AssetInfo* scene : ScenesOf(*pack))
        std::ranges::copy(FountainsIn(*scene), std::back_inserter(fountains));
    return fountains;
  };
}
