// For trying out what players meet while packs are missing: all of them seem to be, and "come" from no server into no
// folder. A shipped build never does that.
#pragma once
#include <functional>
#include <optional>

#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackSimulation {
 public:
  static constexpr int64_t BytesPerSecond = 8 << 20;
  static constexpr int64_t UnmeasuredBytes = 20 << 20;  // of a pack whose real size nobody has noted

  static bool Missing();
  static void SetMissing(bool missing);
  static inline ContentPackError Error = ContentPackError::None;  // with which downloads fail
  static inline std::optional<ContentPackNetworkKind> Network;    // in place of the real one, for real packs too
  static inline std::optional<int64_t> FreeBytes;                 // likewise
  static inline Event<> Changed;

  // What there would be to download. None: the dungeons that were measured.
  static inline std::function<std::vector<ContentPackManifestEntry>()> EditorPacks;
  static inline std::function<std::optional<std::string>(const std::string& key)> EditorPackOfKey;
  static inline std::function<std::vector<ContentPackFountain>()> EditorFountains;

  static ContentPackManifest Manifest();
  static std::optional<std::string> PackOfKey(const std::string& key);
  static int64_t BytesOf(std::string_view packId);
  static void Reset();

 private:
  static inline bool _missing = false;
};

class ContentPackSimulatedStorage : public IContentPackStorage {
 public:
  int64_t SizeOf(const std::string& name) const override;
  std::optional<std::string> VerifiedMd5(const std::string& name) override;
  int64_t PartSizeOf(const std::string& name) const override;
  std::filesystem::path PartPath(const std::string& name) override { return name; }
  std::vector<std::string> Names() const override;
  Task<bool> CommitAsync(ContentPackFile file) override;
  Task<bool> KeepIfSoundAsync(ContentPackFile file) override { co_return SizeOf(file.Name) >= 0; }
  void Delete(const std::string& name) override;
  int64_t FreeBytes() const override;
  void Write(const std::string& name, int64_t size) { _parts[name] = size; }

 private:
  Table<std::string, int64_t> _files, _parts;
  Table<std::string, std::string> _verified;
};

class ContentPackSimulatedDownloader : public IContentPackDownloader {
 public:
  static constexpr int64_t InterruptAfterBytes = 1 << 20;
  explicit ContentPackSimulatedDownloader(ContentPackSimulatedStorage& storage) : _storage(&storage) {}
  Task<> DownloadAsync(std::string url, std::filesystem::path partPath, int64_t size, Progress progress,
                       CancelToken token) override;

 private:
  Ref<ContentPackSimulatedStorage> _storage;
};
