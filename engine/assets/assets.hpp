// Loading by key: the address, a label or the id of an asset. Data and templates are read at the start and stay in
// memory.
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

enum class SceneMode : uint8_t { Alone, Added };  // alone: all others are unloaded first

// How much of a frame the making of scenes may take.
enum class LoadingPriority : uint8_t { Low, BelowNormal, Normal, High };

// Brings the files of scenes and large assets that aren't on this device yet.
class AssetProvider : public Entity {
 public:
  // Where the file lies, once it is there; throws if it doesn't come. `file` is its path in the content folder.
  virtual Task<std::string> Bring(std::string file) = 0;

  // What somebody gets who can't wait for an asset that isn't there yet.
  virtual std::exception_ptr CannotWait(const AssetInfo& asset) = 0;
};

namespace Assets {
// Reads the whole content folder and returns what is wrong in it.
[[nodiscard]] std::vector<std::string> Open(const std::filesystem::path& content);
void DropAll();                         // every asset dies; for tests and the end of the game

// A failed load is tried again by the next call.
template <class T> AssetHandle<T> Load(std::string_view key);
template <class T> AssetHandle<T> Current(std::string_view key);  // if somebody holds it already
template <class T> AssetList<T> LoadAll(std::string_view label);  // all of class T or derived ones
template <class T> AssetList<T> LoadAny(std::span<const std::string> keys);

// A copy of a template, which is released with it. None if the place's parent has gone meanwhile.
Task<Ref<SceneObject>> Spawn(std::string key, Place place = {});

// The result is a new scene each time. It is released by itself when the scene is unloaded.
AssetHandle<Scene> LoadScene(std::string_view key, SceneMode mode);
Task<> UnloadScene(AssetHandle<Scene> scene);  // at the end of the frame, or of its loading
Task<> UnloadUnused();                         // frees the content of large assets that nobody refers to

const AssetInfo* Find(std::string_view key);
const std::vector<std::unique_ptr<AssetEntry>>& All();
void SetProvider(AssetProvider* provider);    // none: all files are in the content folder
Task<std::string> Bring(std::string file);    // for assets whose content has a file of its own
std::string PathOf(const std::string& file);  // in the content folder, whether it is there or not
LoadingPriority Priority();
void SetPriority(LoadingPriority priority);

// Made by code: they are in no index, and live as long as somebody holds them or until they are destroyed.
template <class T> Ptr<T> Create(std::string name);
template <class T> Ptr<T> Copy(const T& asset);  // of the asset's own class, with its name
void Destroy(Asset& asset);                      // reads none everywhere from now on

// All described values in their order: equal texts mean equal data, in every run.
std::string ToText(const Asset& asset);
std::string ToText(const Component& component);
}  // namespace Assets

namespace Detail {
struct WantedAsset {
  std::string_view Name;
  bool (*Fits)(Shared* asset);
  const TypeInfo* Type;  // if it is registered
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
