// Downloads packs, and deletes them from the device.
#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_download.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/files/content_pack_device.hpp"
#include "game/content/packs/files/content_pack_simulation.hpp"

namespace {
// The setting is static and would keep a changed value beyond the life of a service.
START_UP(ResetStatics, [] { ContentPackService::ParallelDownloads = ContentPackService::DefaultParallelDownloads; });

std::string_view LaterNote(bool isAuto) { return isAuto ? ", the silent download tries again later" : ""; }
}  // namespace

// Requests

Task<bool> ContentPackService::DownloadAllAsync(ContentPackPlace place) {
  co_await InitializeAsync();
  // Requested before ForgetAutoCancelAsync raises PlanChanged, which can prompt the background
  // download to decide anew. The result is awaited only after the player's earlier cancel has been
  // cleared.
  const Task<bool> download = DownloadAsync(PackIds(), place);
  co_await ForgetAutoCancelAsync();
  co_return co_await download;
}

Task<bool> ContentPackService::DownloadAsync(std::vector<std::string> packIds, ContentPackPlace place) {
  co_await InitializeAsync();
  std::vector<ContentPackManifestEntry> packs;
  for (const auto& id : packIds) {
    const auto* pack = _manifest.Find(id);
    const bool isNew = std::ranges::find(packs, id, &ContentPackManifestEntry::Id) == packs.end();
    // Copies the entry, since a change of the simulation can replace the manifest while this
    // method waits. Unknown and repeated ids are left out.
    if (pack && isNew) packs.push_back(*pack);
  }

  // Packs can share files, which must count once: two packs of 30 and 40 MB with a common file of
  // 10 MB need 60 MB, not 70.
  const auto files = ContentPackPlan::Union(packs);
  const auto missing = ContentPackPlan::Missing(files, [&](auto& name) { return _storage->SizeOf(name); });
  const auto needed = ContentPackPlan::MissingBytes(missing, [&](auto& name) { return _storage->PartSizeOf(name); });
  // The request is judged as a whole, so if the packs don't fit together, none of them is started.
  // With 120 MiB free, 70 remain after the margin, and 100 are refused. If nothing is missing, a
  // full device doesn't matter.
  if (!missing.empty() && RawFreeBytes() - SpaceMarginBytes < needed) {
    for (const auto& pack : packs) RefuseForSpace(pack.Id, place);
    co_return false;
  }

  std::vector<Task<bool>> downloads;
  std::vector<Task<>> ends;
  for (const auto& pack : packs) {
    downloads.push_back(DownloadPackAsync(pack.Id, place));
    ends.push_back(WithoutResult(downloads.back()));
  }
  // Waits for all packs, even if one fails early, so that each result below can be read.
  co_await WhenAll(std::move(ends));
  co_return std::ranges::all_of(downloads, [](const Task<bool>& download) { return download.Result(); });
}

void ContentPackService::RefuseForSpace(const std::string& packId, ContentPackPlace place) {
  if (GetStatus(packId).IsReady()) return;
  // Settled is used rather than GetStatus, which could return the numbers of an earlier failure
  // instead of what is missing now.
  const ContentPackStatus missing = Settled(*_manifest.Find(packId));
  _failures[packId] = {
      .PackId = packId, .State = ContentPackState::Failed, .Bytes = missing.Bytes, .Error = ContentPackError::NoSpace};
  ContentPackAnalytics::DownloadFail(packId, place, ContentPackError::NoSpace, 0, RawFreeBytes());
  Raise(packId);
}

Task<bool> ContentPackService::DownloadPackAsync(std::string packId, ContentPackPlace place) {
  // Checked again after each wait, because another caller may have begun a new download of the
  // same pack in the meantime.
  for (const auto* running = _downloads.Find(packId); running; running = _downloads.Find(packId)) {
    // Holds on to the download, which EndRun removes from the table while this method waits.
    const Ptr<Download> download = *running;
    if (download->IsEnding()) {  // paused or cancelled: waits for its end, then starts a new download
      co_await download->Run;
      continue;
    }
    download->Auto = false;  // from now on its failures are shown
    PlanChanged.RaiseGuarded();
    co_return co_await download->Run;
  }
  const Ptr<Download> begun = Begin(packId, place);
  // If Begin returns null there is nothing to fetch, which counts as success.
  co_return !begun || co_await begun->Run;
}

