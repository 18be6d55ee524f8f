// Loading by key: the address, a label or the id of an asset. Data and templates stay in memory once they are read, and
// the game reads them when they are first requested (late_content.hpp).
#pragma once
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset_handle.hpp"
#include "engine/assets/asset_index.hpp"
#include "engine/assets/template.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"

class Scene;

enum class SceneMode : uint8_t { Alone, Added };  // Alone: replaces all scenes but Scenes::Lasting()

// How much of each frame the loading of scenes may take.
enum class LoadingPriority : uint8_t { Low, BelowNormal, Normal, High };

// Brings the files of scenes and large assets to this device, if they aren't there yet.
class AssetProvider : public Entity {
 public:
  // Returns the file's path once it is there; throws if it can't be fetched. `file` is its path in the content folder,
  // or the "$file" of a scene that lies elsewhere.
  virtual Task<std::string> Bring(std::string file) = 0;

  // Returns the exception for callers that can't wait for an asset that isn't there yet.
  virtual std::exception_ptr CannotWait(const AssetInfo& asset) = 0;
};

namespace Assets {
// Reads all data and templates in the content folder, and returns what couldn't be read.
[[nodiscard]] std::vector<std::string> Open(const std::filesystem::path& content);
void DropAll();                         // destroys all assets in the index; for tests and the end of the game

// Loads an asset by its address, a label or its id. After a failed load the next call tries again.
template <class T> AssetHandle<T> Load(std::string_view key);
template <class T> AssetHandle<T> Current(std::string_view key);  // invalid if there is no handle to the asset
template <class T> AssetList<T> LoadAll(std::string_view label);  // all with this label that are a T
template <class T> AssetList<T> LoadAny(std::span<const std::string> keys);

// Makes a copy of a template, and keeps the template loaded as long as the copy exists. Returns null if the place's
// parent is destroyed meanwhile.
Task<Ref<SceneObject>> Spawn(std::string key, Place place = {});

// Each call loads a new scene. The handle becomes invalid by itself when that scene is unloaded.
AssetHandle<Scene> LoadScene(std::string_view key, SceneMode mode);
Task<> UnloadScene(AssetHandle<Scene> scene);  // at the end of the frame, or of its loading
Task<> UnloadUnused();                         // frees the content of large assets that nobody refers to

const AssetInfo* Find(std::string_view key);
const std::vector<std::unique_ptr<AssetEntry>>& All();
void SetProvider(AssetProvider* provider);    // null: all files are in the content folder
Task<std::string> Bring(std::string file);    // for assets whose content has a file of its own
std::string PathOf(const std::string& file);  // its path in the content folder, even if it isn't there
LoadingPriority Priority();
void SetPriority(LoadingPriority priority);

// Assets that code makes. They are in no index, and live as long as somebody holds them or until they are destroyed.
template <class T> Ptr<T> Create(std::string name);
template <class T> Ptr<T> Copy(const T& asset);  // has the class and the name of the original
void Destroy(Asset& asset);                      // all references to it are null from now on

// Return all described values in their order: equal data gives equal texts in every run. Other assets appear only by
// their addresses.
std::string ToText(const Asset& asset);
std::string ToText(const Component& component);
}  // namespace Assets

namespace Detail {
struct WantedAsset {
  std::string_view Name;
  bool (*Fits)(Shared* asset);
  const TypeInfo* Type;  // null if the class isn't registered
};
template <class T> inline constexpr bool (*FitsAsset)(Shared*) = [](Shared* asset) { return As<T>(asset) != nullptr; };

Rc<AssetLoad> LoadOne(std::string_view key, const WantedAsset& wanted);
Rc<AssetLoad> CurrentLoad(std::string_view key, const WantedAsset& wanted);
std::vector<Rc<AssetLoad>> LoadAll(std::span<const std::string> keys, const WantedAsset& wanted);
AssetIndex& Index();
Task<> Fail(std::string why);
Ptr<Asset> MakeAsset(const AssetClass& which, std::string name, const Asset* model = nullptr);

template <class T> WantedAsset Wanted() { return {NameOf<T>(), FitsAsset<T>, RegisteredType<T>}; }
template <class T> AssetList<T> ListOf(std::vector<Rc<AssetLoad>> loads) {
  std::vector<AssetHandle<T>> handles;
  for (auto& load : loads) handles.emplace_back(std::move(load));
  return AssetList<T>(std::move(handles));
}
}  // namespace Detail

template <class T> AssetHandle<T> Assets::Load(std::string_view key) {
  static_assert(!std::is_same_v<T, Scene>, "each load of a scene makes a new one: use Assets::LoadScene");
  return AssetHandle<T>(Detail::LoadOne(key, Detail::Wanted<T>()));
}
template <class T> AssetHandle<T> Assets::Current(std::string_view key) {
  return AssetHandle<T>(Detail::CurrentLoad(key, Detail::Wanted<T>()));
}
template <class T> AssetList<T> Assets::LoadAll(std::string_view label) {
  const std::string key(label);
  return LoadAny<T>(std::span(&key, 1));
}
template <class T> AssetList<T> Assets::LoadAny(std::span<const std::string> keys) {
  return Detail::ListOf<T>(Detail::LoadAll(keys, Detail::Wanted<T>()));
}
template <class T> Ptr<T> Assets::Create(std::string name) {
  return Detail::MakeAsset(AssetClass::Of<T>(), std::move(name)).template As<T>();
}
template <class T> Ptr<T> Assets::Copy(const T& asset) {
  return Detail::MakeAsset(asset.Class(), asset.AssetName(), &asset).template As<T>();
}
