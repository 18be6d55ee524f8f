// The state of packs, which are parts of the game that can be downloaded later, and of their downloads.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>

inline constexpr int64_t Megabyte = 1 << 20;
inline int64_t RoundMegabytes(int64_t bytes) {  // for players: every size above 0 is at least 1
  return bytes < 1 ? 0 : std::max<int64_t>(1, std::llrint(double(bytes) / Megabyte));
}

enum class ContentPackKind : uint8_t { World, Dungeon };
enum class ContentPackState : uint8_t { Ready, Missing, Downloading, Failed };
enum class ContentPackError : uint8_t { None, NoInternet, NoSpace, Interrupted, Server, Corrupted, Cancelled };

// Where a request comes from, for prompts and analytics.
enum class ContentPackPlace : uint8_t {
  Door,
  SafetyNet,
  Barrier,
  Teleport,
  Start,
  StartWait,
  Settings,
  Downloads,
  MenuPanel,
  Auto,
  Debug
};

struct ContentPackStatus {
  std::string PackId;
  ContentPackState State = ContentPackState::Ready;
  // Ready: the size of the pack. Missing: the bytes that must still be downloaded. Downloading and Failed: the bytes
  // that this download has to fetch, and how many of them are done.
  int64_t Bytes = 0, DoneBytes = 0;
  ContentPackError Error = ContentPackError::None;
  int64_t ResponseCode = 0;  // the HTTP status of a failed download, or 0 if none was noted

  bool IsReady() const { return State == ContentPackState::Ready; }
  float Progress() const { return Bytes < 1 ? 1 : float(double(DoneBytes) / double(Bytes)); }
  int64_t Remaining() const {
    if (IsReady()) return 0;
    return State == ContentPackState::Missing ? Bytes : std::max<int64_t>(0, Bytes - DoneBytes);
  }
};

// The state of the automatic download in the background.
enum class ContentPackAutoState : uint8_t {
  Off,
  Done,
  Cancelled,
  NoSpace,
  NoWifi,
  Metered,
  NoConnection,
  Yielding,  // to a download that the player has started
  Downloading
};
enum class ContentPackNetworkKind : uint8_t { None, Cellular, Metered, Wifi };

struct ContentPackAutoStatus {
  static constexpr int64_t HeadroomBytes = 1ll << 30;  // stays free on the device

  ContentPackAutoState State = ContentPackAutoState::Off;
  int64_t MissingBytes = 0, FreeBytes = 0;
  ContentPackNetworkKind Network = ContentPackNetworkKind::None;
  bool FinishedThisLaunch = false;

  bool operator==(const ContentPackAutoStatus&) const = default;
};
