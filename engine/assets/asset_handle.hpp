// A handle keeps an asset loaded, or waits for it. An asset's handles share one load, and the last of them releases it.
#pragma once
#include <exception>
#include <string>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/scene/scene_object.hpp"

struct AssetEntry;

enum class LoadStatus : uint8_t { None, Succeeded, Failed };  // None: not done yet, or an invalid handle

struct AssetLoad : Counted {
  AssetEntry* Entry = nullptr;  // the asset whose handles share this load; may be null, as for scenes
  Ref<Shared> Asset;
  Task<> Work;              // loads the content; empty for most assets, which are in memory already
  bool IsUnwanted = false;  // the scene was unloaded, or UnloadScene was called while it was still loading

  ~AssetLoad();
  bool IsDone() const { return !Work || Work.Done(); }
  LoadStatus Status() const {
    if (!IsDone()) return LoadStatus::None;
    return !Work || Work.State() == TaskState::Succeeded ? LoadStatus::Succeeded : LoadStatus::Failed;
  }
  void FinishNow();
};

class AnyAssetHandle {
 public:
  bool IsValid() const { return _load && !_load->IsUnwanted; }
  bool IsDone() const { return IsValid() && _load->IsDone(); }
  LoadStatus Status() const { return IsValid() ? _load->Status() : LoadStatus::None; }
  void Release() { _load = nullptr; }
  const Rc<AssetLoad>& Load() const { return _load; }

  // Keep the asset loaded: ReleaseWith until the owner is destroyed, ReleaseWithScene until the scene that is active
  // now is unloaded.
  auto&& ReleaseWith(this auto&& self, SceneObject& owner) {
    self.TieTo(owner);
    return std::forward<decltype(self)>(self);
  }
  auto&& ReleaseWithScene(this auto&& self) {
    self.TieToScene();
    return std::forward<decltype(self)>(self);
  }
  friend bool operator==(const AnyAssetHandle&, const AnyAssetHandle&) = default;

 protected:
  explicit AnyAssetHandle(Rc<AssetLoad> load = nullptr) : _load(std::move(load)) {}
  void TieTo(SceneObject& owner) const;
  void TieToScene() const;
  Rc<AssetLoad> _load;
};

template <class T> class AssetHandle : public AnyAssetHandle {
 public:
  explicit AssetHandle(Rc<AssetLoad> load = nullptr) : AnyAssetHandle(std::move(load)) {}

  Ptr<T> Result() const { return Status() == LoadStatus::Succeeded ? As<T>(_load->Asset.Get()) : nullptr; }

  // Returns the asset as soon as it is loaded: at once if it is in memory. Throws if the load fails.
  Task<Ptr<T>> Wait() const { return Await(_load); }
  Ptr<T> WaitNow() const {  // blocks; throws if the load fails or needs something that isn't on this device
    if (_load) _load->FinishNow();
    return Result();
  }

 private:
  static Task<Ptr<T>> Await(Rc<AssetLoad> load) {
    if (!load) throw std::logic_error("an asset handle holds nothing");
    if (load->Work) co_await load->Work;
    co_return As<T>(load->Asset.Get());
  }
};

// The handles of several assets, in the order of the content files.
template <class T> class AssetList {
 public:
  explicit AssetList(std::vector<AssetHandle<T>> all = {}) : _all(std::move(all)) {}

  bool IsDone() const { return std::ranges::all_of(_all, &AssetHandle<T>::IsDone); }
  LoadStatus Status() const {
    if (!IsDone()) return LoadStatus::None;
    auto failed = [](auto& one) { return one.Status() == LoadStatus::Failed; };
    return std::ranges::any_of(_all, failed) ? LoadStatus::Failed : LoadStatus::Succeeded;
  }
  std::vector<Ptr<T>> Result() const {  // the loaded assets, without those that failed
    std::vector<Ptr<T>> all;
    for (auto& one : _all)
      if (auto asset = one.Result()) all.push_back(asset);
    return all;
  }
  Task<std::vector<Ptr<T>>> Wait() const { return Await(_all); }  // throws if one fails

  void Release() { _all.clear(); }
  AssetList& ReleaseWith(SceneObject& owner) {
    for (auto& one : _all) one.ReleaseWith(owner);
    return *this;
  }
  AssetList& ReleaseWithScene() {
    for (auto& one : _all) one.ReleaseWithScene();
    return *this;
  }

 private:
  static Task<std::vector<Ptr<T>>> Await(std::vector<AssetHandle<T>> all) {
    std::vector<Ptr<T>> result;
    for (auto& one : all) result.push_back(co_await one.Wait());
    co_return result;
  }
  std::vector<AssetHandle<T>> _all;
};
