// How much of the downloadable content is on the device, for windows and notices.
#pragma once
#include <algorithm>

#include "engine/localisation/loc_string.hpp"
#include "game/content/content_packs.hpp"

struct ContentPackTotals {
  int64_t Bytes = 0, MissingBytes = 0;
  bool IsAllReady = true, IsAnyDownloading = false, HasAnyFailed = false;

  explicit ContentPackTotals(const IContentPacks& packs) {
    for (const std::string& id : packs.PackIds()) {
      const ContentPackStatus status = packs.GetStatus(id);
      Bytes += packs.PackBytes(id);
      MissingBytes += status.Remaining();
      IsAllReady &= status.IsReady();
      IsAnyDownloading |= status.State == ContentPackState::Downloading;
      HasAnyFailed |= status.State == ContentPackState::Failed;
    }
    MissingBytes = std::min(MissingBytes, Bytes);
  }
  int64_t DoneBytes() const { return Bytes - MissingBytes; }
};

// An amount as a text like "98 of 245 MB", and as a share for a progress bar.
class ContentPackAmount {
 public:
  LocString Text(Name entry = "ContentPack Progress") const { return LocString("Master", entry, _done, _total); }
  void Show(int64_t doneBytes, int64_t bytes) {
    _total = RoundMegabytes(bytes);
    _done = doneBytes >= bytes ? RoundMegabytes(bytes) : std::max<int64_t>(0, doneBytes) / Megabyte;
    Share = bytes < 1 ? 0 : float(std::clamp(double(doneBytes) / double(bytes), 0., 1.));
  }
  float Share = 0;

 private:
  LocInt _done, _total;
};
