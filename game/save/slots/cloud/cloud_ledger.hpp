// Small files beside a save. They record, for the next launch, what the game saw in the cloud and uploaded.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/save/slots/save_device.hpp"

// The MD5 of a save text, by which copies are told apart; empty for an empty text.
using SaveFingerprint = std::string;
SaveFingerprint Fingerprint(std::string_view text);

// No function here throws. If a file can't be written, the change is lost.
class CloudLedger {
 public:
  static constexpr size_t KeptRecoverySnapshots = 5;

  class Marker {
   public:
    explicit Marker(std::filesystem::path file) : _file(std::move(file)) {}
    bool Exists() const;
    std::optional<std::vector<std::string>> TryLines() const;  // nullopt only if reading failed
    std::vector<std::string> Lines() const { return TryLines().value_or(std::vector<std::string>()); }
    void Write(std::string_view content = {}) const;
    void WriteLines(const std::vector<std::string>& lines) const;  // deletes the file if `lines` is empty
    void AddLine(const std::string& line) const;                   // unless the line is empty or already in the file
    void Delete() const;

   private:
    std::filesystem::path _file;
  };
  struct EmptyAnswers {
    DateTime First;
    int Count;
  };

  CloudLedger(std::string saveName, SaveDevice device);

  const Marker Checked;         // the local and the cloud copy were compared once on this device
  const Marker FirstWaitSpent;  // the long wait for the cloud's first answer was in vain once
  const Marker Sent;            // uploads that weren't confirmed
  const Marker DeletePending;   // copies that the player has deleted

  std::optional<EmptyAnswers> ReadEmptyCloudAnswers() const;
  void WriteEmptyCloudAnswers(std::optional<EmptyAnswers> run) const;

  void RememberCloudFingerprint(const SaveFingerprint& fingerprint, std::string_view savedBy) const;
  SaveFingerprint LastCloudFingerprintThisGameMayDelete() const;  // empty if a newer game version saved that copy
  void RememberCloudVersionSeen(std::string_view version) const { _versionSeen.Write(version); }
  std::optional<std::string> NewerCloudVersionSeen() const;

  // Keeps a copy of a save that is being overwritten, so that support can restore it. The game never reads such a copy.
  // Copies with play that is in no other copy are counted separately, so that ordinary ones don't displace them.
  // Returns false if the file can't be written.
  bool WriteRecoverySnapshot(std::string_view kind, std::string_view content, bool isPlayLost) const;

 private:
  const Marker _emptySeen, _fingerprint, _versionSeen;
  const std::string _saveName;
  const SaveDevice _device;
};
