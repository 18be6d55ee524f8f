// A field that names an asset and loads it only on request. (With a Ptr<T> field, the asset is there from the start.)
#pragma once
#include <string>

#include "engine/assets/assets.hpp"
#include "engine/data/fields.hpp"

class AssetKey {
 public:
  explicit AssetKey(std::string key = {}) : _key(std::move(key)) {}
  bool IsSet() const { return !_key.empty(); }
  const std::string& Key() const { return _key; }
  friend bool operator==(const AssetKey&, const AssetKey&) = default;

 private:
  std::string _key;
};
void ReadAssetKey(AssetKey& to, const JsonNode& from, DataReader& reader, const TypeInfo* wanted);
void WriteValue(const AssetKey& from, DataWriter& writer);

template <class T> class AssetRef : public AssetKey {
 public:
  using AssetKey::AssetKey;

  AssetHandle<T> Load() const { return Assets::Load<T>(Key()); }
  // Returns a handle to the asset if others hold it already, otherwise an invalid handle.
  AssetHandle<T> Current() const {
    return Assets::Current<T>(Key());
  }

  // Loads the asset; returns null if the reference is empty. The asset stays loaded as long as `owner` lives, or
  // without an owner as long as the scene that is active now.
  Task<Ptr<T>> LoadSafe(Ref<SceneObject> owner = {}) const {
    if (!IsSet()) return Nothing();
    auto handle = Load();
    return owner ? handle.ReleaseWith(*owner).Wait() : handle.ReleaseWithScene().Wait();
  }

 private:
  static Task<Ptr<T>> Nothing() { co_return nullptr; }
};
template <class T> void ReadValue(AssetRef<T>& to, const JsonNode& from, DataReader& reader) {
  ReadAssetKey(to, from, reader, RegisteredType<T>);
}
