/*
 * Answers which bundles an asset needs from a JSON table that maps addresses to file names. The
 * table is read at the first question and kept until ResetStatics drops it.
 */
#include "game/content/packs/content_pack_locations.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/data/members.hpp"

namespace {
using FilesByAddress = Members<std::vector<std::string>>;
std::optional<FilesByAddress> catalogue;
START_UP(ResetStatics, [] { catalogue.reset(); });

const FilesByAddress& TheCatalogue() {
  if (catalogue) return *catalogue;
  // Created before the file is looked for, so a missing file leaves an empty table and isn't
  // searched for again at each call.
  catalogue.emplace();
  const std::filesystem::path file = Assets::PathOf(std::string(ContentPackLocations::FileName));
  if (exists(file)) {
    Guarded([&] {
      const JsonDocument document = JsonDocument::Load(file);
      DataReader reader(file.string());
      reader.Read(*catalogue, document.Root());
      if (!reader.Problems.empty()) throw std::runtime_error(reader.Problems.front());
    });
  }
  return *catalogue;
}
}  // namespace

std::optional<std::vector<std::string>> ContentPackLocations::BundlesOf(const std::string& key) {
  const AssetInfo* asset = Assets::Find(key);  // the key may be an id
  // The table is keyed by address, so an id is translated first. It is asked before the check for
  // an unknown asset, so a key listed there gets its bundles even if Assets doesn't know it.
  if (const auto* bundles = TheCatalogue().Find(Name(asset ? asset->Address : key))) return *bundles;
  if (!asset) return std::nullopt;
  return std::vector<std::string>();
}
