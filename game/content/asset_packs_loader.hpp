// The packs that the store delivers with the game.
#pragma once
#include <cstdint>
#include <string_view>

#include "engine/core/event.hpp"

struct AssetPacksProgressReport {
  enum class State : uint8_t { Pending, Downloading, Transferring };
  State Status = State::Pending;
  uint64_t SizeBytes = 0, DownloadedSizeBytes = 0;
  float TransferringProgress = 0;  // 0 to 1
};

class IAssetPacksLoader : public Entity {
 public:
  using Progress = Callback<void(const AssetPacksProgressReport&)>;
  virtual bool IsAllLoaded() const = 0;
  virtual bool IsLoaded(std::string_view pack) const = 0;
  virtual Task<bool> DownloadAllAsync(Progress progress) = 0;  // whether they are in place
};

// This edition has none that come later.
class DummyAssetPacksLoader : public IAssetPacksLoader {
 public:
  bool IsAllLoaded() const override { return true; }
  bool IsLoaded(std::string_view) const override { return true; }
  Task<bool> DownloadAllAsync(Progress) override { co_return true; }
};
