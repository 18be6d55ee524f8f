// For builds whose scenes are delivered by the store in a separate pack.
#pragma once
#include "game/content/asset_packs_loader.hpp"

class AndroidAssetPacksLoader : public IAssetPacksLoader {
 public:
  bool IsLoaded(AssetPackName pack) const override;
  Task<bool> DownloadAllAsync(Progress progress) override;
};
