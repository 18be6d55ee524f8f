// The lines that were run, each only once and the newest last, with a cursor for the arrow keys.
#pragma once
#include <optional>
#include <string>
#include <vector>

class CommandLineHistory {
 public:
  const std::vector<std::string>& Commands() const { return _commands; }
  std::optional<std::string> Current() const { return _cursor ? std::optional(_commands[*_cursor]) : std::nullopt; }

  bool Record(std::string command);  // returns false if the command is empty
  std::optional<std::string> TryMoveUp();
  std::optional<std::string> TryMoveDown();
  void Reset() { _cursor.reset(); }
  void Clear() {
    _commands.clear();
    Reset();
  }

 private:
  std::vector<std::string> _commands;
  std::optional<size_t> _cursor;
};
