// Manages the packs, parts of the game that can be downloaded later: knows which are on the device, and downloads the
// others.
#pragma once
#include "game/content/content_packs.hpp"
#include "game/content/packs/content_pack_prompt.hpp"
#include "game/content/packs/files/content_pack_transfers.hpp"

struct ApplicationVersionCache;

class ContentPackService : public IContentPacks {
 public:
  static constexpr int64_t SpaceMarginBytes = 50 << 20;  // stays free on the device
  static constexpr double ProgressEventSeconds = 0.25;
  static constexpr int DefaultParallelDownloads = 3;
  static inline int ParallelDownloads = DefaultParallelDownloads;  // how many files of a pack are fetched in parallel

  ContentPackService(IContentPackStorage& storage, IContentPackDownloader& downloader, IContentPackPrompt& prompt);
  ~ContentPackService() override;

  std::vector<std::string> PackIds() const override;
  int64_t FreeBytes() const override;
  ContentPackAutoStatus Auto() const override { return _autoStatus; }
  Task<> InitializeAsync() override;
  ContentPackStatus GetStatus(const std::string& packId) const override;
  int64_t PackBytes(const std::string& packId) const override;
  std::optional<LocString> DisplayName(const std::string& packId) const override;
  ContentPackKind KindOf(const std::string& packId) const override;
  std::optional<std::string> PackOf(std::string_view key) const override;
  std::optional<std::string> SceneOfFountain(Guid fountain) const override;
  bool CanLoad(std::string_view key) const override;
  Task<bool> EnsureReadyAsync(std::string packId, ContentPackPlace place) override;
  Task<bool> PrepareStartAsync(Guid fountain) override;
  Task<bool> DownloadAsync(std::vector<std::string> packIds, ContentPackPlace place) override;
  Task<bool> DownloadAllAsync(ContentPackPlace place) override;
  void Cancel(std::span<const std::string> packIds, ContentPackPlace place) override;
  void CancelAll(ContentPackPlace place) override;
  void Delete(const std::string& packId) override;
  Task<bool> HasBundleAsync(std::string bundleName) override;
  Task<bool> WaitForBundleAsync(std::string bundleName) override;

  Task<bool> DownloadPackAsync(std::string packId, ContentPackPlace place);

  // Called to go back to the menu if a file that is needed now is missing and wasn't downloaded.
  Callback<void()> ExitToMenu;

  // For ContentPackAutoDownload, which decides when to download in the background.
  Event<> PlanChanged;                      // something that affects its decision may have changed
  Event<ContentPackPlace> AutoIsCancelled;  // by the player
  struct AutoResult {
    ContentPackError Error = ContentPackError::None;
    std::optional<TimeSpan> RateLimited;  // how long to wait, since the server asks for fewer requests
  };
  Task<AutoResult> DownloadAutoAsync(std::string packId);
  void PauseAuto();
  bool AutoRunning() const { return AutoPack().has_value(); }
  std::optional<std::string> AutoPack() const;
  bool PlayerDownloading() const;
  void PublishAuto(const ContentPackAutoStatus& status);
  const ContentPackManifest& Manifest() const { return _manifest; }
  int64_t RawFreeBytes() const;

  static ApplicationVersionCache* AutoCancel();  // where the player's cancel is recorded; null without Storage
  static Task<> SaveAsync();
  Task<> ForgetAutoCancelAsync();

 private:
  struct Download;
  struct Simulated;
  struct Holding {  // what an asset needs; empty if it needs no pack
    std::optional<std::string> PackId;
    std::vector<ContentPackFile> Files;
  };

  Task<> InitializeInternalAsync();
  Task<> StartInitialization();
  void OnSimulationChanged();
  ContentPackStatus Settled(const ContentPackManifestEntry& pack) const;
  const Holding& Lookup(std::string_view key) const;
  void Raise(const std::string& packId);
  void ReportReady() const;
  Task<bool> RecoverAsync(std::optional<std::string> packId);
  Task<> LeaveToMenu();

  Ptr<Download> Begin(const std::string& packId, ContentPackPlace place);
  void Stop(const std::string& packId);
  Task<bool> RunAsync(Ptr<Download> download);
  Task<> FetchFilesAsync(Ptr<Download> download);
  Task<> FetchNextFilesAsync(Ptr<Download> download);
  void EndRun(const std::string& packId);
  void Fail(Download& download, ContentPackError error, std::string_view message, int64_t responseCode);
  void RefuseForSpace(const std::string& packId, ContentPackPlace place);
  int64_t DoneBytes(const Download& download) const;
  void OnProgress();
  void OnFinished(const ContentPackFile& file);
  Task<> KeepUnrecorded();
  void DeleteUnlisted();

  const Ref<IContentPackStorage> _folder;
  const Ref<IContentPackDownloader> _web;
  const Ref<IContentPackPrompt> _prompt;
  std::unique_ptr<Simulated> _simulated;
  Ref<IContentPackStorage> _storage;  // the one in use
  ContentPackManifest _manifest;
  Task<> _initialization;
  ContentPackTransfers _transfers{this};
  Table<std::string, Ptr<Download>> _downloads;
  Table<std::string, ContentPackStatus> _failures;         // of downloads that the player has requested
  mutable Table<std::string, ContentPackStatus> _settled;  // cache, for packs that aren't being downloaded
  Table<std::string, Task<bool>> _recoveries;
  mutable Table<std::string, Holding> _keys;
  ContentPackAutoStatus _autoStatus;
  double _lastProgressEvent = 0;
};
