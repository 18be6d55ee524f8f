#include "game/save/slots/joint_saves.hpp"

#include "engine/core/log.hpp"
#include "engine/core/workers.hpp"
#include "game/save/schema/unsaved_play_time.hpp"
#include "game/save/slots/player_storage_auto_saver.hpp"
#include "game/save/slots/storage_progress_estimate.hpp"

ILocalStorage& JointSaves::Join(PlayerStorageAutoSaver& saver, std::unique_ptr<ILocalStorage> file) {
  _savers.push_back(&saver);
  return _files->Add(std::move(file));
}

void JointSaves::FinishInterrupted() {
  Guarded([&] { _files->FinishWrite(); });
}

JointFiles::Moment JointSaves::TakeMoment() {
  JointFiles::Moment moment{.Number = ++_moments};
  for (auto* saver : _savers)
    if (saver->IsUnsaved()) moment.Texts.push_back(saver->TakeSnapshot(moment.Number));
  return moment;
}

Task<> JointSaves::Save() {
  _lastWrite = Workers::Run([files = _files, moment = TakeMoment()] { files->Write(moment); });
  try {
    co_await _lastWrite;
    if (Alive()) NoteEnd(false);
  } catch (const std::exception& error) {
    Log::Exception(error);
    if (Alive()) NoteEnd(true);
  }
}

bool JointSaves::SaveNow() {
  NoteEnd(!Guarded([&] { _files->Write(TakeMoment()); }));
  return !_hasFailed;
}

void JointSaves::NoteEnd(bool hasFailed) {
  const bool isNew = std::exchange(_hasFailed, hasFailed) != hasFailed;
  for (auto* saver : _savers) {
    if (hasFailed && saver->IsUnsaved()) saver->ScheduleSave();
    if (isNew) saver->FailingChanged.RaiseLogged();
  }
}

Task<> JointSaves::LastWrite() {
  if (_lastWrite) try {
      co_await _lastWrite;
    } catch (const std::exception&) {}  // the caller that began the write logs the error
}

TimeSpan JointSaves::PlayTimeWithout(const PropertiesContainer& tree) const {
  TimeSpan all;
  for (auto* saver : _savers) {
    if (&saver->Tree() == &tree) continue;
    UnsavedPlayTime::AccrueInto(saver->Tree());
    all = all + StorageProgressEstimate::GetTotalPlayTime(saver->Tree());
  }
  return all;
}

void JointSaves::Forget(ILocalStorage& file) { _files->Forget(file, _moments); }
