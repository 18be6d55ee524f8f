/*
 * Downloads one file over HTTP into its part file, continuing after the bytes that are already
 * there. The request is polled once a frame to report progress, and its outcome then becomes
 * either a normal return or a ContentPackDownloadException. The part file survives a failure
 * unless its content can't be continued, in which case DropPart deletes it before throwing.
 */
#include "game/content/packs/files/content_pack_web_downloader.hpp"

#include "engine/core/wait.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/content/packs/content_pack_plan.hpp"
#include "game/content/packs/files/content_pack_device.hpp"
#include "game/services/facade.hpp"

namespace {
int64_t LengthOfPart(const std::filesystem::path& part) {
  std::error_code isMissing;
  const auto length = std::filesystem::file_size(part, isMissing);
  return isMissing ? 0 : int64_t(length);
}

// Deletes the part file, so that the next try starts from the beginning, and throws.
[[noreturn]] void DropPart(const std::filesystem::path& part, ContentPackError error, const std::string& why) {
  Files::Remove(part);
  throw ContentPackDownloadException(error, why);
}
}  // namespace

// Only the missing rest has to fit: with 60 of 100 bytes in the part file, 30 free bytes are too
// few and 40 are enough.
bool ContentPackWebDownloader::OutOfSpace(const std::filesystem::path& partPath, int64_t size) {
  return ContentPackDiskSpace::FreeBytes(partPath.parent_path()) < size - LengthOfPart(partPath);
}

Task<> ContentPackWebDownloader::DownloadAsync(std::string url, std::filesystem::path partPath, int64_t size,
                                               Progress progress, CancelToken token) {
  int64_t offset = LengthOfPart(partPath);
  // A part file this long leaves nothing to ask for, yet it was never committed, so the download
  // starts over.
  if (offset >= size) {
    Files::Remove(partPath);
    offset = 0;
  }
  const auto call = Facade::Host->Http.Start(
      {.Url = url, .ToFile = partPath, .Resume = true, .MaxBody = size_t(size - offset), .SilenceLimit = StallSeconds});
  for (int64_t received = 0; !call->IsDone(); co_await Wait::NextFrame(token)) {
    if (call->ReceivedBytes() == received) continue;
    received = call->ReceivedBytes();
    progress(offset + received);
  }

  const HttpOutcome outcome = co_await call->Done();
  if (outcome == HttpOutcome::Success) {
    // The loop ends without reporting bytes that came after its last look, so the final count is
    // passed on here.
    progress(offset + call->ReceivedBytes());
    co_return;
  }
  constexpr int NoSuchRange = 416;  // the server's file isn't longer than what has come already
  // The part file stays, so the next try continues where the data stopped.
  if (call->Fault() == HttpFault::Silence)
    throw ContentPackDownloadException(ContentPackError::Interrupted,
                                       fmt::format("{}: no data for {} s", url, StallSeconds));
  // The server can't continue this part file. If it were kept, the next try would ask for the same
  // range again.
  if (offset > 0 && (call->Fault() == HttpFault::WrongPart || call->Status() == NoSuchRange))
    DropPart(partPath, ContentPackError::Interrupted,
             fmt::format("{}: the server answered {} to a range request", url, call->Status()));
  if (call->Fault() == HttpFault::TooLong)
    DropPart(partPath, ContentPackError::Corrupted, fmt::format("{}: longer than {} bytes", url, size));

  // The space is checked after the failure, so bytes that arrived during this call no longer count
  // as missing.
  const auto error = ContentPackPlan::Classify(outcome, call->Status(), call->ErrorText(), call->ReceivedBytes(),
                                               OutOfSpace(partPath, size));
  throw ContentPackDownloadException(error, fmt::format("{}: {} ({})", url, call->ErrorText(), call->Status()),
                                     call->Status(),
                                     ContentPackPlan::RetryAfter(call->Header("Retry-After"), DateTime::UtcNow()));
}
