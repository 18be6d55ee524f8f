/*
 * Turns enumerators, byte counts and durations into short texts and numbers and sends them to
 * Firebase as events or user properties. The name functions use the enumerator's value as an
 * index, so each array must keep the order of its enum. Values that are unknown or don't apply are
 * left out or replaced by a marker, so that they can't pass for measurements.
 */
#include "game/content/packs/content_pack_analytics.hpp"

#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/content/packs/content_pack_manifest.hpp"
#include "game/content/packs/files/content_pack_device.hpp"

namespace {
using Analytics = FirebaseAnalyticsProvider;

// Returns the name at the enumerator's value, or `otherwise` if there are fewer names.
template <size_t N, class E>
std::string_view NameIn(const std::string_view (&names)[N], E value, std::string_view otherwise) {
  // The cast turns a negative value into a huge one, so this one comparison guards both ends of
  // the array.
  return size_t(value) < N ? names[size_t(value)] : otherwise;
}

// For example, 12.34 becomes 123.4, then 123, then 12.3.
double ToTenths(double seconds) { return std::nearbyint(seconds * 10) / 10; }
}  // namespace

// The position in the list is the value of the place. A place added to the enum needs its name at
// the same position, or later places are reported under a wrong name; one beyond the list reads
// "safety_net".
std::string_view ContentPackAnalytics::PlaceName(ContentPackPlace place) {
  constexpr std::string_view Names[] = {"door",     "safety_net", "barrier",    "teleport", "start", "start_wait",
                                        "settings", "downloads",  "menu_panel", "auto",     "debug"};
  return NameIn(Names, place, "safety_net");
}

// Follows the order of ContentPackChoice: Retry has the value 9 and finds "retry" at index 9.
std::string_view ContentPackAnalytics::ChoiceName(ContentPackChoice choice) {
  constexpr std::string_view Names[] = {"not_now",        "this_only", "everything",   "now",    "download",
                                        "first_fountain", "exit",      "keep_playing", "cancel", "retry",
                                        "close",          "ok",        "enter",        "back"};
  return NameIn(Names, choice, "unknown");
}

std::string_view ContentPackAnalytics::ReasonName(ContentPackError reason) {
  constexpr std::string_view Names[] = {"none",   "no_internet", "no_space", "interrupted",
                                        "server", "corrupted",   "cancelled"};
  return NameIn(Names, reason, "none");
}

std::string_view ContentPackAnalytics::NetworkName(ContentPackNetworkKind network) {
  constexpr std::string_view Names[] = {"none", "cellular", "wifi_metered", "wifi"};
  return NameIn(Names, network, "none");
}

// Follows the order of AutoStep: Pause is 2 and gives "pause".
std::string_view ContentPackAnalytics::StepName(AutoStep step) {
  constexpr std::string_view Names[] = {"start", "wait", "pause", "resume", "cancel", "done"};
  return NameIn(Names, step, "done");
}

std::string_view ContentPackAnalytics::ResultName(WaitResult result) {
  constexpr std::string_view Names[] = {"ready", "first_fountain", "back"};
  return NameIn(Names, result, "back");
}

// Asks the device at the time of the call, so an event carries the network at sending, not the one
// at the start of a download.
std::string_view ContentPackAnalytics::Network() { return NetworkName(ContentPackNetwork::Current()); }

int64_t ContentPackAnalytics::FreeMegabytes(int64_t freeBytes) {
  // Both cases mean that there is no figure. Converted like the rest, they would look like a real
  // amount of free space.
  if (freeBytes < 0 || freeBytes == ContentPackDiskSpace::Unknown) return UnknownMegabytes;
  return std::llrint(double(freeBytes) / Megabyte);
}

std::string ContentPackAnalytics::PackName(std::span<const std::string> packIds) {
  // Only a list of exactly one id gives that id; an empty list also reads "several".
  return packIds.size() == 1 ? packIds.front() : std::string(SeveralPacks);
}

std::string_view ContentPackAnalytics::BuildName(const ContentPackManifest& manifest) {
  // One pack with one file is enough for "packs". A manifest without packs, or whose packs are all
  // empty, gives "full".
  return std::ranges::any_of(manifest.Packs, [](const auto& pack) { return !pack.Files.empty(); }) ? "packs" : "full";
}