Task<ContentPackService::AutoResult> ContentPackService::DownloadAutoAsync(std::string packId) {
  const Ptr<Download> download = Begin(packId, ContentPackPlace::Auto);
  // Nothing was begun, so the result has no error and no wait.
  if (!download) co_return AutoResult();
  co_await download->Run;
  co_return AutoResult{download->Error, download->RateLimited};
}

void ContentPackService::PauseAuto() {
  for (const auto& [id, download] : _downloads) {
    if (!download->Auto || download->Paused) continue;
    // Set before the cancel, which may end the run at once: RunAsync reads it to tell a pause from
    // a cancel by the player.
    download->Paused = true;
    download->Cancel.Cancel();
  }
}

std::optional<std::string> ContentPackService::AutoPack() const {
  for (const auto& [id, download] : _downloads)
    if (download->Auto && !download->Paused) return id;
  return std::nullopt;
}

bool ContentPackService::PlayerDownloading() const {
  for (const auto& [id, download] : _downloads)
    if (!download->Auto) return true;
  return false;
}

void ContentPackService::Stop(const std::string& packId) {
  if (const auto* download = _downloads.Find(packId)) (*download)->Cancel.Cancel();
}

void ContentPackService::Cancel(std::span<const std::string> packIds, ContentPackPlace place) {
  const bool stopsAuto = std::ranges::any_of(packIds, [&](const std::string& id) {
    const auto* download = _downloads.Find(id);
    return download && (*download)->Auto;
  });
  // Raised before the downloads stop, since the end of a run raises PlanChanged, and by then the
  // background download should know of the cancel.
  if (stopsAuto) AutoIsCancelled.RaiseGuarded(place);
  for (const std::string& id : packIds) Stop(id);
}

void ContentPackService::CancelAll(ContentPackPlace place) {
  // Raised even if no automatic download is running, so that later ones are called off as well.
  AutoIsCancelled.RaiseGuarded(place);
  for (const auto& [id, download] : _downloads) download->Cancel.Cancel();
}

// One pack

Ptr<ContentPackService::Download> ContentPackService::Begin(const std::string& packId, ContentPackPlace place) {
  const auto* pack = _manifest.Find(packId);
  // A pack has at most one download at a time; callers that want to join a running one look for it
  // first.
  if (!pack || !_storage || _downloads.Has(packId)) return nullptr;
  auto missing = ContentPackPlan::Missing(pack->Files, [&](auto& name) { return _storage->SizeOf(name); });
  if (missing.empty()) {
    // The files may have come with another pack, so an old failure and the cached status no longer
    // hold.
    _failures.Remove(packId);
    _settled.Remove(packId);
    Raise(packId);
    return nullptr;
  }

  const auto download = Make<Download>();
  download->PackId = packId;
  download->Place = place;
  download->Auto = place == ContentPackPlace::Auto;
  // Linked to the service's own token, so that the download also stops when the service ends.
  download->Cancel = CancelSource::Linked(CancelToken(this));
  for (const auto& file : missing) {
    // Progress is measured from the bytes that are already there. A file of 100 bytes with a part
    // of 40 starts at 40 and adds 60 to Bytes.
    const int64_t start = std::clamp<int64_t>(_storage->PartSizeOf(file.Name), 0, file.Size);
    download->Start[file.Name] = start;
    download->Bytes += file.Size - start;
    _transfers.Note(file.Name, start);
  }
  download->Files = std::move(missing);
  // Entered before the run starts, since a run that ends at once removes its entry in EndRun.
  // Entered afterwards, it would stay and look like a running download.
  _downloads[packId] = download;
  download->Run = RunAsync(download);  // which may have ended already
  PlanChanged.RaiseGuarded();
  Raise(packId);
  return download;
}

