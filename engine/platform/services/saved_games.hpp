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
  std::string Version;  // the service's own mark
};

struct SavedGameAnswer {
  SavedGameStatus Status = SavedGameStatus::Success;
  SavedGame Game = {};
  Bytes Data = {};

  // Two devices have written and neither knew of the other: both copies come with their data. Keep one.
  std::optional<SavedGame> Rival = {};
  Bytes RivalData = {};
};

class SavedGamesClient : public Entity {
 public:
  virtual bool HasServer() const { return false; }  // without one an empty answer is final

  virtual Task<SavedGameAnswer> Open(std::string name) { co_return {.Game = {.Name = name}}; }  // an empty one if new
  virtual Task<SavedGameAnswer> Keep(SavedGame chosen) { co_return {.Game = chosen}; }          // as Open, then
  virtual Task<SavedGameAnswer> Read(SavedGame opened) { co_return {.Game = opened}; }
  virtual Task<SavedGameAnswer> Commit(SavedGame opened, std::string description, Bytes) {
    opened.Description = description;
    co_return {.Game = opened};
  }
  virtual Task<SavedGameStatus> Delete(SavedGame) { co_return SavedGameStatus::Success; }
};
