// How slots stand with the cloud, as the player is told.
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
  NotSavedYet,  // the cloud says that it is empty, which isn't believed yet
  NoConnection,
  NewerInCloud,  // the next launch takes it
  CloudUnreadable,
  Off,
  DriveOff,
  NotSignedIn,
  UpdateNeeded,
};

struct CloudSaveStatus {
  CloudSaveState State = CloudSaveState::Checking;
  std::optional<DateTime> SavedAt = {};

  // The worst state of the slots; if all are saved, with the earliest of their times.
  static CloudSaveStatus Of(bool signedIn, bool driveOff, std::span<const CloudSaveStatus> slots);
  bool CanSaveNow() const;
  CloudSaveStatus WhenOffline() const;

  static std::string Time(DateTime savedAt, DateTime now);  // both local; the date only if it isn't today's

  // Names of texts. They throw std::out_of_range for what is no state.
  static std::string_view ShortKey(CloudSaveState state);
  static std::string_view DescriptionKey(CloudSaveState state);

  friend bool operator==(const CloudSaveStatus&, const CloudSaveStatus&) = default;
};
