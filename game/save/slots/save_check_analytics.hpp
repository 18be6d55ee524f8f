// Short analytics reports of what a saver has found, and the constants that they are made of.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/event.hpp"

struct SaveCheckReport {
  std::string Slot, Result, Phase, Detail;
  friend bool operator==(const SaveCheckReport&, const SaveCheckReport&) = default;
};

namespace SaveCheckAnalytics {
inline constexpr char CloudTaken[] = "cloud_taken", Uploaded[] = "uploaded", UploadFailed[] = "upload_failed",
                      EmptyNotTrusted[] = "empty_not_trusted", CloudUnreadable[] = "cloud_unreadable",
                      Deferred[] = "deferred", UploadsStopped[] = "uploads_stopped", Error[] = "error",
                      NoAnswer[] = "no_answer", NotSignedIn[] = "not_signed_in", DriveOff[] = "drive_off",
                      NewerVersion[] = "newer_version";
inline constexpr char LocalUnreadable[] = "local_unreadable", LocalBackupUsed[] = "local_backup_used",
                      LocalCorrupt[] = "local_corrupt";
inline constexpr char PhaseBoot[] = "boot", PhaseLater[] = "later";
inline constexpr char DetailRicher[] = "richer", DetailUnreadable[] = "unreadable",
                      DetailUncomparable[] = "uncomparable", DetailNoData[] = "no_data", DetailParse[] = "parse";

void Report(const SaveCheckReport& report);  // never throws

inline Callback<void(const SaveCheckReport&)> Provider;  // sends the reports; set at the start of the game
inline Event<const SaveCheckReport&> Reported;
}  // namespace SaveCheckAnalytics
