// The state of slots in the cloud, as it is shown to the player.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/date_time.hpp"

enum class CloudSaveState {
  Checking,
  Saved,
  Saving,
  NotSavedYet,  // the cloud reports that it is empty, which isn't believed yet
  NoConnection,
  NewerInCloud,  // the newer copy is taken in the menu, or at the next launch
  CloudUnreadable,
  Off,
  DriveOff,
  NotSignedIn,
  UpdateNeeded,
};

struct CloudSaveStatus {
  CloudSaveState State = CloudSaveState::Checking;
  std::optional<DateTime> SavedAt = {};

  // Returns the state to show for all slots together. If all are saved, SavedAt is the earliest of their times.
  static CloudSaveStatus Of(bool signedIn, bool driveOff, std::span<const CloudSaveStatus> slots);
  bool CanSaveNow() const;
  CloudSaveStatus WhenOffline() const;

  static std::string Time(DateTime savedAt, DateTime now);  // both in local time; adds the date unless it is today

  // Localisation keys. They throw std::out_of_range for an invalid state.
  static std::string_view ShortKey(CloudSaveState state);
  static std::string_view DescriptionKey(CloudSaveState state);

  friend bool operator==(const CloudSaveStatus&, const CloudSaveStatus&) = default;
};
