// Decides when the tree is uploaded: one upload at a time, at most one more requested, a gap between ordinary ones.
#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/core/workers.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/save/schema/shared/shared_storage.hpp"
#include "game/save/schema/unsaved_play_time.hpp"
#include "game/save/slots/cloud/cloud_auto_saver.hpp"
#include "game/save/slots/cloud/joint_copy.hpp"
#include "game/save/slots/save_version.hpp"

static double Now() { return Time::Now(Clock::Unscaled); }

Task<> CloudAutoSaver::Save(SaveKind kind) {
  auto mayAsk = [&] { return MayUseCloud() && _auth->IsSignedIn(); };
  if (mayAsk() && !_isSavesResolved && Now() >= _timeToNextResolveRetry) co_await ResolveLater();
  if (!mayAsk() || !_isSavesResolved) co_return;

  const bool isForced = kind == SaveKind::Forced;
  if (kind != SaveKind::AfterGap && _gapEnder) {  // ends the gap of the waiting save, which uploads this change too
    _isGapEndForced |= isForced;
    if (!isForced && _uploadOnItsWay) RequestSave(kind);
    _gapEnder->TrySet();
  } else if (_uploadOnItsWay || (_isSaving && !isForced)) {
    RequestSave(kind);
  } else if (_isSaving || _storageHasChanges) {
    co_await RunSave(kind);
  } else if (_state == CloudSaveState::Saved) {
    Show(CloudSaveState::Saved);  // nothing has changed, so only the time is updated
  }
}

Task<> CloudAutoSaver::RunSave(SaveKind kind) {
  const int save = ++_latestSave, generation = _generation;
  _isSaving = true;
  const CompletionSource<> completer(this);
  if (auto overtaken = std::exchange(_saveCompleter, completer)) overtaken->TrySet();

  bool isForced = kind == SaveKind::Forced;
  if (kind == SaveKind::AfterGap && _timeToNextSave > Now()) {
    _isGapEndForced = false;
    // Ending the gap resumes this at once: after a loss of focus there may be no next frame.
    co_await IsAnsweredWithin(_gapEnder.emplace(this).Task(), _timeToNextSave - Now());
    _gapEnder.reset();
    if (generation != _generation || _isCloudChoiceDeferred) {
      _isSaving = false;
      _requestedSave.reset();
      completer.TrySet();
      co_return;
    }
    isForced = _isGapEndForced;
  }

  StampLiveTree();
  _storageHasChanges = false;
  try {
    if (!_isServerless) {
      Outgoing copy = co_await LiveTreeCloudCopy(isForced);
      if (save == _latestSave && !co_await Upload(std::move(copy), generation)) _storageHasChanges = true;
    } else if (generation == _generation) {
      Show(CloudSaveState::Saved);
    }
  } catch (const std::exception& error) {
    _storageHasChanges = true;
    Log::Exception(error);
    if (generation == _generation) ShowFailedUpload();
  }

  if (save != _latestSave) co_return;  // a forced save has replaced this one
  _isSaving = false;
  _timeToNextSave = Now() + UploadGapSeconds;
  completer.TrySet();
  if (!_uploadOnItsWay) co_await RunRequestedSave();
}