std::string_view ContentPackAnalytics::ReadyName(std::span<const PackReadiness> packs) {
  // Packs of another kind are passed over, so a kind that has no packs counts as ready and an
  // empty list gives "all". With the world packs ready and one dungeon missing, the result is
  // "world".
  const auto allOf = [&](ContentPackKind kind) {
    return std::ranges::all_of(packs, [&](const PackReadiness& pack) { return pack.Kind != kind || pack.IsReady; });
  };
  const bool world = allOf(ContentPackKind::World), dungeons = allOf(ContentPackKind::Dungeon);
  if (world) return dungeons ? "all" : "world";
  return dungeons ? "dungeons" : "none";
}

void ContentPackAnalytics::Prompt(std::string_view pack, ContentPackPlace place, int64_t freeBytes) {
  Analytics::Send("content_pack_prompt",
                  {{"pack", pack}, {"place", PlaceName(place)}, {"free_mb", FreeMegabytes(freeBytes)}});
}

void ContentPackAnalytics::Choice(std::string_view pack, ContentPackPlace place, ContentPackChoice choice) {
  Analytics::Send("content_pack_choice", {{"pack", pack}, {"place", PlaceName(place)}, {"choice", ChoiceName(choice)}});
}

void ContentPackAnalytics::DownloadStart(std::string_view pack, ContentPackPlace place, int64_t bytes) {
  Analytics::Send("content_pack_download_start",
                  {{"pack", pack}, {"place", PlaceName(place)}, {"bytes", bytes}, {"network", Network()}});
}

void ContentPackAnalytics::DownloadDone(std::string_view pack, ContentPackPlace place, int64_t bytes, double seconds) {
  Analytics::Send(
      "content_pack_download_done",
      {{"pack", pack}, {"place", PlaceName(place)}, {"bytes", bytes}, {"seconds", seconds}, {"network", Network()}});
}

void ContentPackAnalytics::DownloadFail(std::string_view pack, ContentPackPlace place, ContentPackError reason,
                                        int64_t bytesDone, int64_t freeBytes) {
  Analytics::Parameters parameters{{"pack", pack},
                                   {"place", PlaceName(place)},
                                   {"reason", ReasonName(reason)},
                                   {"bytes_done", bytesDone},
                                   {"network", Network()}};
  // Free space is added only where it explains the failure; for other reasons the argument is
  // ignored.
  if (reason == ContentPackError::NoSpace) parameters.emplace_back("free_mb", FreeMegabytes(freeBytes));
  Analytics::Send("content_pack_download_fail", std::move(parameters));
}

void ContentPackAnalytics::DownloadCancel(std::string_view pack, ContentPackPlace place, int64_t bytesDone) {
  Analytics::Send("content_pack_download_cancel",
                  {{"pack", pack}, {"place", PlaceName(place)}, {"bytes_done", bytesDone}});
}

// Sends just the fields that were filled in, so one event serves all steps and its parameters
// differ from step to step.
void ContentPackAnalytics::Auto(const AutoReport& report) {
  Analytics::Parameters parameters{{"step", StepName(report.Step)}};
  if (!report.Reason.empty()) parameters.emplace_back("reason", report.Reason);
  // Zero is a real value and is sent; the default of -1 is what leaves the parameter out. The same
  // test lets through the 0 seconds of a Done without a start.
  if (report.MissingBytes >= 0) parameters.emplace_back("missing_mb", RoundMegabytes(report.MissingBytes));
  if (report.Network) parameters.emplace_back("network", NetworkName(*report.Network));
  if (report.Place) parameters.emplace_back("place", PlaceName(*report.Place));
  if (report.Seconds >= 0) parameters.emplace_back("seconds", ToTenths(report.Seconds));
  Analytics::Send("content_pack_auto", std::move(parameters));
}

// Rounds the seconds to tenths, whereas DownloadDone sends them as they were given.
void ContentPackAnalytics::Wait(std::string_view pack, ContentPackPlace place, WaitResult result, double seconds) {
  Analytics::Send(
      "content_pack_wait",
      {{"pack", pack}, {"place", PlaceName(place)}, {"result", ResultName(result)}, {"seconds", ToTenths(seconds)}});
}

void ContentPackAnalytics::Missing(std::string_view pack, std::string_view bundle) {
  Analytics::Send("content_pack_missing", {{"pack", pack}, {"bundle", Analytics::Clip(bundle)}});
}

void ContentPackAnalytics::Build(const ContentPackManifest& manifest) {
  // A user property stays with the user and goes along with later events, so this describes the
  // installation rather than one moment.
  Analytics::SetUserProperty("cp_build", std::string(BuildName(manifest)));
}

void ContentPackAnalytics::Ready(std::span<const PackReadiness> packs) {
  // Each call replaces the previous value, so it has to be made again when the readiness of a pack
  // changes.
  Analytics::SetUserProperty("cp_ready", std::string(ReadyName(packs)));
}
