// The parts of the game that come later: which there are, which are on the device, and how the others get there.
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
  static inline int ParallelDownloads = DefaultParallelDownloads;  // files of one pack at a time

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

  // What leads back to the menu when the hero stands where nothing can be loaded.
  Callback<void()> ExitToMenu;

  // For the download in the background, which listens and decides by itself.
  Event<> PlanChanged;                      // what it goes by may be another now
  Event<ContentPackPlace> AutoIsCancelled;  // by the player
  struct AutoResult {
    ContentPackError Error = ContentPackError::None;
    std::optional<TimeSpan> RateLimited;  // how long the server wants to be left alone
  };
  Task<AutoResult> DownloadAutoAsync(std::string packId);
  void PauseAuto();
  bool AutoRunning() const { return AutoPack().has_value(); }
  std::optional<std::string> AutoPack() const;
  bool PlayerDownloading() const;
  void PublishAuto(const ContentPackAutoStatus& status);
  const ContentPackManifest& Manifest() const { return _manifest; }
  int64_t RawFreeBytes() const;

  static ApplicationVersionCache* AutoCancel();  // whether the player has cancelled it; none without a save
  static Task<> SaveAsync();
  Task<> ForgetAutoCancelAsync();

 private:
  struct Download;
  struct Simulated;
  struct Holding {  // what an asset needs; neither if that is installed with the game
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
  Table<std::string, ContentPackStatus> _failures;         // of what the player has asked for
  mutable Table<std::string, ContentPackStatus> _settled;  // of packs that aren't on their way
  Table<std::string, Task<bool>> _recoveries;
  mutable Table<std::string, Holding> _keys;
  ContentPackAutoStatus _autoStatus;
  double _lastProgressEvent = 0;
};
