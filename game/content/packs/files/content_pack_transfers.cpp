/*
 * Downloads files into part files, commits them, and lets callers that need the same file share
 * one transfer. FetchAsync starts a transfer or joins the one in _files; DownloadFileAsync repeats
 * failed tries after a delay, and TryAsync makes a single try. The byte counts are updated before
 * the events are raised, so handlers read the new number from BytesOf. Use must come before the
 * first FetchAsync, which needs the storage and the downloader.
 */
#include "game/content/packs/files/content_pack_transfers.hpp"

#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "game/content/packs/content_pack_plan.hpp"

void ContentPackTransfers::Use(IContentPackStorage& storage, IContentPackDownloader& downloader,
                               const ContentPackManifest& manifest) {
  _storage = &storage;
  _downloader = &downloader;
  _platform = manifest.Platform;
  _serverFolder = manifest.ServerFolder;
  // Running transfers are only forgotten here, so a later fetch of the same name starts a new one.
  _files.Clear();
  _fileBytes.Clear();
}

std::optional<int64_t> ContentPackTransfers::BytesOf(std::string_view name) const {
  const int64_t* bytes = _fileBytes.Find(name);
  return bytes ? std::optional(*bytes) : std::nullopt;
}

void ContentPackTransfers::Note(const std::string& name, int64_t bytes) {
  if (!_files.Has(name)) _fileBytes[name] = bytes;
}

// The pack that started a transfer may cancel it while another pack still needs the file. Then the other pack starts it
// again.
Task<> ContentPackTransfers::FetchAsync(ContentPackFile file, bool isAuto, CancelToken token) {
  for (bool isOwn = false; !isOwn && !token.Cancelled();) {
    isOwn = !_files.Has(file.Name);
    if (isOwn) {
      const Task<> begun = DownloadFileAsync(file, isAuto, token);
      _files[file.Name] = begun;
    }
    const Task<> transfer = _files[file.Name];
    // Runs at the end of each round, even after an exception. The entry must stay while the
    // transfer is running, as when only a joined caller gave up, or if another caller has already
    // put a new transfer in its place.
    Finally forget{[&] {
      const Task<>* current = _files.Find(file.Name);
      if (current && *current == transfer && transfer.Done()) _files.Remove(file.Name);
    }};
    if (!isOwn) co_await Wait::Until(token, [&] { return transfer.Done(); });
    // On false, a joined caller goes round again, while the caller that started the transfer
    // leaves the loop and throws Cancelled.
    if (co_await transfer.Quiet()) co_return;
  }
  throw Cancelled();
}

Task<> ContentPackTransfers::DownloadFileAsync(ContentPackFile file, bool isAuto, CancelToken token) {
  const std::string url = ContentPackServer::FileUrl(_platform, _serverFolder, file.Name);
  // Copied before the first wait, so that every try uses the same storage even if Use is called in
  // between.
  const auto storage = _storage;
  const auto downloader = _downloader;
  constexpr int MostRetries = int(ContentPackPlan::RetryDelays.size());
  for (int attempt = 0;; ++attempt) {
    // Declared out here because C++ allows no co_await in a catch block, so the wait has to follow
    // it.
    TimeSpan delay;
    try {
      co_await TryAsync(file, url, storage, downloader, token);
      _fileBytes[file.Name] = file.Size;
      Finished.RaiseGuarded(file);
      co_return;
    } catch (const ContentPackDownloadException& error) {
      const bool isLeftToCaller = isAuto && error.IsRateLimited();
      // Attempts count from 0: with two delays, attempts 0 and 1 can be repeated, and a failure of
      // attempt 2 is thrown.
      if (isLeftToCaller || attempt == MostRetries || !ContentPackPlan::ShouldRetry(error.Error, error.ResponseCode))
        throw;
      delay = ContentPackPlan::RetryDelay(attempt, error.ResponseCode, error.RetryAfter);
      Log::Warning("ContentPackService: {}, retry {} of {} in {:.0f} s", error.what(), attempt + 1, MostRetries,
                   delay.TotalSeconds());
    }
    co_await Wait::Seconds(delay.TotalSeconds(), token, Clock::Real);
  }
}

// Nothing cancels the check of a downloaded file. If the download was cancelled meanwhile, a failed check counts as
// cancelled.
Task<> ContentPackTransfers::TryAsync(ContentPackFile file, std::string url, Ref<IContentPackStorage> storage,
                                      Ref<IContentPackDownloader> downloader, CancelToken token) {
  const IContentPackDownloader::Progress onProgress{this, [this, name = file.Name](int64_t bytes) {
                                                      _fileBytes[name] = bytes;
                                                      Progressed.RaiseGuarded();
                                                    }};
  co_await downloader->DownloadAsync(url, storage->PartPath(file.Name), file.Size, onProgress, token);
  bool isSound = false;
  try {
    isSound = co_await storage->CommitAsync(file);
  } catch (const std::exception&) {
    if (token.Cancelled()) throw Cancelled();
    throw;
  }
  // A sound file is a success even if the token was cancelled during the check.
  if (isSound) co_return;
  if (token.Cancelled()) throw Cancelled();
  throw ContentPackDownloadException(ContentPackError::Corrupted,
                                     fmt::format("{} does not match the manifest", file.Name));
}
