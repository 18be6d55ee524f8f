/*
 * Turns the file name of an asset into a path that can be opened. Names without the pack prefix
 * resolve through Assets at once; the others are looked up in the pack folder, and IContentPacks
 * decides whether the file is usable or has to be waited for.
 */
#include "game/content/packs/files/content_pack_asset_bundle_provider.hpp"

#include "game/content/content_packs.hpp"
#include "game/content/packs/files/content_pack_folder.hpp"

// The name of a file that comes with a pack; nullopt if it is installed with the game.
static std::optional<std::string> BundleOf(std::string_view file) {
  // For example, "content-pack:a.bundle" gives "a.bundle".
  if (!file.starts_with(ContentPackFolder::LoadPathToken)) return std::nullopt;
  return std::string(file.substr(ContentPackFolder::LoadPathToken.size()));
}

ContentPackAssetBundleProvider::ContentPackAssetBundleProvider(IContentPacks& packs) : _packs(&packs) {}

Task<std::string> ContentPackAssetBundleProvider::Bring(std::string file) {
  const auto bundle = BundleOf(file);
  if (!bundle) co_return Assets::PathOf(file);
  const std::filesystem::path path = ContentPackFolder::Root() / *bundle;
  if (exists(path) && co_await _packs->HasBundleAsync(*bundle)) co_return path.string();
  const bool isBack = co_await _packs->WaitForBundleAsync(*bundle);
  // Looks at the disk again, because the file was possibly absent before the wait and may have
  // been deleted during it.
  if (!isBack || !exists(path)) throw ContentPackMissingException(path.string() + " is not downloaded");
  co_return path.string();
}

std::exception_ptr ContentPackAssetBundleProvider::CannotWait(const AssetInfo& asset) {
  if (const auto bundle = BundleOf(asset.File))
    return std::make_exception_ptr(ContentPackMissingException(
        (ContentPackFolder::Root() / *bundle).string() + " is not downloaded and cannot be loaded synchronously"));
  return std::make_exception_ptr(std::runtime_error(asset.Address + " can't be loaded while everything waits for it"));
}
