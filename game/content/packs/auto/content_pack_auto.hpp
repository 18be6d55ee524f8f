// The rules of the automatic download in the background, as pure functions.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "game/content/packs/content_pack_manifest.hpp"

// What the menu shows about the download.
enum class ContentPackNotice : uint8_t { Hidden, Downloading, Waiting, NoSpace, Done };

namespace ContentPackAuto {
inline constexpr std::string_view NoWifiReason = "no_wifi", MeteredReason = "metered", NoSpaceReason = "no_space",
                                  RateLimitedReason = "rate_limited";

struct Situation {
  size_t PackCount = 0;
  int64_t MissingBytes = 0;
  std::optional<bool> Cancelled;  // by the player; nullopt if there is no Storage to record it
  ContentPackNetworkKind Network = ContentPackNetworkKind::None;
  int64_t FreeBytes = 0;
  bool PlayerDownloading = false;
  bool ConnectionFailed = false;  // at the last try, and the next one isn't due yet
};
ContentPackAutoState Decide(const Situation& now);  // whether to download now, or why not

bool HasRoom(int64_t missingBytes, int64_t freeBytes);
int64_t SpaceToFree(int64_t missingBytes, int64_t freeBytes);
ContentPackNotice NoticeOf(ContentPackAutoState state, bool anyDownloading, bool showDone);
std::string_view ReasonOf(ContentPackAutoState state);  // for analytics; empty if none is sent

// Returns the ids of all packs: first those in `first`, then those of the world, then those of the dungeons.
std::vector<std::string> Order(std::span<const ContentPackManifestEntry> packs, std::span<const std::string> first);
std::optional<std::string> NextPack(std::span<const std::string> ordered,
                                    FunctionRef<ContentPackStatus(const std::string& id)> status);
}  // namespace ContentPackAuto
