// The rules of the download in the background. They decide on what they are handed, and keep nothing.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/function_ref.hpp"
#include "game/content/packs/content_pack_manifest.hpp"

// What the menu tells of it.
enum class ContentPackNotice : uint8_t { Hidden, Downloading, Waiting, NoSpace, Done };

namespace ContentPackAuto {
inline constexpr std::string_view NoWifiReason = "no_wifi", MeteredReason = "metered", NoSpaceReason = "no_space",
                                  RateLimitedReason = "rate_limited";

struct Situation {
  size_t PackCount = 0;
  int64_t MissingBytes = 0;
  std::optional<bool> Cancelled;  // by the player; unknown until the saves are there
  ContentPackNetworkKind Network = ContentPackNetworkKind::None;
  int64_t FreeBytes = 0;
  bool PlayerDownloading = false;
  bool ConnectionFailed = false;  // a moment ago
};
ContentPackAutoState Decide(const Situation& now);  // the first reason that applies

bool HasRoom(int64_t missingBytes, int64_t freeBytes);
int64_t SpaceToFree(int64_t missingBytes, int64_t freeBytes);
ContentPackNotice NoticeOf(ContentPackAutoState state, bool anyDownloading, bool showDone);
std::string_view ReasonOf(ContentPackAutoState state);  // empty for a state that isn't a wait

// Those in `first`, then the world's, then the dungeons'.
std::vector<std::string> Order(std::span<const ContentPackManifestEntry> packs, std::span<const std::string> first);
std::optional<std::string> NextPack(std::span<const std::string> ordered,
                                    FunctionRef<ContentPackStatus(const std::string& id)> status);
}  // namespace ContentPackAuto
