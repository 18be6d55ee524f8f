// One copy of each save that all devices of a player share.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/date_time.hpp"
#include "engine/core/task.hpp"
#include "engine/platform/codec.hpp"

enum class SavedGameStatus : int8_t {
  Success = 1,
  TimeoutError = -1,
  InternalError = -2,
  AuthenticationError = -3,
  BadInputError = -4,
};

struct SavedGame {
  std::string Name, Description;
  DateTime Modified;
  std::string Version;  // set by the service, to recognise this version
};

struct SavedGameAnswer {
  SavedGameStatus Status = SavedGameStatus::Success;
  SavedGame Game = {};
  Bytes Data = {};

  // Set if two devices have written without knowing of each other. Both copies then come with their data: call Keep
  // with one of them.
  std::optional<SavedGame> Rival = {};
  Bytes RivalData = {};
};

class SavedGamesClient : public Entity {
 public:
  virtual bool HasServer() const { return false; }  // if false, the game stores no saves here

  // Opens a saved game, even one that doesn't exist yet. The answer has data only in a conflict: otherwise call Read.
  virtual Task<SavedGameAnswer> Open(std::string name) { co_return {.Game = {.Name = name}}; }
  // Ends a conflict (see SavedGameAnswer::Rival) in favour of the chosen copy, and opens the saved game again.
  virtual Task<SavedGameAnswer> Keep(SavedGame chosen) { co_return {.Game = chosen}; }
  virtual Task<SavedGameAnswer> Read(SavedGame opened) { co_return {.Game = opened}; }
  virtual Task<SavedGameAnswer> Commit(SavedGame opened, std::string description, Bytes) {
    opened.Description = description;
    co_return {.Game = opened};
  }
  virtual Task<SavedGameStatus> Delete(SavedGame) { co_return SavedGameStatus::Success; }
};
