#include "engine/platform/services/local_saved_games.hpp"

#include "engine/core/guid.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/plain_json.hpp"

// A file: one line of JSON, then the data. Until a copy in the cache is uploaded, it has the version of the shared copy
// that it is based on. So Open notices if another device has uploaded since.
struct LocalSavedGames::Copy {
  SavedGame Game;
  Bytes Data;
  bool IsUploaded = true;

  static Copy Load(const std::filesystem::path& folder, const std::string& name) {
    Copy copy{.Game = {.Name = name}};
    auto text = Files::Read(folder / name);
    if (!text) return copy;
    size_t line = text->find('\n');
    for (auto& [member, value] : PlainJson::Read(std::string_view(*text).substr(0, line))) {
      if (member == "version") copy.Game.Version = std::get<std::string>(value);
      if (member == "description") copy.Game.Description = std::get<std::string>(value);
      if (member == "modified") copy.Game.Modified = DateTime(std::get<int64_t>(value), DateTimeKind::Utc);
      if (member == "uploaded") copy.IsUploaded = std::get<bool>(value);
    }
    copy.Data = text->substr(line + 1);
    return copy;
  }
  void Store(const std::filesystem::path& folder) const {
    NamedValues head{{"version", Game.Version},
                     {"description", Game.Description},
                     {"modified", Game.Modified.Ticks()},
                     {"uploaded", IsUploaded}};
    Files::WriteAtomically(folder / Game.Name, PlainJson::Write(head) + "\n" + Data);
  }
};

LocalSavedGames::LocalSavedGames(std::filesystem::path shared, std::filesystem::path cache, const NetworkState& network,
                                 double seconds)
    : _shared(std::move(shared)), _cache(std::move(cache)), _network(network), _seconds(seconds) {
  for (auto& folder : {_shared, _cache}) std::filesystem::create_directories(folder);
}

void LocalSavedGames::Upload(Copy copy) const {
  copy.Game.Version = Guid::New().ToString();
  copy.IsUploaded = true;
  copy.Store(_shared);
  copy.Store(_cache);
}

Task<SavedGameAnswer> LocalSavedGames::Open(std::string name) {
  if (_seconds > 0) co_await Wait::Seconds(_seconds, this, Clock::Unscaled);
  if (!Files::IsPlainName(name)) co_return {SavedGameStatus::BadInputError};
  Copy mine = Copy::Load(_cache, name);
  if (!IsOnline()) co_return {.Game = mine.Game};
  Copy theirs = Copy::Load(_shared, name);
  if (mine.IsUploaded) {
    if (theirs.Game.Version.empty())
      Files::Remove(_cache / name);
    else
      theirs.Store(_cache);
    co_return {.Game = theirs.Game};
  }
  if (mine.Game.Version != theirs.Game.Version) {
    _versionsInConflict[name] = theirs.Game.Version;
    co_return {.Game = theirs.Game, .Data = theirs.Data, .Rival = mine.Game, .RivalData = mine.Data};
  }
  Upload(mine);
  co_return {.Game = Copy::Load(_cache, name).Game};
}

Task<SavedGameAnswer> LocalSavedGames::Keep(SavedGame chosen) {
  Copy mine = Copy::Load(_cache, chosen.Name);
  if (mine.Game.Version != chosen.Version) {
    Files::Remove(_cache / chosen.Name);
  } else if (!mine.IsUploaded) {  // it may replace the shared copy of the conflict, but no newer one
    mine.Game.Version = _versionsInConflict[chosen.Name];
    mine.Store(_cache);
  }
  return Open(chosen.Name);
}

Task<SavedGameAnswer> LocalSavedGames::Read(SavedGame opened) {
  co_return {.Game = opened, .Data = Copy::Load(_cache, opened.Name).Data};
}

Task<SavedGameAnswer> LocalSavedGames::Commit(SavedGame opened, std::string description, Bytes data) {
  opened.Description = description;
  opened.Modified = DateTime::UtcNow();
  Copy{opened, data, false}.Store(_cache);
  if (IsOnline() && Copy::Load(_shared, opened.Name).Game.Version == opened.Version) Upload({opened, data});
  co_return {.Game = Copy::Load(_cache, opened.Name).Game};
}

Task<SavedGameStatus> LocalSavedGames::Delete(SavedGame opened) {
  if (!IsOnline()) co_return SavedGameStatus::TimeoutError;
  Files::Remove(_shared / opened.Name);
  Files::Remove(_cache / opened.Name);
  co_return SavedGameStatus::Success;
}
