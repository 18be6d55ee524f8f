#include "game/save/slots/cloud/cloud_save_status.hpp"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>

namespace {
using enum CloudSaveState;

constexpr CloudSaveState WorstFirst[] = {Off,      CloudUnreadable, UpdateNeeded, NewerInCloud, Saving,
                                         Checking, NotSavedYet,     NoConnection, Saved};

struct Texts {
  CloudSaveState State;
  std::string_view Short, Description;
};
constexpr Texts AllTexts[] = {
    {Checking, "settings-cloud-checking", "settings-cloud-saved-description"},
    {Saved, "settings-cloud-saved", "settings-cloud-saved-description"},
    {Saving, "settings-cloud-saving", "settings-cloud-saved-description"},
    {NotSavedYet, "settings-cloud-not-saved-yet", "settings-cloud-not-saved-yet-description"},
    {NoConnection, "settings-cloud-no-connection", "settings-cloud-no-connection-description"},
    {NewerInCloud, "settings-cloud-restart-needed", "settings-cloud-restart-needed-description"},
    {CloudUnreadable, "settings-cloud-not-saved", "settings-cloud-unreadable-description"},
    {Off, "settings-cloud-not-saved", "settings-cloud-off-description"},
    {DriveOff, "settings-icloud-drive-off", "settings-icloud-drive-off-description"},
    {NotSignedIn, "settings-not-signed-in", "settings-cloud-signed-out-description"},
    {UpdateNeeded, "settings-cloud-update-needed", "settings-cloud-update-needed-description"},
};

const Texts& TextsOf(CloudSaveState state) {
  auto found = std::ranges::find(AllTexts, state, &Texts::State);
  if (found == std::end(AllTexts)) throw std::out_of_range(fmt::format("state: {}", int(state)));
  return *found;
}

// If the player is signed in and the drive is on, a slot's state that says otherwise is out of date.
CloudSaveState CountedState(const CloudSaveStatus& slot) {
  return slot.State == DriveOff || slot.State == NotSignedIn ? NoConnection : slot.State;
}
}  // namespace

CloudSaveStatus CloudSaveStatus::Of(bool signedIn, bool driveOff, std::span<const CloudSaveStatus> slots) {
  if (!signedIn) return {NotSignedIn};
  if (driveOff) return {DriveOff};
  auto occurs = [&](CloudSaveState state) { return std::ranges::find(slots, state, CountedState) != slots.end(); };
  auto worst = std::ranges::find_if(WorstFirst, occurs);
  if (worst == std::end(WorstFirst)) return {Checking};

  CloudSaveStatus all{*worst};
  if (all.State == Saved)
    for (auto& slot : slots)
      if (slot.SavedAt && (!all.SavedAt || slot.SavedAt < all.SavedAt)) all.SavedAt = slot.SavedAt;
  return all;
}

bool CloudSaveStatus::CanSaveNow() const {
  return State == Saved || State == NotSavedYet || State == NoConnection || State == DriveOff;
}

CloudSaveStatus CloudSaveStatus::WhenOffline() const {
  return State == Checking || State == Saved || State == Saving ? CloudSaveStatus{NoConnection} : *this;
}

std::string CloudSaveStatus::Time(DateTime savedAt, DateTime now) {
  std::string time = fmt::format("{:02}:{:02}", savedAt.Hour(), savedAt.Minute());
  if (savedAt.Date() == now.Date()) return time;
  return fmt::format("{:04}-{:02}-{:02} {}", savedAt.Year(), savedAt.Month(), savedAt.Day(), time);
}

std::string_view CloudSaveStatus::ShortKey(CloudSaveState state) { return TextsOf(state).Short; }
std::string_view CloudSaveStatus::DescriptionKey(CloudSaveState state) { return TextsOf(state).Description; }
