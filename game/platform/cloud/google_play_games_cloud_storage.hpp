// Stores one slot's saved game in the store's service. It never overwrites another device's copy without reporting it
// first.
#pragma once
#include <optional>
#include <stdexcept>

#include "engine/platform/services/saved_games.hpp"
#include "game/platform/cloud/cloud_storage.hpp"

class NetworkState;
class SignInClient;

class GooglePlayGamesCloudStorage final : public ICloudStorage, public ICloudStorageSeeingOtherDevices {
 public:
  struct TryAgainException : std::runtime_error {
    using runtime_error::runtime_error;
  };

  GooglePlayGamesCloudStorage(SignInClient& signIn, SavedGamesClient& savedGames, const NetworkState& network);

  Task<> Initialize(std::string saveName, MergeResolution resolutionPredicate) override;
  Task<std::string> LoadGame() override;
  Task<> SaveGame(std::string data) override;
  Task<> Delete() override;

 private:
  struct Stamp {
    std::string Description;
    DateTime Modified;
    explicit Stamp(const SavedGame& game) : Description(game.Description), Modified(game.Modified) {}
    friend bool operator==(const Stamp&, const Stamp&) = default;
  };
  struct Shape {
    size_t Length, Hash;
    explicit Shape(std::string_view text) : Length(text.size()), Hash(std::hash<std::string_view>()(text)) {}
    friend bool operator==(Shape, Shape) = default;
  };
  struct Seen {
    std::optional<Stamp> Snapshot;
    std::optional<Shape> Data;
  };

  Task<SavedGame> OpenData();
  Task<SavedGame> OpenDataInternal();
  SavedGame ChooseInConflict(const SavedGameAnswer& conflict);
  Task<std::string> ReadData(SavedGame snapshot);
  Task<> ShowCopyOfAnotherDevice(SavedGame snapshot, std::optional<Shape> known);
  std::string OwnDescriptions() const;
  bool IsOffline() const;

  Ref<SignInClient> _signIn;
  Ref<SavedGamesClient> _savedGames;
  const NetworkState& _network;
  const std::string _launch;  // marks what this object has written
  std::string _saveName;
  MergeResolution _resolutionPredicate;
  int _commits = 0, _conflictsAnswered = 0;
  std::optional<Stamp> _keptInConflict;  // the copy that was kept in the last conflict
  Seen _seen;
};
