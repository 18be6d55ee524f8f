// Reports to analytics what happens with packs.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "game/content/content_pack_status.hpp"

// A declaration is enough here because the functions take just references; the .cpp includes the
// full type.
struct ContentPackManifest;

// The buttons of windows and notices.
enum class ContentPackChoice : uint8_t {
  // The values index the list in ChoiceName, so a new button needs its name at the same position
  // there.
  NotNow,
  ThisOnly,
  Everything,
  Now,
  Download,
  FirstFountain,
  Exit,
  KeepPlaying,
  Cancel,
  Retry,
  Close,
  Ok,
  Enter,
  Back
};

namespace ContentPackAnalytics {
// ResultName depends on this order, and StepName on that of AutoStep.
enum class WaitResult : uint8_t { Ready, FirstFountain, Back };
enum class AutoStep : uint8_t { Start, Wait, Pause, Resume, Cancel, Done };

// These take the place of a pack id in events, so no real pack should have one of them as its id.
inline constexpr std::string_view AllPacks = "all", WorldPacks = "world", SeveralPacks = "several",
                                  UnknownPack = "unknown";  // of a file that no pack has
// Negative, so that it differs from 0, which is a full device.
inline constexpr int64_t UnknownMegabytes = -1;

void Prompt(std::string_view pack, ContentPackPlace place, int64_t freeBytes);
void Choice(std::string_view pack, ContentPackPlace place, ContentPackChoice choice);
void DownloadStart(std::string_view pack, ContentPackPlace place, int64_t bytes);
void DownloadDone(std::string_view pack, ContentPackPlace place, int64_t bytes, double seconds);
// freeBytes is reported only if the reason is NoSpace.
void DownloadFail(std::string_view pack, ContentPackPlace place, ContentPackError reason, int64_t bytesDone,
                  int64_t freeBytes);
void DownloadCancel(std::string_view pack, ContentPackPlace place, int64_t bytesDone);

// Filled with designated initializers, which C++ requires in the order of declaration, so moving a
// field breaks callers. Every default except that of Step means "not sent".
struct AutoReport {
  AutoStep Step = AutoStep::Start;
  // Not owned: the text must live until Auto returns.
  std::string_view Reason = {};
  int64_t MissingBytes = -1;  // isn't sent if it is negative; the same holds for Seconds
  std::optional<ContentPackNetworkKind> Network = {};
  std::optional<ContentPackPlace> Place = {};
  double Seconds = -1;
};
void Auto(const AutoReport& report);
void Wait(std::string_view pack, ContentPackPlace place, WaitResult result, double seconds);
void Missing(std::string_view pack, std::string_view bundle);

// ReadyName looks at the kind and the flag alone, so the caller supplies one entry for each pack
// and no ids.
struct PackReadiness {
  ContentPackKind Kind;
  bool IsReady;
};
void Build(const ContentPackManifest& manifest);
void Ready(std::span<const PackReadiness> packs);

std::string_view PlaceName(ContentPackPlace place);
std::string_view ChoiceName(ContentPackChoice choice);
std::string_view ReasonName(ContentPackError reason);
std::string_view NetworkName(ContentPackNetworkKind network);
std::string_view StepName(AutoStep step);
std::string_view ResultName(WaitResult result);
std::string_view Network();  // the current one

int64_t FreeMegabytes(int64_t freeBytes);
std::string PackName(std::span<const std::string> packIds);
std::string_view BuildName(const ContentPackManifest& manifest);
std::string_view ReadyName(std::span<const PackReadiness> packs);
}  // namespace ContentPackAnalytics
