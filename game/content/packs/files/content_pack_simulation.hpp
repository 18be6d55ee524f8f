// Simulates missing packs, to try out what players see then. The downloads are simulated, too, without a server or
// files. Never active in a shipped build.
#pragma once
#include <functional>
#include <optional>

#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackSimulation {
 public:
  static constexpr int64_t BytesPerSecond = 8 << 20;
  static constexpr int64_t UnmeasuredBytes = 20 << 20;  // for packs whose real size isn't known

  static bool Missing();
  static void SetMissing(bool missing);
  static inline ContentPackError Error = ContentPackError::None;  // with which simulated downloads fail
  static inline std::optional<ContentPackNetworkKind> Network;    // replaces the real one, even for real packs
  static inline std::optional<int64_t> FreeBytes;                 // replaces the real number, even for real packs
  static inline Event<> Changed;

  // Returns the packs to simulate. If it is null, these are the dungeons whose size was measured.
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
