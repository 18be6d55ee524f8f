// Interfaces for storing and downloading the files of packs.
#pragma once
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/date_time.hpp"
#include "engine/core/event.hpp"
#include "game/content/packs/content_pack_manifest.hpp"

class IContentPackStorage : public Entity {
 public:
  virtual int64_t SizeOf(const std::string& name) const = 0;  // -1 if it isn't there
  virtual std::optional<std::string> VerifiedMd5(const std::string& name) = 0;
  virtual int64_t PartSizeOf(const std::string& name) const = 0;
  virtual std::filesystem::path PartPath(const std::string& name) = 0;  // the download goes here, until CommitAsync
  virtual std::vector<std::string> Names() const = 0;                   // includes part files
  virtual Task<bool> CommitAsync(ContentPackFile file) = 0;             // false: it is damaged, or has been deleted
  virtual Task<bool> KeepIfSoundAsync(ContentPackFile file) = 0;        // false: missing, or damaged and now deleted
  virtual void Delete(const std::string& name) = 0;
  virtual int64_t FreeBytes() const = 0;
};

struct ContentPackDownloadException : std::runtime_error {
  ContentPackDownloadException(ContentPackError error, const std::string& message, int64_t responseCode = 0,
                               std::optional<TimeSpan> retryAfter = {})
      : runtime_error(message), Error(error), ResponseCode(responseCode), RetryAfter(retryAfter) {}

  const ContentPackError Error;
  const int64_t ResponseCode;  // the HTTP status, or 0 if none was noted
  const std::optional<TimeSpan> RetryAfter;
  bool IsRateLimited() const { return ResponseCode == 429; }
};

// Thrown if a file that is needed isn't on the device.
struct ContentPackMissingException : std::runtime_error {
  using runtime_error::runtime_error;
};

class IContentPackDownloader : public Entity {
 public:
  using Progress = Callback<void(int64_t bytes)>;  // bytes of the file that are on the device now

  // Continues at the end of the part file, if there is one. Fails with a ContentPackDownloadException.
  virtual Task<> DownloadAsync(std::string url, std::filesystem::path partPath, int64_t size, Progress progress,
                               CancelToken token) = 0;
};
