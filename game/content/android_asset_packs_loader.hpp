// For builds whose scenes come in a pack of the store.
#pragma once
#include "game/content/asset_packs_loader.hpp"

class AndroidAssetPacksLoader : public IAssetPacksLoader {
 public:
  bool IsLoaded(AssetPackName pack) const override;
  Task<bool> DownloadAllAsync(Progress progress) override;
};
