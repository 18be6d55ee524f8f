// Lets the assets of packs be loaded from where the packs lie. A file that has vanished, or is damaged, is waited
// for: the player is asked whether to fetch its pack again.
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
