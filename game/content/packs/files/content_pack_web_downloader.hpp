// Fetches the files of packs from the content server. What has arrived is kept, and the next call continues after it.
#pragma once
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackWebDownloader : public IContentPackDownloader {
 public:
  static constexpr float StallSeconds = 30;

  Task<> DownloadAsync(std::string url, std::filesystem::path partPath, int64_t size, Progress progress,
                       CancelToken token) override;
  static bool OutOfSpace(const std::filesystem::path& partPath, int64_t size);  // the rest of the file doesn't fit
};
