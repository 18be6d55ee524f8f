#include "game/platform/cloud/google_play_games_cloud_storage.hpp"

#include "engine/core/guid.hpp"
#include "engine/core/log.hpp"
#include "engine/platform/network_state.hpp"
#include "engine/platform/services/game_services.hpp"

namespace {
constexpr double RetryDelay = 1;
constexpr size_t LaunchIdDigits = 8;

const char* NameOf(SavedGameStatus status) {
  switch (status) {
    case SavedGameStatus::Success: return "Success";
    case SavedGameStatus::TimeoutError: return "TimeoutError";
    case SavedGameStatus::InternalError: return "InternalError";
    case SavedGameStatus::AuthenticationError: return "AuthenticationError";
    case SavedGameStatus::BadInputError: return "BadInputError";
  }
  return "UnknownError";
}

void ThrowIfFailed(SavedGameStatus status) {
  if (status != SavedGameStatus::Success) throw std::runtime_error(NameOf(status));
}
}  // namespace

GooglePlayGamesCloudStorage::GooglePlayGamesCloudStorage(SignInClient& signIn, SavedGamesClient& savedGames,
                                                         const NetworkState& network)
    : _signIn(&signIn),
      _savedGames(&savedGames),
      _network(network),
      _launch(Guid::New().ToDigits().substr(0, LaunchIdDigits)) {}

std::string GooglePlayGamesCloudStorage::OwnDescriptions() const { return fmt::format("{} {}-", _saveName, _launch); }

bool GooglePlayGamesCloudStorage::IsOffline() const {
  if (!Alive()) throw Cancelled{};  // _network may have been destroyed too
  return _network.Now() == Reachability::None;
}

Task<> GooglePlayGamesCloudStorage::Initialize(std::string saveName, MergeResolution resolutionPredicate) {
  if (saveName.empty()) throw std::invalid_argument("saveName");
  if (!resolutionPredicate) throw std::invalid_argument("resolutionPredicate");
  _saveName = std::move(saveName);
  _resolutionPredicate = std::move(resolutionPredicate);
  co_return;
}

Task<std::string> GooglePlayGamesCloudStorage::LoadGame() {
  const SavedGame snapshot = co_await OpenData();
  std::string text = co_await ReadData(snapshot);
  if (text.empty() && IsOffline())
    throw std::runtime_error(_saveName + ": Play Games holds no save while the device is offline");
  _seen = {Stamp(snapshot), Shape(text)};
  co_return text;
}

Task<> GooglePlayGamesCloudStorage::SaveGame(std::string data) {
  // Copied before the wait, since it is what the caller knew when it chose this text. A load may see another device's
  // copy during the wait.
  const Seen known = _seen;
  const int conflictsBefore = _conflictsAnswered;
  const SavedGame snapshot = co_await OpenData();
  if (_conflictsAnswered != conflictsBefore) {
    _seen.Snapshot = _keptInConflict;
    throw std::runtime_error(
        _saveName +
        ": the cloud copy was in conflict during the upload. nothing is written over the kept copy in this call");
  }
  const bool isSeen = snapshot.Description.starts_with(OwnDescriptions()) || known.Snapshot == Stamp(snapshot);
  if (!isSeen) co_await ShowCopyOfAnotherDevice(snapshot, known.Data);

  const std::string description = OwnDescriptions() + std::to_string(++_commits);
  ThrowIfFailed((co_await _savedGames->Commit(snapshot, description, Codec::ToUtf16Bytes(data))).Status);
  _seen.Data = Shape(data);
}

Task<> GooglePlayGamesCloudStorage::ShowCopyOfAnotherDevice(SavedGame snapshot, std::optional<Shape> known) {
  const std::string text = co_await ReadData(snapshot);
  _seen = {Stamp(snapshot), Shape(text)};
  if (text.empty() || known == Shape(text)) co_return;
  SavedElsewhere.RaiseLogged(text);
  throw std::runtime_error(_saveName +
                           ": another device saved to the cloud. nothing is written over its copy in this call");
}

Task<> GooglePlayGamesCloudStorage::Delete() {
  if (IsOffline())
    throw std::runtime_error(_saveName + ": no delete is sent to Play Games while the device is offline");
  const SavedGame snapshot = co_await OpenData();
  ThrowIfFailed(co_await _savedGames->Delete(snapshot));
}

Task<SavedGame> GooglePlayGamesCloudStorage::OpenData() {
  try {
    co_return co_await OpenDataInternal();
  } catch (const TryAgainException&) {}
  co_await Wait::Seconds(RetryDelay, this, Clock::Unscaled);
  co_return co_await OpenDataInternal();
}

Task<SavedGame> GooglePlayGamesCloudStorage::OpenDataInternal() {
  if (!_signIn->IsSignedIn()) throw std::runtime_error("Sign in to Google Play Games first");
  SavedGameAnswer answer = co_await _savedGames->Open(_saveName);
  while (answer.Status == SavedGameStatus::Success && answer.Rival)
    answer = co_await _savedGames->Keep(ChooseInConflict(answer));
  if (answer.Status == SavedGameStatus::InternalError) throw TryAgainException(NameOf(answer.Status));
  ThrowIfFailed(answer.Status);
  co_return answer.Game;
}

SavedGame GooglePlayGamesCloudStorage::ChooseInConflict(const SavedGameAnswer& conflict) {
  if (!_resolutionPredicate) throw Cancelled{};  // the saver was destroyed: the next launch decides
  auto choice = MergeResolutionResult::Original;
  Guarded([&] {
    choice = _resolutionPredicate({Codec::FromUtf16Bytes(conflict.Data), Codec::FromUtf16Bytes(conflict.RivalData)});
  });
  const SavedGame& chosen = choice == MergeResolutionResult::Unmerged ? *conflict.Rival : conflict.Game;
  _keptInConflict = Stamp(chosen);
  ++_conflictsAnswered;
  return chosen;
}

Task<std::string> GooglePlayGamesCloudStorage::ReadData(SavedGame snapshot) {
  const SavedGameAnswer answer = co_await _savedGames->Read(snapshot);
  ThrowIfFailed(answer.Status);
  co_return Codec::FromUtf16Bytes(answer.Data);
}