Task<bool> ContentPackService::RunAsync(Ptr<Download> download) {
  const std::string packId = download->PackId;
  const double start = Time::Now(Clock::Real);
  // Runs on each way out, including exceptions, so that an ended download can't stay in the table.
  Finally end{[&] { EndRun(packId); }};
  _failures.Remove(packId);
  try {
    // Simulated downloads work offline, unless the simulation is set to use the network.
    const bool usesNetwork = _storage == _folder || ContentPackSimulation::Network;
    if (usesNetwork && ContentPackNetwork::Current() == ContentPackNetworkKind::None)
      throw ContentPackDownloadException(ContentPackError::NoInternet, "the device is offline");
    // Checked here as well, because automatic downloads don't pass through DownloadAsync.
    if (RawFreeBytes() - SpaceMarginBytes < download->Bytes)
      throw ContentPackDownloadException(ContentPackError::NoSpace,
                                         fmt::format("{} MB do not fit", ContentPackPlan::Megabytes(download->Bytes)));

    ContentPackAnalytics::DownloadStart(packId, download->Place, download->Bytes);
    co_await FetchFilesAsync(download);
    ContentPackAnalytics::DownloadDone(packId, download->Place, download->Bytes, Time::Now(Clock::Real) - start);
    ReportReady();
    co_return true;
  } catch (const Cancelled&) {
    // If the service itself has ended, nothing is recorded or reported any more.
    if (!Alive()) throw;
    download->Error = ContentPackError::Cancelled;
    // A pause isn't a decision of the player and isn't reported as one.
    if (!download->Paused) ContentPackAnalytics::DownloadCancel(packId, download->Place, DoneBytes(*download));
  } catch (const ContentPackDownloadException& error) {
    // For the silent download a rate limit is a reason to wait, not a failure. The wait is handed
    // to the caller of DownloadAutoAsync, and is at least RateLimitWait for code 429.
    if (error.IsRateLimited() && download->Auto) {
      download->Error = error.Error;
      download->RateLimited = ContentPackPlan::RetryDelay(0, error.ResponseCode, error.RetryAfter);
      Log::Warning("ContentPackService: {} is rate limited by the server, the silent download waits {:.0f} s: {}",
                   packId, download->RateLimited->TotalSeconds(), error.what());
    } else {
      Fail(*download, error.Error, error.what(), error.ResponseCode);
    }
  } catch (const std::filesystem::filesystem_error& error) {
    // Compares the free space with what is left to write. If 20 of 60 MB are done and 30 MB are
    // free, the remaining 40 don't fit, so the cause is taken to be a full disk.
    const bool isFull = RawFreeBytes() < download->Bytes - DoneBytes(*download);
    Fail(*download, isFull ? ContentPackError::NoSpace : ContentPackError::Interrupted, error.what(), 0);
  }
  co_return false;
}

void ContentPackService::EndRun(const std::string& packId) {
  // Also called when the service ends during a run, and then its tables and events are left alone.
  if (!Alive()) return;
  // Removed before the events, so that handlers no longer see the pack as downloading. The whole
  // cache is cleared, since other packs may have some of the same files.
  _downloads.Remove(packId);
  _settled.Clear();
  PlanChanged.RaiseGuarded();
  Raise(packId);
}

void ContentPackService::Fail(Download& download, ContentPackError error, std::string_view message,
                              int64_t responseCode) {
  const int64_t done = DoneBytes(download);
  download.Error = error;
  // A failure of the silent download isn't recorded, so GetStatus goes on to show the pack as
  // missing. If the player has joined the download meanwhile, Auto is false and the failure is
  // shown.
  if (!download.Auto)
    _failures[download.PackId] = {.PackId = download.PackId,
                                  .State = ContentPackState::Failed,
                                  .Bytes = download.Bytes,
                                  .DoneBytes = done,
                                  .Error = error,
                                  .ResponseCode = responseCode};
  ContentPackAnalytics::DownloadFail(download.PackId, download.Place, error, done, RawFreeBytes());
  Log::Warning("ContentPackService: {} failed ({}){}: {}", download.PackId, EnumName(error), LaterNote(download.Auto),
               message);
}

