#include "game/ui/kit/assets/addressed_assets_preloader.hpp"

#include "engine/assets/assets.hpp"

Task<> AddressedAssetsPreloader::PreloadAsync(std::string key) {
  try {
    co_await Assets::Load<Asset>(key).Wait();
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> AddressedAssetsPreloader::PreloadAllAsync(std::string label) {
  try {
    co_await Assets::LoadAll<Asset>(label).Wait();
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> AddressedAssetsPreloader::DownloadDependenciesAsync(std::string) { co_return; }

Task<> AddressedAssetsPreloader::DownloadDependenciesAsync(std::vector<std::string> labelsToLoad) {
  for (auto& label : labelsToLoad) co_await DownloadDependenciesAsync(label);
}
