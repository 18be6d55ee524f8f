// The best score of the arena: stored in the shared save, and synchronised with the store's leaderboard.
#pragma once
#include <functional>
#include <string>

#include "engine/core/core.hpp"

class ICloudAuth;
class ICloudAutoSaver;
class ILeaderBoardsProvider;
class IServicesInitializer;
template <class T> class IObservableProperty;

class ArenaRecord : public Entity {
 public:
  // How far a score is on its way to the leaderboard. None: there is no board, or it had the score before this run.
  enum class Cloud : uint8_t { None, Pending, Sending, Sent };
  using BestProperty = std::function<IObservableProperty<int>&()>;  // called at each use: the save may be replaced
  static constexpr bool BoardPlatform = true;

  ArenaRecord(ICloudAuth& cloudAuth, ILeaderBoardsProvider& leaderBoards, BestProperty best, std::string boardId,
              bool boardPlatform);
  // Synchronises once the services are up, and whenever the cloud's copy of the shared save has been resolved.
  void SyncWhen(IServicesInitializer& servicesInitializer, Ref<ICloudAutoSaver> sharedCloud);

  Event<ArenaRecord&> Changed;  // something that the UI shows may have changed

  int Best() const;
  int Shown(int score) const { return std::max(score, Best()); }
  int RecordBefore() const { return _recordBefore; }  // the record that this run has to beat
  bool IsFirstRecord() const { return _recordBefore < 1; }
  bool IsBeaten(int score) const { return !IsFirstRecord() && score > _recordBefore; }

  bool IsBoardPlatform() const { return _boardPlatform; }
  bool HasBoard() const;                          // whether the platform has one, and the player is signed in
  int BoardScore() const { return _boardScore; }  // the player's highest known score on the board
  bool IsSending() const { return _isSending; }
  int SendingScore() const { return _sendingScore; }
  bool SentThisRun() const { return _sentThisRun; }
  Cloud CloudFor(int score) const;

  void BeginRun();
  bool BreaksRecord(int score);  // true once in a run
  void Save(int score);          // if it is a new best
  void EndRun(int score);

  Task<> Sync();  // takes over a higher score from the board, then calls Report
  // Sends the best score, and again if it rises meanwhile. Returns whether the last score sent was accepted; false if
  // none was sent.
  Task<bool> Report();

 private:
  bool CanSync() const;
  void Adopt(int64_t loaded);
  Task<bool> ReportScore(int score);
  Task<> SyncWhenInitialized(Ref<IServicesInitializer> servicesInitializer);
  Task<> OnSignedInChanged();
  void RaiseChanged() { Changed.RaiseLogged(*this); }

  Ref<ICloudAuth> _cloudAuth;
  Ref<ILeaderBoardsProvider> _leaderBoards;
  Ref<ICloudAutoSaver> _sharedCloud;
  BestProperty _best;
  std::string _boardId;
  bool _boardPlatform;

  int _recordBefore = 0, _boardScore = 0, _sendingScore = 0;
  bool _runActive = false, _brokenThisRun = false, _sentThisRun = false;
  bool _syncing = false, _isSending = false;
};
