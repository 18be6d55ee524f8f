// Parts of the game that may have to be downloaded before the hero goes there.
#pragma once
#include <limits>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/guid.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/content/content_pack_status.hpp"

// `key` names a scene or another asset. An unknown pack counts as ready.
class IContentPacks : public Entity {
 public:
  Event<const ContentPackStatus&> StatusChanged;
  Event<> AutoChanged;

  virtual std::vector<std::string> PackIds() const = 0;
  virtual int64_t FreeBytes() const = 0;  // available for packs: less than the device has
  virtual ContentPackAutoStatus Auto() const = 0;

  virtual Task<> InitializeAsync() = 0;  // ends at once if it has been done

  virtual ContentPackStatus GetStatus(const std::string& packId) const = 0;
  virtual int64_t PackBytes(const std::string& packId) const = 0;
  virtual std::optional<LocString> DisplayName(const std::string& packId) const = 0;
  virtual ContentPackKind KindOf(const std::string& packId) const = 0;
  virtual std::optional<std::string> PackOf(std::string_view key) const = 0;
  virtual std::optional<std::string> SceneOfFountain(Guid fountain) const = 0;
  virtual bool CanLoad(std::string_view key) const = 0;  // true if it is in no pack, or its files are on the device

  // These may ask the player. The first returns true if the pack is there, unless the player has closed the window. The
  // second returns whether play may begin: at this fountain or, if its pack is still missing, at the first one.
  virtual Task<bool> EnsureReadyAsync(std::string packId, ContentPackPlace place) = 0;
  virtual Task<bool> PrepareStartAsync(Guid fountain) = 0;

  virtual Task<bool> DownloadAsync(std::vector<std::string> packIds, ContentPackPlace place) = 0;
  virtual Task<bool> DownloadAllAsync(ContentPackPlace place) = 0;
  virtual void Cancel(std::span<const std::string> packIds, ContentPackPlace place) = 0;
  virtual void CancelAll(ContentPackPlace place) = 0;
  virtual void Delete(const std::string& packId) = 0;

  virtual Task<bool> HasBundleAsync(std::string bundleName) = 0;  // whether the file is there and undamaged

  // The last resort for a file that is needed now but missing: asks the player to download it. Returns whether the file
  // is there in the end.
  virtual Task<bool> WaitForBundleAsync(std::string bundleName) = 0;
};

// For tests. Knows no packs, so all content can be loaded.
class DummyContentPacks : public IContentPacks {
 public:
  std::vector<std::string> PackIds() const override { return {}; }
  int64_t FreeBytes() const override { return std::numeric_limits<int64_t>::max(); }
  ContentPackAutoStatus Auto() const override { return {}; }
  Task<> InitializeAsync() override { co_return; }
  ContentPackStatus GetStatus(const std::string& packId) const override { return {packId}; }
  int64_t PackBytes(const std::string&) const override { return 0; }
  std::optional<LocString> DisplayName(const std::string&) const override { return std::nullopt; }
  ContentPackKind KindOf(const std::string&) const override { return ContentPackKind::World; }
  std::optional<std::string> PackOf(std::string_view) const override { return std::nullopt; }
  std::optional<std::string> SceneOfFountain(Guid) const override { return std::nullopt; }
  bool CanLoad(std::string_view) const override { return true; }
  Task<bool> EnsureReadyAsync(std::string, ContentPackPlace) override { co_return true; }
  Task<bool> PrepareStartAsync(Guid) override { co_return true; }
  Task<bool> DownloadAsync(std::vector<std::string>, ContentPackPlace) override { co_return true; }
  Task<bool> DownloadAllAsync(ContentPackPlace) override { co_return true; }
  void Cancel(std::span<const std::string>, ContentPackPlace) override {}
  void CancelAll(ContentPackPlace) override {}
  void Delete(const std::string&) override {}
  Task<bool> HasBundleAsync(std::string) override { co_return false; }
  Task<bool> WaitForBundleAsync(std::string) override { co_return false; }
};
