// Saved games in a folder that several devices share, each with a cache of its own. Each cache counts as one device, so
// two programs on one machine, or two objects in a test, can be two devices.
#pragma once
#include <filesystem>
#include <map>

#include "engine/platform/network_state.hpp"
#include "engine/platform/services/saved_games.hpp"

class LocalSavedGames : public SavedGamesClient {
 public:
  LocalSavedGames(std::filesystem::path shared, std::filesystem::path cache, const NetworkState& network,
                  double seconds = 0);

  bool HasServer() const override { return true; }
  Task<SavedGameAnswer> Open(std::string name) override;
  Task<SavedGameAnswer> Keep(SavedGame chosen) override;
  Task<SavedGameAnswer> Read(SavedGame opened) override;
  Task<SavedGameAnswer> Commit(SavedGame opened, std::string description, Bytes data) override;  // even offline
  Task<SavedGameStatus> Delete(SavedGame opened) override;                                       // only online

 private:
  struct Copy;
  bool IsOnline() const { return _network.Now() != Reachability::None; }
  void Upload(Copy copy) const;

  std::filesystem::path _shared, _cache;
  const NetworkState& _network;
  const double _seconds;                                   // until Open answers
  std::map<std::string, std::string> _versionsInConflict;  // versions of the shared copies in the last conflicts
};
