// A deletion must be final even if the cloud is never reached, or an upload arrives afterwards. So the copy that was
// last seen in the cloud and all unconfirmed uploads are noted first, and a later resolution overwrites such a copy
// instead of taking it.
#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "game/save/slots/cloud/cloud_auto_saver.hpp"
#include "game/save/slots/save_check_analytics.hpp"

Task<> CloudAutoSaver::DeleteSaves() {
  ++_generation;
  ++_deletions;
  const Finally ended{[this] { --_deletions; }};
  DropWaitingSaves();
  _ledger.DeletePending.AddLine(_ledger.LastCloudFingerprintThisGameMayDelete());
  for (auto& sent : _ledger.Sent.Lines()) _ledger.DeletePending.AddLine(sent);
  _ledger.DeletePending.AddLine(UploadSentBefore(_generation));
  co_await IsAnsweredWithin(LetOldWorkEnd(), DeleteStepTimeout);

  try {
    co_await AnsweredInTime(Initialize());
    const Task<std::string> load = _cloudStorage->LoadGame();
    co_await AnsweredInTime(WithoutResult(load));
    if (auto newerVersion = NewerVersionIn(load.Result())) {
      KeepNewerCloudCopy(*newerVersion);
      co_return;
    }
    co_await AnsweredInTime(_cloudStorage->Delete());
    Show(CloudSaveState::Saved);
  } catch (const std::exception& error) {
    Log::Exception(error);
    ShowFailedUpload();
  }
}

Task<> CloudAutoSaver::LetOldWorkEnd() {
  std::vector<Task<>> old;
  if (_saveCompleter) old.push_back(_saveCompleter->Task());
  if (_uploadOnItsWay) old.push_back(_uploadOnItsWay->Sent);
  try {
    co_await WhenAll(std::move(old));
  } catch (...) {}  // it doesn't matter how they end
}

Task<> CloudAutoSaver::AnsweredInTime(Task<> call) {
  if (!co_await IsAnsweredWithin(call, DeleteStepTimeout))
    throw std::runtime_error(fmt::format("the cloud did not answer in {} s", DeleteStepTimeout));
}

// Returns the game version that saved the cloud's copy if it is newer than this one, otherwise nullopt. If the text
// can't be read, uses the version that was seen last.
std::optional<std::string> CloudAutoSaver::NewerVersionIn(std::string cloudText) const {
  const CloudCopy cloud = Read(std::move(cloudText));
  if (!cloud.IsRead) return _ledger.NewerCloudVersionSeen();
  RememberCloudVersionSeen(cloud);
  return IsFromNewerGame(cloud) ? std::optional(cloud.Version) : std::nullopt;
}

void CloudAutoSaver::KeepNewerCloudCopy(const std::string& version) {
  Log::Warning(
      "{}: the cloud copy was saved by the newer game version {}. not deleted, no uploads until the game is updated",
      _saveName, version);
  _isSavesResolved = false;
  _isCloudChoiceDeferred = true;
  Report(SaveCheckAnalytics::NewerVersion, version, SaveCheckAnalytics::PhaseLater);
}

void CloudAutoSaver::ClearPendingCloudDelete(int generation) const {
  _ledger.DeletePending.Delete();
  _ledger.DeletePending.AddLine(UploadSentBefore(generation));
}
