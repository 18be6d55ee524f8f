#include "game/save/slots/player_storage_auto_saver.hpp"

#include "engine/core/exception_name.hpp"
#include "engine/core/log.hpp"
#include "engine/core/wait.hpp"
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/shared/shared_storage.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/schema/unsaved_play_time.hpp"
#include "game/save/slots/joint_saves.hpp"
#include "game/save/slots/save_check_analytics.hpp"
#include "game/save/slots/save_version.hpp"
#include "game/save/slots/storage_progress_estimate.hpp"

namespace Check = SaveCheckAnalytics;

// Real time: the other clocks leave out hitches, which would delay saves and undercount the play time.
static double Now() { return Time::Now(Clock::Real); }

// In seconds. A longer gap isn't a hitch: the system had suspended the game.
static constexpr double LongestHitch = 30;

PlayerStorageAutoSaver::PlayerStorageAutoSaver(JointSaves& joint, std::unique_ptr<ILocalStorage> file,
                                               Ptr<PropertiesContainer> tree, ObservableTreeSerializer& serializer,
                                               SaveDevice device)
    : _joint(joint),
      _file(joint.Join(*this, std::move(file))),
      _tree(std::move(tree)),
      _serializer(serializer),
      _device(std::move(device)) {
  _serializer.TreeOverridden.Add(this, &PlayerStorageAutoSaver::OnTreeOverridden);
  UnsavedPlayTime::Register(*_tree, {this, &PlayerStorageAutoSaver::AccrueUnsavedPlayTime});
}

void PlayerStorageAutoSaver::OnTreeOverridden(PropertiesContainer& tree) {
  if (&tree != _tree.Get()) return;
  Subscribe();
  _isPlayed = false;
}
void PlayerStorageAutoSaver::Subscribe() { _tree->Changed.Set(this, &PlayerStorageAutoSaver::OnChanged); }

void PlayerStorageAutoSaver::OnChanged() {
  if (!std::exchange(_isPlayed, true)) RestartPlayTime();  // time in which nothing changed doesn't count as play
  ScheduleSave();
}

Task<> PlayerStorageAutoSaver::ResolveGameOpenAsync() {
  Log::Info("Loading local saves Async");
  Log::Info("PlayerStorageAutoSaver.IsEnabled: {}", IsEnabled ? "True" : "False");
  if (!IsEnabled || _loadBegun) co_return;
  _loadBegun = _skipSave = true;

  std::string failure;
  auto recovery = SaveRecovery::None;
  try {
    Log::Info("Loading storage async");
    const SaveData data = co_await _file.LoadAsync();
    if (!Alive()) co_return;
    Log::Info("Storage loaded");
    recovery = data.Recovery;
    if (!data.SavedDataAsText)
      failure = Check::DetailNoData;
    else if (!data.SavedDataAsText->empty() &&
             !_serializer.FromJsonOverride(*data.SavedDataAsText, *_tree, SkipStorageAll))
      failure = Check::DetailParse;
  } catch (const std::exception& error) {
    Log::Exception(error);
    failure = ExceptionName(error);
  }
  FinishLoading(failure, recovery);
}

void PlayerStorageAutoSaver::FinishLoading(const std::string& failure, SaveRecovery recovery) {
  Log::Info("Local loading completing");
  _skipSave = false;
  Log::Info("Local loading completed");
  _isInitialized = true;
  if (!failure.empty()) {  // the file may be readable again later, so it must not be overwritten
    IsEnabled = false;
    Log::Error("local save load failed for {} - auto save disabled for this session", Id());
    Check::Report({Id(), Check::LocalUnreadable, Check::PhaseBoot, failure});
  }
  ReportRecovery(recovery);
  if (recovery == SaveRecovery::StartedEmpty) NoteDamage();
  RestartPlayTime();
  if (_dirty) ScheduleSave();
  Subscribe();
}

void PlayerStorageAutoSaver::ReportRecovery(SaveRecovery recovery) const {
  if (recovery == SaveRecovery::None) return;
  const char* result = recovery == SaveRecovery::FromBackup ? Check::LocalBackupUsed : Check::LocalCorrupt;
  Log::Warning("{}: the local save file was broken ({}). auto save stays on", Id(), result);
  Check::Report({Id(), result, Check::PhaseBoot, ""});
}

void PlayerStorageAutoSaver::NoteDamage() {
  const auto hero = As<CharacterStorage>(_tree.Get());
  if (!hero) return;
  hero->Progress.Player.ReplacesDamagedSave = true;
  _dirty = true;  // so that the mark is saved: the player might not look at this hero before a later launch
}

