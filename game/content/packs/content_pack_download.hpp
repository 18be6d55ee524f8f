// The download of one pack.
#pragma once
#include "game/content/packs/content_pack_service.hpp"

struct ContentPackService::Download : Shared {
  std::string PackId;
  ContentPackPlace Place;
  std::vector<ContentPackFile> Files;  // those that were missing when the download began
  Table<std::string, int64_t> Start;   // bytes of each file that were there already
  int64_t Bytes = 0;                   // to be fetched
  CancelSource Cancel;
  Task<bool> Run;       // whether the pack is there
  bool Auto = false;    // started automatically, and the player hasn't asked for it since
  bool Paused = false;  // stopped by PauseAuto, and so not reported as a cancelled download
  ContentPackError Error = ContentPackError::None;
  std::optional<TimeSpan> RateLimited;

  size_t Next = 0;             // index of the next one of Files to fetch
  std::exception_ptr Failure;  // the first error

  bool IsEnding() const { return Paused || Cancel.Cancelled(); }
};