Task<> CloudAutoSaver::SaveNow() {
  if (!MayUseCloud() || _isCloudChoiceDeferred || !_auth->IsSignedIn()) co_return;
  try {
    if (!_isSavesResolved) {
      Show(CloudSaveState::Checking);
      co_await ResolveLater();
      if (_state == CloudSaveState::Checking) Show(CloudSaveState::NoConnection);
      co_return;
    }
    _storageHasChanges = true;
    Task<> save = Save(SaveKind::WithoutGap);
    if (_isSaving) save = _saveCompleter->Task();  // waits for the running save, not for later ones
    co_await save;
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> CloudAutoSaver::ResolveLater() {
  _timeToNextResolveRetry = Now() + ResolveRetryThresholdSeconds;
  co_await Resolve(false);
}

void CloudAutoSaver::RequestSave(SaveKind kind) { _requestedSave = std::max(_requestedSave.value_or(kind), kind); }

Task<> CloudAutoSaver::RunRequestedSave() {
  if (auto kind = std::exchange(_requestedSave, std::nullopt)) co_await Save(*kind);
}

// Forgets the requested save, and wakes the one that waits for the gap between uploads. To make that one give up,
// increase _generation or set _isCloudChoiceDeferred before the call. Otherwise it uploads at once.
void CloudAutoSaver::DropWaitingSaves() {
  _requestedSave.reset();
  if (_gapEnder) _gapEnder->TrySet();
}

void CloudAutoSaver::StampLiveTree() {
  UnsavedPlayTime::AccrueInto(*_tree);
  SaveVersion::Stamp(*_tree, _device.AppVersion, _device.Model);
  if (auto* shared = As<SharedStorage>(_tree.Get()); shared && !shared->StorageNotes.HasValue())
    shared->StorageNotes.SetValueWithoutNotify(Guid::New());
}

// Returns the text to upload and its fingerprint. The tree is read on this thread, so that nothing changes it
// meanwhile. A worker does the rest, unless `atOnce`.
auto CloudAutoSaver::LiveTreeCloudCopy(bool atOnce) -> Task<Outgoing> {
  auto digest = [slot = CloudText(), others = OtherSlots()]() mutable {
    std::string text = JointCopy::Make(std::move(slot), others);
    SaveFingerprint fingerprint = Fingerprint(text);
    return Outgoing{std::move(text), std::move(fingerprint)};
  };
  if (atOnce) co_return digest();
  co_return co_await WhileAlive(Workers::Run(std::move(digest)));
}

// Returns whether the cloud has confirmed the upload in time. If the cloud refuses the upload, throws its error.
Task<bool> CloudAutoSaver::Upload(Outgoing copy, int generation) {
  if (generation != _generation || _isCloudChoiceDeferred) co_return false;
  if (_uploadOnItsWay) {
    Log::Warning("{}: an earlier upload of this slot is still on its way. kept as not uploaded", _saveName);
    co_return false;
  }
  _ledger.Sent.AddLine(copy.Fingerprint);
  const UploadOnItsWay upload{copy.Fingerprint, generation, _cloudStorage->SaveGame(std::move(copy.Text))};
  _uploadOnItsWay = upload;
  Show(CloudSaveState::Saving);

  bool isAnswered;
  {
    Finally settle{[&] {
      if (upload.Sent.Done())
        _uploadOnItsWay.reset();
      else if (Alive())
        SettleLateUpload(upload).Detach();
    }};
    isAnswered = co_await IsAnsweredWithin(upload.Sent, UploadTimeout);
  }
  const bool isCurrent = generation == _generation;
  if (!isAnswered) {
    Log::Warning("{}: the cloud did not answer the upload in {} s. kept as not uploaded", _saveName, UploadTimeout);
    if (isCurrent) ShowFailedUpload();
    co_return false;
  }

  if (isCurrent) {
    RememberCloudFingerprint(upload.Fingerprint, _device.AppVersion);
    _ledger.RememberCloudVersionSeen(_device.AppVersion);
  } else {
    _ledger.DeletePending.AddLine(upload.Fingerprint);
  }
  ForgetSentUploads(upload.Fingerprint);
  if (isCurrent) Show(CloudSaveState::Saved);
  co_return true;
}

Task<> CloudAutoSaver::SettleLateUpload(UploadOnItsWay upload) {
  try {
    co_await WhileAlive(upload.Sent);
    if (upload.Generation == _generation)
      _storageHasChanges = true;
    else
      _ledger.DeletePending.AddLine(upload.Fingerprint);
  } catch (const std::exception& error) { Log::Exception(error); }
  _uploadOnItsWay.reset();
  if (!_isSaving) co_await RunRequestedSave();
}

// Returns the fingerprint of an unfinished upload from before this generation, or an empty one.
SaveFingerprint CloudAutoSaver::UploadSentBefore(int generation) const {
  return _uploadOnItsWay && _uploadOnItsWay->Generation < generation ? _uploadOnItsWay->Fingerprint : "";
}

// Forgets the given upload, or all of them by default, but never the unfinished one.
void CloudAutoSaver::ForgetSentUploads(std::optional<SaveFingerprint> only) const {
  auto sent = _ledger.Sent.TryLines();
  if (!sent) return;
  std::erase_if(*sent, [&](const SaveFingerprint& line) {
    return (!only || line == *only) && !(_uploadOnItsWay && line == _uploadOnItsWay->Fingerprint);
  });
  _ledger.Sent.WriteLines(*sent);
}
