/*
 * Keeps two numbers in step: the best score in the save, and the highest score known to be on the
 * board. Sync loads the board's score, Adopt raises whichever number is behind, and Report sends
 * the best while the board is still lower. A change of sign-in, resolved saves and finished
 * initialisation each start a Sync. BeginRun fixes the record to beat, which Save leaves alone.
 */
#include "game/arena/arena_record.hpp"

#include <limits>

#include "game/core/observable_property.hpp"
#include "game/platform/cloud/cloud_auth.hpp"
#include "game/platform/leaderboards_provider.hpp"
#include "game/save/slots/cloud/cloud_save_slot.hpp"
#include "game/services/services_initializer_interface.hpp"

ArenaRecord::ArenaRecord(ICloudAuth& cloudAuth, ILeaderBoardsProvider& leaderBoards, BestProperty best,
                         std::string boardId, bool boardPlatform)
    : _cloudAuth(&cloudAuth),
      _leaderBoards(&leaderBoards),
      _best(std::move(best)),
      _boardId(std::move(boardId)),
      _boardPlatform(boardPlatform) {
  cloudAuth.IsSignedInChanged.Add(this, [this](ICloudAuth&) { OnSignedInChanged().Detach(); });
}

void ArenaRecord::SyncWhen(IServicesInitializer& servicesInitializer, Ref<ICloudAutoSaver> sharedCloud) {
  _sharedCloud = sharedCloud;
  if (sharedCloud) sharedCloud->SavesResolved.Add(this, [this](ICloudAutoSaver&) { Sync().Detach(); });
  SyncWhenInitialized(&servicesInitializer).Detach();
}

Task<> ArenaRecord::SyncWhenInitialized(Ref<IServicesInitializer> servicesInitializer) {
  co_await servicesInitializer->WhenInitialized();
  if (Alive()) co_await Sync();
}

Task<> ArenaRecord::OnSignedInChanged() {
  RaiseChanged();
  return Sync();
}

int ArenaRecord::Best() const { return _best().Value(); }
bool ArenaRecord::HasBoard() const { return _boardPlatform && _cloudAuth && _cloudAuth->IsSignedIn(); }

// With a best of 40 and 30 on the board, a score of 35 is Pending, because the 40 still has to go
// up.
ArenaRecord::Cloud ArenaRecord::CloudFor(int score) const {
  if (!HasBoard()) return Cloud::None;
  if (_isSending) return Cloud::Sending;
  if (_boardScore < Shown(score)) return Cloud::Pending;
  return _sentThisRun ? Cloud::Sent : Cloud::None;
}

void ArenaRecord::BeginRun() {
  _recordBefore = Best();
  _runActive = true;
  _brokenThisRun = false;
  _sentThisRun = false;
  RaiseChanged();
}

// The flag is set only by a score that beats the record: with 10 to beat, 10 gives false, 11 true,
// and 12 false again.
bool ArenaRecord::BreaksRecord(int score) { return IsBeaten(score) && !std::exchange(_brokenThisRun, true); }

void ArenaRecord::Save(int score) {
  if (score <= Best()) return;
  _best().SetValue(score);
  RaiseChanged();
}

void ArenaRecord::EndRun(int score) {
  Save(score);
  _runActive = false;
}

// Until the cloud's copy is resolved it may still replace the shared save, and a new score would be lost.
bool ArenaRecord::CanSync() const { return HasBoard() && (!_sharedCloud || _sharedCloud->IsSavesResolved()); }

Task<> ArenaRecord::Sync() {
  if (_syncing || !CanSync()) co_return;
  try {
    _syncing = true;
    // Cleared before Report, so a new Sync may load while a score is being sent; _isSending then
    // prevents a second send.
    Finally done{[&] { _syncing = false; }};
    const int64_t loaded = co_await _leaderBoards->LoadPlayerScore(_boardId);
    if (Alive()) Adopt(loaded);
  } catch (const std::exception& error) { Log::Exception(error); }
  if (Alive()) co_await Report();
}

void ArenaRecord::Adopt(int64_t loaded) {
  const int score = int(std::clamp<int64_t>(loaded, 0, std::numeric_limits<int>::max()));
  // The loaded score may be older than one accepted meanwhile, so this number never falls.
  _boardScore = std::max(_boardScore, score);
  Save(score);
  // A board score that arrives during the run raises the bar, unless this run has already broken
  // the record.
  if (_runActive && !_brokenThisRun) _recordBefore = std::max(_recordBefore, score);
  RaiseChanged();
}

Task<bool> ArenaRecord::Report() {
  bool wasTaken = false;
  // If the best rises from 20 to 25 while 20 is being sent, the next pass sends 25.
  while (HasBoard() && !_isSending && _boardScore < Best()) {
    const int score = Best();
    _isSending = true;
    _sendingScore = score;
    RaiseChanged();

    wasTaken = co_await ReportScore(score);
    if (!Alive()) co_return false;
    _isSending = false;
    if (wasTaken) {
      _boardScore = std::max(_boardScore, score);
      _sentThisRun = true;
    }
    RaiseChanged();
    // Without this, a refused score would be sent again endlessly.
    if (!wasTaken) break;
  }
  co_return wasTaken;
}

Task<bool> ArenaRecord::ReportScore(int score) {
  try {
    co_return co_await _leaderBoards->ReportScore(_boardId, score);
  } catch (const std::exception& error) { Log::Exception(error); } catch (const Cancelled&) {
  }  // a service that cancels the request hasn't taken the score
  co_return false;
}
