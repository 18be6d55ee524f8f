// The packs that the store delivers.
#pragma once
#include <algorithm>
#include <cstdint>

#include "engine/core/event.hpp"

enum class AssetPackName : uint8_t { Scenes };  // the store knows them by these names
inline constexpr AssetPackName AssetPackNames[] = {AssetPackName::Scenes};

struct AssetPacksProgressReport {
  enum class State : uint8_t { Pending, Downloading, Transferring };
  State Status = State::Pending;
  uint64_t SizeBytes = 0, DownloadedSizeBytes = 0;
  float TransferringProgress = 0;  // 0 to 1
};

class IAssetPacksLoader : public Entity {
 public:
  using Progress = Callback<void(const AssetPacksProgressReport&)>;
  virtual bool IsLoaded(AssetPackName pack) const = 0;
  virtual Task<bool> DownloadAllAsync(Progress progress) = 0;  // returns whether all are installed
  bool IsAllLoaded() const {
    return std::ranges::all_of(AssetPackNames, [this](AssetPackName pack) { return IsLoaded(pack); });
  }
};

// For builds that have everything in them.
class DummyAssetPacksLoader : public IAssetPacksLoader {
 public:
  bool IsLoaded(AssetPackName) const override { return true; }
  Task<bool> DownloadAllAsync(Progress) override { co_return true; }
};
