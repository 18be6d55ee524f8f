/*
 * Keeps each line that was run once and moves a cursor through them; no cursor means the place
 * after the newest line.
 */
#include "game/devtools/console/command_line_history.hpp"

bool CommandLineHistory::Record(std::string command) {
  if (command.empty()) return false;
  // Removing the older copy first moves a repeated command to the end.
  std::erase(_commands, command);
  _commands.push_back(std::move(command));
  Reset();
  return true;
}

std::optional<std::string> CommandLineHistory::TryMoveUp() {
  const size_t from = _cursor.value_or(_commands.size());
  if (from == 0) return std::nullopt;
  _cursor = from - 1;
  return Current();
}

std::optional<std::string> CommandLineHistory::TryMoveDown() {
  // At the newest line it stays put, so the cursor remains a valid index.
  if (!_cursor || *_cursor + 1 == _commands.size()) return std::nullopt;
  ++*_cursor;
  return Current();
}
