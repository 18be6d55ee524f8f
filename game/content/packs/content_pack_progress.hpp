// The combined progress of several packs. It doesn't fall back when a download is interrupted and starts again.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/table.hpp"
#include "game/content/content_pack_status.hpp"

class ContentPackProgress {
 public:
  struct Pack {
    ContentPackStatus Status;
    int64_t Base = 0;                   // done by earlier runs
    int64_t RunBytes = 0, RunDone = 0;  // of the last run
  };

  void Track(const ContentPackStatus& status);
  bool Update(const ContentPackStatus& status);  // false if the pack isn't tracked
  void Clear() { _packs.Clear(); }

  std::vector<std::string> PackIds() const;
  int64_t Bytes() const;
  int64_t DoneBytes() const;
  float Fraction() const;
  bool IsRunning() const;
  bool IsReady() const;  // whether all packs are ready; false without packs
  std::optional<ContentPackStatus> Failure() const;

 private:
  Table<std::string, Pack> _packs;
};
