// One pack on its way to the device.
#pragma once
#include "game/content/packs/content_pack_service.hpp"

struct ContentPackService::Download : Shared {
  std::string PackId;
  ContentPackPlace Place;
  std::vector<ContentPackFile> Files;  // what was missing when it began
  Table<std::string, int64_t> Start;   // how much of each was there already
  int64_t Bytes = 0;                   // to be fetched
  CancelSource Cancel;
  Task<bool> Run;       // whether the pack is there
  bool Auto = false;    // nobody has asked for it
  bool Paused = false;  // to make way for another, which isn't the player's cancel
  ContentPackError Error = ContentPackError::None;
  std::optional<TimeSpan> RateLimited;

  // Files
  size_t Next = 0;
  std::exception_ptr Failure;  // the first

  bool IsEnding() const { return Paused || Cancel.Cancelled(); }
};
