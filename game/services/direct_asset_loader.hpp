// Loads data that the caller keeps until the game ends.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/assets.hpp"

// The tasks always succeed, and end after `completed` has run. If it throws, the error is logged. A missing asset is
// left out of a list; a single one is null.
namespace DirectAssetLoader {
template <class T> using List = std::vector<Ptr<T>>;

template <class T> Task<List<T>> LoadAssetsAsync(std::vector<std::string> keys) {  // all that match any of the keys
  List<T> assets;
  for (auto& load : Detail::LoadAll(keys, Detail::Wanted<T>())) {
    try {
      assets.push_back(co_await AssetHandle<T>(load).Wait());
    } catch (const std::exception&) {}
  }
  co_return assets;
}
template <class T> Task<> LoadAssets(std::vector<std::string> keys, Callback<void(const List<T>&)> completed) {
  auto assets = co_await LoadAssetsAsync<T>(std::move(keys));
  Guarded([&] { completed(std::move(assets)); });
}
template <class T> Task<> LoadAssets(std::string label, Callback<void(const List<T>&)> completed) {
  return LoadAssets<T>(std::vector{std::move(label)}, std::move(completed));
}

template <class T> Task<Ptr<T>> LoadAssetAsync(std::string key) {
  try {
    co_return co_await Assets::Load<T>(key).Wait();
  } catch (const std::exception&) { co_return nullptr; }
}
template <class T> Task<> LoadAsset(std::string key, Callback<void(Ptr<T>)> completed) {
  Ptr<T> asset = co_await LoadAssetAsync<T>(key);
  Guarded([&] { completed(std::move(asset)); });
}
}  // namespace DirectAssetLoader
