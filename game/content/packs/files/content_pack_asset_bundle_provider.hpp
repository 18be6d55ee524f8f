// Provides the files of downloaded packs, so that their assets can be loaded. If a file is missing or damaged, asks the
// player whether to download its pack again, and waits for that.
#pragma once
#include "engine/assets/assets.hpp"

class IContentPacks;

class ContentPackAssetBundleProvider : public AssetProvider {
 public:
  explicit ContentPackAssetBundleProvider(IContentPacks& packs);
  Task<std::string> Bring(std::string file) override;
  std::exception_ptr CannotWait(const AssetInfo& asset) override;

 private:
  Ref<IContentPacks> _packs;
};