Task<> ContentPackService::FetchFilesAsync(Ptr<Download> download) {
  std::vector<Task<>> workers;
  // The workers take files from one shared list until it is empty. At least one is started, even
  // if the setting is 0 or negative.
  for (int i = 0; i < std::max(1, ParallelDownloads); ++i) workers.push_back(FetchNextFilesAsync(download));
  co_await WhenAll(std::move(workers));
  // Rethrown only after all workers have ended, so no file is still being fetched when the run
  // closes.
  if (download->Failure) std::rethrow_exception(download->Failure);
}

// The first failure counts: it stops the other files, which then only end as cancelled.
Task<> ContentPackService::FetchNextFilesAsync(Ptr<Download> download) {
  while (download->Next < download->Files.size() && !download->Failure) {
    // The index moves on before the wait, so that no other worker takes the same file.
    const ContentPackFile file = download->Files[download->Next++];
    try {
      co_await _transfers.FetchAsync(file, download->Auto, download->Cancel);
    } catch (...) {
      // Stored before the cancel below, which can make other workers throw. Their exceptions would
      // otherwise hide the real cause.
      if (!download->Failure) download->Failure = std::current_exception();
      download->Cancel.Cancel();
    }
  }
}

// Never negative, even if a file is downloaded again from the beginning and has fewer bytes than at the start.
int64_t ContentPackService::DoneBytes(const Download& download) const {
  int64_t done = 0;
  for (const auto& file : download.Files) {
    // Begin has stored a start for each file in Files, so the lookup finds one.
    const int64_t start = *download.Start.Find(file.Name);
    // With a start of 40 and a size of 100, 70 bytes count as 30. After a restart with only 10
    // bytes, the clamp gives 40, which counts as 0.
    done += std::clamp(_transfers.BytesOf(file.Name).value_or(start), start, file.Size) - start;
  }
  return done;
}

void ContentPackService::OnProgress() {
  // Limits the events to one round per 0.25 s. The last state isn't lost, since EndRun raises its
  // own event.
  if (Time::Now(Clock::Real) - _lastProgressEvent < ProgressEventSeconds) return;
  _lastProgressEvent = Time::Now(Clock::Real);
  for (const auto& [id, download] : _downloads) Raise(id);
}

void ContentPackService::OnFinished(const ContentPackFile& file) {
  // The file may belong to several packs, and the cached status of each is out of date now.
  for (const auto& pack : _manifest.Packs)
    if (std::ranges::find(pack.Files, file.Name, &ContentPackFile::Name) != pack.Files.end()) _settled.Remove(pack.Id);
}

// Deletion

void ContentPackService::Delete(const std::string& packId) {
  // Stopped first, so that the run doesn't go on fetching files that are deleted below.
  Stop(packId);
  const auto* pack = _manifest.Find(packId);
  if (pack && _storage) {
    for (const auto& file : pack->Files) {
      _storage->Delete(file.Name);
      _transfers.Forget(file.Name);
    }
  }
  _failures.Remove(packId);
  // Clears all packs, not only this one, since the deleted files may belong to others too.
  _settled.Clear();
  ReportReady();
  PlanChanged.RaiseGuarded();
  Raise(packId);
}

// The list of verified files may have been damaged. Files that are missing in it are checked rather than deleted.
Task<> ContentPackService::KeepUnrecorded() {
  for (const ContentPackFile& file : _manifest.AllFiles())
    if (_storage->SizeOf(file.Name) == file.Size && !_storage->VerifiedMd5(file.Name))
      co_await _storage->KeepIfSoundAsync(file);
}

void ContentPackService::DeleteUnlisted() {
  const auto names = _storage->Names();
  const auto unlisted =
      ContentPackPlan::Cleanup(_manifest, names, [&](auto& name) { return _storage->VerifiedMd5(name); });
  // The storage is given the name of the finished file even for a part, so "a.part" is deleted
  // through "a".
  for (const std::string& name : unlisted) Guarded(this, [&] { _storage->Delete(ContentPackPlan::FileOf(name)); });
}
