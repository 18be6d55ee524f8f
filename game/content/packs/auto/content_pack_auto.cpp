/*
 * Decides from a snapshot whether the background download may run, what the menu shows about it
 * and which pack comes next. Decide yields the state that NoticeOf and ReasonOf translate for the
 * menu and for analytics. Order ranks the packs once, and NextPack walks that ranking with current
 * statuses. Nothing is stored between calls.
 */
#include "game/content/packs/auto/content_pack_auto.hpp"

#include <algorithm>
#include <tuple>

using State = ContentPackAutoState;
using NetworkKind = ContentPackNetworkKind;

// The order of the tests is the priority of the reasons. With both too little space and no Wi-Fi,
// the result is NoSpace. Cancelled is tested for a value first, because it is read further down.
State ContentPackAuto::Decide(const Situation& now) {
  if (now.PackCount == 0 || !now.Cancelled) return State::Off;
  // Comes before the cancellation, so a player who cancelled but has everything sees Done.
  if (now.MissingBytes < 1) return State::Done;
  if (*now.Cancelled) return State::Cancelled;
  if (!HasRoom(now.MissingBytes, now.FreeBytes)) return State::NoSpace;
  if (now.Network == NetworkKind::None || now.Network == NetworkKind::Cellular) return State::NoWifi;
  if (now.Network == NetworkKind::Metered) return State::Metered;
  if (now.PlayerDownloading) return State::Yielding;
  return now.ConnectionFailed ? State::NoConnection : State::Downloading;
}

// `freeBytes` may be the largest possible number, so nothing is added to it.
bool ContentPackAuto::HasRoom(int64_t missingBytes, int64_t freeBytes) {
  return freeBytes >= missingBytes + ContentPackAutoStatus::HeadroomBytes;
}

int64_t ContentPackAuto::SpaceToFree(int64_t missingBytes, int64_t freeBytes) {
  if (HasRoom(missingBytes, freeBytes)) return 0;
  // With 100 MB missing and 600 MB free, 100 + 1024 - 600 = 524 MB must be freed. A negative free
  // size counts as 0.
  return missingBytes + ContentPackAutoStatus::HeadroomBytes - std::max<int64_t>(0, freeBytes);
}

ContentPackNotice ContentPackAuto::NoticeOf(State state, bool anyDownloading, bool showDone) {
  switch (state) {
    case State::Off:
    case State::Cancelled: return ContentPackNotice::Hidden;
    case State::Done: return showDone ? ContentPackNotice::Done : ContentPackNotice::Hidden;
    default: break;
  }
  // A running download hides obstacles such as missing space, but not the Off, Cancelled and Done
  // states handled above.
  if (anyDownloading) return ContentPackNotice::Downloading;
  switch (state) {
    case State::NoSpace: return ContentPackNotice::NoSpace;
    case State::NoWifi:
    case State::Metered:
    case State::NoConnection: return ContentPackNotice::Waiting;
    // Yielding ends up here too, as the player's own download is then in progress.
    default: return ContentPackNotice::Downloading;
  }
}

std::string_view ContentPackAuto::ReasonOf(State state) {
  switch (state) {
    case State::NoSpace: return NoSpaceReason;
    case State::NoWifi: return NoWifiReason;
    case State::Metered: return MeteredReason;
    default: return "";
  }
}

std::vector<std::string> ContentPackAuto::Order(std::span<const ContentPackManifestEntry> packs,
                                                std::span<const std::string> first) {
  std::vector<std::tuple<int, int, std::string>> keyed;
  for (const auto& pack : packs) {
    // Being in the list only moves a pack to the front group. The sequence within the list has no
    // effect, and ids that no pack has are ignored.
    const bool isFirst = std::ranges::find(first, pack.Id) != first.end();
    const int group = isFirst ? 0 : pack.Kind() == ContentPackKind::World ? 1 : 2;
    keyed.emplace_back(group, pack.Order, pack.Id);
  }
  // Tuples compare by group, then by Order, then by id, so packs with equal numbers still come out
  // in a fixed sequence.
  std::ranges::sort(keyed);
  std::vector<std::string> ids;
  for (auto& [group, order, id] : keyed) ids.push_back(std::move(id));
  return ids;
}

std::optional<std::string> ContentPackAuto::NextPack(std::span<const std::string> ordered,
                                                     FunctionRef<ContentPackStatus(const std::string& id)> status) {
  for (const std::string& id : ordered) {
    const ContentPackState state = status(id).State;
    // Failed packs are offered again, and at their old place, so one that keeps failing stays
    // ahead of the later ones. Packs that are ready or already downloading are passed over.
    if (state == ContentPackState::Missing || state == ContentPackState::Failed) return id;
  }
  return std::nullopt;
}