void PlayerStorageAutoSaver::ScheduleSave() {
  _dirty = true;
  if (!CanSave() || _skipSave) return;
  const bool isRunning = _lastSaveTask.State() == TaskState::Running;
  if (!_saveDeadlineTime || (!isRunning && *_saveDeadlineTime <= Now()))
    _saveDeadlineTime = Now() + SaveDeadlineThreshold;
  _saveTargetTime = std::min(Now() + SaveThreshold, *_saveDeadlineTime);
  if (!isRunning) _lastSaveTask = SaveAsyncDelayed();
}

Task<> PlayerStorageAutoSaver::TriggerSave() {
  ScheduleSave();
  if (_lastSaveTask) co_await _lastSaveTask;
}

Task<> PlayerStorageAutoSaver::SaveAsyncDelayed() {
  try {
    do {
      co_await Wait::Until(this, [this] { return Now() >= _saveTargetTime; });
      if (_dirty) co_await SaveAsync();  // the save of another slot may have included this one
    } while (_dirty && CanSave());       // a change came during the write, or it failed
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<> PlayerStorageAutoSaver::SaveAsync() {
  _dirty = true;
  if (CanSave()) co_await _joint.Save();
}

bool PlayerStorageAutoSaver::SaveImmediate() {
  if (IsUnsaved()) return _joint.SaveNow();
  return CanSave() || !_isInitialized || !_dirty;  // before loading, the tree has nothing that the player did
}

bool PlayerStorageAutoSaver::KeepsChanges() { return IsEnabled && (!_joint.HasFailed() || _joint.SaveNow()); }

bool PlayerStorageAutoSaver::IsFailing() const { return _joint.HasFailed(); }

bool PlayerStorageAutoSaver::IsUnsaved() const { return CanSave() && (_dirty || !_joint.IsWritten(_lastMoment)); }

JointFiles::Moment::Text PlayerStorageAutoSaver::TakeSnapshot(int moment) {
  if (_isPlayed) AddPlayTime();
  SaveVersion::Stamp(*_tree, _device.AppVersion, _device.Model);
  _dirty = _isPlayed = false;
  _saveDeadlineTime.reset();
  _lastMoment = moment;
  return {&_file, _serializer.ToJson(*_tree, SkipStorageAll)};
}

Task<> PlayerStorageAutoSaver::LoadAnew() {
  IsEnabled = true;
  _loadBegun = _isInitialized = false;
  co_await ResolveGameOpenAsync();
  _dirty = _isPlayed = false;
}

void PlayerStorageAutoSaver::BeginAnew() {
  if (!std::exchange(IsEnabled, true)) _file.SetOldFilesAside();
}

Task<> PlayerStorageAutoSaver::DeleteSaves() {
  co_await _joint.LastWrite();
  _joint.Forget(_file);
  co_await _file.DeleteAll();
  _dirty = false;  // nothing is left to save, even if the game quits now
}

void PlayerStorageAutoSaver::AccrueUnsavedPlayTime() {
  if (_isPlayed && CanSave()) AddPlayTime();
}

void PlayerStorageAutoSaver::AddPlayTime() {
  _skipSave = true;
  Finally done{[&] { _skipSave = false; }};
  StorageProgressEstimate::CacheTotalPlayTime(*_tree, PlayTimeNow());
  RestartPlayTime();
}

// Returns the play time to save. Copies are compared by play time, so a changed tree must have more of it than its last
// copy. The shared tree has the play time of all heroes together, and a change of its own adds less than any change of
// a hero. So a device whose heroes are ahead is ahead with the shared tree too.
TimeSpan PlayerStorageAutoSaver::PlayTimeNow() const {
  const TimeSpan before = StorageProgressEstimate::GetTotalPlayTime(*_tree);
  if (As<SharedStorage>(_tree.Get())) return std::max(before + TimeSpan(1), _joint.PlayTimeWithout(*_tree));
  return before + TimeSpan::FromSeconds(std::max(SecondsPlayed(), 0.001));
}

void PlayerStorageAutoSaver::RestartPlayTime() { _playedSince = {Now(), Time::Now(Clock::Unscaled)}; }

double PlayerStorageAutoSaver::SecondsPlayed() const {
  const double frames = Time::Now(Clock::Unscaled) - _playedSince.Frames, all = Now() - _playedSince.Real;
  return all - frames < LongestHitch ? all : frames;
}
