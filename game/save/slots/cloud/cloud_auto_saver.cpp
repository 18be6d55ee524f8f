#include "game/save/slots/cloud/cloud_auto_saver.hpp"

#include "engine/core/exception_name.hpp"
#include "engine/core/task_groups.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/platform/cloud/cloud_drive.hpp"
#include "game/save/slots/save_check_analytics.hpp"
#include "game/save/slots/save_version.hpp"
#include "game/save/slots/storage_factory.hpp"

namespace Check = SaveCheckAnalytics;

CloudAutoSaver::CloudAutoSaver(std::string saveName, CloudSlots& slots, ICloudAuth& auth, ICloudStorage& cloudStorage,
                               ObservableTreeSerializer& serializer, Ptr<PropertiesContainer> tree,
                               IStorageFactory& storageFactory, SaveDevice device)
    : _saveName(std::move(saveName)),
      _slots(slots),
      _auth(&auth),
      _cloudStorage(&cloudStorage),
      _isServerless(As<ICloudStorageWithoutServer>(&cloudStorage)),
      _serializer(serializer),
      _tree(std::move(tree)),
      _storageFactory(&storageFactory),
      _device(std::move(device)),
      _ledger(_saveName, _device),
      _checkPhase(Check::PhaseBoot) {
  slots.All.push_back(this);
  _tree->Changed.Add(this, [this] { _storageHasChanges = true; });
  if (auto* watchful = As<ICloudStorageSeeingOtherDevices>(&cloudStorage))
    watchful->SavedElsewhere.Add(this, &CloudAutoSaver::OnSavedElsewhere);
}

void CloudAutoSaver::SetEnabled(bool enabled) {
  if (std::exchange(_isEnabled, enabled) != enabled) StateChanged.RaiseLogged(*this);
}

Task<bool> CloudAutoSaver::IsAnsweredWithin(Task<> call, double seconds) {
  return WhileAlive(AnsweredWithin(call, seconds, Clock::Unscaled));
}

auto CloudAutoSaver::Read(std::string text) const -> CloudCopy {
  Ptr<PropertiesContainer> tree = _storageFactory->CreateStorage();
  const bool isRead = _serializer.FromJsonOverride(text, *tree, SkipStorageAll | SkipStorageCloud);
  SaveFingerprint fingerprint = Fingerprint(text);
  return {std::move(text), std::move(fingerprint), tree, isRead, SaveVersion::Of(*tree)};
}

bool CloudAutoSaver::IsFromNewerGame(const CloudCopy& copy) const {
  return SaveVersion::IsNewer(copy.Version, _device.AppVersion);
}

// Returns whether the player has deleted this copy on this device. Such a copy is always overwritten.
bool CloudAutoSaver::IsDeletedHere(const SaveFingerprint& fingerprint) const {
  if (fingerprint.empty()) return false;
  return Contains(_ledger.DeletePending.Lines(), fingerprint) || fingerprint == UploadSentBefore(_generation);
}

void CloudAutoSaver::RememberCloudFingerprint(const SaveFingerprint& fingerprint, std::string_view savedBy) {
  if (fingerprint.empty()) return;
  _lastCloudFingerprint = fingerprint;
  _ledger.RememberCloudFingerprint(fingerprint, savedBy);
}

void CloudAutoSaver::RememberCloudVersionSeen(const CloudCopy& copy) const {
  if (copy.IsRead) _ledger.RememberCloudVersionSeen(copy.Version);
}

void CloudAutoSaver::Show(CloudSaveState state) {
  if (_isStateKeptUntilNextLaunch) return;
  _isStateKeptUntilNextLaunch = _isCloudChoiceDeferred;  // the reason for deferring is shown from now on
  const auto savedAt = state == CloudSaveState::Saved ? _device.UtcNow() : _savedAt;
  if (state == _state && savedAt == _savedAt) return;
  _state = state;
  _savedAt = savedAt;
  StateChanged.RaiseLogged(*this);
}

void CloudAutoSaver::ShowFailedUpload() {
  using enum CloudSaveState;
  Show(_isBehind ? NewerInCloud : CloudDrive::IsOff() ? DriveOff : NoConnection);
}

static CloudSaveState StateAfter(std::string_view result, std::string_view detail) {
  using enum CloudSaveState;
  static constexpr std::pair<std::string_view, CloudSaveState> States[] = {
      {Check::CloudTaken, Saved},
      {Check::EmptyNotTrusted, NotSavedYet},
      {Check::Deferred, NewerInCloud},
      {Check::UploadsStopped, NewerInCloud},
      {Check::CloudUnreadable, CloudUnreadable},
      {Check::DriveOff, DriveOff},
      {Check::NotSignedIn, NotSignedIn},
      {Check::NewerVersion, UpdateNeeded},
  };
  if (result == Check::UploadsStopped && detail == Check::DetailUnreadable) return CloudUnreadable;
  for (auto [word, state] : States)
    if (word == result) return state;
  return NoConnection;
}

// Reports each pair of result and kind only once per launch. By default the kind is the detail.
void CloudAutoSaver::Report(std::string result, std::string detail, const char* phase, std::string kind) {
  if (result != Check::Uploaded) Show(StateAfter(result, detail));  // an upload shows its result itself
  if (_isServerless || !_reportedChecks.emplace(result, kind.empty() ? detail : kind).second) return;
  Check::Report({_saveName, result, phase ? phase : _checkPhase, detail});
}

void CloudAutoSaver::ReportFailedCloudCall(const std::exception& error) {
  if (CloudDrive::IsOff()) {
    Report(Check::DriveOff);
    return;
  }
  const std::string kind = ExceptionName(error);
  Report(Check::Error, kind + ": " + error.what(), nullptr, kind);
}
